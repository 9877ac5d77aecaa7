#!/usr/bin/env python3
"""The tutorial and the lessons, their stages, and the secretary's lines, from tutorial.txt."""
import sys

from make import english, pair, sections, table

FLAGS = {"only": "dialog_only", "diamond": "lingxing", "follow": "fallow", "deal": "deal_node", "early": "preact_bug", "quiet": "special_close",
         "free": "is_free"}
VALUES = {"says": "dialog_id", "scroll": "scene_move", "opens": "again_panel", "gift": "talk_end", "done": "done"}
GUIDE = ("id:number,type:number,args:number,args1:text,pertain:number,pertain_args:number,force:number,end_lv:number,check:number,voice:number," +
         "".join(f"stage{number}:number," for number in range(1, 15)) + "begins:text")
ARROW = "id:number,scene:number,guide_id:number,node_name:text,parent_name:text,text:text,direct:number,open_menu:number,pos:text"
STAGE = ("id:number,dialog_id:number,dialog_only:number,leap:number,scene_name:text,node_name:text,parent_name:text,lingxing:number,scene_move:text,guide_say:text,"
         "say_pos:text,again:number,again_panel:text,scale_quan:real,talk_end:number,fallow:number,finger:number,finger_pose:text,transparency:number,deal_node:number,"
         "preact_bug:number,special_close:number,is_free:number,done:text")
LINE = ("id:number,armature:text,content_1:text,is_icon:number,is_turn:number,pos_icon:text,point:number,pos_point:real,voice:real,voice_end:real,finger_pos:text,"
        "finger_move:text")
in_person = 15  # up to this line she stands there herself, in a window, too


def rows(columns, found):
    columns = [column.split(":") for column in columns.split(",")]
    for row in found:
        if unknown := row.keys() - dict(columns):
            sys.exit(f"tutorial.txt, {row['id']}: nothing is called {', '.join(unknown)}")
    return ([row.get(name, "" if kind == "text" else 0) for name, kind in columns] for row in found)


def by_id(row):
    return int(row["id"])


def named(line):
    return dict(word.split("=") for word in line.split()[1:])


def hint(text):
    return tuple("<pw>" + language for language in pair(text))


guides, arrows, stages, said, texts = [], [], [], [], []
for heading, guide in sections("tutorial.txt").items():
    for line in guide:
        if line.startswith("when "):
            guides.append({"id": heading.split()[0], **named(line)})
        elif line.startswith("arrow "):
            how, text = line.split(" : ")
            texts.append(hint(text))
            arrows.append({"guide_id": guides[-1]["id"], "text": texts[-1][0], **named(how)})
        elif line.startswith(":"):
            id, voice, end, text = line[1:].split(maxsplit=3)
            text, _, bubble = text.partition(" @ ")
            place, side, offset = bubble.split() if bubble else ("", 0, 0)
            texts.append(pair(text))
            chosen = guide[0][0] == ":"
            small = int(chosen or (in_window and int(id) > in_person))
            said.append((int(id), "erciyuanqiantai_half", texts[-1][0], small, 0, place, side, offset, voice, end, "", " " if id == "5" else ""))
            if not chosen:
                stages[-1]["dialog_id"] = id
        elif line.startswith(">"):
            place, text = line[1:].split(maxsplit=1)
            texts.append(hint(text))
            stages[-1].update(guide_say=texts[-1][0], say_pos=place)
        else:
            id, node, parent, *how = line.split()
            in_window = (node != "-" or int(id) > 100) and not any(word.startswith(("diamond", "follow", "opens")) for word in how)
            stage = {"id": id, "scene_name": "ZoneScene" if "zone" in how else "MainScene", "node_name": node.strip("-"), "parent_name": parent.strip("-"),
                     "transparency": int("dim" not in how)}
            for word in how:
                name, _, value = word.partition("=")
                if name not in ("zone", "dim"):
                    stage[(VALUES if value else FLAGS).get(name, name)] = value or 1
            stages.append(stage)
            guides[-1][f"stage{sum(name.startswith('stage') for name in guides[-1]) + 1}"] = id

table("guide", GUIDE, rows(GUIDE, guides))
table("guide_function", ARROW, rows(ARROW, sorted(arrows, key=by_id)))
table("guide_stage", STAGE, rows(STAGE, sorted(stages, key=by_id)))
table("dialog", LINE, sorted(said))
english("guide", texts)

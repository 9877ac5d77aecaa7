#!/usr/bin/env python3
"""What moves on the screen, and the questionnaires: stage.txt."""
from make import FOLDER, english, pair, sections, table

found = sections("stage.txt")

rows = []
for line in found["animations"]:
    name, frames, seconds, rounds, scale, *sheet = line.split()
    rows.append((len(rows) + 1, name, f"{sheet[0] if sheet else 'animation/common'}/{name}", frames, seconds, rounds, scale, 0, 0, 0, 0, 0, 0))
table("animation", "id:number,name:text,path:text,frames:number,duration:real,repeat:number,scale:real,rotation:real,x_offset:number,y_offset:number,"
      "combine_type:number,combine_num:number,combine_delay:number", rows)

figures = [[cell.strip() for cell in line.split("|")] for line in found["figures"]]
people = []
for line in (FOLDER.parent.parent / "tools/art/people.txt").read_text().splitlines():
    if line[:1].isalpha():
        name = line.split()[0]
        people.append(f"{name} 2" if name in people else name)
own = {name for name, *_ in figures}
for name in people:
    word = name.lower().replace(" ", "")
    figures += [[word + half, name, *([] if half else ["-5,-15", "10,-10", "-10,-10", "10,-10"])] for half in ("", "_half") if word + half not in own]
rows = []
for id, (name, who, *seats) in enumerate(figures, 1):
    half = int(name.endswith(("_half", "_quanshenxiang")) or name == "exit2")
    rows.append((id, name, 0, 0, 0, 0, "", 0, 0, 0, 0, 0, 0, 0, 0, "" if who == "-" else "armature/staff/", *(seats + [""] * 4)[:4], 0, who.strip("-"), half))
table("armature", "id:number,name:text,width:number,height:number,x_offset:number,y_offset:number,fire_pos:text,type:number,armature_type:number,"
      "fire_1x:number,fire_1y:number,fire_2x:number,fire_2y:number,fire_3x:number,fire_3y:number,path:text,sit_1:text,sit_2:text,sit_3:text,sit_4:text,"
      "scale:real,figure:text,half:number", rows)

KINDS = {"single": (1, ("（单选）", " (choose one)")), "multi": (2, ("（多选）", " (choose several)"))}
rows, texts = [], []
for id in (1, 2):
    for number, line in enumerate(found[f"ask {id}"], 1):
        kind, question, *answers = (part.strip() for part in line.split("|"))
        if kind == "reward":
            texts.append(pair(question))
            rewards = [cell for answer in answers for cell in answer.split(",")]
            rows.append((id, number, 4, 0, texts[-1][0], *[""] * 8, 2, *rewards, *[0] * (8 - len(rewards)), 0))
            continue
        type, mark = KINDS[kind.split()[0]]
        texts.append(tuple(text + end for text, end in zip(pair(question), mark)))
        asked, answers = texts[-1][0], [tuple(f"{chr(65 + n)}{sign}{text}" for sign, text in zip(("、", ". "), pair(answer))) for n, answer in enumerate(answers)]
        texts += answers
        rows.append((id, number, type, int(kind.split()[1]) if type == 2 else 0, asked, *[zh for zh, _ in answers], *[""] * (8 - len(answers)), 0, *[0] * 8, len(answers)))
table("ask", "id:number,sub_id:number,type:number,max_chose:number,name:text," + "".join(f"option{n}:text," for n in range(1, 9)) + "style:number," +
      "".join(f"reward_{n}:number,reward_count_{n}:number," for n in range(1, 5)) + "ask_count:number", rows)
english("stage", texts)

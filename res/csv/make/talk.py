#!/usr/bin/env python3
"""What employees say above their heads (talk.txt), and where they wander off to (breaks.txt)."""
import sys

from make import english, lines, pair, sections, table

# Spots: where on the map (1 the lower lobby, 3 the upper part, 4 the lower part), the node that is sat on, which way to look, how far beside it.
SPOTS = {
    "chair1": (4, "decorate_chair2_1", 2, "32,24"), "chair2": (3, "decorate_chair1_4", 1, "-28,24"), "chair3": (3, "decorate_chair2__4", 1, "-28,24"),
    "chair4": (4, "decorate_chair1_1", 1, "-28,24"), "chair5": (4, "decorate_chair1_2", 1, "-28,24"), "chair6": (4, "decorate_chair1_3", 2, "32,24"),
    "chair7": (4, "decorate_chair2__2", 2, "32,24"), "chair8": (4, "decorate_chair2__3", 2, "32,24"), "pen1": (3, "decorate_peng2_3", 4, "-173,-61"),
    "frontdesk1": (1, "img_qian1", 4, "-40,-17"), "frontdesk2": (1, "img_qian2", 4, "-40,-17"), "vendor": (1, "img_bing", 4, "-41,-22"),
}


def brief(line, words, characters):
    """Two texts that can be read in the two or three seconds that they are shown."""
    chinese, other = pair(line)
    if len(other.split()) > words or sum("\u4e00" <= letter <= "\u9fff" for letter in chinese) > characters:
        sys.exit(f"{line}: more than {words} words or {characters} characters")
    return chinese, other


texts, talk, breaks = [], [], []
for heading, said in sections("talk.txt").items():
    situation, sex = heading.split()
    for line in said:
        texts.append(brief(line, 9, 12))
        talk.append((len(talk) + 1, situation, sex, 1, texts[-1][0]))
table("employee_dialog", "id:number,armature:text,sex:number,weight:number,content_1:text", talk)

for id, line in enumerate(lines("breaks.txt"), 1):
    levels, spot, pose, kind, need, reward, request, thanks = (part.strip() for part in line.split("|"))
    texts += [pair(request), brief(thanks, 6, 9)]
    zone, node, facing, offset = SPOTS[spot]
    action, emote = pose.split()
    plots = 4 if zone == 1 else 0                             # from further away there is no path to the lobby
    breaks.append((id, *levels.split(), spot, f"{node};1;{facing};{action};{offset};{emote};;;", zone, 100, plots, 2 if kind == "1" else 1, kind,
                   *(need.split() or (0, 0)), pair(request)[0], pair(thanks)[0], 0, *reward.split(","), 0, 0))
table("employee_random_event", "id:number,lv:number,lv_max:number,point:text,pose:text,zone:number,rate:number,studio_no:number,type:number,mission_type:number,"
      "need_item:number,item_count:number,doc:text,language:text,icon:number,reward_type1:number,reward_num1:number,reward_type2:number,reward_num2:number", breaks)
english("talk", texts)

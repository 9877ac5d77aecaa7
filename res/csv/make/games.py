#!/usr/bin/env python3
"""Making and selling games: types, subjects and what they become, critics, hints and sales lines. Texts: games.txt, critics.txt."""
from make import english, items, pair, sections, table
from staff import people, subjects
from words import SUBJECTS, TYPES

PLATFORMS = range(1, 11)
EXP_EMPLOYEE = [5, 10, 30, 40, 50, 60, 70, 80, 90, 100]
EXP_COMPANY = [4, 10, 15, 22, 31, 42, 55, 70, 87, 106]
SUBJECT_COST = [19, 20, 10, 12, 11, 8, 13, 8, 22, 17, 11, 13, 9, 16, 11]
TYPE_COST = [30, 20, 22, 20, 18, 19, 22, 17, 11, 9, 10, 9, 7, 18, 5]

# How much each attribute counts for a type, and how well a type suits a subject.
TYPE_NEEDS = ["9;7;6;7;5;5;", "4;7;6;5;8;9;", "5;8;6;6;8;7;", "6;6;5;9;7;6;", "9;8;7;7;5;4;", "7;5;4;9;7;8;", "4;6;5;9;7;8;", "6;9;5;8;7;4;",
              "3;5;5;7;9;8;", "4;6;6;10;8;5;", "3;8;7;5;8;9;", "4;8;8;6;8;6;", "5;7;10;7;7;4;", "3;6;5;7;10;9;", "5;8;7;8;8;4;"]
FIT = ["8;9;7;7;8;8.3;10;7;4;6;7;6;4;7;5;", "9;5;7;6;8;7;10;9;5;7;4;6;5;7;6;", "8;5;7;10;7;9;8;7;7;5;4;4;4;6;4;", "5;9;8;6;5;9;10;7;6;4;6;5;4;8;4;",
       "7;6;7;10;6;5;5;5;7;6;9;8;7;5;8;", "5;4;4;10;5;5;7;6;6;8;4;6;5;6;9;", "7;4;5;10;7;4;6;8;5;8;5;8;6;6;9;", "8;6;5;5;9;6;4;7;6;10;4;5;4;4;6;",
       "6;9;8;5;7;6;10;6;4;6;6;8.3;4;6;5;", "8;5;6;8;9;7;6;6;6;10;7;5;5;5;6;", "4;5;7;8;4;6;4;6;6;4;9;10;6;9;7;", "8;8;7;4;9;4;10;6;4;8;4;7;6;4;4;",
       "7;5;6;7;8;4;6;7;10;7;6;8;7;7;9;", "8;5;9;5;7;6;7;7;4;5;5;10;5;9;4;", "9;4;4;10;8;4;4;8;5;6;4;4;8;4;8;"]
BEST_TYPE = [7, 7, 4, 7, 4, 4, 4, 10, 7, 10, 12, 7, 9, 12, 4]
# A hint stands on the part that its type needs most, and leaves its name and each plus free: so far from the middle of a lying view, and of a standing one.
HINTED_TYPES = {4: "-285,-36;30,122", 7: "-270,-36;110,122", 9: "0,-36;-110,-90", 10: "-270,-36;110,122", 12: "0,-36;-110,-90", 14: "0,-36;-110,-90"}


def game_items(type, subject, platform):
    """Five items, one for each quality. Platforms 4 to 10 came later and have numbers of their own."""
    first, start, platforms = (1, 0, 3) if platform <= 3 else (4, 110000, 7)
    at = start + type * 1000 + 1 + 5 * ((subject - 1) * platforms + platform - first)
    return range(at, at + 5)


def critics():
    rows, texts = [], []
    for heading, said in sections("critics.txt").items():
        grade, about = heading.split()
        expert = about != "*"
        for line in said:
            texts.append(pair(line))
            faces = people if len(rows) < 24 else people[expert::2]       # experts and the others don't meet themselves in a review
            face = faces[len(rows) * 7 % len(faces)][0]
            rows.append((len(rows) + 1, f"staff_{face}", texts[-1][0], grade, about if about.isdigit() else 99, 1, 1 + expert))
    table("game_full_score", "id:number,icon:text,doc:text,grade:text,type:text,weight:number,expert_type:number", rows)
    return texts


def hints(texts):
    subjects, types = ([pair(line)[0] for line in texts[f"hint {of}"]] for of in ("subject", "type"))
    rows = [(1, n, 0, 0, "", BEST_TYPE[n - 1], text, 0, "h,v;0,0", 1, (60, 0, 20)[n % 3]) for n, text in enumerate(subjects, 1)]
    rows += [(2, 0, type, 0, "", 0, text, 0, "h,v;" + place, 2, 120 if type == 4 else 0) for (type, place), text in zip(HINTED_TYPES.items(), types)]
    rows += [(0, 0, 0, tip, 164 + tip, 0, "", 0, "", 0, 0) for tip in range(1, 13)]
    table("new_hint", "id:number,show:number,subject:number,type:number,tip:number,dialog_id:text,type_id:number,content_1:text,is_turn:number,"
          "pos_icon:text,point:number,pos_point:number", [(id, *row) for id, row in enumerate(rows, 1)])


if __name__ == "__main__":
    table("game_type", "type:number,name:text,doc:text,text_match:text",
          [(n, pair(name)[0], "", needs) for n, (name, needs) in enumerate(zip(TYPES, TYPE_NEEDS), 1)])
    table("game", "scope:number,text_item_ids:text,type:number,subject:number,exp_employee:number,exp_company:number,box_rate:number",
          [(platform, ";".join(map(str, game_items(type, subject, platform))), type, subject,
            EXP_EMPLOYEE[platform - 1], EXP_COMPANY[platform - 1], 3000)
           for type in range(1, 16) for subject in range(1, 16) for platform in PLATFORMS])
    table("dev_cost", "group:number,index:number,value:number",
          [(group, index, value) for group, values in enumerate([SUBJECT_COST, TYPE_COST], 1) for index, value in enumerate(values, 1)])
    table("dev_first", "game_subject:number,game_type:number,id:text,count:text",
          [(subject, type, 1, 1000) for subject in range(1, 16) for type in range(1, 16)])

    texts = sections("games.txt")
    table("game_subject", "subject:number,name:text,desc:text,text_type_match:text,employee:text",
          [(n, pair(SUBJECTS[n - 1])[0], pair(desc)[0], FIT[n - 1], items(subjects[n])) for n, desc in enumerate(texts["subjects"], 1)])
    table("challenge", "type:number,id:number,doc:text",
          [(type, id, pair(line)[0]) for type in range(1, 7) for id, line in enumerate(texts[f"challenge {type}"], 1)])
    table("sell_dialog", "type:number,id:number,doc:text",
          [(type, id, pair(line)[0]) for type in (1, 2) for id, line in enumerate(texts[f"sale {type}"], 1)])
    table("sale_pos_unlock", "id:number,lv:number,type:number,count:number",
          [(id, id if id <= 10 else 0, 1, 5000 * (id - 5)) if id <= 20 else (id, 0, 2, 100 * (id - 19)) for id in range(6, 31)])
    hints(texts)
    legends = [line.split(maxsplit=2) for line in texts.pop("legends")]
    table("game_legend", "game_subject:number,game_type:number,name:text,price_add_per:number",
          [(subject, type, pair(name)[0], 0) for subject, type, name in legends])
    english("games", [pair(line) for line in TYPES + SUBJECTS + [line for said in texts.values() for line in said]] + critics() +
            [pair(name) for *_, name in legends])

#!/usr/bin/env python3
"""Goods that follow from other tables: a card and pieces for each of the staff, the bar's offers for them, and every game that can lie in the bag."""
import csv

from games import game_items
from make import FOLDER, english, pair, sections, table
from words import SUBJECTS, TYPES

COLUMNS = ("item_id:number,name:text,des1:text,icon:text,type_icon:text,item_type:number,tab_type:number,stack:number,price:number,quality:number,use_level:number,"
           "energy:number,times1:number,times2:number,item_lv:number,mixture_count:number,mixture_id:number,contain_id:number,contain_num:number,fill_price:real,"
           "like:number,habitat:text,animation_id:text")
TYPE_ICONS = "juese sheji dongzuo jingyin maoxian celue tafang kapai qipai yizhi jingsu paoku yinyue jingji xiuxian".split()
SUBJECT_ICONS = "kehuan mofa lishi junshi dushi meishi chongwu zhentan jiangshi hanghai tiyu kongbu gaoxiao renzhe lianai".split()
PIECE_POINTS = {0: 1, 10: 3, 20: 6, 30: 12, 40: 25}
CAPS = {0: ("22510;", "20;"), 10: ("22510;22511;", "30;5;"), 20: ("22511;22512;", "30;5;"), 30: ("22512;22513;", "30;5;"), 40: ("22513;2;", "40;300;")}  # what the bar asks


def good(id, name, doc, icon, type, quality, *, type_icon="", tab=0, stack=999, price=0, level=1, points=0, sources=""):
    return (id, name, doc, icon, type_icon, type, tab, stack, price, quality, level, *[0] * 8, points, 0, sources, "")


def games():
    rows, texts, ideas = [], [], sections("ideas.txt")
    for type, sort in enumerate(TYPES, 1):
        for subject, (theme, idea) in enumerate(zip(SUBJECTS, ideas[pair(sort)[0]], strict=True), 1):
            about = pair(idea)
            texts.append(about)
            for platform in range(1, 11):
                name = [f"{a},{b},{platform}" for a, b in zip(pair(theme), pair(sort))]
                texts.append(tuple(name))
                for step, id in enumerate(game_items(type, subject, platform), 1):
                    rows.append(good(id, name[0], about[0], f"{SUBJECT_ICONS[subject - 1]}_{step}", 13, 10 * step - 10, type_icon=f"{TYPE_ICONS[type - 1]}_{step}",
                                     tab=1, stack=0, price=500 * platform * (platform + step), level=platform, sources="19;"))
    table("item.games", COLUMNS, sorted(rows))
    english("bag", texts)


def staff():
    def gift(text):  # [name] and what it does
        return text[1:text.index("]")]

    def read(path):
        with (FOLDER.parent / path).open(encoding="utf-8") as file:
            return [{column.split(":")[0]: cell for column, cell in row.items()} for row in csv.DictReader(file)]
    names = {row["zh"]: row["en"] for row in read("text/tables_staff.csv")}
    talents = {row["id"]: row["desc"] for row in read("csv/employee_talent.csv")}
    cards, pieces, offers, texts = [], [], [], []
    for n, person in enumerate(read("csv/employee.csv")):
        id, name, job, quality, need = int(person["employee_id"]), person["name"], person["profession"], int(person["quality"]), person["need_piece"]
        talent = talents[person["talent_id"].split(";")[0]]
        said = ((f"{job}。绝活：{gift(talent)}。", f"{names[job]}. Special skill: {gift(names[talent])}."),
                (f"{name}的碎片", f"{names[name]}: Pieces"), (f"集齐{need}块，就能请来{name}；以后的用来升星。", f"{need} of them win {names[name]} over. Later ones go towards stars."))
        texts += said
        cards.append(good(id, name, said[0][0], person["head"], 11, quality))
        pieces.append(good(int(person["piece_id"]), said[1][0], said[2][0], person["head"], 23, quality, points=PIECE_POINTS[quality], sources="3;16;1;"))
        offers.append((10001 + n, 10, id, 1, 1, 0, 1, 1 + quality // 2, 999, *CAPS[quality], 1, 50 - quality, 0))
    table("item.staff", COLUMNS, cards + pieces)
    table("shop.bar", "id:number,shop_type:number,item_id:number,item_num:number,random_group:number,group_place:number,appear_count:number,min_level:number,"
          "max_level:number,price_type:text,price:text,max_buy:number,rate:number,corner_mark:number", offers)
    english("cards", texts)


games()
staff()

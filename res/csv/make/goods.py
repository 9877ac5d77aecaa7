#!/usr/bin/env python3
"""Goods that follow from other tables: a card and pieces for each of the staff, the bar's offers for them, and every game that can lie in the bag."""
import csv

from games import game_items
from make import FOLDER, english, pair, table
from words import SUBJECTS, TYPES

COLUMNS = ("item_id:number,name:text,des1:text,icon:text,type_icon:text,item_type:number,tab_type:number,stack:number,price:number,quality:number,use_level:number,"
           "energy:number,times1:number,times2:number,item_lv:number,mixture_count:number,mixture_id:number,contain_id:number,contain_num:number,fill_price:real,"
           "like:number,habitat:text,animation_id:text")
TYPE_ICONS = "juese sheji dongzuo jingyin maoxian celue tafang kapai qipai yizhi jingsu paoku yinyue jingji xiuxian".split()
SUBJECT_ICONS = "kehuan mofa lishi junshi dushi meishi chongwu zhentan jiangshi hanghai tiyu kongbu gaoxiao renzhe lianai".split()
# Who a game is about, by subject, and what happens, by type: every pair makes a sentence.
WHO = """三位没带充电器的宇航员 = Three astronauts without a charger
一位念错咒语的女巫 = A witch who got the spell wrong
一位记错朝代的将军 = A general in the wrong century
一支怕打雷的部队 = An army afraid of thunder
一群把钥匙锁在家里的邻居 = Neighbours who had locked themselves out
一位尝不出咸淡的厨师 = A cook who couldn't taste salt
一只以为自己是狗的猫 = A cat who thought he was a dog
一位找不到眼镜的侦探 = A detective without his glasses
五个刚睡醒的僵尸 = Five zombies, only just awake,
一位晕船的船长 = A seasick captain
一支全是门将的球队 = A team of eleven goalkeepers
一个怕黑的鬼 = A ghost afraid of the dark
一个忘了笑点的小丑 = A clown who had forgotten the punchline
一位脚步声很响的忍者 = A ninja with very loud feet
两个同时告白的人 = Two people who confessed at the same moment""".split("\n")
WHAT = """踏上旅程，升了九级，还是不会游泳。 = set out on a quest, rose nine levels, and still couldn't swim.
瞄准了十分钟，打中了自家招牌。 = took aim for ten minutes and hit their own sign.
连打三十招，最后赢在一个喷嚏上。 = landed thirty blows and won by a sneeze.
开了一家店，第一位顾客是房东。 = opened a shop. The first customer was the landlord.
跟着地图走，走进了画地图的人家里。 = followed the map to the house of the man who drew it.
定下完美的计划，然后发现还有背面。 = made the perfect plan, then noticed the back of the page.
守住了每一条路，除了后门。 = guarded every road except the back door.
抽到一手好牌，可惜是别人的。 = drew a splendid hand. It was somebody else's.
下了一晚上棋，棋子赢了。 = played all night. The pieces won.
拼好最后一块，才发现拿错了盒子。 = put in the last piece and found it was the wrong box.
第一个冲过终点，忘了带车。 = crossed the line first, without the car.
跑过了终点、晚饭和下周二。 = ran past the finish, past dinner and past next Tuesday.
组了一支乐队，只会一首歌，越唱越好。 = founded a band. It has one song, and sings it better every time.
打进决赛，对手是自己的影子。 = reached the final, against their own shadow.
坐下来喝茶，这就是全部剧情。 = sat down to tea. That is the whole story.""".split("\n")
PIECE_POINTS = {0: 1, 10: 3, 20: 6, 30: 12, 40: 25}
CAPS = {0: ("22510;", "20;"), 10: ("22510;22511;", "30;5;"), 20: ("22511;22512;", "30;5;"), 30: ("22512;22513;", "30;5;"), 40: ("22513;2;", "40;300;")}  # what the bar asks


def good(id, name, doc, icon, type, quality, *, type_icon="", tab=0, stack=999, price=0, level=1, points=0, sources=""):
    return (id, name, doc, icon, type_icon, type, tab, stack, price, quality, level, *[0] * 8, points, 0, sources, "")


def games():
    rows, texts = [], []
    for type, (sort, what) in enumerate(zip(TYPES, WHAT), 1):
        for subject, (theme, who) in enumerate(zip(SUBJECTS, WHO), 1):
            about = "".join(pair(part)[0] for part in (who, what)), " ".join(pair(part)[1] for part in (who, what))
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
                (f"{name}的碎片", f"{names[name]}: Pieces"), (f"集齐{need}块，就能请来{name}。", f"Collect {need}, and {names[name]} will join you."))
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

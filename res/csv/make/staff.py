#!/usr/bin/env python3
"""The people: who can be hired (staff.txt), what they can do, what raising them costs."""
import math

from make import english, items, lines, pair, table
from words import ATTRIBUTES, SUBJECTS, TYPES

# What a talent does: its number, the sign of its value, and what the card says.
TALENTS = {
    "attr": (1, 1, "{of}+{value} = {of} +{value}"),
    "all": (74, 1, "六项能力+{value} = All six skills +{value}"),
    "box": (10, 1, "获得宝箱的概率+{value}% = Chance of a box +{value}%"),
    "exp": (13, 1, "游戏数据点+{value}% = Data points from games +{value}%"),
    "team_exp": (14, 1, "游戏数据点+{value}% = Data points from games +{value}%"),
    "company_exp": (15, 1, "游戏带来的公司经验+{value}% = Company experience from games +{value}%"),
    "dev_time": (19, -1, "开发时间-{value}% = Dev time -{value}%"),
    "step_time": (35, -1, "每多做一份再-{value}% = another -{value}% for each extra copy"),
    "sale": (20, 1, "游戏售价+{value}% = Game price +{value}%"),
    "score": (21, 1, "游戏评分+{value} = Game score +{value}"),
    "perfect": (24, 1, "做出满分游戏的概率+{value}% = Chance of a perfect game +{value}%"),
    "type": (28, 1, "开发{of}游戏时评分+{value} = {of} games score +{value}"),
    "subject": (29, 1, "开发{of}题材时评分+{value} = {of} games score +{value}"),
    "expect": (31, 1, "玩家期待+{value} = Hype +{value}"),
    "salary": (32, -1, "工资-{value}% = Pay -{value}%"),
    "hack": (49, 1, "入侵效果+{value}% = Hacking effect +{value}%"),
    "hack_time": (41, -1, "入侵时间-{value}% = Hacking time -{value}%"),
    "hack_arrest": (48, -1, "入侵被抓的概率-{value}% = Chance of being caught -{value}%"),
    "stall": (43, 1, "摆摊收入+{value}% = Booth income +{value}%"),
    "like": (44, 1, "好感度增长+{value}% = Friendship grows {value}% faster"),
    "all_energy": (53, 1, "开发时全员少用{value}点体力 = Each game uses {value} less energy"),
    "visitor": (55, 1, "代理商订单金币+{value}% = Visitors pay +{value}%"),
    "travel_time": (56, -1, "旅行时间-{value}% = Travel time -{value}%"),
    "souvenir": (78, 1, "带回纪念品的概率+{value}% = Chance of souvenirs +{value}%"),
    "cost": (58, -1, "开发成本-{value}% = Dev cost -{value}%"),
    "energy": (59, 1, "最大体力+{value} = Max energy +{value}"),
    "protest": (61, -1, "被抗议的概率-{value}% = Chance of protests -{value}%"),
    "bug": (63, -1, "Bug-{value}% = Bugs -{value}%"),
    "night": (64, -1, "半夜开发时间-{value}% = Dev time at night -{value}%"),
    "recover": (72, 1, "每小时多恢复{value}点体力 = Recovers {value} more energy an hour"),
    "animal_fever": (81, 1, "同事都是小动物时，六项能力+{value}% = All six skills +{value}% among animals"),
    "fever": (84, 1, "六项能力+{value}% = All six skills +{value}%"),
    "exposure": (90, 1, "作品曝光+{value}% = Exposure +{value}%"),
}
NAMES = {"attr": ATTRIBUTES, "type": TYPES, "subject": SUBJECTS}

# Fixed: attributes, second class figure and salary of the first nine.
FIRST = {
    111: ((21, 18, 14, 21, 18, 14), 2, 184), 121: ((18, 18, 22, 20, 20, 30), 2, 432), 131: ((16, 16, 18, 15, 13, 15), 1, 184),
    141: ((26, 20, 22, 28, 21, 18), 3, 432), 151: ((14, 21, 18, 13, 13, 12), 2, 152), 161: ((16, 16, 21, 13, 16, 13), 1, 184),
    171: ((18, 27, 18, 16, 19, 18), 1, 432), 181: ((18, 13, 13, 18, 16, 16), 1, 184), 191: ((7, 7, 7, 8, 8, 8), 1, 68),
}
# By quality: all attributes together, salary, pieces for a second card, pieces to compose.
QUALITY = {0: (48, 68, 3, 5), 10: (96, 184, 6, 10), 20: (122, 300, 10, 20), 30: (140, 432, 15, 30), 40: (168, 640, 20, 50)}
# How a profession's attributes weigh, in the order of ATTRIBUTES.
CLASS = {1: (9, 9, 16, 10, 9, 8), 2: (9, 16, 9, 10, 10, 8), 3: (8, 8, 8, 9, 13, 16), 4: (16, 9, 8, 15, 9, 7), 5: (7, 7, 7, 10, 14, 15)}

# Pieces, special papers and money from star to star; then papers and points to the next quality.
STARS = {
    0: ([(3, 0, 10000), (6, 0, 20000), (12, 0, 30000), (24, 0, 50000)], (3, 50)),
    10: ([(6, 0, 30000), (12, 0, 50000), (24, 0, 70000), (48, 0, 100000)], (5, 100)),
    20: ([(12, 0, 30000), (24, 0, 50000), (36, 0, 70000), (48, 0, 100000)], (10, 200)),
    30: ([(15, 1, 30000), (30, 2, 50000), (45, 3, 70000), (60, 5, 100000)], (20, 300)),
    40: ([(30, 1, 30000), (50, 2, 50000), (70, 3, 70000), (90, 5, 100000)], None),
}
# Data points from level to level, for each quality; the levels between follow the curve.
EXP = {1: (18, 24, 30, 36, 42), 2: (36, 48, 60, 72, 84), 3: (54, 72, 91, 109, 127), 10: (201, 268, 336, 403, 470), 20: (474, 632, 791, 949, 1107),
       30: (840, 1120, 1400, 1680, 1960), 40: (1332, 1776, 2221, 2665, 3109), 50: (1989, 2654, 3319, 3982, 4645)}

TRAINING = [(1, 1, 1000, (1, 3, 4), 6, 12, 18000, "公园写生 = A Walk With a Notebook"), (1, 1, 1000, (2, 5, 6), 6, 12, 18000, "拆收音机 = Taking Radios Apart"),
            (2, 10, 5000, (1, 3, 4), 10, 16, 10800, "旧书店寻宝 = Second-Hand Treasures"), (2, 10, 5000, (2, 5, 6), 10, 16, 10800, "四十八小时大赛 = Forty-Eight-Hour Jam"),
            (3, 15, 30000, (1, 3, 4), 14, 20, 1800, "大师的厨房 = The Master's Kitchen"), (3, 15, 30000, (2, 5, 6), 14, 20, 1800, "机房闭关 = Locked In With the Servers")]


def attributes(kind, quality, job):
    total, weights = QUALITY[quality][0], list(CLASS[job])
    weights[kind // 10 % 6] += 3                              # everybody has a hobby
    return [round(total * weight / sum(weights)) for weight in weights]


def talent_texts(name, effects, star):
    texts = []
    for effect, step in effects:
        kind, _, of = effect.partition(":")
        value = f"{step * star:g}"
        names = pair(NAMES[kind][int(of) - 1]) if of else ("", "")
        texts.append([text.format(of=of, value=value) for text, of in zip(pair(TALENTS[kind][2]), names)])
    return tuple(signs.format(title) + comma.join(text) for signs, title, comma, text in zip(("[{}]", "[{}] "), name, ("，", ", "), zip(*texts)))


people, talents, stars, texts, subjects = [], [], [], [], {}
for n, line in enumerate(lines("staff.txt"), 1):
    figure, numbers, *names, effects = (part.strip() for part in line.split("|"))
    name, job, talent = map(pair, names)
    quality, sex, species, profession, *good_at = map(int, numbers.split())
    effects = [(effect.split()[0], float(effect.split()[1])) for effect in effects.split(",")]
    kind, piece = 101 + 10 * n, 50000 + n
    base, second, salary = FIRST.get(kind, (attributes(kind, quality, profession), 1 + quality // 20, QUALITY[quality][1]))
    texts += [name, job]
    for subject in good_at:
        subjects.setdefault(subject, []).append(kind)

    ids = range(5 * n - 4, 5 * n + 1)
    for star, id in enumerate(ids, 1):
        desc = talent_texts(talent, effects, star)
        texts.append(desc)
        talents.append((id, desc[0], items(TALENTS[effect.partition(":")[0]][0] for effect, _ in effects),
                        items(effect.partition(":")[2] or 0 for effect, _ in effects),
                        items(f"{TALENTS[effect.partition(':')[0]][1] * step * star:g}" for effect, step in effects)))

    growth = [1 + (value >= sorted(base)[-2]) for value in base]
    people.append((kind, name[0], quality, 1, sex, species, job[0], f"{profession};{second}", items(ids), items([1] * 5), items([1] * 5), items(good_at),
                   *base, *growth, salary, "", f"{figure.lower()}_half", figure.lower(), f"card_{kind}", f"staff_{kind}", 200, 1, 5000, piece,
                   QUALITY[quality][2], QUALITY[quality][3], 0))

    for step in range(quality, 50, 10):
        costs, up = STARS[step]
        for star, (pieces, papers, money) in enumerate(costs, 1):
            stars.append((kind, star, step, pieces, "22011;" if papers else "", f"{papers};" if papers else "", 1, money))
        stars.append((kind, 5, step, 0, "22514;", f"{up[0]};", 2, up[1]) if up else (kind, 5, step, 0, "0;", "0", 0, 0))


def exp(level, column):
    below, above = max(lv for lv in EXP if lv <= level), min(lv for lv in EXP if lv >= level)
    if below == above:
        return EXP[level][column]
    low, high = (math.log(EXP[lv][column] / lv) for lv in (below, above))
    return round(level * math.exp(low + (high - low) * (level - below) / (above - below)))


if __name__ == "__main__":
    attrs = range(1, 7)
    table("employee", "employee_id:number,name:text,quality:number,type:number,sex:number,species:number,profession:text,pro:text,talent_id:text,"
          "quality_arg:text,star_grow:text,game_subject:text," + "".join(f"attr{i}_base:number," for i in attrs) + "".join(f"attr{i}_up:number," for i in attrs) +
          "salary_base:number,pay:text,ui_action:text,action:text,head:text,avator:text,energy:number,engage_type:number,engage_count:number,piece_id:number,"
          "piece_count:number,need_piece:number,need_money:number", people)
    table("employee_talent", "id:number,desc:text,talent_type1:text,talent_type2:text,talent_value:text", talents)
    table("employee_star", "id:number,star:number,quality:number,piece_count:number,item_id:text,item_count:text,money_type:number,money_count:number", stars)
    table("employee_exp", "lv:number,exp:number,exp1:number,exp2:number,exp3:number,exp4:number",
          [(lv, *(exp(lv, column) for column in range(5))) for lv in range(1, 51)])

    bands = [(5 * k - 4, 5 * k) for k in range(1, 5)] + [(study, study) for study in range(21, 61)]
    table("employee_culture", "consume:number,item_id:number,money:number,times_low:number,times_up:number," +
          "".join(f"attr{i}_{bound}:number," for i in attrs for bound in ("z_low", "z_up", "f_low", "f_up")) + "positive_low:number,positive_up:number",
          [(k, 21011, 1000 * k, low, up, *(1, 3, 1, 2) * 6, 1, 5) for k, (low, up) in enumerate(bands, 1)])

    table("employee_train", "id:number,type:number,name:text,unlock_lv:number,money_type:number,money_count:number," +
          "".join(f"attr_type{i}:number,attr_min{i}:number,attr_max{i}:number," for i in range(1, 4)) + "time:number",
          [(id, tier, pair(name)[0], lv, 1, money, *(cell for attr in trains for cell in (attr, low, high)), time)
           for id, (tier, lv, money, trains, low, high, time, name) in enumerate(TRAINING, 1)])

    # The two pools of the talent market: everybody but the very best; and the good ones.
    everybody = [(7000 + n, row[0], row[2], 0) for n, row in enumerate(people, 1) if row[2] < 40]
    best = sorted(people, key=lambda row: (-row[2], row[0]))[:31]
    table("salon", "id:number,item_id:number,quality:number,special:number",
          everybody + [(8000 + n, row[0], row[2], 1) for n, row in enumerate(sorted(best), 1)])
    english("staff", texts + [pair(row[-1]) for row in TRAINING])

#!/usr/bin/env python3
"""The company: its head, its levels, its studios, the platforms it makes games for, and the calendar. Texts: company.txt, research.txt."""
import math
import re

from make import english, items, pair, sections, table
from words import ATTRIBUTES, TYPES

texts, english_texts = sections("company.txt"), []


def said(text):
    english_texts.append(pair(text))
    return english_texts[-1][0]


def parts(line):
    return [part.strip() for part in line.split("|")]


# ---- The head of the company ----

def heads():
    figures = [(1, "fkdblsn_half", "fkdblsn", 113, 1), (2, "nvqiangren_quanshenxiang", "glnqr", 111, 2),
               (1, "xizhuangnan_quanshenxiang", "xzgldqyj", 112, 2), (2, "ssnmt_half", "ssnmt", 114, 1)]
    rows = [(id, said(parts(line)[0]), said(parts(line)[1]) if parts(line)[1] else "", sex, half, whole, f"friend_{face}", group, "1,100", "1,600", "2,100;1,22008")
            for id, ((sex, half, whole, face, group), line) in enumerate(zip(figures, texts["heads"]), 1)]
    table("ceo", "id:number,name:text,desc:text,sex:number,ui_action:text,action:text,avator:text,talent_group:number,way_1:text,way_2:text,way_3:text",
          rows + [(0, "", "", 0, "", "", "", 0, "", "", "")])

    effects = [(108, 1, 1, 3), (107, 1, 1, 4), (113, 1, 1, 5), (117, 0.5, 2, 6), (118, 0.05, 2, 7), (115, 1, 2, 8),
               (108, 1, 1, 1), (118, 0.05, 1, 2), (115, 1, 1, 3), (107, 1, 2, 4), (114, 2, 2, 5), (117, 0.5, 2, 6)]
    table("ceo_attr", "talent_id:number,group:number,name:text,icon:text,desc:text,talent_type1:number,value:real,talent_grow:real,lv_max:number,"
          "cost_value:number,cost_up:number,unlock_lv:number",
          [(id, 1 + (id > 6), said(parts(line)[0]), f"ceo1_talent{(id - 1) % 6 + 1}", said(parts(line)[1]), type, value, value, 20, cost, 1, lv)
           for id, ((type, value, cost, lv), line) in enumerate(zip(effects, texts["talents"]), 1)])

    rates = [10000, 2000, 1000, 500, 400, 300, 200, 100, 50, 10]
    skills = []
    for id, line in enumerate(texts["skills"], 1):
        name, desc, step = parts(line)
        for lv, rate in enumerate(rates, 1):
            skills.append((id, lv, said(name), said(desc.replace("$n", str(lv * int(step)))), f"ceo_skill{id}", id, lv * int(step), 0, rate, 0, 0))
    table("ceo_skill", "id:number,lv:number,name:text,desc:text,icon:text,skill_type1:number,value1:number,value2:number,rate1:number,rate_add2:number,"
          "rate_add3:number", skills)
    table("ceo_exp", "lv:number,exp:number", [(lv, 5 * lv if lv < 30 else 900000 + lv - 30) for lv in range(1, 101)])


# ---- Levels, and what they open ----

GATES = [  # level, node on the district map, previewed, fame, name, picture, what may be won
    (11, "", 1, 0, "员工深造 = Further Study", "shenzao", ""), (5, "", 0, 0, "", "", ""), (1, "", 0, 0, "", "", ""),
    (12, "", 1, 0, "游戏大赛 = Game Contest", "game", "1;22024;22201"), (3, "", 0, 0, "", "", ""),
    (30, "", 1, 0, "主机研发 = Console Workshop", "zhujiyanfa", ""), (8, "panel_travel", 1, 0, "旅游协会 = Travel Club", "travel", "22305;9;10;22011"),
    (7, "panel_bar", 1, 0, "酒吧 = Bar", "bar", ""), (7, "panel_altar", 0, 0, "", "", ""),
    (4, "panel_game", 1, 0, "世界游戏展 = World Game Show", "tuitu", ""), (3, "", 0, 0, "", "", ""),
    (14, "", 1, 0, "世界任务 = World Missions", "world_task", "51;22514"), (23, "", 0, 0, "", "", ""), (25, "", 0, 0, "", "", ""),
    (7, "", 1, 0, "规模解锁 = New Platforms", "guimojiesuo", ""), (1, "", 0, 0, "", "", ""),
    (10, "", 1, 800, "投资人大赛 = Investors' Arena", "touziren", "50;22515"), (4, "", 1, 0, "老爹任务 = Papa's Tasks", "father", "621;22505;22511;7"),
    (5, "", 1, 0, "销售游戏 = Selling Games", "xiaoshou", "1;14"), (6, "", 1, 0, "市场竞赛 = Market Share", "mark", "2;9;10;11"), (7, "", 0, 0, "", "", ""),
    (15, "", 1, 1800, "交易行 = Trading House", "trade", ""), (13, "", 1, 0, "回收站 = Recycling", "huishouzhan", "22305;22201;22202;22024"),
    (9, "", 0, 0, "道具商店 = Item Shop", "", ""), (18, "", 0, 0, "员工被捕 = Arrested Staff", "", ""), (9, "panel_guild", 1, 0, "商会 = Guild", "shanghui", ""),
    (15, "", 0, 0, "解雇员工 = Dismissing Staff", "", "")]
STUDIOS = {1: 1, 10: 2, 13: 3, 18: 4, 20: 5, 25: 6, 30: 7, 35: 8, 40: 9, 45: 10}  # from this level on, so many
APTITUDE = [1, 3, 5, 6, 7, 8, 9, 10, 15]


EXP = {1: 4, 2: 22, 10: 540, 50: 53709}  # between these, each doubling of the level asks for the same times more
FIRST_HOUR = {4: 95, 5: 150, 6: 170}  # what the missions there bring, and a game or two


def exp(lv):
    if lv in FIRST_HOUR:
        return FIRST_HOUR[lv]
    low, high = max(at for at in EXP if at <= lv), min(at for at in EXP if at >= lv)
    return EXP[lv] if low == high else round(EXP[low] * (lv / low) ** math.log(EXP[high] / EXP[low], high / low))


def talents(lv):
    """How many points a game's team may set: as economy::talents reckons."""
    return 1 + lv // 5


NEWS = {  # by gate, where there is no name, or it doesn't tell what is new
    2: "开放：<j>员工培训<=> = New: <j>Staff Training<=>", 5: "开放：<j>段位<=> = New: <j>League<=>", 9: "开放：<j>祭坛<=> = New: <j>Altar<=>",
    13: "一次可以<j>连做几款<=>游戏 = New: <j>several copies<=> of a game at once", 15: "开放：<j>新平台<=> = New: <j>Platforms<=>",
    25: "小心：<j>员工可能被捕<=> = Careful: <j>staff can be arrested<=>"}


def level_news(lv):
    """What the celebration lists."""
    news = [f"员工等级上限提升到<g>{lv}<=>级 = Staff can reach level <g>{lv}<=>"]
    if lv in STUDIOS:
        news.append(f"可以拥有<g>{STUDIOS[lv]}<=>间工作室 = You may own <g>{STUDIOS[lv]}<=> studios")
    if talents(lv) > talents(lv - 1):
        news.append(f"开发游戏时有<g>{talents(lv)}<=>个天赋点 = Each game gets <g>{talents(lv)}<=> talent points")
    for id, (at, _, _, fame, name, icon, _) in enumerate(GATES, 1):
        if at != lv or not (name or id in NEWS):
            continue
        more = (f"（声望{fame:,}起）", f", from {fame:,} fame on") if fame else ("（50名粉丝起）", ", from 50 fans on") if icon == "mark" else ("", "")
        news.append(NEWS.get(id) or "开放：<j>{}<=>{} = New: <j>{}<=>{}".format(pair(name)[0], more[0], pair(name)[1], more[1]))
    news += texts["levels"][lv - 2:lv - 1] if lv > 1 else []
    return said(" = ".join("".join(f"{text};" for text in language) for language in zip(*map(pair, news)))) if lv > 1 else ""


def levels():
    table("company_exp", "lv:number,exp:number,employee_lv:number,building_lv:number,studio_count:number,aptitude:number,npc_count:number,dev_point:number,"
          "money:number,point:number,doc:text",
          [(lv, exp(lv), lv, min(lv, 5), max(count for from_lv, count in STUDIOS.items() if from_lv <= lv), APTITUDE[lv - 1] if lv < 10 else 20, 1,
            1 + (lv == 50), 1000 * lv * (lv > 1), 0 if lv == 1 else 10 if lv < 10 else 20, level_news(lv)) for lv in range(1, 51)])
    describe = {int(line.split()[0]): line.split(maxsplit=1)[1] for line in texts["gates"]}
    table("system_unlock", "id:number,lv:number,plot:text,remind:number,prestige:number,name:text,icon:text,describe:text,item:text",
          [(id, lv, plot, remind, fame, said(name) if name else "", icon, said(describe[id]) if id in describe else "", gifts)
           for id, (lv, plot, remind, fame, name, icon, gifts) in enumerate(GATES, 1)])


# ---- Studios ----

# Level of the company, points to come earlier, money, materials, seconds.
STUDIO_LEVELS = [(1, 0, 0, "", 20), (4, 50, 6000, "22501,30;22502,30", 60), (8, 100, 20000, "22501,50;22502,50;22503,5", 600),
                 (12, 150, 75000, "22505,40;22504,40;22001,1", 2400), (15, 200, 130000, "22505,50;22504,50;22506,10;22001,1", 3000),
                 (18, 250, 185000, "22505,60;22504,60;22506,20;22001,2", 3600), (21, 300, 240000, "22507,60;22508,60;22001,2", 4200),
                 (25, 350, 295000, "22507,70;22508,70;22509,5;22001,3", 4800), (29, 400, 350000, "22507,80;22508,80;22509,10;22001,3", 5400),
                 (33, 450, 405000, "22507,90;22508,90;22509,20;22001,4", 6000)]
BONUS = [10, 20, 35, 50, 65, 80, 95, 110, 125, 140]
OPENS = {  # the types that each level adds
    1: [[4, 7, 9], [10, 12, 14], [2, 5], [11], [6], [1], [8], [13], [3], [15]],
    2: [[4, 7, 9], [10, 12, 5], [3, 14], [2], [1], [6], [11], [15], [8], [13]],
    3: [[4, 7, 9], [10, 8, 15], [12, 13], [6], [1], [5], [14], [2], [11], [3]],
    4: [[4, 7, 9], [10, 11, 2], [14, 12], [3], [6], [5], [13], [1], [8], [15]]}
OPENS[31] = OPENS[1]
STYLE_PRICES = {31: (1, 3000, 20, 1), 1: (2, 100, 20, 1), 2: (2, 200, 40, 2), 3: (2, 300, 60, 4), 4: (2, 500, 80, 6)}  # currency, price, seconds, from studio level


def studios():
    rows = []
    for line in texts["studios"]:
        name, place, attribute = parts(line.split(maxsplit=1)[1])
        style, attribute = int(line.split()[0]), int(attribute)
        currency, price, seconds, style_lv = STYLE_PRICES[style]
        types = []
        for lv, ((need, points, money, materials, time), added) in enumerate(zip(STUDIO_LEVELS, OPENS[style]), 1):
            types += added
            bonus, opened = pair(ATTRIBUTES[attribute - 1]), [pair(TYPES[type - 1]) for type in added]
            joined = "、".join(zh for zh, _ in opened), ", ".join(en for _, en in opened)
            if style == 31 and lv == 1:
                decs = f"一间崭新的工作室，{bonus[0]}+{BONUS[0]}；可以开发{joined[0]} = Brand new: {bonus[1]} +{BONUS[0]}；Makes {joined[1]}"
            else:
                decs = f"{bonus[0]}+{BONUS[lv - 1]}，{'可以开发' if lv == 1 else '新增'}{joined[0]} = {bonus[1]} +{BONUS[lv - 1]}, {'makes' if lv == 1 else 'adds'} {joined[1]}"
            needs = [need.split(",") for need in materials.split(";") if need]
            rows.append((style, lv, "gl", said(name), said(place), 1 + (lv > 1), style_lv, need, 2, points, currency if lv == 1 else 1, price if lv == 1 else money,
                         items(id for id, _ in needs), items(count for _, count in needs), seconds if lv == 1 else time, 2, said(decs), "", "",
                         f"{attribute};{BONUS[lv - 1]}", said(decs), "490;700" if lv == 1 else "", "", "img_clock" if (style, lv) == (1, 1) else "", 1, items(types)))
    table("studio", "id:number,lv:number,bubble:text,name:text,place_doc:text,default:number,style_lv:number,need_lv:number,price_type:number,price:number,"
          "up_price_type:number,up_price:number,up_item:text,up_item_count:text,up_seconds:number,speed_up_price_type:number,doc:text,text_add_type:text,"
          "text_add_value:text,text_attrs:text,decs:text,progress:text,left:text,right:text,open:number,game_type:text", rows)

    plots = zip("ABCDEFGHIJ", [1, 10, 15, 18, 20, 50, 60, 70, 80, 100], [0, 500, 1200, 1800, 2700, 4500, 7500, 10000, 15000, 20000])
    table("studio_open", "id:number,name:text,zone:number,lv:number,img:text,prestige:number",
          [(id, said(f"{plot}座 = Block {plot}"), 1 + (id > 4), lv, f"studio_{plot.lower()}", fame) for id, (plot, lv, fame) in enumerate(plots, 1)])
    costs = [10000, 20000, 50000, 100000, 170000, 260000, 370000, 500000, 650000, 820000]
    table("studio_build", "id:number,cost:number,time:number", [(id, cost, 3600) for id, cost in enumerate(costs, 1)])
    table("studio_change", "type:number,index:number,build_cost_type:number,build_cost:number,build_time:number,change_cost_type:number,change_cost:number,"
          "change_time:text", [(type, index, 1, 100 * (index == 1), 20 * (index == 1), 1, 0, "") for type in (1, 2, 3) for index in range(1, 11)])


# ---- Platforms and consoles ----

PICTURES = ["phone", "handheld", "goggles", "cartridge", "home", "next", "mini", "web", "pc"]
HANDHELD_PRICES = [3000, 6000, 9000, 13000, 17000, 21000, 25000]
POINTS = {1: [(2, 1, 0), (2, 1, 1), (2, 2, 1), (2, 2, 2), (3, 2, 2)], 2: [(2, 1, 0), (2, 1, 1), (2, 2, 1), (2, 2, 2), (3, 2, 2), (4, 3, 3), (5, 3, 4)],
          3: [(4, 1, 0), (6, 1, 1), (8, 2, 1), (8, 3, 2), (9, 3, 3), (10, 4, 4), (11, 5, 5), (12, 6, 6)]}


def node_price(platform, node):
    return 0 if platform == 1 else HANDHELD_PRICES[node - 1] if platform == 2 else 4000 * (platform - 3 + (platform - 2) * node)


def platforms():
    rows = []
    for platform, nodes in sections("research.txt").items():
        platform = int(platform)
        for node, line in enumerate(nodes, 1):
            name, desc, bonuses = parts(line)
            kinds, subs, labels, values = [], [], [], []
            for letter, value in re.findall(r"([a-z])(\d+)", bonuses):
                attribute = "samcit".index(letter) + 1 if letter != "d" else 0
                kinds.append(1 if attribute else 7)
                subs += [attribute] if attribute else []
                labels.append(pair(ATTRIBUTES[attribute - 1] if attribute else "开发时间 = Dev time"))
                values.append(value if attribute else f"-{int(value) / 100:g}")
            costs = POINTS[platform][node - 1] if platform in POINTS else (2 * platform + 2 * node, platform + node, platform // 2 + node)
            price = node_price(platform, node)
            rows.append((platform, said(name), f"{PICTURES[platform - 1]}_{node}", said(desc), node, (platform + 2) // 3, ";".join(map(str, kinds)),
                         ";".join(map(str, subs)), said(" = ".join(";".join(language) for language in zip(*labels))), ";".join(values), *costs, int(price > 0), price))
    table("scope", "scope_id:number,scope_name:text,icon:text,des:text,node:number,platform:number,add_type:text,sub_type:text,type_name:text,add_value:text,"
          "expend1:number,expend2:number,expend3:number,expend_type:number,expend_count:number", rows)
    table("scope_arg", "group:number,index:number,value:number",
          [(1, index, 2 + index) for index in range(1, 4)] + [(2, index, 4 + (index - 1) % 3) for index in range(1, 10)] + [(0, 0, 0)] * 9)

    templates = [("便携模板 = Portable", 300000, 50, 20, 5, 21600, 70, 10, "zhuji_bianxie", 15, 20, 10, 20),
                 ("主机模板 = Home Console", 600000, 50, 50, 30, 64800, 50, 25, "zhuji_zhangji", 10, 10, 15, 25),
                 ("PC模板 = PC", 1000000, 30, 80, 60, 129600, 30, 35, "zhuji_pc", 6, 5, 20, 35)]
    table("game_console_init", "type:number,id1:number,count1:number,id2:number,count2:number,id3:number,count3:number,id4:number,count4:number,time:number,"
          "success:number,lv:number,name:text,icon:text,auth_times:number,use_times:number,use_lv_min:number,use_lv_max:number",
          [(type, 1, *sum(zip((money, *points), (9, 10, 11, None)), ())[:7], time, success, lv, said(name), icon, *unread)
           for type, (name, money, a, b, c, time, success, lv, icon, *unread) in enumerate(templates, 1) for points in [(a, b, c)]])
    times, energy = [90, 150, 300, 480, 900, 1200, 3600, 0], [9, 12, 15, 18, 24, 27, 30, 33]
    table("game_console_option", "id:number,time:number,energy:number", [(id, *step) for id, step in enumerate(zip(times, energy), 1)])


# ---- The calendar: a game year is twelve days, a month one ----

MONTHS = ["吸血鬼 = Vampire", "牛头人 = Minotaur", "独眼巨人 = Cyclops", "泰坦 = Titan", "九头蛇 = Hydra", "大天使 = Archangel", "黑龙 = Black Dragon",
          "骷髅龙 = Bone Dragon", "狮鹫 = Griffin", "骑士 = Knight", "美杜莎 = Medusa", "祭司 = Priest"]
YEARS = """白羊 = Aries, 金牛 = Taurus, 双子 = Gemini, 巨蟹 = Cancer, 狮子 = Leo, 处女 = Virgo, 天秤 = Libra, 天蝎 = Scorpio, 射手 = Sagittarius, 摩羯 = Capricorn,
水瓶 = Aquarius, 双鱼 = Pisces, 猎户 = Orion, 天鹅 = Swan, 天琴 = Lyre, 天鹰 = Eagle, 大熊 = Great Bear, 小熊 = Little Bear, 飞马 = Flying Horse, 海豚 = Dolphin,
狐狸 = Fox, 天兔 = Hare, 孔雀 = Peacock, 凤凰 = Phoenix, 鲸鱼 = Whale, 长颈鹿 = Giraffe, 猞猁 = Lynx, 乌鸦 = Crow, 巨爵 = Cup, 天箭 = Arrow, 盾牌 = Shield,
英仙 = Hero, 仙后 = Queen, 仙王 = Old King, 仙女 = Lady, 武仙 = Strongman, 牧夫 = Herdsman, 御夫 = Charioteer, 蛇夫 = Snake Charmer, 天龙 = Dragon, 豺狼 = Wolf,
小狮 = Little Lion, 小犬 = Puppy, 大犬 = Great Dog, 猎犬 = Hounds, 小马 = Pony, 蝎虎 = Lizard, 天鹤 = Crane, 杜鹃 = Toucan, 天燕 = Swift, 飞鱼 = Flying Fish,
剑鱼 = Swordfish, 天鸽 = Dove, 船帆 = Sails, 罗盘 = Compass, 时钟 = Clock, 望远镜 = Telescope, 显微镜 = Microscope, 圆规 = Dividers, 画架 = Easel, 玉夫 = Sculptor,
天炉 = Furnace, 北冕 = Northern Crown"""


def calendar():
    years = [said(year) for year in re.split(r",\s+", YEARS)]
    table("calendar_effects", "year:number,month:number,effect_name1:text,effect_name2:text,effect_type:number,effect_value:number",
          [(year, month, name, said(month_name), 0, 0) for year, name in enumerate(years, 1) for month, month_name in enumerate(MONTHS, 1)])
    table("calendar_activity", "id:number,lv_min:number,lv_max:number,name:text,doc:text,start:text,end:text,week_days:text", [])


if __name__ == "__main__":
    heads()
    levels()
    studios()
    platforms()
    calendar()
    english("company", english_texts)

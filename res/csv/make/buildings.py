#!/usr/bin/env python3
"""The houses of the district at every level: what they cost, how long they take, and what is made in them."""
from make import items, table

# A house and its picture; below it a line for each level.
HOUSES = """
= 餐厅 canting
两口锅，一位厨师，三种点心。
多了一台冰箱，和一位看守冰箱的人。
厨师升任主厨，帽子高了十厘米。
有了包间，老板可以安静地吃泡面。
美食评论家吃哭了，又点了一份。
= 图书馆 tushuguan
三百本书，有一本已经没人敢还了。
新开了冷门知识区，永远满座。
馆员是一只猫，主管睡觉。
天花板画上了星空，看书的人都在看天花板。
安静到能听见灵感落地。
= 医院 yiyuan
专治久坐、熬夜和编译错误。
新增“假装在听”康复科。
护士用表情包写病历。
颈椎科门口，排着全体程序员。
院长的药方只有一行：早点回家。
= 旅游协会 lvxingshe
一张地图，和一位迷路的导游。
导游找到了，地图丢了。
橱窗里摆着海报、手办，和一点远方。
行李箱在这里学会了自己走路。
护照盖满的人，可以在墙上留个脚印。
= 实验室 shiyanshi
门上写着：请勿喂食试管。
爆炸降到每天一次，下午三点。
机器人助手学会了倒咖啡，正在学停。
这里的灰尘会让人打喷嚏，然后变聪明。
他们造出了时间机器，可惜只能快进到周一。
= 人才市场 rencai
一张长桌，一摞简历，一位紧张的年轻人。
有了候场区，紧张的人可以坐着紧张。
简历里开始出现会飞的人。
面试官也递了一份简历。
传说在这里能招到任何人，包括你自己。
= 报刊亭 baokan
卖昨天的报纸，便宜一半。
开始卖今天的报纸，消息还是昨天的。
老板认识每一条八卦的爸爸妈妈。
能买到明天填字游戏的答案。
头条可以预订，坏消息半价。
= 交易行 jiaoyisuo
三个货架，一杆老秤。
换了电子秤，老秤退休当了保安。
讨价还价请上二楼，一楼会吵醒猫。
敲坏了四把拍卖槌，都是好消息。
全城的东西都在这里换过主人，猫除外。
= 公司 gongsi
从这里回公司，咖啡应该还热着。
门口多了一盆植物，它也打卡。
大堂有了回声，前台每天和它问好。
电梯会说“辛苦了”，听得出是真心的。
屋顶能停直升机，目前停着一辆自行车。
= 警察局 paichusuo
被带走的员工在这里喝茶，等你来解释。
= 酒吧 dajiuba
下班后的真心话，从第二杯果汁开始。
= 祭坛 jitan
供上钻石，许个愿。请别许“没有Bug”。
= 回收站 huishouzhan
卖不掉的游戏在这里变成有用的东西。
= 世界游戏展 shijieyouxishai
从这里出发，去世界各地的游戏展。记得带伴手礼。
= 商会 shanghui
和别的老板坐在一起，假装不打听收入。
圆桌变大了，话变少了，点心变多了。
会徽是一位理事的孩子画的，大家都说好。
会议记录开始押韵了。
全城的钟，都照这里的午饭时间走。
"""
NEED = {1: range(200, 205), 2: range(200, 205), 3: (9, 12, 16, 22, 30), 4: (8, 12, 17, 23, 31), 5: (10, 14, 18, 24, 32), 6: (1, 6, 12, 20, 30), 7: (5, 11, 17, 25, 35),
        8: (15, 20, 26, 33, 41), 9: (1, 10, 20, 30, 40), 10: (5,), 11: (7,), 12: (7,), 13: (13,), 14: (4,), 15: (9, 14, 20, 28, 38)}
RESTAURANT = (20000, 80000, 250000, 400000, 800000)
LIBRARY = (80000, 150000, 300000, 500000, 900000)
# What a house makes: item, seconds, money, materials and the level that brings it.
MADE = {
    1: [(22021, 600, 1500, {22101: 10}, 1), (22022, 1200, 2000, {22101: 10, 22021: 1}, 1), (22023, 2400, 4000, {22101: 10, 22022: 1}, 1)],
    2: [(21015, 600, 2592, {}, 1), (20003, 1200, 3456, {}, 2), (22001, 14400, 60000, {21015: 10}, 3)],
    3: [(22019, 300, 400, {}, 1), (22020, 600, 900, {}, 2), (22022, 1800, 3500, {22020: 1}, 3)],
    4: [(22016, 900, 3000, {}, 1), (22017, 1800, 6000, {22016: 1}, 2), (22018, 3600, 12000, {22017: 1}, 3), (22201, 1800, 6000, {}, 4), (22401, 2400, 12000, {}, 5)],
    5: [(22102, 600, 300, {}, 1), (21011, 1800, 4000, {22102: 5}, 2), (22202, 2400, 9000, {}, 3), (22008, 7200, 50000, {21011: 5}, 4), (22011, 28800, 150000, {22008: 2}, 5)],
}


def price(id, level, need):
    if id <= 2:
        return (RESTAURANT, LIBRARY)[id - 1][level - 1]
    return 0 if id == 9 and level == 1 else max(1000, round(0.12 * need**2.4) * 1000)


def rows():
    for id, house in enumerate(HOUSES.split("= ")[1:], 1):
        head, *docs = house.strip().split("\n")
        name, icon = head.split()
        for level, (need, doc) in enumerate(zip(NEED[id], docs, strict=True), 1):
            blueprints = (0, 0, 0, 3, 5)[level - 1] if id <= 2 else (0, 0, 0, 1, 2)[level - 1]
            slots = []
            for item, time, money, materials, since in (MADE.get(id, []) + 5 * [(0, 0, 0, {}, 1)])[:5]:
                slots += (item, 1, time, 1, money, items(materials)[:-1], items(materials.values())[:-1]) if level >= since else (0, 1, 0, 1, 0, "", "")
            yield (id, level, name, f"{icon}_{level}", doc, 2, need, 2 * (level > 1), 100 * level * (level > 1), 1, price(id, level, need), 22001 * (blueprints > 0), blueprints,
                   50 * level if id <= 2 else 40 + 20 * need if level == 1 else 120 * need, 2, "490;650" if level == 1 else "", *slots, 0, 0)


table("garden_building", "id:number,lv:number,name:text,icon:text,place_doc:text,default_open:number,need_lv:number,price_type:number,price:number,up_price_type:number,"
      "up_price:number,up_item:number,up_item_count:number,up_seconds:number,speed_up_price_type:number,progress:text,"
      + "".join(f"produce{n}:number,count{n}:number,time{n}:number,pay_type{n}:number,pay_count{n}:number,item_type{n}:text,item_count{n}:text," for n in range(1, 6))
      + "sales_volume:number,pose:number", rows())

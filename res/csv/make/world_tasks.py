#!/usr/bin/env python3
"""What all players hand in together, for five bands of levels, and what the ranking of each band brings."""
from make import table

BANDS = [(1, 15), (16, 25), (26, 35), (36, 45), (46, 999)]
# What the first band is asked for: title, kind, item or (subject, type, score), how many at once, reward, from and to how many in all, points.
# In every further band once more as many things, or a better game.
TASKS = [
    ("潜水队上岸了，想吃会响的糖", 1, 22301, 10, (1, 12000), 200, 300, 10),
    ("南极站的手柄全冻住了", 1, 22302, 5, (51, 1), 100, 200, 15),
    ("灯塔停电，请送香薰蜡烛", 2, 22303, 10, (1, 12000), 200, 300, 10),
    ("给鲸鱼听的电台缺唱片", 2, 22304, 5, (51, 1), 100, 200, 15),
    ("世界猫咪大会筹备早餐", 3, 22305, 10, (1, 12000), 200, 300, 10),
    ("沙漠图书馆夜里要开灯", 3, 22306, 5, (51, 1), 100, 200, 15),
    ("月球基地的墙太空了", 4, 22016, 5, (1, 18000), 200, 300, 10),
    ("博物馆征集未来的古董", 4, 22017, 2, (51, 1), 100, 200, 15),
    ("埋一颗时间胶囊，要装满", 4, 22018, 1, (51, 2), 20, 30, 30),
    ("七天的火车，只有一副牌", 5, (0, 9, 60), 1, (51, 1), 10, 15, 10),
    ("小镇选新镇长，先练练手", 5, (0, 4, 80), 1, (51, 2), 10, 15, 20),
    ("草莓田请求防守支援", 5, (0, 7, 70), 1, (51, 1), 10, 15, 14),
    ("环球接力赛还差一棒", 5, (0, 12, 75), 1, (51, 1), 10, 15, 16),
    ("大脑体操队正在热身", 6, (0, 10, 70), 1, (51, 1), 10, 15, 14),
    ("两座小岛要分个高下", 6, (0, 14, 65), 1, (51, 1), 10, 15, 12),
    ("天文台想看看别的宇宙", 6, (1, 0, 80), 1, (51, 2), 10, 15, 20),
    ("流浪动物之家的开放日", 6, (7, 0, 65), 1, (51, 1), 10, 15, 12),
    ("世界厨师节还缺饭后节目", 7, (6, 0, 75), 1, (51, 1), 10, 15, 12),
    ("赤道不见了，急需侦探", 7, (8, 0, 80), 1, (51, 1), 10, 15, 16),
    ("运动会下雨，改在室内", 7, (11, 0, 70), 1, (51, 1), 10, 15, 10),
]
GIFTS = {22301: "根棒棒糖", 22302: "台复古掌机", 22303: "支香薰蜡烛", 22304: "张黑胶唱片", 22305: "条小鱼干", 22306: "块会发光的石头"}
PLACES = [(1, 1), (2, 2), (3, 3), (4, 10), (11, 50), (51, 100), (101, 300), (301, 500), (501, 99999)]
COINS = ["100;10;", "70;7;", "50;5;", "30;3;", "20;2;", "20;1;", "20;", "10;", "5;"]


def tasks():
    for band, levels in enumerate(BANDS):
        for n, (title, kind, wanted, single, (coin, count), least, most, score) in enumerate(TASKS, 1):
            things = isinstance(wanted, int)
            subject, type, needed = (0, 0, 0) if things else wanted
            single *= band + 1 if things else 1
            count *= band + 1
            yield (20 * band + n, *levels, band + 1, kind, 1, "", title, 0, subject, type, min(95, needed + 5 * band) if needed else 0, wanted if things else 0,
                   single, f"1;{count}" if coin == 1 else f"{coin};{count};", least + 100 * band * things, most + 100 * band * things, score)


def needs():
    for n in range(60):
        item, step = 22301 + n // 10, n % 10 + 1
        count = step * (5 if item % 2 == 0 else 10)
        yield n + 1, f"收集{count}{GIFTS[item]}", 2 - step % 2, item, count, "1;", f"{10000 * step};", 20 - 10 * (step % 2)


table("world_task", "id:number,lv_min:number,lv_max:number,group:number,type:number,weight:number,name:text,doc:text,scope:number,game_subject:number,game_type:number,"
      "game_score:number,need_id:number,single_count:number,single_rewards:text,total_min:number,total_max:number,score:number", tasks())
table("world_task_need", "id:number,doc:text,star:number,need_item:number,need_count:number,rewards_id:text,rewards_count:text,progress:number", needs())
table("world_task_rank", "id:number,index_min:number,index_max:number,group:number,rewards_id:text,rewards_count:text",
      [(100 * group + n, *places, group, "51;22516;" if n < 7 else "51;", coins)
       for group in range(1, 6) for n, (places, coins) in enumerate(zip(PLACES, COINS), 1)])

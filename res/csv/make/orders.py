#!/usr/bin/env python3
"""What visitors order, by company level: how hard, for which platform, which goods, and what they pay. The server draws from these weights."""
from make import items, table

OPEN = [1, 7, 12, 17, 22, 27, 32, 37, 42]  # the level at which a platform is asked for


def order(lv):
    early = lv < 5
    newest = sum(lv >= level for level in OPEN)
    weights = [10 if n < newest else 0 for n in range(9)]
    harder = [20 * (n == newest - 1) + weight for n, weight in enumerate(weights)]
    scores = [min(85, 30 + 3 * (lv - level)) if lv >= level else 0 for level in OPEN]
    goods = [(22016, 2 + lv // 5), (22017, 1 + lv // 10), (22018, 1 + lv // 20)]
    pay = [("1;", items([1500 + 250 * lv]), "60;"), ("7;6;", items([5 + lv, 2 + lv * lv // 10]), "15;15;"), ("22021;22024;22503;", "1;1;1;", "6;3;1;")]
    return (lv, "0;0;0;" if early else "0;10;10;", "100;0;0;" if early else "94;6;0;", items(weights), items(harder), "1;1;1;" if early else "3;1;1;",
            "0;" if lv < 4 else "0;1;", "100;" if lv < 4 else "75;25;", items(scores), 0.1, 0.1,
            *(cell for id, count in goods for cell in (items([id]), items([count]), "1;")), 0.1, *(cell for group in pay for cell in group))


table("npc_mission", "lv:number,str_difficulty:text,str_weight:text,str_scope2:text,str_scope3:text,str_count:text,type_factor:text,str_type_weight:text,"
      "str_score_base:text,game_count_base:real,item_type_base:real," + ",".join(f"str_items{n}:text,items_count{n}:text,items_weight{n}:text" for n in (1, 2, 3))
      + ",rewards_type_base:real," + ",".join(f"str_rewards{n}:text,rewards_count{n}:text,rewards_weight{n}:text" for n in (1, 2, 3)), map(order, range(1, 51)))

#!/usr/bin/env python3
"""What places bring in the market ranking and in the game contest, by tier; and who fights for the investors' contest when no player is there."""
import csv

from make import FOLDER, table

PLACES = [(1, 1), (2, 2), (3, 3), (4, 10), (11, 20)]
POINTS = {4: (5, 0, 0), 5: (10, 5, 0), 10: (15, 10, 5), 13: (20, 15, 10), 16: (25, 20, 15), 19: (30, 25, 20), 22: (35, 30, 25), 23: (40, 35, 30), 24: (50, 40, 35)}  # from tier
# Talent points of each kind by place, for some tiers; those between lie on a line.
TALENT = {1: ((5, 5, 4, 3, 2), (4, 3, 2, 1, 1), (3, 2, 1, 0, 0)), 12: ((10, 9, 7, 6, 5), (8, 7, 6, 5, 4), (5, 4, 2, 1, 0)),
          24: ((16, 13, 10, 9, 8), (12, 10, 8, 7, 6), (8, 7, 6, 3, 2))}


def talent(tier, kind, place):
    low, high = (1, 12) if tier <= 12 else (12, 24)
    a, b = TALENT[low][kind][place], TALENT[high][kind][place]
    return a + ((b - a) * (tier - low) * 2 + high - low) // (2 * (high - low))


def market():
    money = [5000, 4000, 3000, 2000, 1000]
    for tier in range(1, 25):
        points = (*POINTS.get(max((t for t in POINTS if t <= tier), default=0), (0, 0, 0)), 0, 0)
        for place, span in enumerate(PLACES):
            rewards = [(1, money[place]), (2, points[place]), *((9 + kind, talent(tier, kind, place)) for kind in range(3))]
            yield (5 * tier - 4 + place, *span, *(cell for id, count in rewards for cell in ((id, count) if count else (0, 0))), tier)
        money = [-(-amount * 11 // 10) for amount in money]


def robots():
    """The weakest come first, save for three who know their place."""
    with (FOLDER / "employee.csv").open(encoding="utf-8") as file:
        staff = sorted((int(row["quality:number"]), int(row["employee_id:number"])) for row in csv.DictReader(file))
    kinds = [kind for _, kind in staff if kind not in (111, 311, 701, 711)]
    for at, kind in ((0, 311), (41, 111), (63, 711)):
        kinds.insert(at, kind)
    return [(1001 + n, kind) for n, kind in enumerate(kinds)]


def lineups():  # places, company level, from which robot on, quality, stars and level of its three
    for first, last, low, high, weakest, quality, star, level in [
            (1, 10, 30, 40, 1040, (30, 40), (2, 3), (24, 30)), (11, 50, 27, 35, 1030, (20, 40), (2, 3), (20, 26)), (51, 100, 24, 30, 1024, (20, 30), (1, 3), (16, 22)),
            (101, 500, 20, 26, 1018, (10, 30), (1, 2), (12, 18)), (501, 1000, 15, 20, 1012, (10, 20), (1, 2), (8, 14)), (1001, 3000, 10, 15, 1006, (0, 20), (1, 1), (4, 10)),
            (3001, 10000, 10, 15, 1001, (0, 10), (1, 1), (1, 6))]:
        yield (first, last, low, high, *3 * (weakest, min(weakest + 30, 1064), *quality, *star, *level))


table("rank_market_reward", "id:number,rank_min:number,rank_max:number," + ",".join(f"reward_id{n}:number,count{n}:number" for n in range(1, 6)) + ",rank_id:number", market())
table("match_rewards", "rank_id:number,type:number,str_item:text,str_count:text",
      [(tier, type, "22201;22024;1;", f"3;2;{2000 * tier};") for tier in range(1, 25) for type in range(1, 5)])
table("arena_robot", "rank_min:number,rank_max:number,lv_min:number,lv_max:number," + ",".join(
      f"empl_id_{k}_min:number,empl_id_{k}_max:number,quality_{k}_min:number,quality_{k}_max:number,star_{k}_min:number,star_{k}_max:number,"
      f"empl_lv_{k}_min:number,empl_lv_{k}_max:number" for k in (1, 2, 3)), lineups())
table("arena_robot2", "id:number,empl_id:number", robots())

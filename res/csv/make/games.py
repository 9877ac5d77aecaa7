#!/usr/bin/env python3
"""What a type, a subject and a platform make together, and the tables that hold a row for each pair of them."""
from make import items, table

PLATFORMS = range(1, 11)
EXP_EMPLOYEE = [5, 10, 30, 40, 50, 60, 70, 80, 90, 100]
EXP_COMPANY = [4, 10, 15, 22, 31, 42, 55, 70, 87, 106]
SUBJECT_COST = [19, 20, 10, 12, 11, 8, 13, 8, 22, 17, 11, 13, 9, 16, 11]
TYPE_COST = [30, 20, 22, 20, 18, 19, 22, 17, 11, 9, 10, 9, 7, 18, 5]


def game_items(type, subject, platform):
    """Five items, one for each quality. Platforms 4 to 10 came later and have numbers of their own."""
    first, start, platforms = (1, 0, 3) if platform <= 3 else (4, 110000, 7)
    at = start + type * 1000 + 1 + 5 * ((subject - 1) * platforms + platform - first)
    return range(at, at + 5)


if __name__ == "__main__":
    table("game", "scope:number,text_item_ids:text,type:number,subject:number,exp_employee:number,exp_company:number,box_rate:number",
          [(platform, ";".join(map(str, game_items(type, subject, platform))), type, subject,
            EXP_EMPLOYEE[platform - 1], EXP_COMPANY[platform - 1], 3000)
           for type in range(1, 16) for subject in range(1, 16) for platform in PLATFORMS])
    table("dev_cost", "group:number,index:number,value:number",
          [(group, index, value) for group, values in enumerate([SUBJECT_COST, TYPE_COST], 1) for index, value in enumerate(values, 1)])
    table("dev_first", "game_subject:number,game_type:number,id:text,count:text",
          [(subject, type, 1, 1000) for subject in range(1, 16) for type in range(1, 16)])

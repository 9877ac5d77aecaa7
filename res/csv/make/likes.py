#!/usr/bin/env python3
"""How fond the staff are of the company: what each level of friendship takes, and what it brings when enough of them reach it."""
from make import table

TOP = 50


def needed(lv):  # rises by the same part at each level, from 13 at the first to 3557672 at the last but one
    return 10 if lv == 0 else round(13 * (3557672 / 13) ** ((lv - 1) / (TOP - 2)))


def levels():
    for lv in range(TOP + 1):
        exp = [needed(lv) * part // 10 for part in (10, 12, 13, 15, 17, 20)] if lv < TOP else [-1] * 6
        yield (lv, *exp, f"{(lv - 1) % 6 + 1};" if lv else "0", f"{lv + 1};" if lv else "0", *[min(lv, 1)] * 5)


def achievements():
    for lv in range(1, TOP + 1):
        staff = 1 + (lv > 10) + (lv > 17) + (lv > 26)
        yield lv, f"{staff}个员工好感度达到{lv}级", lv, staff, "1;2;", f"{300 + 200 * lv};10;"


table("like_exp", "lv:number,exp_base:number," + "".join(f"exp{n}:number," for n in ("", 1, 2, 3, 4)) + "type:text,count:text,"
      + ",".join(f"count_quality{n}:number" for n in range(1, 6)), levels())
table("like_achieve", "id:number,doc:text,like_lv:number,count:number,rewards_type:text,rewards_count:text", achievements())

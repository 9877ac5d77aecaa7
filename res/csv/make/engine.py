#!/usr/bin/env python3
"""Three engines, each in three bands of levels."""
from make import english, pair, table

ENGINES = [(1, "PC引擎 = Engine for PC"), (2, "手机引擎 = Engine for Phones"), (1, "主机引擎 = Engine for Consoles")]
rows = []
for n, (type, name) in enumerate(ENGINES):
    for band in range(3):
        first = 10001 + 100 * n + 5 * band
        rows.append((type, 10 * band + 1, 10 * band + 10, ";".join(str(first + i) for i in range(5)), pair(name)[0], n + 1,
                     1, 320, 0, 60 * (band + 1), 500, 50, 50, 5000, 50))
table("engine", "type:number,lv_min:number,lv_max:number,text_item_ids:text,name:text,type_res:text,cost_type:number,cost_base:number,"
      "quality:number,develop_time:number,sale_base:number,exp_employee:number,exp_company:number,box_rate:number,complete_research:number", rows)
english("engine", [pair(name) for _, name in ENGINES])

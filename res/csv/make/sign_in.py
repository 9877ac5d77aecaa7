#!/usr/bin/env python3
"""What each day of signing in brings. Every month is alike; add years to YEARS in time."""
from calendar import monthrange

from make import table

YEARS = range(2025, 2037)
OLD = [(2017, 4, 30), (2017, 5, 31), (2017, 6, 22)]
MONTH = [(1, 5000), (22021, 1), (2, 10), (22024, 1), (141, 1), (1, 5000), (22022, 1), (2, 20), (22016, 5), (141, 2),
         (1, 10000), (22021, 1), (2, 20), (22024, 2), (141, 3), (1, 15000), (22022, 1), (2, 30), (22017, 5), (141, 3),
         (1, 15000), (22023, 1), (2, 40), (22024, 3), (141, 4), (1, 20000), (22023, 2), (2, 40), (22018, 5), (141, 5), (1, 25000)]

months = OLD + [(year, month, monthrange(year, month)[1]) for year in YEARS for month in range(1, 13)]
table("sign_in", "year:number,month:number,id:number,item_id:number,item_count:number",
      [(year, month, day, *MONTH[day - 1]) for year, month, days in months for day in range(1, days + 1)])

#!/usr/bin/env python3
"""The world tour: countries, their cities, and in each city a promotion, a tapping stage, and last a duel or a game to make."""
from make import table

# A country: the contest and the city on the world map. Below it its cities: name, the places of the three stages, what it is like there.
TOUR = """
= 雪顶独立游戏周，苏黎世
苏黎世|湖畔咖啡馆|钟表匠礼堂|老银行地下室|这里的观众非常准时，连鼓掌都在整点。
日内瓦|喷泉码头|圆桌会议厅|巧克力擂台|输了比赛可以吃巧克力，赢了也可以。
因特拉肯|缆车站台|奶牛牧场|雪山小木屋|奶牛也会投票，一声“哞”算两票。
= 枫糖像素节，温哥华
温哥华|海鸥码头|雨伞广场|雪松小剧场|每天下雨，所以大家都有时间玩游戏。
卡尔加里|牛仔集市|套索表演场|马蹄竞技馆|这里的快捷键叫“套索”，是真的绳子。
多伦多|电车终点站|玻璃天桥|冰球电竞馆|选手撞到一起会说对不起，观众也会。
魁北克|松饼小巷|冰雕花园|城堡酒窖|奖杯是糖浆做的，请在天热以前领走。
= 白桦林程序员大会，莫斯科
索契|棕榈海滩|茶炊花园|贝壳小剧场|一边是海，一边是雪山，中间是排队的粉丝。
喀山|蜂蜜市场|河湾展棚|彩塔电竞厅|解说员说得太快，字幕请了三个人。
圣彼得堡|白夜码头|铸铁桥头|冬日棋院|夏天天不黑，于是没人记得下班。
莫斯科|地铁大理石厅|马戏团帐篷|宇航员食堂|食堂的菜单只有一行：软管装的甜菜汤。
= 袋鼠跳跃杯，悉尼
珀斯|日落甲板|沙丘展区|黑天鹅船屋|全世界最远的会场，快递先到了三天。
阿德莱德|葡萄架下|街头艺人节|教堂电竞馆|请保持安静，管风琴正在读取进度。
墨尔本|涂鸦小巷|咖啡师协会|全天候体育场|一天有四季，所以观众带了四套衣服。
悉尼|冲浪学校|海湾大棚|贝壳顶剧院|袋鼠不用买票，它们直接跳进来。
= 海苔电竞祭，首尔
济州|橘子农场|石头爷爷广场|火山茶馆|石像站了几百年，是耐心最好的玩家。
釜山|鱼市早班|彩虹山坡|海浪电竞馆|这里讨价还价的速度是每分钟三百次操作。
大邱|苹果大道|夜市展台|桑拿研发室|办公室四十度，所以方案都很精简。
仁川|候机大厅|灯塔展馆|跑道电竞馆|误点的旅客都成了冠军级选手。
首尔|通宵网吧|天台花园|万人呐喊馆|应援棒亮到连月亮都往旁边挪了挪。
= 一夜上线大赛，深圳
盐田|集装箱街区|海边栈道|渔港食堂|集装箱里住着三家公司，搬家全靠起重机。
罗湖|旧货大楼|裁缝一条街|口岸电竞馆|裁缝能把你的原画当天改合身。
福田|零件市场|无人机草坪|天光会议室|一楼买齐零件，三楼就能玩上游戏。
宝安|机器人车间|荔枝公园|流水线擂台|裁判是一台机器人，它只喝机油。
南山|午夜便利店|孵化器大堂|云端实验室|整栋楼的灯都亮着，因为没人找到开关。
= 千灯游戏祭，东京
札幌|雪祭广场|拉面横丁|暖炉工作室|腿伸进暖炉以后，没有人再站起来过。
京都|竹林茶屋|石庭展廊|静音电竞馆|观众用点头代替欢呼，大胜点两次。
大阪|章鱼烧摊|漫才剧场|大胃王厨房|不好笑的提案会被当场没收麦克风。
横滨|红砖仓库|摩天轮下|货轮电竞馆|涨潮时场馆会动，请把鼠标系好。
东京|扭蛋街角|霓虹路口|千灯主会场|一盏灯代表一款没做完的游戏，今晚特别亮。
= 桑巴手柄嘉年华，里约
玛瑙斯|雨林吊桥|河船展厅|鹦鹉工作室|鹦鹉会复述你的创意，所以请小声讨论。
萨尔瓦多|鼓声台阶|彩绳市场|甩腿武馆|这里的按键节奏由鼓手统一规定。
巴西利亚|飞碟礼堂|倒影水池|云朵制图室|整座城市像一张策划案，而且真的做完了。
库里蒂巴|温室花房|管道车站|松果电竞馆|公交车比服务器准时。
圣保罗|高楼天台|壁画高架|咖啡豆仓库|十倍浓缩咖啡，喝完能看见帧数。
里约|海滩排球场|糖面包缆车|狂欢大道|花车上载着我们的主角，它比本人高八米。
= 面包与机械展，柏林
汉堡|鱼市黎明|仓库水城|小火车工坊|一比八十七的世界，Bug也只有八十七分之一。
不来梅|动物乐队广场|风车展棚|驴叫电竞馆|四只动物叠起来的配乐，音域非常宽。
德累斯顿|瓷器长廊|蒸汽船码头|糖霜烘焙坊|请不要在瓷器长廊测试震动功能。
慕尼黑|木桌花园|铜管乐大厅|皮裤擂台|碰杯之前必须先保存进度。
科隆|河岸长椅|小丑俱乐部|双塔创意坊|他们盖一座塔花了六百年，很懂延期。
柏林|跳蚤市场|发电站舞厅|面包齿轮车间|面包发酵十二小时，引擎编译十三小时。
= 弄堂创意赛，上海
崇明|芦苇观鸟台|大闸蟹码头|农家工作室|螃蟹横着走，正好测试侧向卷轴。
松江|山坡影棚|古塔集市|影子剧电竞馆|这里什么朝代都有，请注意别拍到手表。
嘉定|赛车维修站|小笼蒸汽厅|换胎工作间|四个人两秒换完轮胎，两个月改不完菜单。
徐汇|梧桐书店|唱片洋房|旋转楼梯馆|选手从楼梯滑下来入场，目前只摔过一位。
静安|弄堂理发店|屋顶菜园|阁楼创意室|理发师知道每个项目的秘密进度。
黄浦|外摆茶摊|旧钟楼大厅|汽笛电竞馆|轮船一鸣笛，双方自动暂停。
浦东|云中观光厅|磁浮展馆|一百零一层工坊|电梯上楼四十秒，刚好够讲完一个方案。
= 终点线世界总决赛，旧金山
檀香山|草裙舞沙滩|菠萝仓库|火山口工坊|在这里，“热更新”要先看火山脸色。
波特兰|玫瑰书市|餐车停车场|胡子电竞馆|胡子最长的选手自动获得种子席位。
丹佛|高原音乐台|红石展场|缺氧研发室|空气稀薄，所以这里的游戏都不说废话。
奥斯汀|蝙蝠桥头|烧烤烟雾厅|吉他擂台|一百万只蝙蝠准时下班，值得学习。
芝加哥|风口街角|蓝调地下室|深盘披萨工坊|风太大，问卷都吹到隔壁州去了。
波士顿|茶船甲板|龙虾礼堂|红砖电竞馆|请不要把茶叶倒进海里，这里的人会想起什么。
纽约|出租车站台|灯牌剧院街|地铁琴手工坊|出租车司机都写过剧本，而且都还不错。
旧金山|坡顶电车|海雾大厅|终点线舞台|雾散了，台下全是当初笑过我们的人。他们在鼓掌。
"""
LAST = "434 4333 4334 4334 43433 43434 43434 434344 434344 4343434 43434344".split()  # kind of each city's last stage: 3 duel, 4 game
LEVELS = [(1, 6), (7, 10), (11, 14), (14, 17), (18, 22), (22, 26), (26, 30), (30, 35), (35, 40), (40, 44), (45, 50)]  # first and last city
FAME = [(0, 0), (100, 400), (500, 800), (1000, 1300), (1600, 2200), (2600, 3400), (3800, 5000), (5500, 7500), (8000, 10500), (11000, 14500), (15000, 19000)]
STARS = [(3, 6)] + [(6, 9)] * 6 + [(9, 12)] * 3 + [(9, 15)]  # for the first and the second chest; the third takes three for each city
CHESTS = ("22301;22303;22305", "10;10;10"), ("22021;21011;22201;22202", "2;1;5;5"), ("22021;21011;22201;22202;2", "2;2;10;10;10")


def between(ends, part):
    return round(ends[0] + (ends[1] - ends[0]) * part)


def stages():
    countries = [block.strip().split("\n") for block in TOUR.split("= ")[1:]]
    before = passed = 0
    for country, (_, *cities) in enumerate(countries, 1):
        for city, line in enumerate(cities, 1):
            name, *places, doc = line.split("|")
            part = (city - 1) / (len(cities) - 1)
            level = between(LEVELS[country - 1], part) if country > 1 else (1, 1, 6)[city - 1]
            fame = between(FAME[country - 1], part)
            passed += 1
            for stage, (place, kind) in enumerate(zip(places, "21" + LAST[country - 1][city - 1]), 1):
                id = country * 1000 + city * 10 + stage
                clear = f"1;{2000 + 500 * passed};1;7;{10 + 2 * passed};1;{22301 + passed % 3 * 2};5;1;" if stage == 3 else ""
                yield (id, place, city, country, stage, name, "", before, level, fame, 999, "", kind, kind, 100000 + country * 100 + 3 * (city - 1) + stage,
                       clear, 3 * (stage == 3), "2;5;21011;1;" if stage == 3 else "", doc)
                before = id


def countries():
    heads = [line[2:].split("，") for line in TOUR.split("\n") if line.startswith("= ")]
    for id, ((name, city), first, last) in enumerate(zip(heads, STARS, LAST), 1):
        yield id, name, city, *(cell for need, chest in zip((*first, 3 * len(last)), CHESTS) for cell in (need, *chest))


def taps(stages):  # blocks of ten: how fast the heat falls, where its goal starts and how it grows
    blocks = [(1, 2, 2, 100, 6), (2, 2, 3, 100, 3), (2, 3, 4, 100, 3), (3, 3, 4, 130, 3), (3, 4, 5, 100, 3), (4, 5, 5, 130, 3)]
    for n, id in enumerate(stages):
        *fall, start, step = blocks[n // 10]
        goal = start + step * (n % 10)
        yield id, 1, 1200 * (n + 2), 1, *fall, "90;5;3;1;1", goal, goal // 3, goal // 3 * 2, goal


def promotions(stages):
    attributes = "134432241231122341234433"
    for n, id in enumerate(stages, 1):
        cost = 1000 * (n + (n > 1) + (n > 6)) if n <= 16 else 2000 * n - 14000
        two = 290 + 110 * n if n <= 15 else {16: 2272, 17: 2410}.get(n, 146 * n - 72)
        three = 350 + 150 * n if n <= 17 else 3000 if n == 18 else 278 * n - 2004
        places = 1 + (n > 4) + (n > 8) if n <= 14 else 1 + (n > 17) + (n > 22)
        yield id, 2, attributes[(n - 1) % 24], 1, places, f"0.{places}", cost, 210 + 90 * n, two, three


rows = list(stages())
table("pass", "id:number,name:text,index:number,map_id:number,pass_group:number,index_name:text,pass_condition:text,pre_id:number,player_lv:number,prestige:number,"
      "player_lv_max:number,icon:text,type:number,over_types:text,detail_id:number,reward_text:text,reward_count:number,star3_reward_text:text,desc:text", rows)
table("map", "map_id:number,name:text,name_map:text," + ",".join(f"need_star{n}:number,rewards_id{n}:text,rewards_count{n}:text" for n in (1, 2, 3)), countries())
table("pass_detail_1", "id:number,type:number,b_cost:number,add_count:number,lose1:number,lose2:number,lose3:number,criti_rates:text,need_heat:number,"
      "star1:number,star2:number,star3:number", taps(row[14] for row in rows if row[12] == "1"))
table("pass_detail_2", "id:number,type:number,pro:number,pro_add_arg:number,pose_num:number,coefficient:real,cost:number,heat1:number,heat2:number,heat3:number",
      promotions(row[14] for row in rows if row[12] == "2"))

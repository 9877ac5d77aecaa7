"""Names that many tables use."""

ATTRIBUTES = ["剧情 = Story", "美术 = Art", "音乐 = Music", "创意 = Ideas", "交互 = Controls", "技术 = Tech"]
TYPES = ["角色扮演 = Role-Playing", "射击 = Shooter", "动作 = Action", "模拟经营 = Tycoon", "冒险 = Adventure", "策略 = Strategy", "塔防 = Tower Defence",
         "卡牌 = Cards", "棋牌 = Board Game", "益智 = Puzzle", "竞速 = Racing", "跑酷 = Runner", "音乐 = Music", "竞技 = Versus", "休闲 = Casual"]
SUBJECTS = ["科幻 = Sci-Fi", "魔法 = Magic", "历史 = History", "军事 = Military", "都市 = City", "美食 = Food", "宠物 = Pets", "侦探 = Detective",
            "僵尸 = Zombies", "航海 = Seafaring", "体育 = Sports", "恐怖 = Horror", "搞笑 = Comedy", "忍者 = Ninja", "恋爱 = Romance"]

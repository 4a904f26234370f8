"""The fairies' theater: its shows, tasks, packs, top-up steps and the prizes of its ranking."""
from curves import write

THEATER, TOP_UP = 7101, 7201
SHOWS = [  # art, stars, rewards
    ("blossom", 1, "10001:3000,10003:20"), ("drum", 1, "10001:3000,10011:10"),
    ("violin", 1, "10001:3000,10007:4"), ("wand", 2, "10002:10,10001:5000,10003:30"),
    ("moon", 2, "10002:10,10009:1,10001:5000"), ("snow", 2, "10002:10,10005:1,10001:5000"),
    ("dragon", 3, "10002:20,10009:2,10010:1,10001:8000"),
    ("crown", 3, "10002:20,10009:2,10078:1,10001:8000"),
    ("sun", 3, "10002:20,10009:2,10005:2,10001:8000")]
BY_STARS = {1: (0.15, "20,30"), 2: (0.11, "50,70"), 3: (0.07, "90,120")}  # chance, popularity
TASKS = [("KillMonsterTimes", [50, 200, 500]), ("SellEquipmentTimes", [100, 300]),
         ("TalentGetTimes", [10, 30, 60]), ("TalentUpgradeTimes", [3]), ("PvPTimes", [5, 15]),
         ("ShareTimes", [1])]
PACKS = [  # goods, limit, whether the limit is daily, price
    ("10124:1,10009:1", 1, 1, 0), ("10124:2,10009:3,10002:50", 2, 1, 10),
    ("10124:5,10009:10,10002:150", 3, 0, 30), ("10124:10,10009:22,10002:400", 3, 0, 60),
    ("10124:20,10009:50,10002:900,21015:10", 2, 0, 120)]
TOP_UPS = [(30, "10124:2,10009:5"), (100, "10124:5,10009:10,10002:200"),
           (250, "10009:20,10002:400,21013:10"), (500, "10009:40,10002:800,21014:20"),
           (1000, "10009:80,10002:1500,21016:30")]
PRIZES = [("1", 1000, 60), ("2", 800, 50), ("3", 600, 40), ("4,10", 400, 25), ("11,20", 250, 15),
          ("21,50", 150, 10), ("51,200", 50, 5)]  # places, gems, feathers


def show_rows():
    for id, (art, stars, rewards) in enumerate(SHOWS, 1):
        chance, popularity = BY_STARS[stars]
        yield {"Id": id, "ActivityId": THEATER, "Star": stars, "Icon": f"show_{art}",
               "BackgroundImage": f"show_{art}", "Probability": chance, "RefreshCost": "10002:20",
               "BaseIntegral": popularity, "Cost": "10124:1", "Rewards": rewards}


def task_rows():
    steps = [(kind, step, target) for kind, targets in TASKS for step, target in enumerate(targets, 1)]
    for id, (kind, step, target) in enumerate(steps, THEATER * 100 + 1):
        yield {"Id": id, "ActivityId": THEATER, "ActivityType": 5, "TaskType": kind,
               "TaskRequestValue": target, "PropsIds": f"10124:1,10009:{step},10002:{10 * step}"}


write("theater", "GenieTheaterConfig", show_rows())
write("theater", "ActivityTaskConfig", task_rows())
write("theater", "RechargeConfig", (
    {"Id": id, "RechargeType": 25, "DropItem": goods, "BuyNum": limit, "ResetType": daily, "NowPrice": price}
    for id, (goods, limit, daily, price) in enumerate(PACKS, 1101)))
write("theater", "AccumulatePayConfig", (
    {"Id": id, "ActivityId": TOP_UP, "Type": 3, "Value": value, "Rewards": rewards}
    for id, (value, rewards) in enumerate(TOP_UPS, TOP_UP * 100 + 1)))
write("theater", "RankConfig", (
    {"Id": id, "ActivityId": THEATER, "RandType": 3, "Rank": places, "Reward": f"10002:{gems},10009:{feathers}"}
    for id, (places, gems, feathers) in enumerate(PRIZES, 3001)))

"""The special box: its ring of prizes, and three tasks for each of its seven days."""
from curves import cell, write

BOX = 8101
RARE, HIGH, LOWER = 0.01, 0.06, 0.15
RING = [  # clockwise from the top, where the grand prize stands: item, count, chance
    (21016, 30, RARE), (10001, 8000, LOWER), (10009, 5, HIGH), (10003, 60, LOWER), (10002, 100, HIGH),
    (10011, 30, LOWER), (10104, 2, HIGH), (10007, 10, LOWER), (10010, 3, HIGH), (10005, 2, LOWER)]
DAYS = [  # the counts are those of a player's whole life
    [("KillMonsterTimes", 100), ("SellEquipmentTimes", 50), ("TalentGetTimes", 10)],
    [("KillMonsterTimes", 300), ("PvPTimes", 5), ("AdventureEnterTimes", 20)],
    [("KillMonsterTimes", 500), ("SellEquipmentTimes", 300), ("TalentGetTimes", 20)],
    [("KillMonsterTimes", 800), ("PvPTimes", 10), ("AdventureEnterTimes", 40)],
    [("KillMonsterTimes", 1100), ("SellEquipmentTimes", 800), ("TalentGetTimes", 30)],
    [("KillMonsterTimes", 1500), ("PvPTimes", 20), ("AdventureEnterTimes", 60)],
    [("KillMonsterTimes", 2000), ("SellEquipmentTimes", 1500), ("TalentGetTimes", 50)]]


def ring_row():
    items, counts, chances = zip(*RING)
    row = {"Id": 101, "ActivityId": BOX, "LotteryItem": cell(items), "ItemCount": cell(counts),
           "ItemProbability": cell(chances), "LotteryCost": "10080:1"}
    for name, chance in ("Rare", RARE), ("High", HIGH), ("Lower", LOWER):
        tier = [f"{item}:{count}" for item, count, each in RING if each == chance]
        row |= {f"{name}Rewards": cell(tier), f"{name}Probability": round(chance * len(tier), 4)}
    return row


def task_rows():
    for day, tasks in enumerate(DAYS):
        for place, (kind, target) in enumerate(tasks, 1):
            yield {"Id": BOX * 100 + day * 10 + place, "ActivityId": BOX, "ActivityType": 100 + day,
                   "TaskType": kind, "TaskRequestValue": target,
                   "PropsIds": f"10080:{2 if day < 3 else 3},10001:{2000 + 1000 * day}"}


write("specialbox", "LuckyConfig", [ring_row()])
write("specialbox", "ActivityTaskConfig", task_rows())

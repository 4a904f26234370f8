"""The events of a season: the check-in, the daily bonus, the trial, the rank race and the pillars."""
from curves import LEVELS, cell, items, write

GOLD, GEMS, DRUMSTICK, HOURGLASS, TICKET, STONE = 10001, 10002, 10003, 10005, 10006, 10007
FEATHER, LURE, HONEY, PAGE, DUST, RUNE_KEY, TOKEN = 10009, 10010, 10011, 10078, 10103, 10104, 10121
CHEST, ROYAL_CHEST = 10402, 10403
TRIAL, CHECK_IN, RACE, PILLARS, NOON, NIGHT = 3001, 4001, 5001, 9001, 1101, 1102
TRIAL_PACKS, PILLAR_PACKS, TRIAL_STORE = 70, 71, 30


def check_in_rows():
    days = [[(GEMS, 50), (GOLD, 5000)], [(DRUMSTICK, 120), (HOURGLASS, 5)], [(FEATHER, 10), (GEMS, 100)],
            [(HONEY, 200), (LURE, 20)], [(RUNE_KEY, 5), (STONE, 40)], [(PAGE, 10), (GEMS, 150)],
            [(ROYAL_CHEST, 1), (GEMS, 380), (LURE, 50), (FEATHER, 20)]]
    for day, rewards in enumerate(days, 1):
        yield {"Id": day, "ActivityId": CHECK_IN, "Day": day, "Reward": items(*rewards)}


def bonus_rows():
    bands = [(1, 19), (20, 39), (40, 59), (60, 99), (100, LEVELS)]
    for band, levels in enumerate(bands):
        for offset, activity in enumerate((NOON, NIGHT)):
            yield {"Id": 2 * band + offset + 1, "Levels": cell(levels), "ActivityId": activity, "GiveType": 1,
                   "Rewards": items((DRUMSTICK, 30 + 15 * band + 10 * offset))}


def task_rows():
    """A task of the trial brings as many points as tokens. Deeds alone reach the fourth target."""
    trial = [("KillMonsterTimes", 30, 20), ("KillMonsterTimes", 300, 40), ("KillMonsterTimes", 1000, 60),
             ("SellEquipmentTimes", 50, 20), ("SellEquipmentTimes", 500, 50),
             ("AdventureEnterTimes", 3, 20), ("AdventureEnterTimes", 20, 50),
             ("PvPTimes", 5, 30), ("PvPTimes", 20, 60), ("GenieCatchTimes", 3, 40),
             ("GenieUpgradeTimes", 10, 40), ("TalentGetTimes", 20, 50), ("ShareTimes", 1, 30),
             ("MainStage", 20004, 30), ("MainStage", 20007, 60),
             ("AdventureLevel", 10010, 30), ("AdventureLevel", 10060, 80),
             ("BuildEquipmentLevel", 6, 50), ("QualityEquipmentCount", 6, 50), ("DungeonLevel", 10005, 60)]
    for index, (kind, count, tokens) in enumerate(trial):
        extra = [(DRUMSTICK, tokens), (GOLD, 100 * tokens), (GEMS, tokens // 2)][index % 3]
        quality = {"TaskExtra": 3} if kind == "QualityEquipmentCount" else {}
        yield {"Id": 300101 + index, "ActivityId": TRIAL, "ActivityType": 1, "TaskType": kind, **quality,
               "TaskRequestValue": count, "PropsIds": items((TOKEN, tokens), extra)}

    race = [("AdventureEnterTimes", count) for count in (3, 10, 30)]
    race += [("AdventureLevel", 10000 + level) for level in (5, 20, 40, 60, 80, 120)]
    for index, (kind, count) in enumerate(race):
        yield {"Id": 500101 + index, "ActivityId": RACE, "ActivityType": 2, "TaskType": kind,
               "TaskRequestValue": count, "PropsIds": items((GEMS, 20 + 5 * index), (STONE, 5 + 2 * index))}


def target_rows():
    targets = [(100, DRUMSTICK, 100), (200, LURE, 20), (350, FEATHER, 10), (500, GEMS, 300), (750, ROYAL_CHEST, 1)]
    for index, (points, item, count) in enumerate(targets):
        yield {"Id": index + 1, "RequestIntegral": points, "PropId": item, "PropsCount": count}


def exchange_rows():
    goods = [(CHEST, 1, 200, 1), (FEATHER, 5, 60, 4), (LURE, 10, 50, 5), (HOURGLASS, 5, 30, 5),
             (DRUMSTICK, 50, 20, 10), (GOLD, 5000, 10, 20)]
    for index, (item, count, price, limit) in enumerate(goods):
        yield {"Id": 30011 + index, "ShopType": TRIAL_STORE, "AssetId": item, "AssetCount": count,
               "BuyCostId": TOKEN, "BuyCostCount": price, "LimitCount": limit}


def pack_rows():
    trial = [(0, 0, 1, [(TOKEN, 20), (DRUMSTICK, 50)]),
             (30, 100, 3, [(TOKEN, 60), (GEMS, 200), (DRUMSTICK, 150)]),
             (70, 200, 2, [(TOKEN, 150), (GEMS, 450), (FEATHER, 10), (HOURGLASS, 10)]),
             (200, 500, 1, [(TOKEN, 400), (GEMS, 1200), (CHEST, 1), (LURE, 60)])]
    for index, (price, old_price, limit, goods) in enumerate(trial):
        yield {"Id": 901 + index, "RechargeType": TRIAL_PACKS, "DropItem": items(*goods), "BuyNum": limit,
               "OldPrice": old_price, "NowPrice": price, "Discount": price / old_price if price else 0}

    pillars = [(0, 1, 1, [(LURE, 3), (FEATHER, 1), (RUNE_KEY, 1)]),
               (30, 2, 1, [(GEMS, 150), (LURE, 15), (FEATHER, 5), (RUNE_KEY, 5)]),
               (120, 3, 2, [(GEMS, 600), (LURE, 60), (FEATHER, 20), (RUNE_KEY, 20)]),
               (300, 1, 2, [(GEMS, 1500), (LURE, 160), (FEATHER, 50), (RUNE_KEY, 50), (CHEST, 1)])]
    for index, (price, limit, reset, goods) in enumerate(pillars):
        yield {"Id": 1301 + index, "RechargeType": PILLAR_PACKS, "DropItem": items(*goods), "BuyNum": limit,
               "ResetType": reset, "NowPrice": price}


def prize_rows():
    prizes = [([1], 1000), ([2], 800), ([3], 600), ([4, 10], 400), ([11, 20], 300), ([21, 50], 200), ([51, 100], 100)]
    for index, (places, gems) in enumerate(prizes):
        yield {"Id": 1001 + index, "ActivityId": RACE, "RandType": 1, "Rank": cell(places),
               "Reward": items((GEMS, gems), (STONE, gems // 5), (DRUMSTICK, gems // 2))}


def stage_rows():
    """The ids leave a gap between the types, because the stage below a stage is the id before it."""
    steps = [5, 10, 20, 30, 40, 50, 60, 70, 85, 100]
    pillars = [("dragons", "PropsConsume10010", 10, 13, "icon_dragon_head", LURE, HONEY),
               ("fairies", "TalentGetTimes", 1, 22, "feather", FEATHER, DRUMSTICK),
               ("runes", "SymbolGetTimes", 1, 48, "rune", RUNE_KEY, DUST)]
    for kind, (look, task, scale, level, icon, spent, material) in enumerate(pillars, 1):
        for stage, step in enumerate(steps, 1):
            second = (GEMS, 10 * stage) if stage % 2 == 0 else (material, 20 * stage)
            yield {"Id": 100 * kind + stage, "ActivityId": PILLARS, "Type": kind, "TaskType": task,
                   "Value": step * scale, "BasicRewards": items((spent, scale * (1 + stage // 4)), second),
                   "OpenLv": level, "TitleName": icon, "BgName": f"pillars/sky_{look}",
                   "DecoLightName": "glow", "FontDecoName": "pillars/laurel",
                   "PillarTopName": f"pillars/top_{look}", "PillarCycleName": f"pillars/shaft_{look}",
                   "PillarBottomName": f"pillars/foot_{look}", "LoadName": "pillars/fill",
                   "LoadMarkName": "pillars/light", "LoadCubeName": "pillars/seal"}


write("events", "SevenLogConfig", check_in_rows())
write("events", "GiveBrawnConfig", bonus_rows())
write("events", "ActivityTaskConfig", task_rows())
write("events", "TrialTargetConfig", target_rows())
write("events", "ShopConfig", exchange_rows())
write("events", "RechargeConfig", pack_rows())
write("events", "RankConfig", prize_rows())
write("events", "CycleActivityConfig", stage_rows())

"""The season pass, the funds and the supply tracks.

A player who comes daily gets 1,400 star diamonds in a season: enough for both tracks of the pass
and one card.
"""
from curves import items, write

GOLD, GEMS, STAMINA, HOURGLASS, STONE, FEATHER, LURE, HONEY = 10001, 10002, 10003, 10005, 10007, 10009, 10010, 10011
HAMMER, STEEL, DUST, KEY, LETTER, BOUQUET, BREEZE, STAR = 10081, 10082, 10103, 10104, 10110, 10111, 10114, 10130
PARCEL, CHEST, ROYAL_CHEST, NEST, KEEPERS_CHEST = 10401, 10402, 10403, 10404, 10405
FUND, TOWER_FUND, PASS_TRACK, PASS_PACK, SUPPLY = 16, 17, 20, 21, 34  # types of packs
PASS_TASK = 6
DAYS_OF_SEASON = 28

# Type, pack, name of its picture, and the goal of each step.
FUNDS = [(1, 601, "level", [*range(10, 61, 5), *range(70, 201, 10)]),
         (2, 611, "adventure", [10005, *range(10010, 10100, 10), *range(10100, 10301, 20)]),
         (3, 621, "treasure", [2, 4, 6, 8, *range(10, 51, 5)]),
         (4, 631, "tower", range(10005, 10101, 5)),
         (7, 641, "rank", range(20003, 20029))]
# Name of its banner, what it mostly gives with the count of a free day, what else, and its worth in percent.
SUPPLIES = [("runes", "rune_key", (KEY, 1), (DUST, 60), 270), ("dragons", "dragon_material", (LURE, 1), (HONEY, 30), 300),
            ("mine", "hammer", (HAMMER, 5), (STEEL, 10), 300), ("fairies", "feather", (FEATHER, 1), (GEMS, 60), 300),
            ("goddesses", "goddess_letter", (BOUQUET, 2), (BREEZE, 2), 137)]


def track(kind, pack, steps):
    for place, (goal, free, bought) in enumerate(steps, 1):
        yield {"Id": kind * 1000 + place, "Type": kind, "RechargeId": pack, "Value": str(goal),
               "BasicRewards": items(free), "BuyRewards": items(*bought)}


def level_steps():
    free = [(GOLD, 20000), (STAMINA, 60), (GEMS, 50), (HOURGLASS, 3)]
    bought = [[(GEMS, 200), (FEATHER, 5), (STAMINA, 200)], [(GEMS, 200), (HONEY, 120)],
              [(GEMS, 300), (KEY, 3), (HOURGLASS, 10)], [(GEMS, 200), (STONE, 80)]]
    for level in range(1, 31):
        if level % 5:
            yield level, free[level % 5 - 1], bought[level % 5 - 1]
        else:
            prize = {15: (NEST, 1), 30: (KEEPERS_CHEST, 1)}.get(level, (LURE, 10))
            yield level, (CHEST if level % 15 == 0 else PARCEL, 1), [prize, (GEMS, 600), (ROYAL_CHEST, 1)]


def check_in_steps():
    free = [(GEMS, 30), (STAMINA, 50), (HOURGLASS, 2), (GOLD, 10000), (LURE, 1), (FEATHER, 1)]
    bought = [(STAMINA, 200), (HOURGLASS, 12), (LURE, 4), (FEATHER, 3), (HONEY, 80), (KEY, 3)]
    for day in range(1, DAYS_OF_SEASON):
        if day % 7:
            yield day, free[day % 7 - 1], [(GEMS, 150), bought[day % 7 - 1]]
        else:
            yield day, (PARCEL, 2), [(GEMS, 400), (CHEST, 2), (FEATHER, 5)]
    yield DAYS_OF_SEASON, (PARCEL, 3), [(GEMS, 700), (CHEST, 3), (FEATHER, 8)]


def fund_steps(goals):
    free = [(GEMS, 20), (HOURGLASS, 3), (STAMINA, 60)]
    bought = [(FEATHER, 3), (HOURGLASS, 15), (LURE, 4), (CHEST, 1)]
    gems = round(600 / len(goals)) * 10
    return [(goal, free[index % 3], [(GEMS, gems), bought[index % 4]]) for index, goal in enumerate(goals)]


def supply_steps(main, other):
    item, count = main
    for day in range(1, 8):
        times = 2 if day == 7 else 1
        yield day, (item, count * times), [(item, 2 * count * times), (other[0], other[1] * times)]


def step_rows():
    yield from track(5, 801, level_steps())
    yield from track(6, 821, check_in_steps())
    for kind, pack, _, goals in FUNDS:
        yield from track(kind, pack, fund_steps(goals))
    for index, (_, _, main, other, _) in enumerate(SUPPLIES):
        yield from track(8 + index, 1701 + index, supply_steps(main, other))


def pack_rows():
    """`Value` tells what a track's goods are worth beside its price."""
    for rank, (kind, pack, picture, _) in enumerate(FUNDS, 1):
        yield {"Id": pack, "RechargeType": TOWER_FUND if kind == 4 else FUND, "Imgs": f"shop_fund_{picture},gem",
               "DropItem": items((GEMS, 600), (CHEST, 1)), "Value": "400%", "Value2": "headers/funds",
               "NowPrice": 240, "Rank": rank}
    yield {"Id": 801, "RechargeType": PASS_TRACK, "NowPrice": 480}
    packs = [(10, [(GEMS, 150), (STAMINA, 200)]), (20, [(HOURGLASS, 30), (GOLD, 80000)]),
             (30, [(LURE, 10), (HONEY, 150)]), (40, [(FEATHER, 12), (GEMS, 200)]),
             (60, [(KEY, 15), (STONE, 120)]), (90, [(ROYAL_CHEST, 2), (GEMS, 1200)])]
    for index, (price, goods) in enumerate(packs):
        yield {"Id": 811 + index, "RechargeType": PASS_PACK, "DropItem": items(*goods), "BuyNum": 1, "NowPrice": price}
    yield {"Id": 821, "RechargeType": PASS_TRACK, "NowPrice": 360}
    for index, (name, picture, (item, count), _, worth) in enumerate(SUPPLIES):
        yield {"Id": 1701 + index, "RechargeType": SUPPLY, "Imgs": f"entry_supply,{picture}",
               "DropItem": items((item, 3 * count)), "Value": f"{worth}%", "Value2": f"headers/supply_{name}",
               "NowPrice": 40}


def task_rows():
    """Together they give 36 levels, so that the pass can be finished without two of them."""
    tasks = [("KillMonsterTimes", 300, 2, 0), ("SellEquipmentTimes", 500, 2, 0), ("AdventureEnterTimes", 20, 3, 10003),
             ("GenieCatchTimes", 5, 3, 10014), ("KillMonsterTimes", 2000, 4, 0), ("GenieUpgradeTimes", 20, 3, 10014),
             ("PvPTimes", 25, 3, 10007), ("TalentGetTimes", 40, 3, 10017), ("CircleUpgradeTime", 10, 3, 10008),
             ("DungeonTimes", 20, 3, 10024), ("GenieDungeonTimes", 15, 3, 10013), ("BuildEquipmentTimes", 8000, 4, 0)]
    for place, (kind, target, levels, feature) in enumerate(tasks, 1):
        yield {"Id": 80100 + place, "ActivityType": PASS_TASK, "TaskType": kind, "TaskRequestValue": target,
               "PropsIds": items((STAR, levels), (GEMS, 10 * levels)), "UnlockId": feature}


write("passes", "FundConfig", step_rows())
write("passes", "RechargeConfig", pack_rows())
write("passes", "ActivityTaskConfig", task_rows())

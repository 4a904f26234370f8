"""The dragon valley: its areas, and the tasks, packs and prizes of both versions."""
from curves import cell, items, write

GEMS, LURE, HONEY, TOKEN, KEY = 10002, 10010, 10011, 10123, 10126
AREAS = [("Blossom Wood", [10004, 10009, 10001]), ("Ember Peak", [10003, 10010]),
         ("Frost Ridge", [10008, 10002]), ("Sun Oasis", [10006, 10005]),
         ("Star Gate", [10007, 10011, 10012])]
# Activity, type of its packs, its first pack, type of its ranking, and how fast its dragons dig.
VERSIONS = [(6101, 24, 1001, 2, 1), (6102, 47, 3001, 7, 0.5)]
IN_THE_VALLEY, OUTSIDE = 3, 4


def area_rows():
    for index, (name, favoured) in enumerate(AREAS):
        yield {"Id": 101 + index, "ActivityId": 6101, "AreaId": index + 1, "Name": name,
               "UnlockCostItem": cell([KEY] * 4), "CostItemNum": cell(index + 1 + slot for slot in range(4)),
               "DragonId": cell(favoured)}


def task_rows():
    """Deeds outside earn the keys that open nests; work in the valley earns wishes."""
    for activity, _, _, _, pace in VERSIONS:
        crystals = [int(count * pace) for count in (1000, 5000, 50000, 200000)]
        goals = [(OUTSIDE, "KillMonsterTimes", [20, 200, 600]), (OUTSIDE, "SellEquipmentTimes", [30, 300]),
                 (OUTSIDE, "GenieCatchTimes", [2, 5]), (OUTSIDE, "GenieUpgradeTimes", [3, 15]),
                 (OUTSIDE, "PvPTimes", [3, 15]), (OUTSIDE, "AdventureEnterTimes", [5, 25]),
                 (OUTSIDE, "ShareTimes", [2]),
                 (IN_THE_VALLEY, "UnlockPositionCount", [2, 6, 12]), (IN_THE_VALLEY, "UnlockArea", [2, 4]),
                 (IN_THE_VALLEY, "CollectionCount", [2, 10]), (IN_THE_VALLEY, "ProfitTimes", [2, 5]),
                 (IN_THE_VALLEY, "ObtainCount", crystals)]
        tasks = [(step, place, kind, target) for place, kind, targets in goals
                 for step, target in enumerate(targets, 1)]
        for index, (step, place, kind, target) in enumerate(sorted(tasks, key=lambda task: task[0]), 1):
            reward = [(KEY, 1 + step), (GEMS, 10 * step)] if place == OUTSIDE else [(TOKEN, step), (HONEY, 20 * step)]
            yield {"Id": activity * 100 + index, "ActivityId": activity, "ActivityType": place,
                   "TaskType": kind, "TaskRequestValue": target, "PropsIds": items(*reward)}


def pack_rows():
    """The first two can be had again each day."""
    packs = [(0, 1, [(KEY, 2), (TOKEN, 1)]), (10, 2, [(KEY, 4), (TOKEN, 2), (GEMS, 50)]),
             (30, 3, [(KEY, 12), (TOKEN, 5), (GEMS, 150)]),
             (60, 3, [(KEY, 20), (TOKEN, 12), (LURE, 20), (GEMS, 300)]),
             (120, 2, [(KEY, 40), (TOKEN, 30), (LURE, 50), (HONEY, 500), (GEMS, 600)])]
    for _, pack_type, first, _, _ in VERSIONS:
        for index, (price, limit, goods) in enumerate(packs):
            yield {"Id": first + index, "RechargeType": pack_type, "DropItem": items(*goods),
                   "BuyNum": limit, "ResetType": int(index < 2), "NowPrice": price}


def prize_rows():
    bands = [("1", 20), ("2", 16), ("3", 12), ("4,10", 8), ("11,20", 5), ("21,50", 3), ("51,200", 1)]
    for activity, _, _, rank_type, _ in VERSIONS:
        for index, (places, share) in enumerate(bands, 1):
            yield {"Id": rank_type * 1000 + index, "ActivityId": activity, "RandType": rank_type, "Rank": places,
                   "Reward": items((GEMS, 50 * share), (LURE, 5 * share), (HONEY, 50 * share))}


write("valley", "DragonExploringConfig", area_rows())
write("valley", "ActivityTaskConfig", task_rows())
write("valley", "RechargeConfig", pack_rows())
write("valley", "RankConfig", prize_rows())

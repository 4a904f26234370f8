"""The goddesses, their favour levels and their dates."""
from curves import cell, write

LEVELS, LEVELS_A_STAGE = 100, 20
ATTACK, LIFE, DEFENCE, SPEED, CRIT, COMBO, COUNTER, STUN, LIFE_STEAL, DODGE = range(10)
HEALING, CRIT_DAMAGE, FINAL_DAMAGE, FINAL_REDUCTION = 16, 17, 19, 20
SWEEP_DRUMSTICKS, TOUR_LUCK, TOUR_ENERGY = 101, 102, 104
# The kinds of condition, as the local server knows them.
FREE, CAMPAIGN_LEVEL, GIFTS, TOURS, FORGE_LEVEL, REALM_FIGHTS, ITEM = range(1, 8)
GEMS, LETTER, SEA_BREEZE = 10002, 10110, 10114
FAVOUR_OF_GIFTS = {10111: 5, 10112: 10, 10113: 20, 10115: 50}
RARITIES = {2: "R", 3: "SR", 4: "SSR", 5: "UR"}

GODDESSES = [  # figure, name, quality, condition, and the two talents with their steps
    ("dawn", "Orielle", 2, [FREE], (LIFE, 0.01), (CRIT, 0.01)),
    ("harvest", "Hazelmay", 2, [GIFTS, 30], (SWEEP_DRUMSTICKS, 2), (HEALING, 0.02)),
    ("tide", "Marisel", 3, [ITEM, LETTER, 1], (TOUR_LUCK, 0.05), (DODGE, 0.012)),
    ("moon", "Ilune", 3, [CAMPAIGN_LEVEL, 10070], (CRIT_DAMAGE, 0.03), (LIFE_STEAL, 0.012)),
    ("forge", "Brenna", 4, [FORGE_LEVEL, 16], (DEFENCE, 0.02), (COUNTER, 0.015)),
    ("frost", "Halla", 4, [ITEM, LETTER, 3], (FINAL_REDUCTION, 0.008), (STUN, 0.015)),
    ("wind", "Saffira", 5, [TOURS, 50], (TOUR_ENERGY, 2), (COMBO, 0.02)),
    ("stars", "Nyelle", 5, [REALM_FIGHTS, 50], (FINAL_DAMAGE, 0.01), (ATTACK, 0.02)),
]
DATES = [(5, 1), (20, 55), (40, 65), (60, 80), (80, 100)]  # her favour, and the player's level


def goddess_rows():
    for number, (figure, _, quality, needs, first, second) in enumerate(GODDESSES, 1):
        yield {"Id": number, "Icon": f"goddess_card_{figure}", "Quality": quality, "QualityName": RARITIES[quality],
               "QualityIcon": f"dargonsoul_bg_quality_0{quality}", "QualityBanner": f"goddess_border_{quality - 1}",
               "SeaIcon": f"goddess_head_{figure}", "SkeletonName": f"goddess_{figure}", "UnlockNeeds": cell(needs),
               "FightTalent1": cell([*first, first[1]]), "FightTalent2": cell([*second, second[1]]),
               "MaxLevel": LEVELS, "GoodOpinionLevel": cell(range(LEVELS_A_STAGE, LEVELS + 1, LEVELS_A_STAGE)),
               "GiftItem": cell(FAVOUR_OF_GIFTS.keys()), "GiftExp": cell(FAVOUR_OF_GIFTS.values())}


def gain_of(level):
    """Four flat attributes in turn; every fifth level brings one of the twelve rates and resistances."""
    stage = level // LEVELS_A_STAGE
    if level == 0:
        return ATTACK, 0
    if level % 5 == 0:
        return CRIT + (level // 5 - 1) % 12, 0.002
    return [(ATTACK, 4 + stage), (LIFE, 32 + 8 * stage), (DEFENCE, 2 + stage), (SPEED, 1)][level % 5 - 1]


def level_rows():
    for level in range(LEVELS + 1):
        attribute, value = gain_of(level)
        yield {"Id": level + 1, "Level": level, "LevelupExp": 5 + 2 * level if level < LEVELS else 0,
               "AttributeType": attribute, "AttributeValue": value}


def date_rows():
    for number, (figure, name, quality, *_) in enumerate(GODDESSES, 1):
        for date, (favour, level) in enumerate(DATES, 1):
            yield {"Id": 100 * number + date, "Type": number, "Props": cell([GEMS, SEA_BREEZE]),
                   "PropsCount": cell([10 * quality * (date + 1), date + 1]), "UnlockLevel1": favour,
                   "UnlockLevel2": level, "MonsterName": name, "GoddessChatIcon": f"goddess_card_{figure}"}


write("goddesses", "GoddessConfig", goddess_rows())
write("goddesses", "GoddessLevelConfig", level_rows())
write("goddesses", "GoddessDungeonConfig", date_rows())

"""The treasure mine: its slots, levels and bonds, and the hammer with the chances of each quality."""
from curves import cell, write

STEEL = 10082
LEVELS, HAMMER_LEVELS = 50, 30
BY_QUALITY, BY_SUIT = 1, 2
# Name, what its picture follows, and the mine level that opens it.
SLOTS = [("Goblet", BY_QUALITY, 1), ("Lamp", BY_QUALITY, 1), ("Mask", BY_QUALITY, 2), ("Harp", BY_QUALITY, 4),
         ("Orb", BY_SUIT, 6), ("Tablet", BY_SUIT, 9), ("Tome", BY_SUIT, 13), ("Charm", BY_SUIT, 18)]
MATERIALS = ["Clay", "Bronze", "Silver", "Gold", "Crystal"]
LOOKS = [1, 2, 2, 3, 3, 4, 4, 5, 5]  # the material of each quality
SUITS = ["Ember", "Tide", "Grove", "Storm"]

# The slots of a bond with the quality or suit that each needs, then the attribute and its bonus.
ATTACK, LIFE, DEFENCE, SPEED = range(4)
BONDS = [({0: 1, 1: 1}, LIFE, 0.005), ({0: 2, 1: 2, 2: 2}, DEFENCE, 0.01),
         ({2: 2, 3: 2, 4: 3}, ATTACK, 0.005), ({0: 4, 1: 4, 2: 4, 3: 4}, LIFE, 0.015),
         ({3: 4, 4: 4, 5: 2}, SPEED, 0.01), ({1: 6, 5: 1, 6: 3}, DEFENCE, 0.015),
         *(({slot: suit for slot in range(4, 8)}, attribute, 0.015)
           for suit, attribute in enumerate([ATTACK, DEFENCE, LIFE, SPEED], 1)),
         ({0: 6, 1: 6, 2: 6, 3: 6}, ATTACK, 0.02), ({0: 8, 1: 8, 2: 8, 3: 8}, ATTACK, 0.03)]

# Each range of steel spent has five qualities, and begins one quality higher than the range before
# it. Their weights move from FIRST to LAST, where the next range takes over without a step down.
RANGE_STARTS = [0, 100, 350, 800, 1500, 2700]
FIRST = [6550, 2500, 800, 130, 20]
LAST = [1550, 5000, 2500, 800, 150]


def slot_rows():
    for index, (name, kind, level) in enumerate(SLOTS):
        row = {"Id": index + 1, "SloName": kind, "UnlockSlo": level, "UnlockLevel": "1,1,6,12"}
        if kind == BY_QUALITY:
            row["Icon"] = cell(f"treasure_{name.lower()}_{look}" for look in LOOKS)
            row["ItemName"] = cell(f"{MATERIALS[look - 1]} {name}" for look in LOOKS)
        else:
            row["SuitIcon"] = cell(f"treasure_{name.lower()}_{suit + 1}" for suit in range(len(SUITS)))
            row["SuitName"] = cell(f"{suit} {name}" for suit in SUITS)
        yield row


def level_rows():
    """A full bar raises the level even past the table, so the last one is out of reach."""
    for level in range(1, LEVELS + 1):
        yield {"Id": level, "Level": level, "LevelupExp": 6 + 4 * level if level < LEVELS else 999999}


def bond_rows():
    for index, (members, attribute, bonus) in enumerate(BONDS):
        yield {"Id": index + 1, "TreasureType": cell(members), "QualityNum": cell(members.values()),
               "BonusType": cell([attribute]), "BonusValue": cell([bonus])}


def hammer_rows():
    for level in range(1, HAMMER_LEVELS + 1):
        attack = 4 * level + level ** 2 // 6
        yield {"Id": level, "Level": level, "CostItem": STEEL, "CostNum": 10 + 5 * level,
               "BaseAttack": attack, "BaseHp": 8 * attack, "BaseDefense": round(0.6 * attack)}


def quality_rows():
    def row_of(index, start, end, lowest, weights, bonuses):
        row = {"Id": index + 1, "LevelRange": cell([start, end])}
        for quality, (weight, bonus) in enumerate(zip(weights, bonuses), lowest):
            row |= {f"Quality{quality}": weight, f"LevelBonus{quality}": bonus}
        return row

    ranges = list(zip(RANGE_STARTS, RANGE_STARTS[1:]))
    for index, (start, end) in enumerate(ranges):
        rises = [round((last - first) / (end - start), 3) for first, last in zip(FIRST[1:], LAST[1:])]
        yield row_of(index, start, end - 1, index + 1, FIRST, [round(-sum(rises), 3), *rises])
    yield row_of(len(ranges), RANGE_STARTS[-1], 2 ** 31 - 1, len(ranges), LAST, [0] * len(LAST))


write("mine", "TreasureConfig", slot_rows())
write("mine", "TreasureLevelConfig", level_rows())
write("mine", "TreasureBondConfig", bond_rows())
write("mine", "TreasureQuaLevelConfig", hammer_rows())
write("mine", "TreasureQualityConfig", quality_rows())

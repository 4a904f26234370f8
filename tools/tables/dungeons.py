"""The levels of the devil lair, the boxes of the secret realm and the layers of the lost city."""
from curves import cell, write
from foes import foe_values

LAIR_LEVELS, LAIR_OPENS_AT = 40, 24
DEVILS = [("bat", "Bat", "Dusk Bat", "SuckBlood"), ("crab", "Crab", "Cinder Crab", "Counter"),
          ("golem", "Golem", "Gate Golem", "Stun"), ("ram", "Ram", "Ash Ram", "Crit"),
          ("dragon", "FlameDragon", "Ember Wyrm", "Combo"), ("yeti", "Yeti", "Cave Brute", "Crit"),
          ("serpent", "Serpent", "Deep Serpent", "Miss"), ("demonking", "DemonKing", "Lair Lord", "Combo")]


def lair_rows():
    """The first two levels open with the lair. Later ones expect companions, runes and talents."""
    for index in range(1, LAIR_LEVELS + 1):
        figure, body, name, rate = DEVILS[(index - 1) % len(DEVILS)]
        level = LAIR_OPENS_AT + max(0, round(4.6 * (index - 2)))
        yield {"Id": 10000 + index, "Index": index,
               "FstProps": cell([10003, 10002, 10001]), "FstPropsCount": cell([55 + 5 * index, 30, 2000 * index]),
               "Props": 10003, "PropsCount": 28 + 2 * index, "QuickCost": cell([0, 20, 40, 60, 80]),
               "UnlockLevel": level, "MonsterIcon": f"lair_{figure}", "MonsterName": name,
               "MonsterPrefab": f"BattleEntity_{body}", "MonsterSkeleton": figure,
               **foe_values(level, 0.8 if index < 3 else 0.7 + 0.5 * index, 1.6), rate: round(0.08 + 0.004 * index, 3)}


def box_rows():
    total = 0
    for number in range(1, 81):
        total += int(float(f"{500 * 1.15 ** (number - 1):.2g}"))
        yield {"Id": 10000 + number, "DamageLevel": number, "RewardBoxSum": number, "DamageSum": total}


write("dungeons", "EggDungeonConfig", lair_rows())
write("dungeons", "GenieDungeonDamageLevelConfig", box_rows())
write("dungeons", "MysteriousCityConfig", ({"Id": 10000 + layer, "Chapter": layer} for layer in range(1, 31)))

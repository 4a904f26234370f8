"""The levels of the campaign."""
from curves import cell, write

MONSTERS = [("thistle", "Thistle"), ("lion", "Lion"), ("acorn", "Acorn"), ("golem", "Golem")]
LEVELS_IN_CHAPTER = 10


def level_rows():
    for number in range(1, LEVELS_IN_CHAPTER + 1):
        is_last = number == LEVELS_IN_CHAPTER
        figure, name = ("treant", "Treant") if is_last else MONSTERS[(number - 1) % len(MONSTERS)]
        strength = 1.18 ** (number - 1)
        attack, life, defence, speed = (round(base * strength) for base in (120, 1000, 60, 20))
        yield {"Id": 10000 + number, "Chapter": 1, "LevelNum": number,
               "MainBackground": "meadow/sky,meadow/ground", "Background": "meadow/sky,meadow/ground",
               "Name": "Morning Meadow {0}", "RewardItem": cell([10001, 10002]),
               "ItemCount": cell([200 * number, 50 if is_last else 10]),
               "MonsterName": name, "MonsterPrefab": f"BattleEntity_{name}", "MonsterSkeleton": figure,
               "UIScale": 1, "Attack": attack, "Hp": life, "Defense": defence, "Speed": speed,
               "Power": attack * 10 + life + defence * 8 + speed * 10, "MonsterLevel": 9 + number}


write("campaign", "AdventureLevelConfig", level_rows())

"""The levels of the tower, and the buffs of a run."""
from curves import cell, write
from foes import TRAITS, foe_values, rates_of

LEVELS, LEVELS_IN_CHAPTER, FIRST_ID = 150, 10, 10001
LEVELS_OF_A_MONTH = 100  # for a steady player
HALLS = ["tower", "tower_frost", "tower_void"]
GUARDS = [("lion", "Lion", "Sun Lion", "Crit"), ("bat", "Bat", "Dusk Bat", "SuckBlood"),
          ("crab", "Crab", "Cinder Crab", "Counter"), ("golem", "Golem", "Gate Golem", "Stun"),
          ("dragon", "FlameDragon", "Ember Wyrm", "Combo"), ("ram", "Ram", "Ash Ram", "Crit"),
          ("yeti", "Yeti", "Cave Brute", "Stun")]
LORD = ("demonking", "DemonKing", "Lair Lord", "Combo")
TALENTS, DRAGONS = range(10001, 10015), range(10001, 10005)


def companions_of(number):
    """Guards gain a talent in the second, fourth and seventh chapter. From the second on, a lord has a dragon."""
    known = TALENTS[:4 + number // 10]
    talents = [known[(number + slot) % len(known)] for slot, start in enumerate((11, 31, 61)) if number >= start]
    companions = {}
    if talents:
        companions |= {"BattleTalents": cell(talents), "TalentLevels": cell([1 + number // 25] * len(talents))}
    if talents and number % LEVELS_IN_CHAPTER == 0:
        companions |= {"BattleDragon": cell([DRAGONS[number // 10 % len(DRAGONS)]]), "DragonLevels": cell([min(100, number)])}
    return companions


def level_rows():
    for index in range(LEVELS):
        chapter, number = divmod(index, LEVELS_IN_CHAPTER)
        is_last = number == LEVELS_IN_CHAPTER - 1
        figure, body, name, rate = LORD if is_last else GUARDS[index % len(GUARDS)]
        yield {"Id": FIRST_ID + index, "Chapter": chapter + 1, "LevelNum": number + 1,
               "FirstRewardItem": cell([10002]), "FirstItemCount": cell([50 if is_last else 10]),
               "RewardItem": cell([10001, 10007]), "ItemCount": cell([400 + 60 * index, 1 + chapter]),
               "MopupRewardItem": cell([10001, 10007, 10002]),
               "MopupItemCount": cell([2000 * (index + 1), 5 + index, 20 + index]),
               "ResetId": FIRST_ID + max(0, index - 5),
               "MonsterName": name, "MonsterPrefab": f"BattleEntity_{body}", "MonsterSkeleton": figure,
               "UIScale": 1, **foe_values(round(24 + 1.9 * index), 0.9 * 1.018 ** index, 2 + index / 120),
               **rates_of(index + 1, LEVELS_OF_A_MONTH, rate), **companions_of(index + 1), "AttributeType": TRAITS[rate][0],
               "BgImage": f"{HALLS[chapter % len(HALLS)]}/background"}


# In the order of the attributes' numbers. The automatic choice names a kind by its position here.
BUFFS = [("attack", 0.02), ("life", 0.03), ("defense", 0.02), ("speed", 0.03), ("critical", 0.02),
         ("combo", 0.02), ("counter", 0.02), ("stun", 0.01), ("life_steal", 0.02), ("dodge", 0.01)]
GRADES = [("cell_leaf", "B4EC7C", 1, 0.6), ("cell_sky", "8FD3FF", 1.5, 0.3), ("cell_iris", "D2B5FF", 2.5, 0.1)]


def buff_rows():
    for kind, (name, value) in enumerate(BUFFS):
        for grade, (frame, colour, factor, chance) in enumerate(GRADES):
            bonus = round(value * factor, 4)
            yield {"Id": 10001 + kind * len(GRADES) + grade, "BuffType": kind, "BaseBuffValue": bonus,
                   "BuffName": name, "Quality": grade + 1, "BuffLevelBonus": bonus, "MaxLevel": 10,
                   "Probability": chance, "BgName": frame, "TxtColor": colour}


write("tower", "DungeonTowerConfig", level_rows())
write("tower", "DungeonTowerBuffConfig", buff_rows())

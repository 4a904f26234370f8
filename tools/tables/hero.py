"""The hero's levels and ranks."""
from curves import LEVELS, RANK_CAPS, kills, write


# The tutorials of the first pill and the first promotion begin at these levels and need a full bar,
# so the level before each asks for its experience.
TAUGHT_CAPS = (5, 15)


def experience(level):
    return kills(level) * 10 * level  # a piece sells for 10 exp a level


def level_rows():
    total = 0
    for level in range(1, LEVELS + 1):
        own = 0 if level in TAUGHT_CAPS else experience(level)
        advanced = experience(level + 1) if level + 1 in TAUGHT_CAPS else 0
        before, total = total, total + own + advanced
        yield {"Id": 10000 + level, "Level": level, "PreviousExp": before, "TotalExp": total,
               "BaseHp": 100 + 20 * (level - 1), "BaseAttack": 10 + 2 * (level - 1),
               "BaseDefense": 5 + level - 1, "BaseSpeed": 5 + (level - 1) // 2, "AttackSpeed": 1}


RANKS = [("traveller", 3), ("squire", 3), ("ranger", 3), ("knight", 3), ("stargazer", 4),
         ("wyvern", 4), ("paladin", 4), ("legend", 4)]
INSIGNIA = [1, 2, 4, 5, 7, 9, 10, 12]  # of each title


def rank_rows():
    """A title's last star leads to a promotion."""
    number = 0
    for title, (look, steps) in enumerate(RANKS, 1):
        for star in range(1, steps + 1):
            cap = RANK_CAPS[number]
            number += 1
            skin = f"boy_{look},girl_{look}"
            yield {"Id": 20000 + number, "MaxLevel": cap, "NameKey": f"{look}_{star}",
                   "FrontSkeletonName": "hero,hero", "BackSkeletonName": "hero,hero",
                   "JieDuan": int(star == steps), "SkinName": skin,
                   "TaskDescIcon": f"insignia_{INSIGNIA[title - 1]},star", "Stars": star,
                   "Salary": 20 + 10 * number}


write("hero", "GameLevelConfig", level_rows())
write("hero", "LevelTaskConfig", rank_rows())

"""The strength and the looks of the monsters on the battlefield."""
from curves import (LEVELS, LEVEL_BONUS, QUALITY_BONUS, SLOTS, cell, forge_level, kills,
                    mean_quality, write)


def monster_rows():
    """About four hits with the gear of the time; bosses take ten times that. Three quick taps fell the
    first one, whom the hero meets without any gear."""
    def attack(level):
        gear = sum(slot[2] for slot in SLOTS.values()) * (1 + LEVEL_BONUS * (level - 1))
        gear *= 1 + QUALITY_BONUS * (mean_quality(forge_level(level)) - 1)
        return 10 + 2 * (level - 1) + gear

    first, step = 0, 5
    for row, level in enumerate(range(1, LEVELS + 1, step), 1):
        last = first + sum(kills(each) for each in range(level, level + step)) - 1
        hp = 27 if level == 1 else 4 * attack(level)
        growth = (4 * attack(level + step) - hp) / (last - first + 1)
        yield {"Id": row, "CountRange": cell([first, last if level + step <= LEVELS else 10 ** 12]),
               "BaseAttack": round(hp / 8), "BaseHp": round(hp),
               "AtkLevelBonus": round(growth / 8, 3), "HpLevelBonus": round(growth, 3),
               "BossBaseAttack": round(hp / 4), "BossBaseHp": round(hp * 10),
               "BossAtkLevelBonus": round(growth / 4, 3), "BossHpLevelBonus": round(growth * 10, 3),
               "SeniorBaseAttack": round(hp / 6), "SeniorBaseHp": round(hp * 4),
               "SeniorAtkLevelBonus": round(growth / 6, 3), "SeniorHpLevelBonus": round(growth * 4, 3)}
        first = last + 1


# The monsters that take turns, with the figure's height, and for how many fights: the first ones change
# quickly.
CHAPTERS = [({"lion": 440.9, "thistle": 429.6}, 8), ({"acorn": 543.3, "golem": 554.4}, 10),
            ({"bat": 495.3, "snail": 437.8}, 14), ({"frog": 454.2, "heron": 631.2}, 20),
            ({"yeti": 584.8, "penguin": 436.3}, 28), ({"crab": 524.1, "ram": 451.4}, 40)]


def look_rows():
    """They come back larger and in other colours."""
    scales = [0.6, 0.62, 0.64, 0.66, 0.68, 0.7]
    fights = [(chapter, figure) for chapter, (figures, length) in enumerate(CHAPTERS, 1)
              for figure in list(figures.items()) * (length // 2)]
    for number, (chapter, (name, height)) in enumerate(fights, 1):
        yield {"Id": number, "MonsterSkeleton": name, "MonsterScale": cell(scales),
               "MonsterColor": "FFFFFF,FFF1C9,D9F5C4,C9E8FF,FFD0C4,E3D2FF",
               "MonsterHpY": cell(int(height * scale) - 300 for scale in scales),
               "ChapterNumber": chapter}


write("field", "MainMonsterAttConfig", monster_rows())
write("field", "MainMonsterConfig", look_rows())

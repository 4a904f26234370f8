"""The stars of the magic circles. An attribute is its star's base plus its step for each level."""
from curves import write

STARS, LEVELS_A_STAR = 10, 10


def star_rows():
    for star in range(1, STARS + 1):
        attack, step = 5 * star * (star - 1) // 2, 2 + (star + 1) // 2
        yield {"Id": 10000 + star, "StarLevel": star, "BreakthroughLevel": LEVELS_A_STAR * star,
               "UpgradePropsId": 10007, "UpgradePropsCount": 10 * star,
               "BreakthroughPropsId": 10008, "BreakthroughPropsCount": 2 * star,
               "BaseAttack": attack, "BaseHp": 8 * attack, "BaseDefense": attack // 2,
               "BaseAnt": round(0.005 * (star + 1), 3), "SpecifyAnt": round(0.015 * (star + 1), 3),
               "AttackDiff": step, "HpDiff": 8 * step, "DefenseDiff": step // 2}


write("circles", "MagicCircleLevelConfig", star_rows())

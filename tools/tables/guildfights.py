"""The levels of the guild boss, and the bosses and damage targets of the guild trial.

A fight deals some 5,000 damage when guilds open, 100,000 at level 70 and 3,000,000 at the last
level. Only a large guild of that level gets through both chains.
"""
from curves import cell, write

GOLD, GEMS, LURE, HONEY, COIN, HORN, TRIAL_BOX = 10001, 10002, 10010, 10011, 10029, 10077, 10428
BOSS_LEVELS = 30
BOSS_SHAPES = [("serpent", 1.0), ("treant", 1.0), ("giant", 1.0), ("demonking", 1.0), ("dragonking", 0.9)]
TRIAL_BOSSES = [  # figure, body, scale on the screen, health, layers, boxes
    ("golem", "Golem", 1.5, 6_000, 2, 2), ("crab", "Crab", 1.5, 16_000, 4, 3), ("yeti", "Yeti", 1.4, 45_000, 5, 5),
    ("ram", "Ram", 1.55, 120_000, 6, 8), ("lion", "Lion", 1.55, 320_000, 8, 16),
    ("treant", "Treant", 0.94, 880_000, 10, 25), ("serpent", "Serpent", 0.92, 2_400_000, 15, 40),
    ("giant", "Giant", 0.94, 6_400_000, 20, 60), ("demonking", "DemonKing", 0.94, 18_000_000, 25, 100),
    ("dragonking", "DragonKing", 0.92, 50_000_000, 40, 150)]
TARGETS = [3_000, 15_000, 80_000, 500_000, 3_000_000]


def resistances(share):
    """Bosses can't be stunned, and resist the other rates more as the chain goes on."""
    return {"AntStun": 1} | {f"Ant{name}": round(0.2 * share, 3)
                             for name in ("Crit", "Combo", "Miss", "Counter", "SuckBlood")}


def boss_rows():
    for level in range(1, BOSS_LEVELS + 1):
        figure, scale = BOSS_SHAPES[(level - 1) % len(BOSS_SHAPES)]
        yield {"Id": 10000 + level, "LevelNum": level, "Name": f"Lv{level}",
               "KillRewardItem": cell([GEMS, GOLD]), "KillRewardItemCount": cell([4 + level, 500 * level]),
               "DropItem": HONEY, "DropItemCount": 10 + level, "DropProbability": 0.5,
               "MonsterSkeleton": figure, "UIScale": scale, "Hp": int(float(f"{3000 * 1.4 ** (level - 1):.2g}")),
               "Attack": round(1 + 0.02 * level, 2), **resistances(level / BOSS_LEVELS)}


def trial_rows():
    for number, (figure, body, scale, hp, layers, boxes) in enumerate(TRIAL_BOSSES, 1):
        yield {"Id": 10000 + number, "Chapter": 1, "LevelNum": number,
               "KillRewardItem": cell([COIN, GEMS, HONEY]), "KillRewardItemCount": cell([10 + 2 * number, 3 + number, 2 * number]),
               "HarmRewardItem": TRIAL_BOX, "HarmRewardItemCount": boxes, "HpBarCount": layers,
               "MonsterPrefab": f"BattleEntity_{body}", "MonsterSkeleton": figure, "UIScale": scale, "BattleScale": 1,
               "Hp": hp, "Attack": round(1 + 0.05 * number, 2), **resistances(number / len(TRIAL_BOSSES))}


def target_rows():
    for number, damage in enumerate(TARGETS, 1):
        last = [HORN, 1] if number == 3 else [LURE, number]
        yield {"Id": 10000 + number, "DamageSum": damage, "DamReward": cell([COIN, GOLD, last[0]]),
               "DamRewardCount": cell([10 * number, 1000 * number, last[1]])}


write("guildboss", "UnionBossConfig", boss_rows())
write("guildtrial", "UnionChallengeLevelConfig", trial_rows())
write("guildtrial", "UnionChallengeAchConfig", target_rows())

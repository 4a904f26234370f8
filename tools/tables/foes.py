"""Monsters that match a hero, for the dungeons and the tower."""
from curves import LEVEL_BONUS, QUALITY_BONUS, SLOTS, forge_level, mean_quality


def hero_values(level):
    """Attack, life, defence and speed with the usual gear of that level, and nothing else."""
    gear = (1 + LEVEL_BONUS * (level - 1)) * (1 + QUALITY_BONUS * (mean_quality(forge_level(level)) - 1))
    bare = (8 + 2 * level, 80 + 20 * level, 4 + level, 4.5 + level / 2)
    return [value + gear * sum(slot[2 + index] for slot in SLOTS.values()) for index, value in enumerate(bare)]


def foe_values(level, strength):
    """At a strength of 1, such a hero needs five blows and would fall to nine."""
    attack, life, defence, speed = (value * strength for value in hero_values(level))
    return {"Attack": round(defence + life / 9), "Hp": round(attack * 3.5), "Defense": round(attack * 0.3),
            "Speed": round(speed * 0.9)}

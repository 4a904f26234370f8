"""Monsters that match a hero, for the campaign, the dungeons and the tower."""
from curves import LEVEL_BONUS, QUALITY_BONUS, SLOTS, forge_level, mean_quality

TRAITS = {"Crit": ("High Critical", "高暴击"), "Combo": ("High Combo", "高连击"),
          "Counter": ("High Counter", "高反击"), "Stun": ("High Stun", "高击晕"),
          "SuckBlood": ("High Life Steal", "高吸血"), "Miss": ("High Dodge", "高闪避")}


def hero_values(level):
    """Attack, life, defence and speed with the usual gear of that level, and nothing else."""
    gear = (1 + LEVEL_BONUS * (level - 1)) * (1 + QUALITY_BONUS * (mean_quality(forge_level(level)) - 1))
    bare = (8 + 2 * level, 80 + 20 * level, 4 + level, 4.5 + level / 2)
    return [value + gear * sum(slot[2 + index] for slot in SLOTS.values()) for index, value in enumerate(bare)]


def foe_values(level, strength, length=1):
    """At a strength of 1, such a hero needs five blows and would fall to nine. A greater length
    makes the fight longer, and about as hard to win."""
    attack, life, defence, speed = (value * strength for value in hero_values(level))
    return {"Attack": round((defence + life / 9) * (1.2 - 0.2 * length)), "Hp": round(attack * 3.5 * length),
            "Defense": round(attack * 0.3), "Speed": round(speed * 0.9)}


def rates_of(number, last, highest):
    """One rate and one resistance stand out, and all grow up to the last level."""
    rate = 0.06 + 0.24 * min(1, number / last)
    resisted = list(TRAITS)[number % len(TRAITS)]
    rates = {name: rate if name == highest else rate / 6 for name in TRAITS}
    rates |= {f"Ant{name}": rate if name == resisted else rate / 3 for name in TRAITS}
    return {name: round(value, 3) for name, value in rates.items()}

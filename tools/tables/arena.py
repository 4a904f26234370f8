"""The robots of the peak arena, from the weakest to the strongest."""
from curves import RANK_CAPS, write
from foes import hero_values

ROBOTS = 30
RATES = ["Crit", "Combo", "Counter", "Stun", "SuckBlood", "Miss"]
POWER_WEIGHTS = (10, 1, 8, 10)  # of attack, life, defence and speed


def robot_rows():
    """The lowest are easy for a hero who has just come to the peak. Higher ones make up for the
    companions that they lack. All have more life and less attack than a hero, for longer fights."""
    for index in range(ROBOTS):
        height = index / (ROBOTS - 1)
        level = round(50 + 12 * height + 48 * height ** 3)
        strength = 1 + 0.5 * height ** 2
        values = [round(value * strength * share) for value, share in zip(hero_values(level), (0.88, 1.6, 1, 1))]
        rate = round(0.1 + 0.15 * height, 2)
        stage = 1 + sum(cap < level for cap in RANK_CAPS)
        power = sum(value * weight for value, weight in zip(values, POWER_WEIGHTS)) + round(rate * 10000)
        yield {"Id": index + 1, "Level": level, "LevelTaskId": 20000 + stage, "Outward": stage,
               "RoleType": 10001 + index % 2, "AreaName": f"Vale {2 + index % 5}",
               **dict(zip(("Attack", "Hp", "Defense", "Speed"), values)),
               RATES[index % len(RATES)]: rate, "Power": power}


write("arena", "PeakRobotConfig", robot_rows())

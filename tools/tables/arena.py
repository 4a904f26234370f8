"""The robots of the peak arena, from the weakest to the strongest."""
from curves import RANK_CAPS, write
from foes import hero_values

ROBOTS = 60
POWER_WEIGHTS = (10, 1, 8, 10)  # of attack, life, defence and speed


def power_of(level):
    """That of a hero with his gear, dragons, fairies and the like."""
    gear = sum(value * weight for value, weight in zip(hero_values(level), POWER_WEIGHTS))
    return gear * (1 + (level - 20) / 120 + (level - 45) / 70)


def robot_rows():
    for index in range(ROBOTS):
        level = 43 + 3 * index
        stage = 1 + sum(cap < level for cap in RANK_CAPS)
        yield {"Id": index + 1, "Level": level, "LevelTaskId": 20000 + stage, "Outward": stage,
               "RoleType": 10001 + index % 2, "AreaName": f"Vale {2 + index % 5}", "Power": round(power_of(level))}


write("arena", "PeakRobotConfig", robot_rows())

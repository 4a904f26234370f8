"""The levels of a guild. Ten members who play every day earn about 2000 points a day."""
from curves import write

LEVELS = 10


def level_rows():
    previous = 0
    for level in range(1, LEVELS + 1):
        total = previous + 1000 * level * (level + 1)
        yield {"Id": 10000 + level, "Level": level, "PreviousExp": previous, "TotalExp": total,
               "MaxMemberCount": 8 + 2 * level}
        previous = total


write("guild", "UnionLevelConfig", level_rows())

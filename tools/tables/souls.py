"""Dragon souls: their parts, levels, and the chances of each quality."""
from curves import cell, write

SLOTS = ["horn", "eye", "fang", "claw", "scale", "wing"]
LOOKS = [1, 1, 2, 2, 3, 3, 4, 4, 4]  # the drawing of each quality
LEVELS = 30

# Each range of arousal has five qualities, and begins one quality higher than the range before it.
# The lowest quality takes what the others leave. Their chances, in ten thousandths, grow from FIRST
# to LAST, where the next range takes over without a step down.
RANGE_STARTS = [0, 100, 400, 1200, 3200, 8000, 100000]
FIRST = [2500, 800, 150, 20]
LAST = [5000, 2500, 800, 150]


def part_rows():
    for index, slot in enumerate(SLOTS):
        yield {"Id": 10001 + index, "Icon": cell(f"soul_{slot}_{look}" for look in LOOKS),
               "UnlockLevel": "0,0,4,9"}


def level_rows():
    for level in range(1, LEVELS + 1):
        yield {"Id": level, "Level": level, "LevelupExp": 20 * level + 2 * level ** 2}


def quality_rows():
    for index, (start, end) in enumerate(zip(RANGE_STARTS, RANGE_STARTS[1:])):
        row = {"Id": index + 1, "LevelRange": cell([start, end - 1]),
               f"Quality{index + 1}": 10000 - sum(FIRST)}
        for quality, first, last in zip(range(index + 2, 10), FIRST, LAST):
            row[f"Quality{quality}"] = first
            row[f"LevelBonus{quality}"] = round((last - first) / (end - start), 4)
        yield row


write("souls", "DragonSoulConfig", part_rows())
write("souls", "DragonSoulLevelConfig", level_rows())
write("souls", "DragonSoulQualityConfig", quality_rows())

"""The pace of the game, which the tables of all features follow.

The game grows by player level: a level takes `kills(level)` kills, each kill draws one piece of
about that level, and the forge keeps pace with one level for every five of the player.
"""
import json
import pathlib

RANK_CAPS = [*range(5, 61, 5), *range(70, 221, 10)]
LEVELS = RANK_CAPS[-1]
FORGE_LEVELS = 60
QUALITIES = 69      # colours and stars as in the art's quality tiers

# A piece of level l and quality q brings its slot's value, 15 % more for each level and 25 % more
# for each quality.
LEVEL_BONUS, QUALITY_BONUS = 0.15, 0.25
SLOTS = {  # element: class, icons, attack, life, defence, speed
    "Weapon": ("Weapon", "weapon", 12, 10, 2, 1),
    "Shield": ("Shield", "shield", 2, 60, 8, 0),
    "Helmet": ("Helmet", "helmet", 3, 40, 5, 0),
    "Clothes": ("Armour", "clothes", 2, 70, 7, 0),
    "Shoe": ("Boots", "shoe", 3, 30, 3, 6),
    "Necklace": ("Amulet", "necklace", 6, 30, 2, 1),
    "Bracers": ("Bracers", "bracers", 4, 30, 4, 2),
    "Sash": ("Belt", "sash", 2, 50, 5, 1),
    "Glove": ("Gloves", "glove", 7, 20, 2, 2),
}
TABLES = pathlib.Path(__file__).parents[2] / "assets/tables"


def write(feature, name, rows):
    lines = ",\n".join("  " + json.dumps(row, ensure_ascii=False) for row in rows)
    (TABLES / feature).mkdir(exist_ok=True)
    (TABLES / feature / f"{name}.json").write_text(f"[\n{lines}\n]\n")


def items(*pairs):
    return cell(f"{item}:{count}" for item, count in pairs)


def cell(values):
    return ",".join(f"{value:.4g}" if isinstance(value, float) else str(value) for value in values)


def kills(level):
    """An hour brings about a thousand kills. The first one reaches the guild and the fairies; the
    later levels are slower, so that each day of the first week opens something."""
    return 4 + round(level * 0.9 + level ** 2 / 100) + 5 * max(0, level - 20)


def forge_level(level):
    return min(FORGE_LEVELS, 1 + (level - 1) // 5)


def mean_quality(forge):
    return 1 + 0.5 * (forge - 1)

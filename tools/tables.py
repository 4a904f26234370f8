#!/usr/bin/env python3
"""Writes the tables that follow a curve into assets/tables. Change a curve here, run it, commit both.

The game grows by player level: a level takes `kills(level)` kills, each kill draws one piece of
about that level, and the forge keeps pace with one level for every five of the player.
"""
import json
import math
import pathlib

LEVELS = 220        # the last rank's cap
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
STEPS = ["cloth", "leather", "iron", "steel", "silver", "golden", "crystal", "sunlit"]
TABLES = pathlib.Path(__file__).parent.parent / "assets/tables"


def write(name, rows):
    lines = ",\n".join("  " + json.dumps(row, ensure_ascii=False) for row in rows)
    (TABLES / f"{name}.json").write_text(f"[\n{lines}\n]\n")


def cell(values):
    return ",".join(f"{value:.4g}" if isinstance(value, float) else str(value) for value in values)


def kills(level):
    return 4 + round(level * 0.9 + level ** 2 / 100)


def forge_level(level):
    return min(FORGE_LEVELS, 1 + (level - 1) // 5)


def mean_quality(forge):
    return 1 + 0.5 * (forge - 1)


def level_rows():
    total = 0
    for level in range(1, LEVELS + 1):
        before, total = total, total + kills(level) * 10 * level  # a piece sells for 10 exp a level
        yield {"Id": 10000 + level, "Level": level, "PreviousExp": before, "TotalExp": total,
               "BaseHp": 100 + 20 * (level - 1), "BaseAttack": 10 + 2 * (level - 1),
               "BaseDefense": 5 + level - 1, "BaseSpeed": 5 + (level - 1) // 2, "AttackSpeed": 1}


def forge_rows():
    for forge in range(1, FORGE_LEVELS + 1):
        yield {"Id": 10000 + forge, "Level": forge, "CostGoldCount": round(400 * forge ** 2.5, -2),
               "StageCostTime": max(1, forge ** 2 // 10),  # minutes
               "CostEnergyLimit": min(6, 1 + (forge + 2) // 8),
               "SkinName": "", "SkinIcon": "chest"}


def odds_rows():
    """The usual quality is the likeliest; three in a hundred draws are better by three tiers."""
    for forge in range(1, FORGE_LEVELS + 1):
        mean = mean_quality(forge)
        least, most = max(1, math.ceil(mean - 4)), math.floor(mean + 4)
        weights = {q: 0.35 ** (q - mean) if q > mean else 0.6 ** (mean - q)
                   for q in range(least, most + 1)}
        odds = {q: round(weight / sum(weights.values()), 4) for q, weight in weights.items()}
        odds[round(mean)] = round(1 - sum(p for q, p in odds.items() if q != round(mean)), 4)
        yield {"Id": 10000 + forge, "Level": forge, **{f"Quality{q}": p for q, p in odds.items()},
               "MinQuality": least, "MaxQuality": most, "MaxShowQuality": most,
               "MinShowQuality": least}


def drop_rows():
    """What the forge may throw in besides equipment."""
    unlocks = {10001: 1, 10002: 1, 10005: 3, 10009: 6, 10010: 10, 10007: 14, 10101: 18, 10103: 24}
    for forge in range(1, FORGE_LEVELS + 1):
        yield {"Id": 10000 + forge, "AnvilLevel": forge,
               "DropAssertId": cell(prop for prop, level in unlocks.items() if level <= forge),
               "AllDropAssertId": cell(unlocks), "DropAssertIdUnlockLevel": cell(unlocks.values())}


def quality_rows():
    ramps = {"stone": "D8DAE8", "leaf": "B4EC7C", "sky": "8FD3FF", "iris": "D2B5FF",
             "orange": "FFC78A", "coral": "FFA697", "rose": "FFB0DF", "lagoon": "9FF5E4",
             "sun": "FFF7B8"}
    metals = [("silver", metal) for metal in ("leaf", "sky", "iris", "orange")]
    metals += [("gold", metal) for metal in ("coral", "rose", "lagoon", "sun")]
    metals += [("night", metal) for metal in ("leaf", "iris", "coral", "sun")]
    for quality in range(1, QUALITIES + 1):
        if quality < 10:
            ramp, stars = list(ramps)[quality - 1], 0
            cell_name = ramp
        else:
            metal, ramp = metals[(quality - 10) // 5]
            cell_name, stars = f"{metal}_{ramp}", (quality - 10) % 5 + 1
        yield {"Id": 10000 + quality, "Quality": quality, "IconName": f"cell_{cell_name}",
               "StarCount": stars, "IconNameBg": "plate", "ProbablityBarBgName": f"cell_{ramp}",
               "PaomadengAnimName": "" if quality < 5 else "paomadeng_4" if quality < 10 else "paomadeng_10",
               "ColorStr": ramps[ramp]}


def slot_rows():
    for slot, (element, (name, icons, attack, life, defence, speed)) in enumerate(SLOTS.items()):
        yield {"Id": 10001 + slot, "Name": name, "SkeletonName": "dragon", "Icon": f"{icons}_1",
               "Element": element, "BaseAttack": attack, "BaseHp": life, "BaseDefense": defence,
               "BaseSpeed": speed, "AtkLevelBonus": LEVEL_BONUS, "HpLevelBonus": LEVEL_BONUS,
               "DefLevelBonus": LEVEL_BONUS, "SpeedLevelBonus": LEVEL_BONUS / 3,
               "QualityBonus": QUALITY_BONUS, "SellGold": 10, "SellExp": 10,
               "DragonChestUnlockLevel": 1}


def equipment_rows():
    for slot, (name, icons, *_) in enumerate(SLOTS.values()):
        yield {"Id": 10001 + slot, "Name": name,
               "EquipmentName": cell(["", *STEPS]),  # qualities count from 1
               "Icon": cell(f"{icons}_{step}" for step in range(1, len(STEPS) + 1))}


def attribute_rows(icons, qualities, base):
    """The least and the most that a piece of each quality may bring."""
    for index, icon in enumerate(icons):
        rates = [base * (1 + 0.25 * quality) for quality in range(qualities)]
        yield {"Id": 10001 + index, "Icon": icon,
               **{f"Quality{q + 1}": cell([rate, rate * 1.5]) for q, rate in enumerate(rates)}}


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


# Who lives in each landscape, with the figure's height, and how many fights it takes to cross it: the
# first ones change quickly.
CHAPTERS = [({"lion": 440.9, "thistle": 429.6}, 10), ({"acorn": 543.3, "golem": 554.4}, 14),
            ({"bat": 495.3, "snail": 437.8}, 18), ({"frog": 454.2, "heron": 631.2}, 22),
            ({"yeti": 584.8, "penguin": 436.3}, 26), ({"crab": 524.1, "ram": 451.4}, 30)]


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


RANKS = [("traveller", 3), ("squire", 3), ("ranger", 3), ("knight", 3), ("stargazer", 4),
         ("wyvern", 4), ("paladin", 4), ("legend", 4)]


def rank_rows():
    """Twelve ranks of five levels, then sixteen of ten. A title's last star leads to a promotion."""
    number, cap = 0, 0
    for title, (look, steps) in enumerate(RANKS, 1):
        for star in range(1, steps + 1):
            number += 1
            cap += 5 if number <= 12 else 10
            skin = f"boy_{look},girl_{look}"
            yield {"Id": 20000 + number, "MaxLevel": cap, "NameKey": f"{look}_{star}",
                   "FrontSkeletonName": "hero,hero", "BackSkeletonName": "hero,hero",
                   "JieDuan": int(star == steps), "SkinName": skin,
                   "TaskDescIcon": f"helmet_{title},star", "Stars": star, "Salary": 20 + 10 * number}


def quest_rows():
    """Some fifteen kills a quest. Rewards hold enough stamina to go on."""
    quests = 400
    for index in range(quests):
        level = min(LEVELS, 2 + int(index * 0.4))
        forge, often = max(2, forge_level(level) - 1), 5 + index // 8
        kind, extra, value = [
            ("BuildEquipmentTimes", 0, often), ("MainLevel", 0, level),
            ("KillMonsterTimes", 0, often), ("SellEquipmentTimes", 0, often),
            ("BuildEquipmentLevel", 0, forge),
            ("QualityEquipmentCount", max(2, int(mean_quality(forge))), min(9, 1 + index // 6))][index % 6]
        yield {"Id": 10001 + index, "TaskType": kind, "TaskExtra": extra, "TaskRequestValue": value,
               "PropsIds": "10002,10003", "PropsCount": cell([20 + index // 10, often + 8])}


write("GameLevelConfig", level_rows())
write("DragonChestLevelConfig", forge_rows())
write("OpenQualityConfig", odds_rows())
write("BuildEquipmentDropsConfig", drop_rows())
write("DragonQualityConfig", quality_rows())
write("DragonConfig", slot_rows())
write("EquipmentConfig", equipment_rows())
write("SecondaryAttributeConfig", attribute_rows(
    ["icon_target", "icon_bow", "icon_attack", "icon_sparkles", "icon_potion", "icon_wind"], 59, 0.01))
write("TertiaryAttributeConfig", attribute_rows(["icon_defence"] * 6, 69, 0.008))
write("MainMonsterAttConfig", monster_rows())
write("MainMonsterConfig", look_rows())
write("LevelTaskConfig", rank_rows())
write("TaskConfig", quest_rows())

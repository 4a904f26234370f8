"""The forge's levels and odds, and the equipment that it draws."""
import math

from curves import FORGE_LEVELS, LEVEL_BONUS, QUALITY_BONUS, SLOTS, cell, kills, mean_quality, write

STEPS = ["cloth", "leather", "iron", "steel", "silver", "golden", "crystal", "sunlit"]


def forge_price(forge):
    """Most of the gold that the pieces of its five player levels sell for."""
    earned = sum(kills(level) * 10 * level for level in range(5 * forge - 4, 5 * forge + 1))
    return 400 * forge ** 2.5 if forge <= 4 else 0.7 * earned


def forge_rows():
    for forge in range(1, FORGE_LEVELS + 1):
        yield {"Id": 10000 + forge, "Level": forge, "CostGoldCount": round(forge_price(forge), -2),
               "StageCostTime": forge ** 2 // 3 if forge > 5 else max(1, forge ** 2 // 10),  # minutes
               "CostEnergyLimit": min(4, 1 + forge // 15),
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
    unlocks = {10001: 1, 10002: 1, 10005: 3, 10009: 6, 10010: 10, 10103: 10, 10007: 14, 10101: 18}
    for forge in range(1, FORGE_LEVELS + 1):
        yield {"Id": 10000 + forge, "AnvilLevel": forge,
               "DropAssertId": cell(prop for prop, level in unlocks.items() if level <= forge),
               "AllDropAssertId": cell(unlocks), "DropAssertIdUnlockLevel": cell(unlocks.values())}


# A dragon look for each slot's row, and the forge level that brings it.
LOOKS = {"pip": 1, "puddle": 2, "kettle": 4, "mossback": 6, "nimbus": 9, "marina": 12, "rime": 16,
         "blossom": 20, "aurora": 25}


def slot_rows():
    for slot, ((element, (name, _, attack, life, defence, speed)), (look, look_level)) in enumerate(
            zip(SLOTS.items(), LOOKS.items())):
        yield {"Id": 10001 + slot, "Name": name, "SkeletonName": f"dragon_{look}",
               "Icon": f"head_dragon_{look}",
               "Element": element, "BaseAttack": attack, "BaseHp": life, "BaseDefense": defence,
               "BaseSpeed": speed, "AtkLevelBonus": LEVEL_BONUS, "HpLevelBonus": LEVEL_BONUS,
               "DefLevelBonus": LEVEL_BONUS, "SpeedLevelBonus": LEVEL_BONUS / 3,
               "QualityBonus": QUALITY_BONUS, "SellGold": 10, "SellExp": 10,
               "DragonChestUnlockLevel": look_level}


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


write("forge", "DragonChestLevelConfig", forge_rows())
write("forge", "OpenQualityConfig", odds_rows())
write("forge", "BuildEquipmentDropsConfig", drop_rows())
write("forge", "DragonConfig", slot_rows())
write("forge", "EquipmentConfig", equipment_rows())
write("forge", "SecondaryAttributeConfig", attribute_rows(
    ["icon_target", "icon_bow", "icon_attack", "icon_sparkles", "icon_potion", "icon_wind"], 59, 0.01))
write("forge", "TertiaryAttributeConfig", attribute_rows(["icon_defence"] * 6, 69, 0.008))

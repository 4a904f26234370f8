"""The runes with their stars and levels, their suits, and the inscriptions."""
from curves import cell, write

DUST, STARS = 10103, 10
LEVELS = 10 * (STARS + 1)
QUALITY_OF_STEP = [1, 2, 2, 3, 4]
QUALITY_NAMES = ["N", "R", "SR", "SSR"]
# For each type, from plain to precious: the skill's values at the first star, what each further star
# adds, and the effects on the owner and on the enemy. FightSkillConfig says what the values do.
RUNES = [
    [([1.6, 0.12], [0.15, 0.01], "", "fx_fire"), ([2.2], [0.2], "fx_fire", "fx_fire"),
     ([1.8, 0.06], [0.15, 0.006], "fx_boost", "fx_fire"), ([2.4, 0.25], [0.22, 0.025], "", "fx_fire"),
     ([3.2, 0.1], [0.3, 0.01], "fx_light", "fx_light")],
    [([0.4], [0.05], "", "fx_frost"), ([0.05], [0.005], "fx_water", ""),
     ([0.5, 0.05], [0.05, 0.005], "", "fx_water"), ([0.6, 0.5], [0.06, 0.05], "", "fx_water"),
     ([0.4, 0.25], [0.04, 0.025], "", "fx_frost")],
    [([0.05], [0.005], "fx_leaf", ""), ([0.08], [0.008], "fx_boost", ""), ([0.2], [0.02], "", "fx_shade"),
     ([0.5], [0.05], "", "fx_leaf"), ([0.05, 0.35], [0.004, 0.015], "fx_leaf", "")],
    [([0.05], [0.005], "", "fx_weaken"), ([0.03], [0.003], "fx_storm", ""), ([0.7], [0.07], "", "fx_shade"),
     ([0.025], [0.0025], "fx_boost", ""), ([0.9, 0.35], [0.08, 0.015], "", "fx_storm")],
]
LIGHTNING_STRIKES = {10001, 10004, 10005}  # the hero runs up, and lightning falls with the blow


def effect_columns(on_owner, on_enemy):
    effects = [(1, on_owner, "animation" if on_owner == "fx_boost" else "cast"), (2, on_enemy, "animation")]
    binds, figures, animations = zip(*(effect for effect in effects if effect[1]))
    return {"EffectSkeletonBind": cell(binds), "EffectSkeleton": cell(figures),
            "EffectSkeletonAnim": cell(animations)}


def rune_rows():
    for kind, runes in enumerate(RUNES, 1):
        for step, (first, growth, on_owner, on_enemy) in enumerate(runes, 1):
            number, quality = 5 * (kind - 1) + step, QUALITY_OF_STEP[step - 1]
            row = {"Id": 10000 + number, "Type": kind, "FragmentId": 22000 + number,
                   "Icon": f"rune_{kind}_{step}", "Quality": quality, "QualityName": QUALITY_NAMES[quality - 1],
                   "BattleEffectInit": cell(first), "BattleEffectAdd": cell(growth), "MaxEffectLevel": STARS,
                   "InscriptNum": 1 if quality == 1 else 2, **effect_columns(on_owner, on_enemy)}
            if row["Id"] in LIGHTNING_STRIKES:
                row |= {"EnergyAttackSkeletonBind": 2, "EnergyAttackSkeleton": "fx_thunder",
                        "EnergySkeletonAnim": "animation", "AttackMode": 1}
            yield row


def star_rows():
    """The first row is the rune that isn't unlocked yet."""
    for star in range(STARS + 1):
        yield {"Id": 10000 + star, "StageLevel": star, "MaxSkillLevel": star,
               "MaxLevel": 10 * (star + 1) if star else 1, "CostNum": 10 * (star + 1)}


def level_rows():
    """A row's totals, less what came before, are the price of the next level."""
    dust = gold = 0
    for level in range(1, LEVELS + 1):
        attack = 8 + 1.2 * level + 0.03 * level ** 2
        next_dust, next_gold = (8 + 2 * level, 100 * (5 + 2 * level + level ** 2 // 10)) if level < LEVELS else (0, 0)
        yield {"Id": 10000 + level, "Level": level, "CostItem": DUST, "PreviousNum": dust,
               "TotalNum": dust + next_dust, "PreviousGold": gold, "TotalGold": gold + next_gold,
               "BaseAttack": round(attack), "BaseHp": round(attack * 8), "BaseDefense": round(attack * 0.6)}
        dust, gold = dust + next_dust, gold + next_gold


def suit_rows():
    """A suit has the runes of one step, one of each type."""
    bonuses = [("life", "Hp", 0.02), ("defense", "Defense", 0.03), ("speed", "Speed", 0.02),
               ("attack", "Attack", 0.04), ("critical", "Crit", 0.03)]
    for step, (name, bonus, first) in enumerate(bonuses, 1):
        yield {"Id": 10000 + step, "CollectionIds": cell(10000 + 5 * kind + step for kind in range(len(RUNES))),
               "MaxLevels": STARS, "MinStageLevels": cell(range(1, STARS + 1)), "PermanentBonusDesc": name,
               "PermanentBonusType": bonus, "PermanentBonusInit": first, "PermanentBonusAdd": first / 4}


def inscription_rows():
    grades = [("stone", 0.01), ("leaf", 0.02), ("sky", 0.035), ("iris", 0.06), ("orange", 0.1)]
    for kind, bonus in enumerate(["Attack", "Defense", "Hp", "Speed"], 1):
        for grade, (ramp, value) in enumerate(grades, 1):
            row_id = 10000 + 100 * kind + grade
            yield {"Id": row_id, "InlayType": kind, "GemType": kind, "ComnonName": bonus, "QualityType": grade,
                   "Icon": f"inscription_{kind}_{grade}", "Border": f"cell_{ramp}", "BonusType": bonus,
                   "BaseAttribute": value, "MaxLevel": len(grades),
                   "NextLevel": row_id + 1 if grade < len(grades) else 0}


write("runes", "SymbolConfig", rune_rows())
write("runes", "SymbolStarConfig", star_rows())
write("runes", "SymbolUpgradeConfig", level_rows())
write("runes", "SymbolSuitConfig", suit_rows())
write("runes", "InscriptConfig", inscription_rows())

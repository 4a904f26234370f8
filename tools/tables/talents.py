"""The fairies with their fragments and collections, and the hero's tree of gifted talents."""
from curves import cell, write

QUALITIES = [  # name, colour, cell of the fragment, first value of a permanent bonus
    ("Fine", "B4EC7C", "leaf", 0.004), ("Superb", "8FD3FF", "sky", 0.006),
    ("Rare", "D2B5FF", "iris", 0.01), ("Heroic", "FFC78A", "orange", 0.016)]
SKILL_LEVELS = 10
BONUS_NAMES = {"Attack": "attack", "Hp": "life", "Defense": "defense", "Speed": "speed",
               "Crit": "critical", "Combo": "combo", "Counter": "counter", "Stun": "stun",
               "SuckBlood": "life_steal", "Miss": "dodge"}

FAIRIES = [  # four of each quality: name, values of the skill, their growth, fourth bonus
    ("dewdrop", [0.04], [0.005], "Speed"), ("button", [0.06], [0.01], "Speed"),
    ("wick", [0.45], [0.05], "Speed"), ("flurry", [0.3, 0.4], [0.04, 0.03], "Speed"),
    ("bumble", [0.12], [0.015], "Speed"), ("quill", [0.08], [0.01], "Speed"),
    ("peekaboo", [0.6], [0.06], "Speed"), ("prickle", [0.12], [0.02], "Speed"),
    ("bluebell", [0.18], [0.02], "Miss"), ("lumi", [0.4, 0.5], [0.05, 0.03], "SuckBlood"),
    ("tinder", [0.5, 0.15], [0.06, 0.02], "Combo"), ("rumble", [0.6, 0.3], [0.07, 0.02], "Stun"),
    ("neve", [0.7, 0.5], [0.08, 0.04], "Counter"), ("nocta", [0.4, 0.04], [0.05, 0.005], "Crit"),
    ("cinder", [0.2], [0.03], "Speed"), ("auriel", [0.05, 0.02], [0.006, 0.003], "Speed")]

COLLECTIONS = [  # icon, members, bonus, its value for each level
    ("element_water", [1, 2, 3, 4], "Hp", 0.02), ("element_leaf", [2, 5, 8, 9], "Defense", 0.03),
    ("element_fire", [3, 11, 15], "Attack", 0.03), ("element_shade", [6, 7, 14], "Miss", 0.01),
    ("element_storm", [1, 10, 12], "Speed", 0.03), ("element_light", [13, 14, 15, 16], "Crit", 0.015)]
COLLECTION_LEVELS = [1, 5, 10, 15, 25, 35]

# A passive effect is a row of FightSkillConfig.json.
PASSIVE = -1
TIERS = [  # pages for a level, pages that fill the tier, pages in the tier above that open it
    (1, 5, 0, [("wings", "Attack", 10, 10)]),
    (1, 15, 3, [("wind", PASSIVE, 0.1, 0.02), ("rage", PASSIVE, 0.08, 0.02),
                ("temper", PASSIVE, 0.2, 0.04)]),
    (2, 20, 10, [("life", "Hp", 150, 150), ("defence", "Defense", 10, 10)]),
    (2, 24, 14, [("speed", "Speed", 5, 5), ("critical", "Crit", 0.005, 0.005),
                 ("combo", "Combo", 0.005, 0.005)]),
    (3, 30, 18, [("strength", "Strength", 1, 1), ("agility", "Agile", 1, 1)]),
    (4, 20, 21, [("storm", PASSIVE, 0.4, 0.08)]),
    (4, 48, 12, [("counter", "Counter", 0.006, 0.006), ("stun", "Stun", 0.005, 0.005),
                 ("dodge", "Miss", 0.005, 0.005)]),
    (5, 50, 32, [("wits", "Intelligence", 2, 2), ("stamina", "Bodily", 2, 2)]),
    (6, 72, 35, [("claws", "IncreaseCritDemage", 0.04, 0.04), ("thirst", "SuckBlood", 0.006, 0.006),
                 ("guard", PASSIVE, 0.03, 0.005)]),
    (8, 80, 48, [("crown", "FinalIncreaseDemage", 0.01, 0.01),
                 ("wall", "FinalReduceDemage", 0.01, 0.01)])]
PLACES = {1: [3], 2: [2, 4], 3: [1, 3, 5]}  # of five, by the number of talents in the tier


def fairy_rows():
    for index, (name, values, growth, fourth) in enumerate(FAIRIES):
        quality = index // 4 + 1
        quality_name, colour, _, bonus = QUALITIES[quality - 1]
        row = {"Id": 10001 + index, "FragmentId": 21001 + index, "Icon": f"head_sprite_{name}",
               "SkeletonName": f"sprite_{name}", "Quality": quality, "QualityName": quality_name,
               "TextColor": colour, "QualityIcon": f"genie_lv_0{quality - 1}",
               "QualityBanner": f"genie_lv_0{quality - 1}", "BattleBorder": f"bg_border_0{quality + 1}",
               "BattleIcon": f"head_sprite_{name}", "BattleEffectInit": cell(values),
               "BattleEffectAdd": cell(growth), "MaxLevel": SKILL_LEVELS,
               "PopularityValue": cell([quality * 10 + index % 4, quality * 15 + index % 4 * 2]),
               "LucyPopularityValue": cell([quality, quality * 10])}
        for place, kind in enumerate(["Attack", "Hp", "Defense", fourth], 1):
            first = bonus if place < 4 or kind == "Speed" else 0.004
            row |= {f"PermanentBonus{place}Type": kind, f"PermanentBonus{place}Desc": BONUS_NAMES[kind],
                    f"PermanentBonus{place}Init": first, f"PermanentBonus{place}Add": first / 2}
        yield row


def item_rows():
    def item(id, icon, rarity, ramp, colour, **more):
        return {"Id": id, "Type": "Material", "Icon": icon, "RareType": rarity,
                "Border": f"cell_{ramp}", "TxtColor": colour, **more, "IsDisplay": 1}

    yield item(10009, "feather", 3, "sky", "8FD3FF", UnlockId=10017)
    yield item(10078, "talent_page", 4, "iris", "D2B5FF", UnlockId=10039)
    for row in fairy_rows():
        _, colour, ramp, _ = QUALITIES[row["Quality"] - 1]
        yield item(row["FragmentId"], row["Icon"], row["Quality"] + 1, ramp, colour, UnlockId=10017) | {"IsFragment": 1}


def upgrade_rows():
    """The fragments that lead from a level to the next. The last level has no row."""
    for level in range(SKILL_LEVELS * 5 - 1):
        yield {"Id": 10000 + level, "Level": level, "FragmentCount": 8 + 2 * level if level else 30}


def collection_rows():
    for index, (icon, members, kind, value) in enumerate(COLLECTIONS):
        yield {"Id": 10001 + index, "UnlockIcon": icon, "Icon": icon,
               "CollectionIds": cell(10000 + member for member in members),
               "MinTalentLevels": cell(COLLECTION_LEVELS), "PermanentBonus1Desc": BONUS_NAMES[kind],
               "PermanentBonusType": kind, "PermanentBonusInit": 0, "PermanentBonusAdd": value}


def gifted_rows():
    id = 10000
    for tier, (cost, full, needed, talents) in enumerate(TIERS, 1):
        for place, (icon, kind, first, growth) in zip(PLACES[len(talents)], talents):
            id += 1
            values = ({"PassiveEffectId": id, "BaseEffect": first, "AddEffect": growth}
                      if kind == PASSIVE else {"BaseAttribute": first, "AddAttribute": growth})
            yield {"Id": id, "GiftedLevel": tier, "GiftedLocation": place, "BonusType": kind, **values,
                   "Icon": f"gifted_{icon}", "UpgradeCost": cost, "MaxLevel": 5, "CostMax": full,
                   "NeedNum": needed}


write("talents", "TalentConfig", fairy_rows())
write("talents", "PropsConfig", item_rows())
write("talents", "TalentUpgradeConfig", upgrade_rows())
write("talents", "TalentCollectionConfig", collection_rows())
write("talents", "GiftedConfig", gifted_rows())

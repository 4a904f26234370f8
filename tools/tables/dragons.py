"""The kinds of dragons, the rules of each quality, bonus entries, bonds and the bag's prices."""
from curves import cell, write

MAX_LEVEL, SKILL_LEVELS = 100, [1, 20, 40, 60, 80]
LURE, HONEY, GEMS = 10010, 10011, 10002
LOOKS = [("Plain", "stone", "D8DAE8"), ("Fine", "leaf", "B4EC7C"), ("Rare", "sky", "8FD3FF"),
         ("Noble", "iris", "D2B5FF"), ("Heroic", "orange", "FFC78A")]
KINDS = [  # name, quality, element, skill type, every nth round, two values with their growth
    ("pip", 1, "light", "Damage", 2, 0.6, 0.1, 0, 0),
    ("puddle", 1, "water", "Recovery", 3, 0.08, 0.01, 0, 0),
    ("kettle", 2, "fire", "DamageStun", 3, 1, 0.15, 0.25, 0.03),
    ("mossback", 2, "leaf", "DamageSteal", 3, 0.6, 0.1, 0.15, 0.02),
    ("nimbus", 3, "storm", "DamageStun", 2, 0.8, 0.12, 0.15, 0.025),
    ("marina", 3, "water", "DamageSteal", 2, 0.7, 0.1, 0.03, 0.005),
    ("velvet", 3, "shade", "Damage", 2, 0.8, 0.12, 0.04, 0.005),
    ("rime", 4, "frost", "DamageStunMore", 2, 1.1, 0.15, 0.5, 0.075),
    ("blossom", 4, "leaf", "DamageSteal", 2, 0.9, 0.15, 0.08, 0.01),
    ("pyre", 5, "fire", "Damage", 1, 0.7, 0.1, 0.12, 0.02),
    ("vesper", 5, "shade", "DamageSteal", 2, 1.5, 0.2, 0.6, 0.1),
    ("aurora", 5, "light", "Damage", 2, 1.3, 0.2, 0.06, 0.01),
]
CHARGERS = {"kettle"}  # they run at the enemy; all others send a missile


def kind_rows():
    for index, (name, quality, element, skill, rounds, *values) in enumerate(KINDS):
        quality_name, ramp, colour = LOOKS[quality - 1]
        head, frame, banner = f"head_dragon_{name}", f"cell_{ramp}", f"dragon_banner_{quality}"
        effect = "" if name in CHARGERS else f"fx_{element}"
        yield {"Id": 10001 + index, "SkeletonName": f"dragon_{name}", "MissilePrefab": effect,
               "ExplosionPrefab": effect, "EntranceIcon": head, "EntranceBg": frame, "Icon": head,
               "TextColor": colour, "QualityIcon": f"genie_lv_0{quality - 1}",
               "QualityIconBackground": frame, "PurchaseCardBackground": f"capture/card_{quality}",
               "PurchaseDescNameBarBackground": banner, "QualityBanner": banner,
               "UpgradeQualityBg": f"genie_lv_0{quality - 1}_bglight", "Quality": quality,
               "QualityName": quality_name, "MaxLevel": MAX_LEVEL, "SkillRound": rounds,
               "SkillType": skill,
               **dict(zip(["SkillAttackInit", "SkillAttackAdd", "SkillAttackInit2", "SkillAttackAdd2"], values)),
               "SkillLevels": cell(SKILL_LEVELS), "Income": 5 * quality,
               "ElementIcon": f"element_{element}", "ExploretIcon": f"valley_dragon_{name}",
               "Border": f"valley_ring_{quality}"}


def quality_rows():
    """Any twin gives the first five stars. Each later five ask for twins of 0 to 4 stars: one
    twin up to the tenth star, then two."""
    stars = ["1:5:-1:1"] + [f"{at + 1}:{at + 5}:{at}:{1 if at < 10 else 2}" for at in range(5, 40, 5)]
    qualities = [  # chance, price, entries at capture, their odds, first bonus, per level, per star
        (0.4, 20, 1, [1, 0, 0], 0.02, 0.0005, 0.002),
        (0.3, 50, 1, [0.8, 0.2, 0], 0.035, 0.0008, 0.003),
        (0.19, 120, 2, [0.6, 0.35, 0.05], 0.055, 0.0012, 0.005),
        (0.08, 300, 2, [0.3, 0.5, 0.2], 0.08, 0.0016, 0.007),
        (0.03, 600, 3, [0.1, 0.5, 0.4], 0.12, 0.002, 0.01)]
    for quality, (chance, price, entries, odds, first, per_level, per_star) in enumerate(qualities, 1):
        yield {"Id": quality, "Probability": chance, "BuyPropsId": LURE, "BuyPropsCount": price,
               "UpgradePropsId": HONEY, "UpgradePropsCount": 5 * quality,
               "UpgradePropsCountAdd": cell(f"{at + 1}:{at + 20}:{quality + at // 20}"
                                            for at in range(0, MAX_LEVEL, 20)),
               "RefreshDiamondCount": 10 * quality, "Count": entries,
               "EntryQualityWeights": cell(odds), "SellPropsCount": price // 2,
               "AttributeBonusInit": first, "AttributeBonusLevelAdd": per_level,
               "AttributeBonusStarAdd": cell(per_star * (1 + tier / 2) for tier in range(len(stars))),
               "UpStart": cell(stars), "BattleDragonScale": 1, "MinorDragonScale": 0.8}


def entry_rows():
    entries = [  # text, type, icon, what a level of the lowest quality gives
        ("attack", "Attack", "blade", 0.004), ("life", "Hp", "heal", 0.004),
        ("defense", "Defense", "guard", 0.004), ("speed", "Speed", "swift", 0.003),
        ("critical", "Crit", "critical", 0.002), ("combo", "Combo", "combo", 0.002),
        ("counter", "Counter", "counter", 0.002), ("stun", "Stun", "stun", 0.002),
        ("life_steal", "SuckBlood", "drain", 0.002), ("dodge", "Miss", "dodge", 0.002),
        ("crit_res", "AntCrit", "shield", 0.003), ("stun_res", "AntStun", "stone", 0.003)]
    for index, (name, bonus, icon, value) in enumerate(entries):
        row = {"Id": 10001 + index, "Name": name, "ComnonName": name, "BonusType": bonus}
        for quality, (factor, ramp) in enumerate([(1, "leaf"), (1.5, "sky"), (2.5, "orange")], 1):
            row |= {f"Quality{quality}": round(value * factor, 4),
                    f"Quality{quality}BonusIcon": f"skill_{icon}",
                    f"Quality{quality}Background": f"cell_{ramp}"}
        yield {**row, "MaxLevel": 10}


def bond_rows():
    """No kind stands in two bonds, because a purchase marks only the first."""
    ids = {name: 10001 + index for index, (name, *_) in enumerate(KINDS)}
    attack, life, defence, critical, combo = 0, 1, 2, 4, 5
    bonds = [("pip puddle kettle", {life: 0.02}),
             ("mossback nimbus marina", {attack: 0.02, defence: 0.03}),
             ("velvet rime blossom", {life: 0.05, combo: 0.02}),
             ("pyre vesper aurora", {attack: 0.08, critical: 0.03})]
    for index, (members, bonuses) in enumerate(bonds):
        yield {"Id": 10001 + index, "DragonIds": cell(ids[name] for name in members.split()),
               "BonusType": cell(bonuses), "BonusValue": cell(bonuses.values())}


def bag_rows():
    """A row's id is the number of the slot that it sells; the slots before the first are free."""
    for slot in range(12, 48):
        yield {"Id": slot, "CostPropId": GEMS, "CostPropCount": 50 + 25 * (slot - 12)}


write("dragons", "DragonGenieConfig", kind_rows())
write("dragons", "DragonRandomQualityConfig", quality_rows())
write("dragons", "DragonAttributeEntryConfig", entry_rows())
write("dragons", "DragonBondConfig", bond_rows())
write("dragons", "DragonBagSlotLevelConfig", bag_rows())

"""The chain of main quests."""
import itertools

from curves import LEVELS, RANK_CAPS, cell, forge_level, kills, mean_quality, write

GOLD, GEMS, STAMINA, SEA_FROG, HOURGLASS, INSCRIPTIONS = 10001, 10002, 10003, 10004, 10005, 10406
KILL, FIND, SELL = "KillMonsterTimes", "BuildEquipmentTimes", "SellEquipmentTimes"
EARN, WEAR = "SellEquipmentGolds", "QualityEquipmentCount"
LEVEL, FORGE, RANK, CAMPAIGN = "MainLevel", "BuildEquipmentLevel", "MainStage", "AdventureLevel"
CAMPAIGN_FIGHTS = "AdventureEnterTimes"

# The rank that lifts each level cap. Nothing lifts the last one.
RANK_AFTER = {cap: 20002 + index for index, cap in enumerate(RANK_CAPS[:-1])}

# A quest is its kind, the required value and, for worn pieces, their least quality. Unlock rows name
# quests by id, so those that are marked must keep their places.
OPENING = [
    (FIND, 5), (WEAR, 4), (SELL, 3), (LEVEL, 3), (KILL, 5), (FORGE, 2), (WEAR, 2, 2), (LEVEL, 5),
    (RANK, RANK_AFTER[5]), (WEAR, 7), (LEVEL, 7),
    (KILL, 10),  # 10012 opens the automatic mode
    (LEVEL, 9), (FORGE, 3), (WEAR, 2, 3), (LEVEL, 10), (RANK, RANK_AFTER[10]),
    (FIND, 15),  # 10018 opens the Demon King
    (WEAR, 2, 4), (LEVEL, 13), (FORGE, 4), (EARN, 2500), (LEVEL, 15), (RANK, RANK_AFTER[15]),
]

# By the level that they follow: quests that lead to a feature which has opened by then.
VISITS = {
    16: [("IsDragonOn", 1)],
    17: [("GenieUpgradeTimes", 1)],
    19: [("PvPTimes", 1)],
    21: [("CreatOrEnterUnion", 1)],
    23: [("TalentGetTimes", 3), ("BattleTalentCount", 1)],
    29: [("ResDungeonLevel", 1)],
    32: [("CircleUpgradeTime", 1)],
    36: [("DungeonLevel", 10003)],
    38: [("CollectResTimes", 1)],
    39: [("StaffCount", 4)],
    41: [("GenieDungeonTimes", 1)],
    44: [("GiftedUpgradeTime", 1)],
    47: [("ExcavateTimes", 5)],
    54: [("GoddessGiftCost", 1)],
    58: [("SailTimes", 1)],
    73: [("DragonSoulGetTimes", 3)],
}
# What such a deed uses up is a reward of the quest before it.
SUPPLIES = {
    "GenieUpgradeTimes": {10011: 100}, "PvPTimes": {10006: 1},
    "TalentGetTimes": {10009: 3}, "CircleUpgradeTime": {10007: 30}, "StaffCount": {SEA_FROG: 5},
    "GiftedUpgradeTime": {10078: 1}, "GoddessGiftCost": {10111: 1}, "SailTimes": {10114: 1},
    "ExcavateTimes": {10081: 5}, "DragonSoulGetTimes": {10101: 3},
}

CAMPAIGN_LEVEL_OF_RUNES = 10080


def later_quests():
    """Each level has a deed that is done on the way to it. Some add a visit, a campaign level that a
    weaker hero wins too, a tower level, a better forge or better pieces."""
    deeds = itertools.cycle([KILL, SELL, CAMPAIGN_FIGHTS, FIND, EARN, CAMPAIGN_FIGHTS])
    for level in range(16, LEVELS + 1):
        deed, count = next(deeds), min(60, 5 * round(kills(level - 1) * 0.6 / 5))
        yield deed, {EARN: round(count * 10 * level, -2), CAMPAIGN_FIGHTS: 5}.get(deed, count)
        yield LEVEL, level
        if level in RANK_AFTER:
            yield RANK, RANK_AFTER[level]
        yield from VISITS.get(level, [])
        if level % 10 == 3 and 40 < level < 210:
            yield "DungeonLevel", 10000 + min(level * 3 // 4 - 8, level // 2 + 25)
        if level % 5 == 1:
            yield CAMPAIGN, 10000 + level * 5 // 2 - 37
        if level % 5 == 2:
            yield WEAR, min(6, 2 + level // 15), int(mean_quality(forge_level(level)) + 0.5)
        if level % 5 == 4:
            yield FORGE, forge_level(level) + 1


def rewards(index, quest, following):
    """The quest before a forge level brings gold, and hourglasses for a part of the upgrade's time.
    Once the player has runes, a campaign level brings inscriptions for them."""
    if quest[0] == CAMPAIGN and quest[1] > CAMPAIGN_LEVEL_OF_RUNES:
        return {INSCRIPTIONS: 2, STAMINA: 8 + index // 14}
    if following[0] != FORGE:
        return SUPPLIES.get(following[0], {GEMS: 20 + index // 10}) | {STAMINA: 8 + index // 14}
    forge = following[1] - 1
    return {HOURGLASS: 1 + forge ** 2 // 50, GOLD: 400 * forge}


def quest_rows():
    quests = [*OPENING, *later_quests()]
    for index, (quest, following) in enumerate(zip(quests, [*quests[1:], (None,)])):
        kind, value, quality = (*quest, 0)[:3]
        given = rewards(index, quest, following)
        yield {"Id": 10001 + index, "TaskType": kind, "TaskExtra": quality, "TaskRequestValue": value,
               "PropsIds": cell(given), "PropsCount": cell(given.values())}


write("quests", "TaskConfig", quest_rows())

"""The chain of main quests."""
from curves import LEVELS, cell, forge_level, mean_quality, write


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


write("quests", "TaskConfig", quest_rows())

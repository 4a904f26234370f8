/*
 * Declares the requests for forging and wearing equipment, upgrading the building device, claiming
 * rank, quest and unlock rewards, and fighting monsters. The options mark the exceptions:
 * SellEquipment and SaveUnlockId go without the overlay, BuildEquipment and SetupEquipment set
 * ownErrorsOnly, and these two and the three accelerations set isSeen.
 */
#pragma once

#include "foundation/config/Ids.h"
#include "net/Command.h"

struct AssertUpdate;
// The upgrade and the three ways to accelerate it answer with this same record, so one reader can
// serve the four.
struct BuildingDeviceUpgrade;
// BuildEquipment takes a count and so returns a list of these, while SetupEquipment and
// ReplaceEquipment return one.
struct EquipmentData;
struct MonsterStart;
struct UnlockRewardInfo;

namespace Commands {

// The forge. The flags isAuto, enable1 and enable2 are 1 or 0.
COMMAND(List<Ptr<EquipmentData>>, BuildEquipment,
        (int32_t count, int32_t isAuto, int32_t enable1, int32_t secondary1, int32_t tertiary1,
         int32_t enable2, int32_t secondary2, int32_t tertiary2, int32_t challengeBoss,
         int32_t type),
        .ownErrorsOnly = true, .isSeen = true)
COMMAND(List<std::string>, SellEquipment, (List<std::string> ids),
        .overlay = false)  // the ids of those sold
COMMAND(Ptr<EquipmentData>, SetupEquipment, (std::string equipmentId), .ownErrorsOnly = true,
        .isSeen = true)
COMMAND(Ptr<EquipmentData>, ReplaceEquipment, (std::string equipmentId))
QUERY(bool, CheckLimitGiftPack, (PackType type))  // true: a pack is on offer
COMMAND(Ptr<BuildingDeviceUpgrade>, UpgradeBuildingDeviceLevel, ())
COMMAND(Ptr<BuildingDeviceUpgrade>, BuildingDeviceDiamondAccelerateUpgrade, (), .isSeen = true)
COMMAND(Ptr<BuildingDeviceUpgrade>, BuildingDeviceAdAccelerateUpgrade, (), .isSeen = true)
COMMAND(Ptr<BuildingDeviceUpgrade>, BuildingDeviceAccelerateUpgrade, (int32_t count),
        .isSeen = true)

// The rank, quests and unlocks.
COMMAND(int32_t, UpgradeGameLevelLimit, ())
COMMAND(void, GetUpgradeTaskReward, (int32_t taskId))
COMMAND(void, GetMilitaryRankDailySalary, ())
COMMAND(void, GetMainTaskReward, (int32_t taskId))
QUERY(List<Ptr<UnlockRewardInfo>>, GetUnlockRewardInfo, ())
COMMAND(List<Ptr<AssertUpdate>>, GetUnlockReward, (int32_t unlockId))
COMMAND(void, SaveUnlockId, (int32_t unlockId, int32_t status), .overlay = false)

// Monsters.
COMMAND(int64_t, MainMonsterDie, (int64_t index))
COMMAND(bool, StartAttackMonster, ())
COMMAND(Ptr<MonsterStart>, SpecialMonsterStart, ())
COMMAND(List<Ptr<AssertUpdate>>, SpecialMonsterKill, ())
COMMAND(int32_t, GetOneStrikeNum, ())

}  // namespace Commands

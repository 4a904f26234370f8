#include "net/commands/Field.h"

#include "data/DataManager.h"
#include "data/Hooks.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Player.h"

namespace Commands {
namespace {

// What the forge draws waits for the player's decision. A kill counts once it is paid: so the count
// stays that of the server when a request is lost.
const OnSuccess buildEquipment(BuildEquipment, [](const List<Ptr<EquipmentData>>& drawn, int32_t,
                                                  int32_t, int32_t, int32_t, int32_t, int32_t,
                                                  int32_t, int32_t, int32_t, int32_t type) {
  auto& player = DataManager::Instance().ServerData;
  if (!player) return;
  if (type == 0) ++player->MonsterIndex;
  for (auto& piece : drawn)
    if (piece) player->GameData->TempEquipments.push_back(piece);
});

// The forge grows, and may be helped to grow faster.
using Upgrade = Ptr<BuildingDeviceUpgrade>;
void Follow(const Upgrade& upgrade) {
  if (upgrade) Player().FollowBuildingDeviceUpgrade(*upgrade);
}
const OnSuccess upgradeBuildingDeviceLevel(UpgradeBuildingDeviceLevel, [](const Upgrade& upgrade) {
  Follow(upgrade);
  Player().SetAssistanceTime(0);
});
const OnSuccess accelerate(BuildingDeviceAccelerateUpgrade,
                           [](const Upgrade& upgrade, int32_t) { Follow(upgrade); });
const OnSuccess accelerateByDiamonds(BuildingDeviceDiamondAccelerateUpgrade, Follow);
const OnSuccess accelerateByVideo(BuildingDeviceAdAccelerateUpgrade, Follow);

const OnSuccess getOneStrikeNum(GetOneStrikeNum, [](int32_t monsters) {
  DataManager::Instance().flyMonsterCount = monsters;
  DataHooks::ShowOneStrikeBattle();
});

const OnSuccess saveUnlockId(SaveUnlockId, [](int32_t unlockId, int32_t status) {
  Player().SetUnlockStatus(unlockId, status);
});

}  // namespace
}  // namespace Commands

#include "net/commands/Field.h"

#include "data/Editing.h"
#include "data/Hooks.h"
#include "data/StateChanges.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Player.h"

namespace Commands {
namespace {

// The reply lists only what was drawn. Older pieces wait on.
const OnSuccess buildEquipment(BuildEquipment, [](const List<Ptr<EquipmentData>>& drawn, auto...) {
  auto& player = EditState().ServerData;
  if (!player) return;
  auto pieces = player->GameData->TempEquipments.Copy();
  for (auto& piece : drawn) pieces.push_back(piece);
  EditState().SetDrawnPieces(pieces);
});

using Upgrade = Ptr<BuildingDeviceUpgrade>;
void StoreForgeUpgrade(const Upgrade& upgrade) {
  EditPlayer().FollowBuildingDeviceUpgrade(*upgrade);
}
const OnSuccess upgradeBuildingDeviceLevel(UpgradeBuildingDeviceLevel, [](const Upgrade& upgrade) {
  StoreForgeUpgrade(upgrade);
  EditPlayer().SetAssistanceTime(0);
  AnnounceChange(&GamePlayerData::AssistanceTime);
});
const OnSuccess accelerate(BuildingDeviceAccelerateUpgrade,
                           [](const Upgrade& upgrade, int32_t) { StoreForgeUpgrade(upgrade); });
const OnSuccess accelerateByDiamonds(BuildingDeviceDiamondAccelerateUpgrade, StoreForgeUpgrade);
const OnSuccess accelerateByVideo(BuildingDeviceAdAccelerateUpgrade, [](const Upgrade& upgrade) {
  StoreForgeUpgrade(upgrade);
  Events.Raise(GameEventDef::EVENT_RING_AD_TIME);
});

const OnSuccess getOneStrikeNum(GetOneStrikeNum, [](int32_t monsters) {
  EditState().flyMonsterCount = monsters;
  DataHooks::ShowOneStrikeBattle();
});

const OnSuccess saveUnlockId(SaveUnlockId, [](int32_t unlockId, int32_t status) {
  // The replies to a feature's steps may overtake each other.
  EditPlayer().SetUnlockStatus(Feature(unlockId),
                               std::max(status, Player().UnLockIds.Get(std::to_string(unlockId))));
});

}  // namespace
}  // namespace Commands

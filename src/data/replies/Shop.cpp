#include "net/commands/Shop.h"

#include "data/DataManager.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "records/guild/Guild.h"

namespace Commands {
namespace {

using namespace GameEventDef;

void StoreSupplyTrack(const Ptr<WarOrderData>& track, int32_t fundType) {
  if (auto& player = DataManager::Instance().ServerData) player->SupplyData[fundType] = track;
  Events.Raise(EVENT_SUPPLY_UPDATE);
}
const OnSuccess getWarFundData(GetWarFundData, StoreSupplyTrack);

const OnSuccess receiveWarFundReward(ReceiveWarFundReward,
                                     [](int32_t) { Events.Raise(EVENT_SUPPLY_PROPS_REVICE); });

}  // namespace
}  // namespace Commands

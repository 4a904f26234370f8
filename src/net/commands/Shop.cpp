#define COMMANDS_DEFINED_HERE
#include "net/commands/Shop.h"

#include "data/DataManager.h"
#include "data/records/Common.h"
#include "data/records/Guild.h"
#include "data/records/Player.h"
#include "data/records/Shop.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"

namespace Commands {
namespace {

using namespace GameEventDef;

const OnSuccess getWarFundData(GetWarFundData,
                               [](const Ptr<WarOrderData>& track, int32_t fundType) {
                                 if (!track) return;
                                 if (auto& player = DataManager::Instance().ServerData)
                                   player->SupplyData[fundType] = track;
                                 Events.Raise(EVENT_SUPPLY_UPDATE);
                               });
const OnSuccess receiveWarFundReward(ReceiveWarFundReward,
                                     [](int32_t) { Events.Raise(EVENT_SUPPLY_PROPS_REVICE); });

}  // namespace
}  // namespace Commands

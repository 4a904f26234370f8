#include "net/commands/Dragons.h"

#include "data/DataManager.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "records/growth/DragonSoul.h"

namespace Commands {
namespace {

using namespace GameEventDef;

const OnSuccess getDragonData(GetDragonData, [](const Ptr<DragonGenieData>& dragons) {
  if (auto& player = DataManager::Instance().ServerData) player->DragonData = dragons;
});

const OnSuccess forgetDragonSoul(ForgetDragonSoul, [](int64_t recycled) {
  Events.Raise(EVENT_DRAGON_SOUL_SELL, recycled);
});
const OnSuccess setupDragonSoul(SetupDragonSoul, [](const Ptr<DragonSoulResult>& result) {
  if (result->IsReplace) Events.Raise(EVENT_DRAGON_SOUL_SELL, result->Recycle);
});

}  // namespace
}  // namespace Commands

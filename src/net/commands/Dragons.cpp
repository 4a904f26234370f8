#define COMMANDS_DEFINED_HERE
#include "net/commands/Dragons.h"

#include "data/records/Dragon.h"
#include "data/records/DragonSoul.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"

namespace Commands {
namespace {

using namespace GameEventDef;

const OnSuccess forgetDragonSoul(ForgetDragonSoul, [](int64_t recycled) {
  Events.Raise(EVENT_DRAGON_SOUL_SELL, recycled);
});
const OnSuccess setupDragonSoul(SetupDragonSoul, [](const Ptr<DragonSoulResult>& result) {
  if (result->IsReplace) Events.Raise(EVENT_DRAGON_SOUL_SELL, result->Recycle);
});

}  // namespace
}  // namespace Commands

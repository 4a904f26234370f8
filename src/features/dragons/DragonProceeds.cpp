#include "features/dragons/DragonProceeds.h"

#include <utility>

#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "foundation/Lasting.h"
#include "records/Common.h"
#include "ui/common/RewardUIView.h"

namespace {

EventBus::Handle listener;
List<Ptr<AssertUpdate>> proceeds;  // that have come before they may be shown
bool mayShow = false;
const Lasting lasting{proceeds, mayShow};

void ShowWhenBothAreDue() {
  if (mayShow && !proceeds.empty()) ShowRewardsBriefly(std::exchange(proceeds, {}));
}

}  // namespace

void Dragons::AwaitProceeds() {
  listener.Unregister();
  proceeds = {};
  mayShow = false;
  listener = Events.Register(GameEventDef::EVENT_DRAGON_SELL_ASSETS,
                             [](const List<Ptr<AssertUpdate>>& assets) {
                               proceeds = assets;
                               ShowWhenBothAreDue();
                             });
}

void Dragons::ShowProceeds() {
  mayShow = true;
  ShowWhenBothAreDue();
}

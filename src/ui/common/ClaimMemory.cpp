#include "ui/common/ClaimMemory.h"

#include <algorithm>
#include <map>
#include <utility>

#include "data/DataManager.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "records/Player.h"
#include "ui/common/RewardUIView.h"

struct ClaimMemory::State {
  const std::vector<int32_t> items;
  std::map<int32_t, int64_t> before;
  bool hasShownGains = false;
};

ClaimMemory::ClaimMemory(std::vector<int32_t> items)
    : state(std::make_shared<State>(std::move(items))) {
  if (auto& player = DataManager::Instance().ServerData)
    for (auto& [item, count] : player->GameData->Asserts) state->before[item] = count;
}

void ClaimMemory::ShowGains() const {
  if (std::exchange(state->hasShownGains, true)) return;
  auto listener = std::make_shared<EventBus::Handle>();
  *listener = Events.Register(GameEventDef::EVENT_NET_RECONNECT, [state = state, listener] {
    listener->Unregister();
    RewardList gains;
    for (auto& [item, count] : Player().GameData->Asserts) {
      bool canCome = state->items.empty() || std::ranges::count(state->items, item) > 0;
      int64_t gain = count - state->before[item];
      if (canCome && gain > 0) gains.Add(item, gain);
    }
    // What hasn't come yet is shown by the late reply.
    if (gains.empty())
      state->hasShownGains = false;
    else
      ShowRewards(gains);
  });
}

bool ClaimMemory::HasShownGains() const { return state->hasShownGains; }

/*
 * Compares what the player has before and after a claim, and shows the difference. The constructor
 * copies counts and ids into a State. ShowGains waits for a reconnect and ShowGainsNow doesn't,
 * but both end in ShowNew, which shows items, then inscriptions, then dragons. Copies of a
 * ClaimMemory share one State, so a flag set through one is seen by the others. The object must be
 * made before the claim's result arrives, or the gains already count as old.
 */
#include "ui/common/ClaimMemory.h"

#include <algorithm>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <utility>

#include "data/DataManager.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Delays.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "records/growth/Runes.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"
#include "ui/common/RewardUIView.h"
#include "ui/common/Toast.h"
#include "ui/support/DragonRewards.h"

namespace {

using Ids = std::set<std::string>;

template <class Record>
Ids IdsOf(const List<Ptr<Record>>& records) {
  Ids ids;
  for (auto& each : records) ids.insert(each->Id);
  return ids;
}

template <class Record>
List<Ptr<Record>> NewOnes(const List<Ptr<Record>>& records, const Ids& before) {
  List<Ptr<Record>> added;
  for (auto& each : records)
    if (!before.contains(each->Id)) added.push_back(each);
  return added;
}

}  // namespace

struct ClaimMemory::State {
  std::optional<Items> items;
  std::map<int32_t, int64_t> counts;
  // Kept to be compared with the player's current DragonData: another object there means that new
  // dragon data has arrived.
  Ptr<DragonGenieData> bag;
  Ids dragons, inscriptions;
  bool isLost = false, hasShownGains = false;
};

ClaimMemory::ClaimMemory() : state(std::make_shared<State>()) {
  auto& player = DataManager::Instance().ServerData;
  if (!player) return;
  for (auto& [item, count] : player->GameData->Asserts) state->counts[item] = count;
  state->bag = player->DragonData;
  if (state->bag) state->dragons = IdsOf(state->bag->Dragons);
  if (player->SymbolData) state->inscriptions = IdsOf(player->SymbolData->Inscripts);
}

ClaimMemory::ClaimMemory(Items items) : ClaimMemory() { state->items = std::move(items); }

void ClaimMemory::ShowGains() const {
  // A second call ends here, so that only one listener is registered. Until ShowNew corrects the
  // flag, HasShownGains already returns true.
  if (std::exchange(state->hasShownGains, true)) return;
  state->isLost = true;
  // The listener holds its own handle, so that it can unregister itself at the first reconnect.
  // Its copy of the memory keeps the State alive when the caller's object is gone.
  auto listener = std::make_shared<EventBus::Handle>();
  *listener = Events.Register(GameEventDef::EVENT_NET_RECONNECT, [memory = *this, listener] {
    listener->Unregister();
    memory.ShowGainsNow();
  });
}

void ClaimMemory::ShowGainsNow() const {
  state->hasShownGains = true;
  if (auto& binder = UIManager::Instance().UIBinder) binder->Start(ShowNew(state));
}

Routine ClaimMemory::ShowNew(std::shared_ptr<State> state) {
  // Peak tickets come with time, too, and the server doesn't tell of those.
  auto isFromClaim = [&](int32_t item) {
    // A claim that named its items counts those alone, peak tickets included if it named them.
    return state->items ? std::ranges::count(*state->items, item) > 0 : item != Props::PeakTicket;
  };
  RewardList gains;
  for (auto& [item, count] : Player().GameData->Asserts) {
    // An item the player didn't have before is read as 0, so its whole count is a gain: 0 before
    // and 5 now gives 5. With 8 before and 5 now the result is -3, and the item is left out.
    int64_t gain = count - state->counts[item];
    if (gain > 0 && isFromClaim(item)) gains.Add(item, gain);
  }
  if (!gains.empty()) ShowRewards(gains);

  auto& screens = UIManager::Instance();
  auto& runes = Player().SymbolData;
  auto inscriptions = NewOnes(runes ? runes->Inscripts : kEmpty, state->inscriptions);
  if (!inscriptions.empty())
    screens.OpenScreen("RuneInscriptRewardUIContext", Arguments::Of(int32_t(1), inscriptions));

  // After a reply a server may send the dragons later, but a new state has them all.
  std::function<bool()> hasNewBag = [state] {
    return state->isLost || Player().DragonData != state->bag;
  };
  co_await Until(hasNewBag);
  // Read only after the wait, since the object may have been replaced meanwhile.
  auto& bag = Player().DragonData;
  auto dragons = NewOnes(bag ? bag->Dragons : kEmpty, state->dragons);
  // A single dragon gets a screen of its own, while several are shown together as rewards.
  if (dragons.size() == 1) {
    screens.OpenScreen("DragonRewardUIContext", Arguments::Of(dragons[0]));
  } else if (!dragons.empty()) {
    RewardList rewards;
    for (auto& dragon : dragons) AddDragonReward(rewards, dragon->ConfigId, 1);
    ShowRewards(rewards);
  }

  // What hasn't come yet is shown by the late reply.
  state->hasShownGains = !gains.empty() || !inscriptions.empty() || !dragons.empty();
  if (state->isLost && !state->hasShownGains) Toast::Show("Common/answer_lost");
}

bool ClaimMemory::HasShownGains() const { return state->hasShownGains; }

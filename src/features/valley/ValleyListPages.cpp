/*
 * Fills the valley's pages of tasks, packs and ranking, and the list of ranking prizes. Tasks and
 * packs are drawn from the player's valley record at once and again whenever an event reports a
 * change. The ranking and its prizes are requested when their pages start, for the rank type of
 * the current version, and shown when the reply arrives.
 */
#include "features/valley/ValleyListPages.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/replies/DragonValley.h"
#include "engine/base/Log.h"
#include "features/eventwidgets/EventRanking.h"
#include "features/eventwidgets/InTableOrder.h"
#include "features/valley/ValleyRules.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Shop.h"
#include "net/commands/DragonValley.h"
#include "records/Lookup.h"
#include "records/Player.h"

COMPONENT_SOURCE(DragonMissionContent)
COMPONENT_SOURCE(DragonPackContent)
COMPONENT_SOURCE(DragonRankContent)
SCREEN_SOURCE(DragonExploringRewardUI)

using namespace GameEventDef;

namespace {

constexpr int32_t kTaskInTheValley = 3, kTaskOutside = 4;  // values of ActivityType

}  // namespace

void DragonMissionContent::OnCreate() {
  TabBtns->OnChange([this](int32_t) {
    Refresh();
    // The other tab's list may be shorter or longer, so the old scroll position means nothing
    // there.
    tasks->ScrollToStart();
  });
  for (auto event : {EVENT_DRAGONEXPLORING_DATA, EVENT_COUNTER_UPDATE})
    AddGlobalEvent(event, [this] { Refresh(); });
  Refresh();
}

void DragonMissionContent::Refresh() {
  auto& valley = Player().dragonExploringData;
  // The list stays as it is until tasks have arrived; the data event then calls this again.
  if (!valley || valley->Task.IsNone()) return;
  // The first tab has index 0 and shows type 4, so the tabs run against the order of the type
  // numbers.
  int32_t type = TabBtns->SelectedIndex() == 0 ? kTaskOutside : kTaskInTheValley;
  tasks.Show(Valley::TasksOfType(*valley, type));
}

void DragonPackContent::OnCreate() {
  for (auto event : {EVENT_DRAGONEXPLORING_PACK_BUY, EVENT_DRAGONEXPLORING_DATA})
    AddGlobalEvent(event, [this] { Refresh(); });
  Refresh();
}

void DragonPackContent::Refresh() {
  // Without a valley record this stays empty, and showing it clears the list.
  std::vector<EventPack> shown;
  if (auto& valley = Player().dragonExploringData) {
    auto isSoldHere = [](auto& row) { return row.RechargeType == Valley::Version().packType; };
    for (auto& pack :
         InTableOrder<RechargeConfig>(valley->PackList, &DragonPickData::Id, isSoldHere))
      shown.push_back({Lookup<RechargeConfig>(pack->Id), pack->Num});
  }
  packs.Show(shown);
}

void DragonRankContent::OnStart() {
  AddGlobalEvent(EVENT_DRAGONEXPLORINGRANK_DATA, [this] { Rebuild(); });
  Asks([] { Commands::GetDragonRandDataList(Valley::Version().rankType); });
}

void DragonRankContent::Rebuild() {
  if (auto& ranking = Player().dragonExploringRankData) ShowEventRanking(*board, *ranking);
}

void DragonExploringRewardUIView::OnStart() {
  auto show = [this](const List<Ptr<DragonExploringRewardData>>& reply) {
    // The reply is const, so its pointers are copied into a vector that can be sorted. The order
    // of the ids decides the order of the prizes.
    std::vector<Ptr<DragonExploringRewardData>> rows(reply.begin(), reply.end());
    std::ranges::stable_sort(rows, {}, [](auto& row) { return row->Id; });
    std::vector<RankPrize> shown;
    for (auto& row : rows) shown.push_back({row->Rank, row->Reward});
    prizes.Show(shown);
  };
  Asks(Commands::GetRewardByType, Valley::Version().rankType, show);
}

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
  list->RefreshAction = [this](int32_t index, Node* row) {
    auto& task = *tasks[size_t(index)];
    row->Get<ActivityTaskItem>()->Init(Lookup<ActivityTaskConfig>(task.Id), task.StartCounter,
                                       task.IsGetReward);
  };
  TabBtns->OnChange([this](int32_t) {
    Refresh();
    list->node->Get<RowList>()->ScrollToStart();
  });
  for (auto event : {EVENT_DRAGONEXPLORING_DATA, EVENT_COUNTER_UPDATE})
    AddGlobalEvent(event, [this] { Refresh(); });
  Refresh();
}

void DragonMissionContent::Refresh() {
  auto& valley = Player().dragonExploringData;
  if (!valley || valley->Task.IsNone()) return;
  int32_t type = TabBtns->SelectedIndex() == 0 ? kTaskOutside : kTaskInTheValley;
  list->ShowSorted(tasks, Valley::TasksOfType(*valley, type), [](auto& task) { return task->Id; });
}

void DragonPackContent::OnCreate() {
  list->RefreshAction = [this](int32_t index, Node* row) {
    auto& pack = *packs[size_t(index)];
    row->Get<ActivityGiftItem>()->Init(Lookup<RechargeConfig>(pack.Id), pack.Num);
  };
  for (auto event : {EVENT_DRAGONEXPLORING_PACK_BUY, EVENT_DRAGONEXPLORING_DATA})
    AddGlobalEvent(event, [this] { Refresh(); });
  Refresh();
}

void DragonPackContent::Refresh() {
  auto& valley = Player().dragonExploringData;
  packs.clear();
  if (valley)
    packs = InTableOrder<RechargeConfig>(valley->PackList, &DragonPickData::Id, [](auto& row) {
      return row.RechargeType == Valley::Version().packType;
    });
  list->ChangeCount(int32_t(packs.size()));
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
    std::vector<Ptr<DragonExploringRewardData>> rows(reply.begin(), reply.end());
    std::ranges::stable_sort(rows, {}, [](auto& row) { return row->Id; });
    std::vector<RankPrize> shown;
    for (auto& row : rows) shown.push_back({row->Rank, row->Reward});
    prizes.Show(shown);
  };
  Asks(Commands::GetRewardByType, Valley::Version().rankType, show);
}

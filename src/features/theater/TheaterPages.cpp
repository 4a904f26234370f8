#include "features/theater/TheaterPages.h"

#include "data/DataManager.h"
#include "features/eventwidgets/EventRanking.h"
#include "features/eventwidgets/InTableOrder.h"
#include "features/theater/TheaterRules.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Shop.h"
#include "net/commands/Activities.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/DragonValley.h"
#include "records/growth/TalentTheater.h"

COMPONENT_SOURCE(TalentActivityTaskContainer)
COMPONENT_SOURCE(TalentActivityGiftContainer)
COMPONENT_SOURCE(TalentActivityRechargeContainer)
COMPONENT_SOURCE(TalentActivityRankContainer)

using namespace GameEventDef;

void TheaterListPage::OnCreate() {
  ScrollView->RefreshAction = [this](int32_t index, Node* row) { FillRow(size_t(index), *row); };
  AddGlobalEvent(EVENT_GENIE_THREATER_DATA_REFRESH, [this] { Rebuild(); });
  Rebuild();
}

void TheaterListPage::Rebuild() { ScrollView->ChangeCount(int32_t(CollectRows())); }

void TalentActivityTaskContainer::OnCreate() {
  TheaterListPage::OnCreate();
  AddGlobalEvent(EVENT_COUNTER_UPDATE, [this] { Rebuild(); });
}

void TalentActivityTaskContainer::Rebuild() {
  ScrollView->ShowSorted(tasks, Theater::TasksInOrder(Player()),
                         [](auto& task) { return task->Id; });
}

void TalentActivityTaskContainer::FillRow(size_t index, Node& row) {
  auto& task = *tasks[index];
  row.Get<ActivityTaskItem>()->Init(Lookup<ActivityTaskConfig>(task.Id), task.StartCounter,
                                    task.IsGetReward);
}

size_t TalentActivityGiftContainer::CollectRows() {
  auto& theater = Player().talentTheaterData;
  packs.clear();
  if (theater)
    packs = InTableOrder<RechargeConfig>(
        theater->PackList, &TalentPickData::Id,
        [](const RechargeConfig& row) { return row.RechargeType == PackType::Theater; });
  return packs.size();
}

void TalentActivityGiftContainer::FillRow(size_t index, Node& row) {
  row.Get<ActivityGiftItem>()->Init(Lookup<RechargeConfig>(packs[index]->Id), packs[index]->Num);
}

size_t TalentActivityRechargeContainer::CollectRows() {
  auto& theater = Player().talentTheaterData;
  steps.clear();
  if (theater)
    steps = InTableOrder<AccumulatePayConfig>(
        theater->TotalRechargeData, &TotalRechargeData::ConfigId,
        [](const AccumulatePayConfig& row) { return row.ActivityId == Activity::TheaterTopUp; });
  return steps.size();
}

void TalentActivityRechargeContainer::FillRow(size_t index, Node& row) {
  row.Get<ActivityTotalRechargeItem>()->Init(Lookup<AccumulatePayConfig>(steps[index]->ConfigId),
                                             steps[index]->IsReceive);
}

void TalentActivityRankContainer::OnStart() {
  Asks(Commands::GetTalentRankDataList, [this](const Ptr<DragonExploringRankData>& ranking) {
    if (ranking) ShowEventRanking(*board, *ranking);
  });
}

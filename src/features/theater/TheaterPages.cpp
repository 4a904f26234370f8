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
  AddGlobalEvent(EVENT_GENIE_THREATER_DATA_REFRESH, [this] { Rebuild(); });
  Rebuild();
}

void TalentActivityTaskContainer::OnCreate() {
  TheaterListPage::OnCreate();
  AddGlobalEvent(EVENT_COUNTER_UPDATE, [this] { Rebuild(); });
}

void TalentActivityTaskContainer::Rebuild() { tasks.Show(Theater::TasksInOrder()); }

void TalentActivityGiftContainer::Rebuild() {
  std::vector<EventPack> shown;
  if (auto& theater = Player().talentTheaterData) {
    auto isSoldHere = [](const RechargeConfig& row) {
      return row.RechargeType == PackType::Theater;
    };
    for (auto& pack :
         InTableOrder<RechargeConfig>(theater->PackList, &TalentPickData::Id, isSoldHere))
      shown.push_back({Lookup<RechargeConfig>(pack->Id), pack->Num});
  }
  packs.Show(shown);
}

void TalentActivityRechargeContainer::Rebuild() {
  std::vector<SpendingTier> shown;
  if (auto& theater = Player().talentTheaterData) {
    auto isOfTheater = [](const AccumulatePayConfig& row) {
      return row.ActivityId == Activity::TheaterTopUp;
    };
    for (auto& tier : InTableOrder<AccumulatePayConfig>(theater->TotalRechargeData,
                                                        &TotalRechargeData::ConfigId, isOfTheater))
      shown.push_back({Lookup<AccumulatePayConfig>(tier->ConfigId), tier->IsReceive});
  }
  tiers.Show(shown);
}

void TalentActivityRankContainer::OnStart() {
  Asks(Commands::GetTalentRankDataList, [this](const Ptr<DragonExploringRankData>& ranking) {
    if (ranking) ShowEventRanking(*board, *ranking);
  });
}

#include <algorithm>

#include "data/Editing.h"
#include "data/StateChanges.h"
#include "data/replies/Counts.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Shop.h"
#include "net/commands/Activities.h"
#include "records/EventTasks.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/TalentTheater.h"

namespace Commands {
namespace {

using namespace GameEventDef;

Ptr<TalentTheaterData> StoredTheater() {
  auto& player = EditState().ServerData;
  return player ? player->talentTheaterData : nullptr;
}

void StoreTheater(const Ptr<TalentTheaterData>& theater) {
  auto& player = EditState().ServerData;
  if (!player) return;
  player->talentTheaterData = theater;
  AnnounceChange(&GamePlayerData::talentTheaterData);
}
const OnSuccess getGenieTheaterData(GetGenieTheaterData, StoreTheater);

void StoreShow(const Ptr<TalentTheaterData>& sent, const Ptr<TalentShowResultData>& result, int32_t,
               int32_t first, int32_t second, int32_t third) {
  auto theater = StoredTheater();
  if (!theater) return;
  for (int32_t id : {first, second, third})
    if (id != 0 && std::ranges::count(theater->ShowedList, id) == 0)
      theater->ShowedList.push_back(id);
  theater->ShowList = result->ShowList;
  CountOnce(sent, theater, &TalentTheaterData::Value, result->Value);
}
const OnSuccess startShow(StartShow, StoredTheater, StoreShow);

const OnSuccess refreshShow(RefreshShow, [](const List<Ptr<ShowTalentData>>& offer) {
  auto theater = StoredTheater();
  if (theater && !offer.IsNone()) theater->ShowList = offer;
});

// Neither claim names a task or a tier: the server rewards all that are due.
const OnSuccess claimTasks(GetGenieTheaterTaskReward, [] {
  if (auto theater = StoredTheater())
    for (auto& task : theater->Task)
      task->IsGetReward |= IsTaskFinished(task->Id, task->StartCounter, Player());
  Events.Raise(EVENT_TALENT_THEATER_TASK_REWARD);
  AnnounceChange(&GamePlayerData::talentTheaterData);
});

void MarkReachedTiersClaimed() {
  if (auto theater = StoredTheater())
    for (auto& tier : theater->TotalRechargeData)
      if (auto& row = Lookup<AccumulatePayConfig>(tier->ConfigId))
        tier->IsReceive |= row->Value <= theater->TotalRecharge;
  AnnounceChange(&GamePlayerData::talentTheaterData);
}
const OnSuccess claimTiers(GetGenieTotalRechargeRewards, [] {
  Events.Raise(EVENT_TALENT_THEATER_TOTAL_RECHARGE_REWARD);
  GetGenieTotalRechargeData(MarkReachedTiersClaimed);
});

const OnSuccess getGenieTotalRechargeData(GetGenieTotalRechargeData, [](int32_t total) {
  if (auto theater = StoredTheater()) theater->TotalRecharge = total;
  AnnounceChange(&GamePlayerData::talentTheaterData);
});

}  // namespace
}  // namespace Commands

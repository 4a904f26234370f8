#include <algorithm>

#include "data/DataManager.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "net/commands/Activities.h"
#include "records/Player.h"
#include "records/growth/TalentTheater.h"

namespace Commands {
namespace {

using namespace GameEventDef;

Ptr<TalentTheaterData> StoredTheater() {
  auto& player = DataManager::Instance().ServerData;
  return player ? player->talentTheaterData : nullptr;
}

void StoreTheater(const Ptr<TalentTheaterData>& theater) {
  auto& player = DataManager::Instance().ServerData;
  if (!player) return;
  player->talentTheaterData = theater;
  Events.Raise(EVENT_GENIE_THREATER_DATA_REFRESH);
}
const OnSuccess getGenieTheaterData(GetGenieTheaterData, StoreTheater);

// The popularity is added by the result screen, once it has shown the rewards.
void StoreShow(const Ptr<TalentShowResultData>& result, int32_t, int32_t first, int32_t second,
               int32_t third) {
  auto theater = StoredTheater();
  if (!theater) return;
  for (int32_t id : {first, second, third})
    if (id != 0 && std::ranges::count(theater->ShowedList, id) == 0)
      theater->ShowedList.push_back(id);
  theater->ShowList = result->ShowList;
}
const OnSuccess startShow(StartShow, StoreShow);

const OnSuccess refreshShow(RefreshShow, [](const List<Ptr<ShowTalentData>>& offer) {
  auto theater = StoredTheater();
  if (theater && !offer.IsNone()) theater->ShowList = offer;
});

const OnSuccess getGenieTotalRechargeData(GetGenieTotalRechargeData, [](int32_t total) {
  if (auto theater = StoredTheater()) theater->TotalRecharge = total;
});

}  // namespace
}  // namespace Commands

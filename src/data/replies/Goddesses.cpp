#include "net/commands/Goddesses.h"

#include <algorithm>

#include "data/Editing.h"
#include "data/StateChanges.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/growth/Goddess.h"

namespace Commands {
namespace {

void StoreGoddesses(const Ptr<FairyData>& goddesses) {
  EditPlayer().FairyData = goddesses;
  AnnounceChange(&GamePlayerData::FairyData);
}

const OnSuccess storeAllGoddesses(GetFairyData, [](const Ptr<FairyData>& goddesses) {
  if (EditState().ServerData) StoreGoddesses(goddesses);
});

const OnSuccess storeWonGoddess(UnlockFairy, [](const Ptr<FairyData>& goddesses, int32_t) {
  StoreGoddesses(goddesses);
});

const OnSuccess storeFavour(UpgradeFairy, [](const Ptr<FairyData>& goddesses, int32_t, int32_t,
                                             int64_t) { StoreGoddesses(goddesses); });

void CountDate(const List<Ptr<AssertUpdate>>&, int32_t goddessId, int32_t index) {
  auto goddess = EditPlayer().FairyData ? EditPlayer().FairyData->Fairies.Get(goddessId) : nullptr;
  if (goddess) goddess->ChallengeIndex = std::max(goddess->ChallengeIndex, index + 1);
  AnnounceChange(&GamePlayerData::FairyData);
}
const OnSuccess countDate(GetFairyChallengeBattleData, CountDate);

const OnSuccess spendEnergy(FairyTravel, [](const Ptr<FairyTravelResult>& tour, int32_t count) {
  auto& goddesses = EditPlayer().FairyData;
  if (!goddesses) return;
  goddesses->TravelCount = std::max(goddesses->TravelCount, count) - count;
  if (tour->AddRemainTime > 0) goddesses->AddRemainTime = tour->AddRemainTime;
  // The reply tells how much favour a meeting has won, but not which level that makes.
  auto isGoddess = [](auto& find) { return find->Id <= Goddesses::kLastGoddessId; };
  if (std::ranges::any_of(tour->Assets, isGoddess)) GetFairyData();
});

const OnSuccess storeEnergy(AddFairyTravelCount, [](int32_t energy, int32_t) {
  if (auto& goddesses = EditPlayer().FairyData) goddesses->TravelCount = energy;
});

}  // namespace
}  // namespace Commands

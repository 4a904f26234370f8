#include "data/Editing.h"
#include "data/PeakLadder.h"
#include "data/StateChanges.h"
#include "data/replies/Counts.h"
#include "foundation/config/Activities.h"
#include "net/commands/Arena.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "records/modes/Arena.h"
#include "records/modes/PeakRules.h"

namespace Commands {
namespace {

const OnSuccess getPeak(GetPeak, PeakLadder::Store);

using Ladder = Ptr<TopBattlePeakData>;

void StoreRivals(const Ladder& sent, const List<Ptr<TopBattlePeakListData>>& offer) {
  auto& ladder = PeakLadder::Current();
  if (!ladder || offer.IsNone()) return;
  ladder->List = offer;
  CountOnce(sent, ladder, &TopBattlePeakData::RefreshNum, 1);
  AnnounceChange(&TopBattlePeakData::List);
}
const OnSuccess refreshPeakList(RefreshPeakList, PeakLadder::Current, StoreRivals);

// At the peak, the reply's points are ranks, and the own one is that after the fight.
const OnSuccess peakChallenge(PeakChallenge, [](const Ptr<PvPBattleData>& duel, auto&&...) {
  if (auto& ladder = PeakLadder::Current()) ladder->MyRanking = duel->SelfRankInit;
});

const OnSuccess buyPeakTicket(BuyPeakTicket, PeakLadder::Current,
                              [](const Ladder& sent, int32_t count) {
                                CountOnce(sent, PeakLadder::Current(),
                                          &TopBattlePeakData::PeakTicketTimes, count);
                              });

const OnSuccess receiveRankingRewards(ReceiveRankingRewards, [] {
  auto& ladder = PeakLadder::Current();
  for (auto& row : Peak::BestRankRows())
    if (Peak::IsReached(ladder, *row)) ladder->RankingRewards[row->Id] = true;
  AnnounceChange(&TopBattlePeakData::RankingRewards);
});

const OnSuccess getPeakShopData(GetPeakShopData, [](const Ptr<UnionData>& store) {
  if (!store->DailyShop.IsNone()) EditPlayer().topBattleData->dailyShop = store->DailyShop;
});

}  // namespace
}  // namespace Commands

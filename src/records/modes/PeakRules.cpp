/*
 * Turns the global settings and the RankConfig table into the limits, prices and reward checks of
 * the peak arena. Nothing is stored here: callers pass in the ladder or the countdown, and only
 * CountDownToTickets writes to what it is given. The reward checks build on IsReached, which
 * judges by the best rank so far and not by the present one.
 */
#include "records/modes/PeakRules.h"

#include <algorithm>

#include "foundation/ConfigManager.h"
#include "foundation/config/Activities.h"
#include "foundation/utils/GlobalNumber.h"

namespace Peak {
namespace {

constexpr int32_t kMostHours = 24 * 365;

int32_t LowestRankOf(const RankConfig& row) {
  return row.Rank.empty() ? 0 : row.Rank[row.Rank.size() > 1 ? 1 : 0];
}

}  // namespace

int32_t TicketCap() { return GlobalNumber(GlobalSetting::PeakTicketCap); }
int32_t SecondsPerTicket() {
  return std::clamp(GlobalNumber(GlobalSetting::HoursPerPeakTicket), 0, kMostHours) * 3600;
}
int32_t TicketPurchasesADay() {
  return GlobalNumber(GlobalSetting::PeakTicketsADayAndRefreshPrice);
}
AssertUpdate TicketPrice() {
  constexpr auto kPrice = GlobalSetting::PeakTicketPrice;
  return {GlobalNumber(kPrice), GlobalNumber(kPrice, 1)};
}
int32_t RefreshesADay() { return GlobalNumber(GlobalSetting::PeakRefreshesADay); }
int32_t RefreshGems() { return GlobalNumber(GlobalSetting::PeakTicketsADayAndRefreshPrice); }

// With 100 seconds left, an hour per ticket and enough room below the cap, 4000 passed seconds
// give 2 tickets and leave 3300 on the countdown. Time beyond the moment the cap is reached is
// dropped.
int64_t CountDownToTickets(int32_t& secondsLeft, int64_t tickets, int64_t secondsPassed) {
  int64_t due = 0;
  while (secondsPassed > 0 && secondsLeft > 0 && tickets + due < TicketCap()) {
    int64_t step = std::min<int64_t>(secondsPassed, secondsLeft);
    secondsPassed -= step;
    secondsLeft -= int32_t(step);
    if (secondsLeft > 0) break;
    ++due;
    secondsLeft = SecondsPerTicket();
  }
  return due;
}

std::string RankText(int64_t rank) {
  return rank >= 1 && rank <= 9999 ? std::to_string(rank) : "9999+";
}

std::vector<Ptr<RankConfig>> BestRankRows() {
  std::vector<Ptr<RankConfig>> rows;
  for (auto& row : ConfigManager::Instance().GetList<RankConfig>())
    if (row->RandType == kBestRankRewards) rows.push_back(row);
  return rows;
}

bool IsReached(const Ptr<TopBattlePeakData>& ladder, const RankConfig& row) {
  return ladder && ladder->HistoryRanking != 0 && LowestRankOf(row) >= ladder->HistoryRanking;
}

bool IsClaimable(const Ptr<TopBattlePeakData>& ladder, const RankConfig& row) {
  return IsReached(ladder, row) && !ladder->RankingRewards.Get(row.Id);
}

bool HasClaimableReward(const Ptr<TopBattlePeakData>& ladder) {
  return std::ranges::any_of(BestRankRows(), [&](auto& row) { return IsClaimable(ladder, *row); });
}

// Relies on the rows running from the best rank to the worst: with limits 1, 10 and 100 and a best
// rank of 50, it passes 1 and 10, stops at 100 and returns 10.
int32_t NextTarget(const Ptr<TopBattlePeakData>& ladder) {
  int32_t target = 0;
  for (auto& row : BestRankRows()) {
    if (IsReached(ladder, *row)) break;
    target = LowestRankOf(*row);
  }
  return target;
}

}  // namespace Peak

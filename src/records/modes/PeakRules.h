#pragma once

#include <string>
#include <vector>

#include "records/Common.h"
#include "records/modes/PeakArena.h"

struct RankConfig;

// The rules of the peak arena that screens, red points and the local server share. A ladder that
// hasn't been received yet counts as that of a player without a rank.
namespace Peak {

// The types of rows in RankConfig.
constexpr int32_t kBestRankRewards = 101, kDailyRewards = 102, kWeeklyRewards = 103;

int32_t TicketCap();
int32_t SecondsPerTicket();
int32_t TicketPurchasesADay();
AssertUpdate TicketPrice();
int32_t RefreshesADay();
int32_t RefreshGems();

// Lets time pass for a player with so many tickets, and returns how many have fallen due. The
// countdown stands still at the cap, and at 0.
int64_t CountDownToTickets(int32_t& secondsLeft, int64_t tickets, int64_t secondsPassed);

// "9999+" stands for a lower rank, and for none.
std::string RankText(int64_t rank);

std::vector<Ptr<RankConfig>> BestRankRows();
bool IsReached(const Ptr<TopBattlePeakData>& ladder, const RankConfig& row);
bool IsClaimable(const Ptr<TopBattlePeakData>& ladder, const RankConfig& row);
bool HasClaimableReward(const Ptr<TopBattlePeakData>& ladder);
// The rank that earns the next best-rank reward; 0 when all are reached.
int32_t NextTarget(const Ptr<TopBattlePeakData>& ladder);

}  // namespace Peak

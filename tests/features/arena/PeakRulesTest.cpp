#include "foundation/config/Activities.h"
#include "records/modes/PeakRules.h"
#include "tests/Fixture.h"

namespace {

struct PeakRulesTest : NewPlayerTest {};

TEST_F(PeakRulesTest, NoRankAndLowRanksReadAlike) {
  for (auto [rank, text] : {std::pair(0, "9999+"), {1, "1"}, {9999, "9999"}, {10000, "9999+"}})
    EXPECT_EQ(Peak::RankText(rank), text);
}

TEST_F(PeakRulesTest, TheNextTargetIsTheBandAboveTheBestRank) {
  EXPECT_EQ(Peak::NextTarget(nullptr), 300);
  auto ladder = New<TopBattlePeakData>();
  for (auto [best, target] :
       {std::pair(0, 300), {301, 300}, {300, 200}, {26, 25}, {2, 1}, {1, 0}}) {
    ladder->HistoryRanking = best;
    EXPECT_EQ(Peak::NextTarget(ladder), target) << best;
  }
}

TEST_F(PeakRulesTest, ARewardIsClaimableUntilItsEntryIsTrue) {
  auto ladder = New<TopBattlePeakData>();
  EXPECT_FALSE(Peak::HasClaimableReward(nullptr));
  EXPECT_FALSE(Peak::HasClaimableReward(ladder));
  ladder->HistoryRanking = 250;
  int32_t lowest = Peak::BestRankRows().back()->Id;
  ladder->RankingRewards[lowest] = false;
  EXPECT_TRUE(Peak::HasClaimableReward(ladder));
  ladder->RankingRewards[lowest] = true;
  EXPECT_FALSE(Peak::HasClaimableReward(ladder));
}

TEST_F(PeakRulesTest, EveryTicketThatFellDueIsAddedUpToTheCap) {
  struct Case {
    int32_t secondsLeft, tickets, passed, due, secondsAfter;
  };
  const Case cases[] = {{100, 3, 99, 0, 1},       {1, 3, 1, 1, 7200},    {100, 3, 7400, 2, 7100},
                        {100, 8, 99999, 2, 7200}, {100, 10, 50, 0, 100}, {0, 3, 9999, 0, 0},
                        {100, 3, -50, 0, 100}};
  for (Case each : cases) {
    EXPECT_EQ(Peak::CountDownToTickets(each.secondsLeft, each.tickets, each.passed), each.due);
    EXPECT_EQ(each.secondsLeft, each.secondsAfter) << each.passed;
  }
}

}  // namespace

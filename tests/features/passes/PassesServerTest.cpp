/*
 * Checks the server's side of funds, supplies, the season pass and the spending ladders. Commands
 * are served directly; what they pay is measured as a difference in the player's balance, and what
 * isn't due must throw a Refusal. Time is moved with "skip" and a short wait after it, because
 * locks, weekly supplies, daily gifts and closing letters follow the calendar. Progress on tasks
 * is written through CountProgress instead of being played.
 */
#include <map>
#include <set>

#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "sandbox/world/Mail.h"
#include "sandbox/world/Progress.h"
#include "tests/Dots.h"
#include "tests/Serving.h"

namespace {

using Sandbox::Refusal;

struct PassesServerTest : Serving<NewPlayerTest> {
  Sandbox::Player& player = PlayerOnServer();

  // Enough to pay for the packs that the tests buy, since a new player's own balance isn't meant
  // to decide the outcome.
  PassesServerTest() { player.Add(Props::StarDiamonds, 5000); }

  // Returns only what the command itself added, so earlier gems don't matter. A refusal passes
  // through to the caller.
  int64_t GemsFrom(const std::string& command, const Sandbox::Words& arguments = {}) {
    int64_t before = player.Count(Props::Gems);
    Serve(command, arguments);
    return player.Count(Props::Gems) - before;
  }
};

TEST_F(PassesServerTest, WhatIsNotDueIsRefused) {
  const std::pair<const char*, Sandbox::Words> cases[] = {{"ReceiveWarOrderReward", {}},
                                                          {"ReceiveWarOrderTask", {}},
                                                          {"ReceiveWarOrderGiftPack", {}},
                                                          {"ReceiveFund", {"1"}},
                                                          {"ReceiveFund", {"8"}},
                                                          {"ReceiveWarFundReward", {"6"}},
                                                          {"ReceiveAccumulatePayDaily", {"1"}},
                                                          {"GetAccumulatePayData", {"3"}}};
  for (auto& [command, arguments] : cases)
    EXPECT_THROW(Serve(command, arguments), Refusal) << command;
}

// With 10011 still to be cleared, the first two steps are reached and the third is locked. The
// free lane pays 20 for them; the purchase pays 600 at once and opens the second lane, which pays
// 300 for each of the two steps.
TEST_F(PassesServerTest, AFundPaysEachLaneOnceAndTheSecondOnlyAfterItsPurchase) {
  Server().DungeonTowerMaxId = 10011;  // the next level to clear
  auto fund = Serve<FundData>("GetFundData", {"4"});
  EXPECT_FALSE(fund.FundList[1]->BasicRewards->IsLock);
  EXPECT_TRUE(fund.FundList[2]->BasicRewards->IsLock);
  EXPECT_TRUE(fund.FundList[0]->BuyRewards->IsLock);
  EXPECT_EQ(GemsFrom("ReceiveFund", {"4"}), 20);
  EXPECT_THROW(Serve("ReceiveFund", {"4"}), Refusal);
  EXPECT_EQ(GemsFrom("DragonCrystalPay", {"631"}), 600);
  EXPECT_THROW(Serve("DragonCrystalPay", {"631"}), Refusal);
  EXPECT_EQ(GemsFrom("ReceiveFund", {"4"}), 2 * 300);
  // A fund doesn't start again with a new week or season: five weeks later its claimed steps stay
  // claimed and it still counts as bought.
  Play("skip 5w\nwait 0.1");
  EXPECT_THROW(Serve("ReceiveFund", {"4"}), Refusal);
  EXPECT_TRUE(Serve<FundData>("GetFundData", {"4"}).IsBuy);
}

// Skipping three days at once counts as two days played, the first and the one landed on. Four
// days later a new week has begun, so the supply's count is back at 1 and its purchase is gone.
TEST_F(PassesServerTest, OnlyDaysPlayedCountAndASupplyStartsAgainEachWeek) {
  Serve("DragonCrystalPay", {"1701"});
  Play("skip 3d\nwait 0.1");
  EXPECT_EQ(Serve<WarOrderData>("GetWarFundData", {"8"}).Count, 2);
  EXPECT_EQ(Serve<WarOrderData>("GetWarLoginData").Count, 2);
  Play("skip 4d\nwait 0.1");
  auto supply = Serve<WarOrderData>("GetWarFundData", {"8"});
  EXPECT_EQ(supply.Count, 1);
  EXPECT_EQ(supply.IsBuy, 0);
}

TEST_F(PassesServerTest, WhatTracksAndTasksStillOweComesInOneLetterEachWhenTheyEnd) {
  // Pushes each kind of task far past its goal, so that rewards are left unclaimed when the season
  // ends.
  for (int32_t type = 0; type <= int32_t(TaskTypeEnum::KillMonsterTimes); ++type)
    Sandbox::CountProgress(player, TaskTypeEnum(type), 10'000);
  Serve("DragonCrystalPay", {"821"});
  Serve("DragonCrystalPay", {"811"});
  Serve("DragonCrystalPay", {"1701"});
  Play("skip 4w\nwait 0.1");
  std::set<std::string> letters;
  std::map<std::string, int64_t> gemsByTitle;
  for (auto& mail : Sandbox::MailsOf(player)) {
    auto gems = FirstWith(&AssertUpdate::Id, int32_t(Props::Gems), mail->Props);
    // The insert fails for a title and content already seen, which would mean that the same letter
    // came twice.
    EXPECT_TRUE(letters.insert(mail->Title + mail->Content).second) << mail->Title;
    // A letter without gems adds 0 but still enters its title in the map, so the check for the
    // supplies' letter works even if it holds no gems.
    gemsByTitle[Sandbox::Localized(mail->Title)] += gems ? gems->Count : 0;
  }
  EXPECT_GT(gemsByTitle["Season Pass: your rewards"], 0);
  EXPECT_TRUE(gemsByTitle.contains("Supplies: your rewards"));
  EXPECT_EQ(player.Count(10130), 0) << "the season's stars";
}

// The dots are lit by hand with nothing to claim behind them, so no claim could ever put them out.
// The new day has to work them out afresh.
TEST_F(PassesServerTest, ADotThatLeadsToNothingGoesOutOnTheNextDay) {
  for (auto point : {RedPointConst::WARORDER_REWARD, RedPointConst::WARORDER_TASK,
                     RedPointConst::WARORDER_GIFT_REWARD}) {
    RedPointSystem::Instance().SetRedPointNum(point, 1);
    EXPECT_EQ(DotsAt(point), 1);
  }
  Play("skip 1d\nwait 6");
  for (auto point : {RedPointConst::WARORDER_REWARD, RedPointConst::WARORDER_TASK,
                     RedPointConst::WARORDER_GIFT_REWARD})
    EXPECT_EQ(DotsAt(point), 0) << int(point);
}

// Shows that the free star diamonds of 28 days cover the prices of both tracks and of card 711.
// The 5000 from the fixture don't help, as only each day's gain is added up.
TEST_F(PassesServerTest, ADailyPlayerReachesTheEndOfBothTracksAndCanPayForThemAndACard) {
  Play("skip 27d\nwait 0.1");
  int64_t earned = 0;
  for (int day = 0; day < 28; ++day) {
    // Taken before the day is skipped, so that what arrives with the new day counts as well as the
    // free gift claimed after it.
    int64_t before = player.Count(Props::StarDiamonds);
    Play("skip 1d\nwait 0.05");
    Serve("GetWeeklyCardDailyFreeReward");
    earned += player.Count(Props::StarDiamonds) - before + 30;  // and the day's mail
  }
  int32_t tracks = Lookup<RechargeConfig>(801)->NowPrice + Lookup<RechargeConfig>(821)->NowPrice;
  EXPECT_GE(earned, tracks + Lookup<RechargeConfig>(711)->NowPrice);
  // The lists start at 0, so 27 is the step of the 28th day; below, 29 is the 30th step of the
  // level track.
  EXPECT_EQ(Serve<WarOrderData>("GetWarLoginData").List[27]->BasicRewards->IsLock, 0);

  for (int32_t type = 0; type <= int32_t(TaskTypeEnum::KillMonsterTimes); ++type)
    Sandbox::CountProgress(player, TaskTypeEnum(type), 10'000);
  Serve("ReceiveWarOrderTask");
  EXPECT_EQ(Serve<WarOrderData>("GetWarOrderData").List[29]->BasicRewards->IsLock, 0);
}

// The five packs are bought first, and a single claim then pays the gifts due for them, 300 + 600
// gems. The daily gift is separate and can be taken once a day.
TEST_F(PassesServerTest, PacksSellOnceASeasonAndTheirGiftsComeTogether) {
  for (const char* pack : {"811", "812", "813", "814", "815"}) Serve("DragonCrystalPay", {pack});
  EXPECT_THROW(Serve("DragonCrystalPay", {"811"}), Refusal);
  EXPECT_EQ(GemsFrom("ReceiveWarOrderGiftPack"), 300 + 600);
  EXPECT_EQ(Serve<WarOrderGiftPackData>("GetWarOrderGiftPack").Level, 6);
  Serve("ReceiveWarOrderDaily");
  EXPECT_THROW(Serve("ReceiveWarOrderDaily"), Refusal);
}

// Pack 601 counts 240 on both ladders, enough for two steps of the season's. The next day's supply
// adds 40, so the season stands at 240 + 40 = 280, while the daily ladder has started anew and
// holds only the 40.
TEST_F(PassesServerTest, TheLaddersCountWhatWasSpentInTheSeasonAndInTheDay) {
  Server().GameData->Level = 11;
  Serve("DragonCrystalPay", {"601"});
  EXPECT_EQ(GemsFrom("ReceiveAccumulatePay", {"1"}), 100 + 200);
  EXPECT_THROW(Serve("ReceiveAccumulatePay", {"1"}), Refusal);
  EXPECT_EQ(GemsFrom("ReceiveAccumulatePay", {"2"}), 100);
  EXPECT_LE(Serve<AccumulatePayData>("GetAccumulatePayData", {"2"}).Countdown, 86'400);
  Play("skip 1d\nwait 0.1");
  Serve("DragonCrystalPay", {"1701"});
  EXPECT_EQ(Serve<AccumulatePayData>("GetAccumulatePayData", {"1"}).Value, 280);
  EXPECT_EQ(Serve<AccumulatePayData>("GetAccumulatePayData", {"2"}).Value, 40);
  EXPECT_NO_THROW(Serve("ReceiveAccumulatePay", {"2"}));
}

}  // namespace

/*
 * Checks the reward tracks at two levels. The rules for scrolling, labels, reach and claims are
 * called directly with states made by StateOfSteps, without a window. The remaining tests open the
 * pass, fund, supply and ladder windows, play scripts in them and compare the dots shown and the
 * requests sent. They depend on the starting player: a new one has few funds open, a veteran has
 * rewards waiting.
 */
#include "data/DataManager.h"
#include "driver/Sight.h"
#include "engine/scene/Scene.h"
#include "features/passes/BusinessRechargeUIView.h"
#include "features/passes/RewardTrackPage.h"
#include "features/passes/Tracks.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Shop.h"
#include "records/Lookup.h"
#include "records/Passes.h"
#include "records/Player.h"
#include "sandbox/world/Progress.h"
#include "tests/Dots.h"
#include "tests/Serving.h"

namespace {

using namespace Passes;
using Kind = Track::Kind;

// A letter for each step: 'f' has its free reward claimed, 'b' its bought one.
TrackState StateOfSteps(std::string_view steps, bool isBought = false) {
  // The steps share one config and differ only in their claims. The free reward is unlocked and
  // the bought one locked, even if isBought is set; a test that needs the bought lane open has to
  // unlock it itself.
  TrackState state;
  state.isBought = isBought;
  for (char step : steps)
    state.steps.push_back({Lookup<FundConfig>(5003), 1, {step == 'f', false}, {step == 'b', true}});
  return state;
}

struct TrackRulesTest : CleanTest {};

// The target is a share of the way down the list. On a level track of nine steps the second is 1/8
// = .125, and on the check-in track the third is 2/8 = .25. With no steps, or none open, there is
// no target and the list stays where it is, except that a finished fund goes to the top. For a
// fund the purchase matters too: the same steps give .5 with it and 0 without.
TEST_F(TrackRulesTest, TheListScrollsToTheFirstOpenStep) {
  struct Case {
    Kind kind;
    const char* steps;
    bool isBought;
    std::optional<float> target;
  };
  const Case cases[] = {{Kind::Levels, ".........", false, 0.f},
                        {Kind::Levels, "fffffffff", false, {}},
                        {Kind::Levels, "f........", false, .125f},
                        {Kind::CheckIn, "ffbb.....", true, .25f},
                        {Kind::Levels, "", false, {}},
                        {Kind::Fund, "ff.......", false, 0.f},
                        {Kind::Fund, "ffbb.....", true, .5f},
                        {Kind::Fund, "ffbb.....", false, 0.f},
                        {Kind::Fund, "ffffff...", false, 1.f},
                        {Kind::Fund, "fffffffff", false, 0.f},
                        {Kind::Supply, "ff.......", false, .25f},
                        {Kind::Supply, "fffffff..", false, 1.f}};
  for (auto& each : cases)
    EXPECT_EQ(ScrollTarget(each.kind, StateOfSteps(each.steps, each.isBought)), each.target)
        << int(each.kind) << each.steps;
}

// The step's number is 4 throughout, and only the day labels show it; the others are drawn from
// the config, as 5007 gives "7". A fund's last number picks the form of its label: config 1001
// reads "Lv10" under 1 and stays empty under 13, which has no form of its own.
TEST_F(TrackRulesTest, EachKindLabelsItsStepsInItsOwnWay) {
  const std::tuple<Track, int32_t, const char*> cases[] = {{kLevelTrack, 5007, "7"},
                                                           {kCheckInTrack, 6028, "Day 4"},
                                                           {SupplyTrack(1), 9001, "Day 4"},
                                                           {{Kind::Fund, 601, 1}, 1001, "Lv10"},
                                                           {{Kind::Fund, 611, 2}, 2004, "2-10"},
                                                           {{Kind::Fund, 631, 4}, 4003, "2-5"},
                                                           {{Kind::Fund, 641, 7}, 7002, "Squire I"},
                                                           {{Kind::Fund, 651, 13}, 1001, ""}};
  for (auto& [track, id, label] : cases)
    EXPECT_EQ(StepLabel(track, {Lookup<FundConfig>(id), 4, {}, {}}), label);
}

TEST_F(TrackRulesTest, OnlyThePassLineStopsAtTheStepJustReached) {
  TrackState state = StateOfSteps(".");  // its goal is 3
  // Changes the count in the one shared state, so the calls below depend only on the count they
  // pass.
  auto reachWith = [&](const Track& track, int32_t count) {
    state.count = count;
    return ReachAt(track, state, state.steps[0]);
  };
  // Around the goal of 3, a count of 2 is ahead, 3 is at the step and 4 is beyond. A supply is
  // already beyond at 3, and a fund's line doesn't go by the count at all, being beyond even at 0.
  EXPECT_EQ(reachWith(kLevelTrack, 2), Reach::Ahead);
  EXPECT_EQ(reachWith(kLevelTrack, 3), Reach::AtStep);
  EXPECT_EQ(reachWith(kLevelTrack, 4), Reach::Beyond);
  EXPECT_EQ(reachWith(SupplyTrack(0), 3), Reach::Beyond);
  EXPECT_EQ(reachWith({Kind::Fund}, 0), Reach::Beyond);
}

// The free reward is already claimed and the bought one is unlocked, which leaves the purchase
// alone to decide whether anything can be claimed.
TEST_F(TrackRulesTest, ALaneThatWasntBoughtHasNothingToClaim) {
  for (bool isBought : {false, true}) {
    TrackState state = StateOfSteps("f", isBought);
    state.steps[0].bought.isLocked = false;
    EXPECT_EQ(state.HasClaimableReward(), isBought);
  }
}

struct NewPlayersFundsTest : NewPlayerTest {};

// Only three funds are open to a new player, and no dot is lit until a level is reached. The level
// is written on the server, and the progress is then counted so that the fund's dot follows.
TEST_F(NewPlayersFundsTest, AFundWaitsForItsFeatureAndALevelLightsItsDot) {
  std::vector<int32_t> packs;
  for (auto& fund : OpenFunds()) packs.push_back(fund.rechargeId);
  EXPECT_THAT(packs, testing::ElementsAre(601, 611, 641));
  Pass(1.5);
  EXPECT_EQ(DotsAt("ActivityFund"), 0);
  Server().GameData->Level = 10;
  Sandbox::CountProgress(PlayerOnServer(), TaskTypeEnum::MainLevel);
  Pass(0.2);
  EXPECT_EQ(DotsAt("ActivityFund_LEVEL"), 1);
}

struct PassWindowsTest : VeteranTest {};

TEST_F(PassWindowsTest, TheVeteranIsRemindedOfEveryFundAndSupplyAtLogin) {
  Pass(1.5);
  EXPECT_EQ(DotsAt("ActivityFund"), 5);
  EXPECT_EQ(DotsAt("Supply"), 5);
}

// Rows are reused while scrolling, so 500 steps need no more of them than the usual track. With
// two steps the surplus rows are hidden rather than removed, which is why the last check counts
// active rows and not children.
TEST_F(PassWindowsTest, ALongTrackHasNoMoreRowsThanAShortOneAndDropsSurplusOnes) {
  Play("open BusinessWarOrderUIContext\nuntil LevelText");
  Node* page = Scene::Find("LevelsPage");
  Node* rows = page->Find("content");
  auto rowCount = rows->ChildCount();
  page->Get<RewardTrackPage>()->Store(kLevelTrack, StateOfSteps(std::string(500, '.')));
  EXPECT_EQ(rows->ChildCount(), rowCount);
  page->Get<RewardTrackPage>()->Store(kLevelTrack, StateOfSteps(".."));
  EXPECT_EQ(std::ranges::count_if(rows->Children(), [](Node* row) { return row->Active(); }), 2);
}

// The first claim empties the level track, so its dot is out before the task is claimed. The
// task's reward then raises the level while that tab is hidden; on return the track must already
// stand at step 14 with a dot.
TEST_F(PassWindowsTest, AHiddenTrackFollowsAClaimedTaskToItsFirstOpenStep) {
  Play("always tap RewardUIView/CloseBtn\nopen BusinessWarOrderUIContext\nuntil claimDot");
  Play("tap NormalGoodsItem/item/ClickListener\nwait 1.5\ntap TasksTab\nuntil BtnReceive");
  EXPECT_EQ(DotsAt("WARORDER_REWARD"), 0);
  Play("tap BtnReceive\nwait 1.5\ntap LevelsTab\nuntil claimDot 0.1\nuntil \"14\" 0.1");
  EXPECT_EQ(DotsAt("WARORDER_REWARD"), 1);
  EXPECT_EQ(DotsAt("WARORDER_TASK"), 0);
}

TEST_F(PassWindowsTest, TheSeasonsEndClearsTheDotsOfTabsThatWereNeverShown) {
  // Waits for the dot and the request first, so that there is something to clear when the season
  // ends. The other tabs are never opened, so their pages can't do the clearing.
  Play(
      "open BusinessWarOrderUIContext\nuntil TasksTab/Node/redpointDisplay\nexpect sent "
      "GetWarOrderData");
  Play("skip 7d\nwait 3");
  EXPECT_EQ(DotsAt("WARORDER_TASK") + DotsAt("WARORDER_REWARD"), 0);
  EXPECT_EQ(DotsAt("WARORDER_CHECKIN"), 1);
}

// The server has paid but its reply is lost, and no second tap is made. The dot must still go out
// without the player's help.
TEST_F(PassWindowsTest, AClaimWhoseReplyWasLostIsShownByItself) {
  Play("always tap RewardUIView/CloseBtn\nopen BusinessWarOrderUIContext\nuntil claimDot");
  Play("server lose ReceiveWarOrderReward 1\ntap NormalGoodsItem/item/ClickListener");
  Play("gone claimDot 20");
}

TEST_F(PassWindowsTest, AnOpenPassHasTheGiftOfTheNewDay) {
  Play(R"(always tap RewardUIView/CloseBtn
          open BusinessWarOrderUIContext
          until PacksTab
          tap PacksTab
          until claimDot
          tap goodsItem/item/ClickListener
          gone claimDot 1
          skip 1d
          until claimDot 1)");
}

TEST_F(PassWindowsTest, TasksOfLockedFeaturesAreLeftOutAndGoClosesTheWindow) {
  // The feature is locked before the window opens, as the list of tasks is expected without it
  // from the start.
  Client().UnLockIds.erase(KeyOf(Feature::Tower));
  Play("open BusinessWarOrderUIContext\nuntil TasksTab\ntap TasksTab\nuntil BtnGo");
  Play("expect ProText \"6/11\"\ntap BtnGo\ngone BusinessWarOrderUIView 1");
}

TEST_F(PassWindowsTest, AFundIsAskedForOnceAndItsLockedRewardTellsWhatThePlayerOwns) {
  Play("open BusinessFundUIContext\nuntil claimDot\nwait 0.6");
  // Forgets the requests made on opening. After that only fund 2 may be asked for, because the
  // data of fund 1 is kept when the player returns to it.
  Sent("GetFundData").clear();
  Play("tap FundTabButton 2\ntap FundTabButton 1");
  Play("tap SuperGoodsItem/item/ClickDetailsr\nuntil AmountText\nexpect AmountText \"24800\"");
  EXPECT_THAT(Sent("GetFundData"), testing::ElementsAre("2"));
  EXPECT_THAT(Sent("ReceiveFund"), testing::IsEmpty());
}

// The negative gift takes the balance below the price. The client must notice this itself, so the
// purchase never reaches the server.
TEST_F(PassWindowsTest, TooFewStarDiamondsOpenTheNoticeAndSendNothing) {
  Play("give 10201 -29990\nopen BusinessSupplyUIContext\nuntil claimDot\ntap BuyBtn");
  Play("until NoticePurchaseUIView 1");
  EXPECT_THAT(Sent("DragonCrystalPay"), testing::IsEmpty());
}

TEST_F(PassWindowsTest, TheLaddersPayTheirStepsAndGiftsAndLeadToTheShop) {
  Play("always tap RewardUIView/CloseBtn\nopen ActivityMainUIContext\nscroll leichong");
  Play("tap leichong\nuntil claimDot");
  Play("expect sent GetAccumulatePayData 2\ntap goodsItem/item/ClickListener");
  Play("expect sent ReceiveAccumulatePayDaily 2\ngone claimDot 1\nwait 1.2");
  // Claiming the first step brings the next to the front, from "Spend 200" to "Spend 400". Its
  // button leads to the shop and closes this window.
  Play("tap NormalBtn\nuntil BtnReceive\nexpect Title \"Spend 200\"\ntap BtnReceive");
  Play("expect sent ReceiveAccumulatePay 1\nwait 1.2\nexpect Title \"Spend 400\"");
  EXPECT_EQ(DotsAt("OpenServer_RECHARGE"), 1);
  EXPECT_EQ(DotsAt("OpenServer_RECHARGE_MONEY_REWARD"), 1);
  Play("tap BtnGo\nuntil PayPage 1\ngone BusinessRechargeUIView 0.1");
}

TEST_F(PassWindowsTest, ADailyLadderStartsAnewUntilItsEventEnds) {
  Play("open BusinessRechargeUIContext\nuntil BtnGo\nskip 1d\nwait 1\nuntil SelectTab 0.1");
  // The schedule is changed directly in the client's state, which tells nobody, so the event is
  // raised by hand to make the window drop the ended ladder.
  EditState().Activities.erase(kLadders[1].activity);
  Events.Raise(GameEventDef::EVENT_ACTIVITY_DATA_REFRESH);
  Play("gone SelectBtn 0.1\nuntil BtnGo 1\nexpect BarProText \"200/200\"");
}

// After the first ladder ends the window must still be open, which the next round checks before it
// ends the other. Only then may it close.
TEST_F(PassWindowsTest, TheWindowClosesWithTheSecondLadderThatEnds) {
  Play("open BusinessRechargeUIContext\nuntil BtnGo");
  for (const char* ended : {"SelectTab", "NormalTab"}) {
    Play(std::string("until BusinessRechargeUIView 0.1\nuntil ") + ended);
    FindVisible(ended)->Get<BusinessRechargeContainer>()->onEnded();
  }
  Play("gone BusinessRechargeUIView 0.1");
}

// With no ladder to show, the window has to close itself before asking the server for any data.
TEST_F(PassWindowsTest, WithoutALadderInTheScheduleTheWindowCloses) {
  EditState().Activities = kEmpty;
  Play("open BusinessRechargeUIContext\nwait 0.5\ngone BusinessRechargeUIView 0.1");
  EXPECT_THAT(Sent("GetAccumulatePayData"), testing::IsEmpty());
}

}  // namespace

/*
 * Checks the daily side of guild life: tasks and activity rewards, help with forge upgrades, and
 * the trader whose price the members bargain down. Sorting and progress rules are tested on
 * records made by hand. The other tests call the sandbox server through Serve, which throws
 * Sandbox::Refusal when a command is turned down, or work the screens through Play. Many of them
 * end at a red dot, because a dot shows whether the client has taken in what changed on the
 * server.
 */
#include <fmt/format.h>

#include "driver/Sight.h"
#include "features/guilddaily/GuildDailyRules.h"
#include "foundation/config/Props.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "sandbox/handlers/forge/ForgeLevel.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Rivals.h"
#include "tests/Dots.h"
#include "tests/Serving.h"
#include "ui/widgets/MarkedBar.h"

namespace {

using namespace GuildDaily;

// Joins the ids into one word, so that a whole order can be compared at once, as in "debac". The
// tests keep to ids of one letter, which leaves no doubt where one ends.
template <class Record>
std::string RoleIdsOf(const std::vector<Ptr<Record>>& records) {
  std::string ids;
  for (auto& record : records) ids += record->RoleId;
  return ids;
}

TEST(GuildDailyRulesTest, EachActivityStepCoversAFifthOfTheBar) {
  // Sorted, the thresholds are 10, 20, 40, 60 and 100, and each stretch between them fills a fifth
  // of the bar however long it is. An activity of 30 lies halfway between 20 and 40, so it gives
  // 0.4 plus half of 0.2.
  List<Ptr<UnionActivityData>> steps;
  for (int32_t threshold : {40, 10, 100, 20, 60})
    steps.push_back(New<UnionActivityData>(0, threshold));
  const std::pair<int32_t, float> cases[] = {{-5, 0},    {0, 0},   {5, 0.1f}, {20, 0.4f},
                                             {30, 0.5f}, {100, 1}, {900, 1}};
  auto fillAt = [&](int32_t activity) {
    return FillBetweenMarks(activity, SortedSteps(steps), &UnionActivityData::RequestActivity,
                            kActivitySteps);
  };
  for (auto [activity, fill] : cases) EXPECT_FLOAT_EQ(fillAt(activity), fill) << activity;
  // This was the step at 20. Two steps now share the threshold 10, so the stretch between them has
  // no length; reaching 10 must fill both fifths without a division by zero.
  steps[3]->RequestActivity = 10;
  EXPECT_FLOAT_EQ(fillAt(10), 0.4f);
}

TEST(GuildDailyRulesTest, OpenRequestsComeFirstAndAssistedOnesLast) {
  List<Ptr<UnionAssistanceItemData>> requests;
  auto add = [&](const char* id, int32_t helpers, bool isAssisted) {
    requests.push_back(New<UnionAssistanceItemData>(id, "", 1, helpers, 5, isAssisted));
  };
  add("c", 1, true);
  add("a", 5, true);
  add("b", 5, false);
  add("e", 0, false);
  add("d", 4, false);
  // Open requests come first, those with more helpers ahead: d with 4, then e with 0. Next is b,
  // which is full but not yet helped by the player, and then the ones he has helped, a with 5
  // before c with 1.
  EXPECT_EQ(RoleIdsOf(SortedRequests(requests)), "debac");
}

TEST(GuildDailyRulesTest, TheTradersMoodSinksAtHalfThePriceAndBelowAHundred) {
  // Half the price itself already counts as low. Being under a hundred matters only from there on:
  // 76 of 150 is still above half and gives mood 0, while 75 gives mood 2 at once.
  const std::tuple<int32_t, int32_t, size_t> cases[] = {
      {1000, 501, 0}, {1000, 500, 1}, {1000, 100, 1}, {1000, 99, 2}, {150, 76, 0}, {150, 75, 2}};
  for (auto [first, now, mood] : cases)
    EXPECT_EQ(TraderMood({.OriginPrice = first, .CurrentPrice = now}), mood) << now;
}

TEST(GuildDailyRulesTest, BargainersStandByTheirCutAndTheOthersByTheirLastVisit) {
  List<Ptr<UnionMembersData>> members;
  for (auto [id, seen] : {std::pair("a", 50), {"b", 90}, {"c", 0}, {"d", 50}, {"e", -1}})
    members.push_back(
        New<UnionMembersData>(UnionMembersData{.RoleId = id, .LastOnlineTime = seen}));
  UnionAuctionData sale;
  // A time of 0 comes first, then -1, then the others from the latest visit to the earliest. The
  // members a and d share the time 50.
  EXPECT_EQ(RoleIdsOf(MembersYetToBargain(members, sale)), "cebad");
  for (auto [id, cut] : {std::pair("d", 5), {"e", 9}, {"b", 5}})
    sale.Records.push_back(New<UnionBoatTraderRecord>(id, "", cut));
  // The largest cut leads. The cuts of b and d are equal, and b comes first although d was
  // recorded earlier.
  EXPECT_EQ(RoleIdsOf(SortedBargains(sale)), "ebd");
  EXPECT_EQ(RoleIdsOf(MembersYetToBargain(members, sale)), "ca");
}

struct GuildDailyTest : Serving<VeteranTest> {
  bool IsLit(RedPointConst point) { return DotsAt(point) > 0; }
};

TEST_F(GuildDailyTest, NothingIsClaimedBargainedOrBoughtTwiceEvenInAnotherGuild) {
  // Nobody can buy before having bargained, so this has to come before the loop that uses up the
  // bargain.
  EXPECT_THROW(Serve("UnionBoatTraderBuy"), Sandbox::Refusal);
  auto commands = {"GetUnionTaskReward", "GetUnionActivityReward", "UnionBoatTraderReduce"};
  for (auto command : commands) {
    Serve(command);
    EXPECT_THROW(Serve(command), Sandbox::Refusal) << command;
  }
  // The price is read after the player's own bargain and before the purchase, so it is the one
  // that the purchase must charge.
  UnionAuctionData sale;
  Json::Read(Serve("GetUnionBoatTraderData"), sale);
  int64_t gems = PlayerOnServer().Count(Props::Gems);
  Serve("UnionBoatTraderBuy");
  EXPECT_EQ(PlayerOnServer().Count(Props::Gems), gems - sale.CurrentPrice);

  Sandbox::LeaveGuild(PlayerOnServer());
  EXPECT_THROW(Serve("BuyUnionShopItem", {"1501", "1"}), Sandbox::Refusal);
  // Another guild must not open a second round: what the player has claimed, bargained and bought
  // today goes with him and not with the guild.
  Sandbox::JoinGuild(PlayerOnServer(), *Sandbox::SavedGuilds(PlayerOnServer().server)[5]);
  for (auto command : commands) EXPECT_THROW(Serve(command), Sandbox::Refusal) << command;
  EXPECT_THROW(Serve("UnionBoatTraderBuy"), Sandbox::Refusal);
}

TEST_F(GuildDailyTest, TheTradersBoothClosesWhenHeSailsOn) {
  Play("tap UnionBtn\nuntil ShopButton\ntap ShopButton\nuntil CupButton\nskip 1d");
  // The first pass finds the booth already open when the day changes, and the second opens it
  // after the trader has gone. Both must end with the notice and a closed booth.
  for (const char* opening : {"", "open UnionAuctionUIContext\n"}) {
    Play(std::string(opening) + "until \"The trader has sailed on\" 3");
    Play("gone UnionAuctionUIView 0.1\ngone \"The trader has sailed on\"");
  }
}

TEST_F(GuildDailyTest, ATaskSaysWhatIsToBeDone) {
  // A stage number is turned into the name of its rank, and an unknown type gives an empty text
  // instead of failing.
  const std::tuple<TaskTypeEnum, int32_t, const char*> cases[] = {
      {TaskTypeEnum::PvPTimes, 3, "Fight in the arena ×3"},
      {TaskTypeEnum::BuildEquipmentTimes, 5, "Find 5 pieces of equipment"},
      {TaskTypeEnum::MainStage, 20005, "Reach the rank Squire II"},
      {TaskTypeEnum(999), 3, ""}};
  for (auto [type, goal, text] : cases)
    EXPECT_EQ(TaskText({.TaskType = int32_t(type), .RequestValue = goal}), text);
}

TEST_F(GuildDailyTest, FiveHelpersShortenAnUpgradeThatAsksOnce) {
  // There must be an upgrade under way before help can be asked for.
  Serve("UpgradeBuildingDeviceLevel");
  int64_t unhelped = Sandbox::ForgeUpgradeSecondsLeft(PlayerOnServer());
  Serve("RequestUnionAssistance");
  EXPECT_THROW(Serve("RequestUnionAssistance"), Sandbox::Refusal);
  // Helping oneself is answered with "false" and not with a refusal, so Serve doesn't throw.
  EXPECT_EQ(Serve("UnionAssist", {Server().RoleId}), "false");
  Play("skip 10m\nwait 0.1");
  // Each helper's share is taken from the time left at the start. Of 10000 seconds, ten minutes
  // pass and five helpers take 400 each, which leaves 7400.
  EXPECT_NEAR(double(Sandbox::ForgeUpgradeSecondsLeft(PlayerOnServer())),
              double(unhelped - 600 - unhelped / 5), 2);  // a twenty-fifth for each
  EXPECT_THAT(Serve("GetSelfUnionData"), testing::HasSubstr("helped Rowan at the forge"));
}

TEST_F(GuildDailyTest, TheIconAndThePointGoOutWithTheLastRequestOfAnother) {
  // The player's own request is on the board too. It can't be helped by himself, so it must not
  // keep the dot lit.
  Serve("UpgradeBuildingDeviceLevel");
  Serve("RequestUnionAssistance");
  Play("wait 1.5");
  EXPECT_TRUE(IsLit(RedPointConst::Union_Assistance));
  Play("tap UnionAssitanceIcon\nuntil AssitBtn\nalways tap AssitBtn\ngone AssitBtn");
  EXPECT_FALSE(IsLit(RedPointConst::Union_Assistance));
  EXPECT_FALSE(Client().UnionAssistance);
}

TEST_F(GuildDailyTest, ThePointGoesOutOnceOthersHaveHelped) {
  Play("wait 1.5");
  EXPECT_TRUE(IsLit(RedPointConst::Union_Assistance));
  Play("skip 17h\nwait 0.2");
  EXPECT_FALSE(Client().UnionAssistance);
  EXPECT_FALSE(IsLit(RedPointConst::Union_Assistance));
}

TEST_F(GuildDailyTest, ThePointRestsAfterTheTenHelpsThatADayPays) {
  UnionAssistanceListData board;
  // The list is read before the helping of the same hour, so AssisTimes lags one round behind. The
  // loop ends when a fresh list reports ten, and twelve hours bound it in case too few requests
  // come in.
  for (int hour = 0; hour < 12 && board.AssisTimes < 10; ++hour) {
    Play("skip 1h\nwait 0.1");
    Json::Read(Serve("GetUnionAssistanceList"), board);
    for (auto& request : board.List) Serve("UnionAssist", {request->RoleId});
  }
  ASSERT_GE(board.AssisTimes, 10);
  // There are new requests to help with again, yet the dot stays out, because the day's paid helps
  // are used up.
  Play("skip 1h\nwait 0.1\nopen UnionAssitanceUIContext\nuntil AssitBtn");
  EXPECT_FALSE(IsLit(RedPointConst::Union_Assistance));
}

TEST_F(GuildDailyTest, ACalmFingerHelpsSomebodyWithEachTap) {
  Play("open UnionAssitanceUIContext\nuntil AssitBtn\nwait 1");
  constexpr int kTaps = 3;
  std::vector<Vec2> places;
  // All the places are noted before the first tap and then tapped as they are, whatever the list
  // has done meanwhile. Each tap must still meet a request that can be helped.
  for (int i = 1; i <= kTaps; ++i) places.push_back(TouchPoint("AssitBtn", i));
  for (Vec2 place : places) {
    TapNow(place);
    Pass(1.8);
  }
  EXPECT_EQ(Sent("UnionAssist").size(), kTaps);
}

TEST_F(GuildDailyTest, HelpThatIsNotNeededAnyMoreSaysSo) {
  Play("open UnionAssitanceUIContext\nuntil AssitBtn\nwait 0.3");
  UnionAssistanceListData board;
  Json::Read(Serve("GetUnionAssistanceList"), board);
  // This helps everybody behind the screen's back, so the screen still shows buttons for requests
  // that are already settled.
  for (auto& request : board.List) Serve("UnionAssist", {request->RoleId});
  Play("tap AssitBtn\nuntil \"This forge needs no more help\"\ngone AssitBtn");
}

TEST_F(GuildDailyTest, APointGoesOutAlthoughItsScreenHasClosedBeforeTheReply) {
  const std::tuple<const char*, const char*, const char*, RedPointConst> cases[] = {
      {"UnionTaskUIContext", "GetContainerBtn", "GetUnionTaskReward",
       RedPointConst::Union_Task_Finished},
      {"UnionTaskUIContext", "RewardBox0", "GetUnionActivityReward",
       RedPointConst::Union_Task_Reward},
      {"UnionAuctionUIContext", "CupButton", "UnionBoatTraderReduce",
       RedPointConst::Union_Shop_Auction}};
  // A reward window may appear after a claim and would cover the next screen, so it is closed
  // whenever it shows up.
  Play("wait 1.5\nalways tap CloseBtn while RewardUIView");
  for (auto [screen, button, command, point] : cases) {
    EXPECT_TRUE(IsLit(point)) << command;
    // The reply takes 0.6 seconds, and CloseBtn is tapped right after the button. The screen is
    // therefore gone when the reply arrives, and the dot must be put out without it.
    Play(
        fmt::format("open {}\nuntil {}\nwait 0.3\nserver delay {} 0.6 1", screen, button, command));
    Play(fmt::format("tap {}\ntap CloseBtn\nwait 1.5", button));
    EXPECT_FALSE(IsLit(point)) << command;
  }
}

TEST_F(GuildDailyTest, ATaskThatIsFinishedLaterLightsThePointAgain) {
  Play("open UnionTaskUIContext\nuntil GetContainerBtn\nwait 1.5\ntap GetContainerBtn");
  Play("until RewardUIView\nskip 2m\nwait 0.2");
  EXPECT_FALSE(IsLit(RedPointConst::Union_Task_Finished));
  // The progress is counted on the server alone. The dot can light only once the client has
  // learned of it, which is what the next two minutes are for.
  Sandbox::CountProgress(PlayerOnServer(), TaskTypeEnum::BuildEquipmentTimes, 18);
  Play("skip 2m\nwait 0.2");
  EXPECT_TRUE(IsLit(RedPointConst::Union_Task_Finished));
}

TEST_F(GuildDailyTest, TheCupTakesOneTapAndAPriceOfNothingLightsThePoint) {
  auto guild = Sandbox::GuildOf(PlayerOnServer());
  // Filling the guild with the rivals who have none gives the trader more members to bargain with
  // him.
  for (auto* rival : Sandbox::Rivals(PlayerOnServer().server))
    if (rival->data.UnionId.empty()) Sandbox::JoinGuild(*rival, *guild);
  Play("skip 84h");
  Play("tap UnionBtn\nuntil ShopButton\ntap ShopButton\nuntil CupButton\nalways tap CupButton");
  Play("until BuyButton");
  // CupButton is tapped again and again while the cup turns, but only the first tap may send a
  // bargain.
  EXPECT_EQ(Sent("UnionBoatTraderReduce").size(), 1u);
  Play("expect TotalCallerPriceText \"1100\"");
  EXPECT_TRUE(IsLit(RedPointConst::Union_Shop_Buy));
}

// The list is asked for anew while the cup still turns.
TEST_F(GuildDailyTest, ABargainIsCountedOnce) {
  Play("tap UnionBtn\nuntil ShopButton\ntap ShopButton\nuntil CupButton\nwait 4.5\ntap CupButton");
  // If the bargain were added both from its own reply and from the fresh list, the count would
  // read 8 instead of 7.
  Play("until \"You brought the price down by\"\nexpect TotalCallerTipsText \"7/15\"");
}

struct GuildlessDailyTest : NewPlayerTest {};

TEST_F(GuildlessDailyTest, TasksAndStoreOpenWithoutAGuild) {
  // Both screens must open without a guild's data to fill them and say that an Alliance is needed.
  Play("open UnionTaskUIContext\nuntil \"Join an Alliance to get its daily tasks\"\ntap CloseBtn");
  Play("open UnionStoreUIContext\nuntil emptyState\nuntil \"Join an Alliance first\"");
}

}  // namespace

#include "data/ActivityManager.h"
#include "data/DataManager.h"
#include "data/replies/DragonValley.h"
#include "driver/Sight.h"
#include "engine/base/EventBus.h"
#include "engine/json/Json.h"
#include "features/eventwidgets/ActivityCells.h"
#include "features/valley/DragonExploringUIView.h"
#include "features/valley/ValleyRules.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Props.h"
#include "net/commands/DragonValley.h"
#include "net/commands/Dragons.h"
#include "records/Activities.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "sandbox/Sentence.h"
#include "sandbox/handlers/valley/ValleyRun.h"
#include "sandbox/world/Mail.h"
#include "tests/AnalyticsWatch.h"
#include "tests/Asking.h"
#include "tests/Dots.h"
#include "ui/UIManager.h"

namespace {

using namespace GameEventDef;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr int32_t kValleyKey = 10126;

struct ValleyTest : Asking<VeteranTest> {
  void Open(const std::string& page = "1") {
    Play("open DragonExploringUIContext \"" + page + "\"\nuntil txtActiveTime\nwait 0.3");
  }
  DragonExploringData& OnServer() {
    return *Sandbox::RequireValley(PlayerOnServer(), kFirstValley).Record;
  }
  static size_t CountVisible(const char* name) {
    return size_t(std::ranges::count_if(FindNodes(name), &Node::Active));
  }
};

TEST_F(ValleyTest, TheListPutsIdleFavouredAndRichDragonsFirstAndGreyKindsLast) {
  List<Ptr<DragonExploringStatus>> owned;
  Json::Read(R"([{"Id": 1, "Config": 10009, "DispatchStatus": true}, {"Id": 2, "Config": 10002},
                 {"Id": 3, "Config": 10012}, {"Id": 4, "Config": 10001}, {"Id": 5, "Config": 10002},
                 {"Id": 6, "Config": 777}])",
             owned);
  std::vector<int32_t> ids;
  auto choices = Valley::DispatchChoices(owned, Valley::AreaRow(1));
  for (auto& choice : choices) ids.push_back(choice->Id);
  EXPECT_THAT(ids, ElementsAre(4, 3, 2, 5, 6, 1, -1, -1, -1, -1, -1, -1, -1, -1));
  EXPECT_EQ(choices[6]->Config, 10004);
  EXPECT_FALSE(choices[6]->IsEnabled);
}

TEST_F(ValleyTest, AGreyKindOrNoChoiceDispatchesNothing) {
  Server().DragonData->Dragons = kEmpty;
  Play(R"(open ArrangeDragonUIContext 101 1 3
          until btnSelect
          wait 0.3)");
  EXPECT_FALSE(FindVisible("btnConfirm")->Get<Button>()->Interactable());
  Play("tap btnSelect 1\nuntil imgSelected");
  EXPECT_EQ(FindVisible("btnConfirm")->Get<Image>()->Sprite()->name, "button_primary_off");
  Play("tap btnConfirm\nuntil \"You don't have this dragon yet\"");
  EXPECT_THAT(Sent("DispatchDragon"), IsEmpty());
}

TEST_F(ValleyTest, FinishedTasksComeFirstAndClaimedOnesLast) {
  DragonExploringData valley;
  Json::Read(R"({"Task": [{"Id": 610101, "IsGetReward": true}, {"Id": 610102, "StartCounter": 71},
                          {"Id": 610103}, {"Id": 610108}, {"Id": 610202}, {"Id": 5}]})",
             valley);
  Client().Counter[TaskTypeEnum::SellEquipmentTimes] = 100;
  Client().Counter[TaskTypeEnum::GenieCatchTimes] = 2;
  std::vector<int32_t> ids;
  for (auto& task : Valley::TasksOfType(valley, 4)) ids.push_back(task.RowId());
  EXPECT_THAT(ids, ElementsAre(610103, 610102, 610101));
}

TEST_F(ValleyTest, AWindowOpenedFromElsewhereEntersTheVersionThatRuns) {
  Client().GameData->IdActivityClick = 1002;
  Open("0");
  EXPECT_EQ(Client().GameData->IdActivityClick, kFirstValley.entry);
  Play("until tabOutside\nuntil GoBtn\ntap btnClose\nskip 7d\nwait 0.5");
  Open("no number");
  Play("expect sent GetDragonExploringV2\nuntil \"0 every 10 min\"");
  Play("gone dragonExploringContent/btnMask 0.1");  // although the first is announced again

  EditState().Activities.clear();
  Client().GameData->IdActivityClick = 0;
  Valley::EnterRunningVersion();
  EXPECT_EQ(Client().GameData->IdActivityClick, kFirstValley.entry);
}

TEST_F(ValleyTest, TheMaskCoversTheMapOnlyUntilOneOfTheVersionsStarts) {
  Open();
  auto& first = *ActivityManager::Instance().ActivityList().Get(kFirstValley.activity);
  first.StartCountdown = 3;
  Events.Raise(EVENT_ACTIVITY_ENTRANCE_UPDATE);
  Play(R"(tap dragonExploringContent/btnMask
          until "Opens in 00:0"
          gone dragonExploringContent/btnMask 4)");
}

TEST_F(ValleyTest, ADescriptionClosesAtTheNextTouch) {
  Open();
  Play(R"(tap areaLabel2/btnAreaInfo
          until "The lava leaves"
          tap areaLabel2/btnAreaInfo
          gone descObj 0.1
          wait 0.1
          tap areaLabel2/btnAreaInfo
          until descObj
          tap areaLabel1/btnAreaInfo
          gone areaLabel2/descObj 0.1)");
}

TEST_F(ValleyTest, ALockedNestHasADotOnlyWhileItsKeysAreThere) {
  for (auto& [area, slots] : OnServer().DragonMap)
    for (auto& slot : slots) *slot = {};
  OnServer().Income = 0;  // crystals to collect would light the tab's dot too
  PlayerOnServer().Add(kValleyKey, -18);
  Open();
  EXPECT_EQ(CountVisible("redPoint"), 0u);
  EXPECT_EQ(CountVisible("imgLock"), 5u);
  Play("expect txtGatherTime \"Send a dragon to dig first\"");
  Play(
      "gone tabExplore/dot/redpointDisplay 0.1\ngive 10126 2\nuntil "
      "tabExplore/dot/redpointDisplay");
  EXPECT_EQ(CountVisible("redPoint"), 2u);
}

TEST_F(ValleyTest, TheCountdownPollsOnceAlsoBehindAnotherPage) {
  Play("skip 288s");
  Open("3");
  int32_t before = Client().dragonExploringData->Income;
  Pass(Client().dragonExploringData->IncomeTime + 1);
  EXPECT_EQ(Sent("GetDragonExploringIncome").size(), 1u);
  EXPECT_EQ(Client().dragonExploringData->Income, before + 200);
  Play("tap tabExplore\nexpect txtDragonCrystal 2040\nexpect txtGatherTime \"04:5\"\nwait 20");
  Events.Raise(EVENT_DRAGONEXPLORING_DATA);  // as after a claimed task
  Play("expect txtGatherTime \"04:3\"");
}

TEST_F(ValleyTest, PollsWaitForEachOtherAndKeepTheirDistance) {
  Open("3");
  auto countPolls = [this](double seconds) {
    Sent("GetDragonExploringIncome").clear();
    PassUntil([] { return (Client().dragonExploringData->nextIncome = 0) != 0; }, seconds);
    return Sent("GetDragonExploringIncome").size();
  };
  EXPECT_EQ(countPolls(7), 2u);
  Play("server delay GetDragonExploringIncome 8");
  EXPECT_LE(countPolls(10), 1u);
}

TEST_F(ValleyTest, AQuickGainIsSentOnlyWhenConfirmedAndItsButtonWaits) {
  Open();
  Play(R"(tap btnQuickGet
          until "+2400"
          wait 0.6
          tap btnCancel
          server delay QuickReceiveIncome 2
          tap btnQuickGet
          until txtContent
          wait 0.6
          tap btnConfirm)");
  EXPECT_TRUE(FindVisible("btnQuickGet")->Get<Button>()->Waiting());
  Play("until \"Crystals +2400\"\nexpect txtDragonCrystal 1840\nexpect txtKeyCount 16");
  EXPECT_EQ(Sent("QuickReceiveIncome").size(), 1u);

  // Without keys it leads to the missions that give some.
  Play(
      "give 10126 -16\nwait 0.5\ntap btnQuickGet\nuntil btnConfirm\nwait 0.3\ntap "
      "btnConfirm\nuntil ClickPropBtn\nwait 0.5\ntap ClickPropBtn");
  Play("until tabInside");
}

TEST_F(ValleyTest, TheResultWaitsForTheAnimationAndRevealsOnePrizeAfterAnother) {
  Map<std::string, EventManager::Parameters> logged;
  AnalyticsWatch watch([&](auto& name, auto& values) { logged[name] = values; });
  Open("2");
  Play("tap btnWishTen\nwait 0.3");
  EXPECT_EQ(CountVisible("DragonWishGainUIView"), 0u);
  Play("until DragonWishGainUIView 0.3\nwait 1");
  EXPECT_EQ(CountVisible("prize"), 3u);
  Play("tap DragonWishGainUIView/btnMask\nwait 0.3");
  EXPECT_EQ(CountVisible("prize"), 10u);
  Play(R"(tap DragonWishGainUIView/btnMask
          tap tglSkipAnim
          tap btnWishOne
          until DragonWishGainUIView 0.2)");
  EXPECT_EQ(logged["click_dragon_valley"]["source"], "v1");
  EXPECT_EQ(logged["use_token_water"]["amount"], "1");
  EXPECT_EQ(logged["use_token_water"]["total"], "4");
}

TEST_F(ValleyTest, TheTreeIsDeadWithoutItsLotteryAndAsksAgain) {
  OnServer().TreeLimit[Props::RuneKey] = 2;
  Play("server refuse GetTreeItems");
  Open("2");
  Play("tap btnWishOne\nwait 0.2");
  EXPECT_THAT(Sent("GetTreeRewards"), IsEmpty());
  EXPECT_EQ(CountVisible("popUI"), 0u);
  Play(R"(server clear
          until dragonWishTreeItem_12/popUI
          expect dragonWishTreeItem_2/txtRemain "1 left")");
  EXPECT_EQ(TextOn(*FindNodes("dragonWishTreeItem_3/txtRemain")[0]), "");
}

TEST_F(ValleyTest, TheWishesUntilAGrandPrizeAreRightAlsoIfTheServerCountsOn) {
  OnServer().TreeNum = 120;
  Open("2");
  Play("until \"grand prize: 30\"");
}

TEST_F(ValleyTest, AStageEndsWithARarePrizeAndNoneExceedsItsLimit) {
  Play("give 10123 600");
  OnServer().TreeNum = 49;
  Ask(Commands::GetTreeRewards, 1);
  EXPECT_EQ(OnServer().TreeLimit.size(), 1u);
  EXPECT_EQ(OnServer().TreeNum, 0);
  for (int i = 0; i < 30; ++i) Ask(Commands::GetTreeRewards, 10);
  EXPECT_EQ(OnServer().TreeLimit.Get(Props::StarDiamonds), 1);
  EXPECT_EQ(OnServer().TreeLimit.Get(Props::RuneKey), 3);
  EXPECT_EQ(PlayerOnServer().Count(Props::WishToken), 313);
}

TEST_F(ValleyTest, PacksAppearWhenTheDataComeAndAnAbsentPlayerIsRanked9999) {
  Client().dragonExploringData = nullptr;
  Sandbox::RequireValley(PlayerOnServer(), kFirstValley).Gathered = 0;
  Play("server delay GetDragonExploring 1");
  Open("3");
  EXPECT_EQ(CountVisible("BuyBtn"), 0u);
  Play("until BuyBtn\ntap tabRanking\nuntil Top3\nexpect SelfRankItem \"Not ranked\"");
}

TEST_F(ValleyTest, AReconnectOrAShareBringsTheValleyAnew) {
  Open();
  OnServer().Income = 7;
  Events.Raise(EVENT_SHARE_SUCCESS);
  Play("until \"7/50000\"\nserver disconnect ReceiveIncome 1\ntap btnGet");
  OnServer().Income = 8;
  Play("until \"8/50000\"");
}

TEST_F(ValleyTest, TheServerRefusesWhatItsRulesForbid) {
  EXPECT_EQ(Ask(Commands::UnlockDragonSlot, 105, 1), "Open the dig site before it first");
  EXPECT_EQ(Ask(Commands::UnlockDragonSlot, 101, 0), "This dig site is open already");
  EXPECT_EQ(Ask(Commands::UnlockDragonSlot, 101, 4), "No such dig site");
  EXPECT_EQ(Ask(Commands::DispatchDragon, 105, 0, 1), "This dig site is locked");
  EXPECT_EQ(Ask(Commands::DispatchDragon, 101, 3, 999), "No such dragon");
  EXPECT_EQ(Ask(Commands::ClaimExploringTasks), "No mission is finished");
  EXPECT_EQ(Ask(Commands::GetTreeRewards, -1), "Wish once or ten times");
  PlayerOnServer().Add(kValleyKey, -17);
  EXPECT_EQ(Ask(Commands::UnlockDragonSlot, 105, 0), "Not enough items");
  EXPECT_EQ(Ask(Commands::QuickReceiveIncome), "Not enough items");
  Client().GameData->IdActivityClick = kSecondValley.entry;
  EXPECT_EQ(Ask(Commands::ReceiveIncome), "This event isn't running");
}

TEST_F(ValleyTest, ADragonThatMovesOrIsSoldLeavesItsNestAndKeepsWhatItDug) {
  int32_t pip = OnServer().SlotAt(101, 2)->DragonId;
  EXPECT_EQ(Ask(Commands::DispatchDragon, 102, 1, pip), "");
  EXPECT_EQ(OnServer().SlotAt(101, 2)->DragonId, 0);
  EXPECT_EQ(OnServer().TotalGain(), 195);
  Play("skip 10m");
  EXPECT_EQ(Ask(Commands::SellDragon, pip), "");
  EXPECT_EQ(OnServer().SlotAt(102, 1)->DragonId, 0);
  Play("skip 5m");
  Ask(Commands::GetDragonExploring);
  EXPECT_EQ(Client().dragonExploringData->Income, 1840 + 2 * 195 + 190);
}

TEST_F(ValleyTest, IncomeStopsAtItsLimitAndComesByMailWithThePrizeOfTheWeek) {
  Play("skip 3d");
  Ask(Commands::GetDragonExploringIncome);
  EXPECT_EQ(Client().dragonExploringData->Income, 50000);
  Sandbox::RequireValley(PlayerOnServer(), kFirstValley).Gathered = 9'000'000;
  Play("skip 4d\nwait 0.5");
  std::string letters;
  for (auto& mail : Sandbox::MailsOf(PlayerOnServer()))
    letters += Sandbox::Localized(mail->Content) + Json::Write(mail->Props);
  EXPECT_THAT(letters, testing::HasSubstr("their way to place 1."));
  EXPECT_THAT(letters, testing::HasSubstr("50000"));
}

TEST_F(ValleyTest, CollectHasADotOnlyWhileMuchWaits) {
  Pass(1.5);
  EXPECT_EQ(DotsAt("OpenServer_Dragon_Place_Get"), 0);
  Play("skip 1d\nwait 0.5");
  EXPECT_EQ(DotsAt("OpenServer_Dragon_Place_Get"), 1);
  Play("expect synced\nskip 6d\nwait 0.5");
  Open();
  Play("until \"0/50000\"");
  EXPECT_EQ(DotsAt("OpenServer_Dragon_Place_Get"), 0);
}

TEST_F(ValleyTest, TheFreePackHasItsDotBeforeTheFirstVisit) {
  Pass(0.5);
  EXPECT_EQ(DotsAt("OpenServer_Dragon_Pack"), 1);
}

}  // namespace

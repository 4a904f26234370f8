/*
 * Plays the dragon screens by script and then compares the outcome with the local save. Scripts
 * tap buttons and wait for views to appear or go, so their steps depend on the order in which the
 * screens open. The tests cover catching, raising and choosing a genie, the daily limit on free
 * redraws, and odd states such as a missing battle genie or an empty shop.
 */
#include "driver/Sight.h"
#include "engine/base/EventBus.h"
#include "engine/base/Format.h"
#include "engine/json/Json.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Props.h"
#include "offline/GenieWidgets.h"
#include "offline/LocalData.h"
#include "offline/LocalDataManager.h"
#include "offline/LocalEvents.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "sandbox/Player.h"
#include "tests/Fixture.h"

namespace {

struct LocalGeniesTest : VeteranTest {
  GameLocalData& local = Genies::Local();
};

TEST_F(LocalGeniesTest, AGenieIsCaughtRaisedAndSetForBattleWithoutSpending) {
  using namespace GameEventDef;
  std::string raised;
  Events.Register(EVENT_GENIE_CATCH, [&] { raised += "catch "; });
  Events.Register(EVENT_GENIE_UPGRADE, [&] { raised += "upgrade "; });
  Events.Register(EVENT_GENIE_DEVOUR, [&] { raised += "devour"; });
  // A snapshot of the player's goods, compared at the end to show that none of these steps spent
  // or gave anything.
  auto stock = Json::Write(Client().GameData->Asserts);
  Play("open GenieMainUIContext\nuntil noGenie\ntap GetBtn\nuntil BuyBtn");
  ASSERT_EQ(local.GenieShopData.size(), 3u);
  // Taken before the script, because RefreshBtn redraws the offers later on.
  auto leftmost = local.GenieShopData[0];
  // LeftBtn moves to offer 0, so the genie bought and set for battle must carry the Id of
  // leftmost. The second visit to the shop redraws but buys nothing, which is why "catch" is
  // expected once.
  Play(R"(tap LeftBtn
          tap BuyBtn
          until GenieGetUIView
          tap GenieGetUIView/CloseBtn
          until ReadyBtn
          tap RightBtn
          until BuyBtn
          tap RefreshBtn
          tap BagBtn
          tap UpgradeBtn
          until GenieUpgradeSkeleton
          gone GenieUpgradeSkeleton
          expect genieLevel "Lv2"
          tap UnlockBtn
          until lockIcon
          tap SetupBtn
          until inUseImage
          until UsingTag
          tap MergeBtn
          tap GetBtn
          until BuyBtn
          tap CloseBtn
          gone GenieMainUIView 0
          expect synced)");
  EXPECT_EQ(local.BattleGenieId, leftmost->Id);
  EXPECT_EQ(local.RefreshGenieTotalTimes, 1);
  EXPECT_EQ(raised, "catch upgrade devour");
  EXPECT_EQ(Json::Write(Client().GameData->Asserts), stock);
}

TEST_F(LocalGeniesTest, TheHelpExplainsDragons) {
  Play(R"(open GenieMainUIContext
          until noGenie
          tap TipsBtn
          until DialogIntroductionUIView
          expect DialogIntroductionUIView "Dragons"
          expect DialogIntroductionUIView "take one into battle")");
}

TEST_F(LocalGeniesTest, ADayHasThreeFreeRedraws) {
  // Brings the stock to exactly 9, whatever the player owned before, since the message quotes that
  // number.
  PlayerOnServer().Add(Props::DragonLure, 9 - PlayerOnServer().Count(Props::DragonLure));
  Play("open GenieCatchUIContext\nuntil BuyBtn\ntap RefreshBtn\nuntil \"Not enough: you have 9\"");
  // Four taps but three redraws: the fourth is refused, and so was the paid attempt above, which
  // also left the total unchanged.
  for (int i = 0; i < 4; ++i) Play("tap AdRefreshBtn\nwait 0.6");
  EXPECT_EQ(local.RefreshGenieTotalTimes, 3);
  // The new day renews the free redraws but doesn't reset the total, which goes on from 3 to 4.
  Play("skip 1d\ntap AdRefreshBtn");
  EXPECT_EQ(local.RefreshGenieTotalTimes, 4);
}

TEST_F(LocalGeniesTest, WithoutItsBattleGenieTheBagStillListsTheBestFirst) {
  // The battle id matches neither genie, so no skill text may show until an entry is tapped. The
  // SkillValue of 1.25 then appears as 125%, which identifies b.
  Json::Read(R"({"BattleGenieId": "gone", "GenieDatas": [{"Id": "a", "ConfigId": 10001},
                 {"Id": "b", "ConfigId": 10010, "Star": 7, "SkillValue": 1.25}]})",
             local);
  Play(R"(open GenieMainUIContext
          until ListContent/item
          gone SkillDesc 0
          tap ListContent/item 1
          expect genieNameText Pyre
          expect SkillDesc "125%")");
  std::vector<std::string> stars;
  // Star 7 is more than the five images can count singly, so it is shown as a mix of two sprites.
  for (Node* star : FindVisible("starImages")->Children())
    stars.push_back(Print(star->Get<Image>()->Sprite()));
  EXPECT_THAT(stars, testing::ElementsAre("genie_star_02", "genie_star_02", "genie_star_02",
                                          "genie_star_01", "genie_star_01"));
}

TEST_F(LocalGeniesTest, WithoutAKindOfAnyQualityThereAreNoOffers) {
  // With this quality on each row the draw finds no candidate. The taps that follow must cope with
  // an empty list.
  for (auto& row : ConfigManager::Instance().GetList<DragonGenieConfig>()) row->Quality = 6;
  Play("open GenieCatchUIContext\nuntil LeftBtn\ntap LeftBtn\ntap RefreshBtn\ngone BuyBtn 0");
  EXPECT_TRUE(local.GenieShopData.empty());
}

TEST_F(LocalGeniesTest, ASilencedPromptOpensOnlyWithoutAnArgumentUntilTheNextDay) {
  // The order matters. Cancelling must not store the tick, or the second pass would wait in vain
  // for the prompt; confirming with RefreshBtn does store it.
  for (const char* answer : {"CancelBtn", "RefreshBtn"})
    Play(Format(R"(open GenieRefreshUIContext 1
                   until CheckBoxBtn
                   wait 0.3
                   tap CheckBoxBtn
                   tap {0}
                   gone GenieRefreshUIView)",
                answer));
  // With the argument the silenced prompt stays shut, without it the prompt still opens, and after
  // a day it opens either way.
  Play(R"(open GenieRefreshUIContext 1
          wait 0.2
          gone GenieRefreshUIView 0
          open GenieRefreshUIContext
          until CancelBtn
          wait 0.3
          tap CancelBtn
          skip 1d
          open GenieRefreshUIContext 1
          until CancelBtn)");
}

}  // namespace

#include "data/DataManager.h"
#include "driver/Sight.h"
#include "engine/scene/Scene.h"
#include "features/valley/LuckyRewardDetailUIView.h"
#include "net/commands/DragonValley.h"
#include "records/Player.h"
#include "records/growth/DragonValley.h"
#include "tests/Fixture.h"
#include "tests/Records.h"
#include "ui/UIManager.h"

namespace {

using testing::ElementsAre;

struct LotteryTest : VeteranTest {
  UIManager& ui = UIManager::Instance();
};

TEST_F(LotteryTest, TheLotteryIsNamedByANumberANumeralOrAFlag) {
  for (auto& arguments : {Arguments::Of(1), Arguments::Of("1"), Arguments::Of(true)}) {
    ui.OpenScreen("LuckyRewardDetailUIContext", arguments);
    Play("until \"Common prizes: 70%\"\nwait 0.5\ntap btnClose\ngone rareRewards");
  }
}

TEST_F(LotteryTest, TheWishTreesPrizesComeFromTheServer) {
  constexpr int32_t kWithoutRow = 99;
  ui.Open<LuckyRewardDetailUIContext>(kWithoutRow);
  Pass(0.5);
  EXPECT_THAT(FindNodes("\" left\""), testing::IsEmpty());
  Scene::Root()->GetInChildren<LuckyRewardDetailUIView>()->UpdateUIForDragonExploring();
  Play("expect sent GetTreeItems\nuntil \"Good prizes: 25%\"\nuntil \"3 left\"");
}

TEST_F(LotteryTest, RarePrizesCountWhatTheValleyHasWon) {
  Client().dragonExploringData = Record<DragonExploringData>(R"({"TreeLimit": {"10201": 1}})");
  Play("open LuckyRewardDetailUIContext 1\nuntil \"Grand prizes: 5%\"");
  EXPECT_EQ(FindNodes("\" left\"").size(), 2u);
  Play("until \"0 left\"\nuntil \"3 left\"");
  Client().dragonExploringData->TreeLimit[10104] = 3;
  Scene::Root()->GetInChildren<LuckyRewardDetailUIView>()->UpdateUI();
  Play("until \"Grand prizes: 0%\" 1");

  Ptr<DragonExploringLuckyTree> tree;
  Commands::GetTreeItems([&](const Ptr<DragonExploringLuckyTree>& reply) { tree = reply; });
  ASSERT_TRUE(PassUntil([&] { return bool(tree); }));
  EXPECT_THAT(tree->RareLimit, ElementsAre(1, 3));
}

TEST_F(LotteryTest, TwoWishesInARowShowAllTheirPrizes) {
  Play(R"(give 10123 11
          open DragonExploringUIContext "2"
          until btnWishTen
          wait 0.5
          tap btnWishOne
          wait 0.2
          tap btnWishTen
          until DragonWishGainUIView
          wait 4)");
  EXPECT_EQ(FindNodes("prize").size(), 11u);
}

}  // namespace

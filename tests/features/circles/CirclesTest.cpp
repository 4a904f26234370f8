#include "engine/scene/Scene.h"
#include "features/circles/EndlessScrollView.h"
#include "foundation/config/Props.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/growth/MagicCircle.h"
#include "sandbox/world/Items.h"
#include "tests/Dots.h"
#include "tests/Fixture.h"

namespace {

struct CirclesTest : VeteranTest {
  void OpenPage() { Play("open DragonMasterMainUIContext 1\nuntil UpgradeBtn\nwait 0.3"); }
  void OpenScreen() { Play("tap FaZhenBtn\nuntil UpgradeBtn\nwait 0.3"); }
  void Keep(int32_t itemId, int64_t count) {
    Sandbox::Pay(PlayerOnServer(), {{itemId, Server().GameData->Asserts.Get(itemId) - count}});
    Pass(0.1);
  }
  static Node* Find(std::string_view name) { return Scene::Root()->Find(name, true); }
};

TEST_F(CirclesTest, TheRingTakesTheShorterWayAndAlwaysRestsOnACell) {
  OpenPage();
  auto* ring = Find("CircleSelectScrollView")->Get<EndlessScrollView>();
  auto placeOf = [&](int32_t index) { return ring->node->Child(index)->AnchoredPosition().x; };
  ring->SetCenterIndex(0, false);
  ring->SetCenterIndex(4, true);
  Pass(0.05);
  EXPECT_GT(placeOf(0), 0);
  Pass(0.2);
  EXPECT_FLOAT_EQ(placeOf(0), 3 * 165);

  Play("drag CircleSelectScrollView 200 0\ntap LeftBtn\ndrag CircleSelectScrollView -70 0");
  Pass(0.5);
  EXPECT_FLOAT_EQ(placeOf(ring->GetCenterIndex()), 0);
  EXPECT_FLOAT_EQ(ring->node->Child(ring->GetCenterIndex())->LocalScale().x, 1.3f);
}

TEST_F(CirclesTest, TheOrdinaryStoneHasNoLockAndNoBonus) {
  OpenPage();
  Play("tap CircleCell0\nexpect FazhenName \"Ordinary Stone\"\nexpect SpecifyAntText \"No bonus\"");
  EXPECT_FALSE(Find("CircleCell0/lockImage"));
  EXPECT_TRUE(Find("CircleCell3/lockImage"));
}

TEST_F(CirclesTest, AWornCircleRaisesTheResistanceThatItIsNamedAfter) {
  OpenPage();
  AttributeInfo before = *Client().AttributeInfo;
  Play("tap CircleCell6\ntap LeftBtn\nexpect FazhenName Dodge");
  Play(
      "tap BuyBtn\nuntil btnConfirm\nwait 0.3\ntap btnConfirm\nuntil UseBtn\ntap UseBtn\nuntil "
      "AlreadyBtn");
  AttributeInfo& now = *Client().AttributeInfo;
  EXPECT_NEAR(now.AntMiss - before.AntMiss, 0.06, 1e-4);
  EXPECT_NEAR(now.AntCrit - before.AntCrit, -0.06, 1e-4);
  EXPECT_NEAR(now.AntSuckBlood, before.AntSuckBlood, 1e-4);
  EXPECT_EQ(Client().GetPropsCount(Props::Gems), 24'800 - 480);
}

TEST_F(CirclesTest, AnUpgradeTakesWhatThereIsAndThenThePageTellsWhereToFindMore) {
  Keep(Props::MagicStone, 5);
  OpenPage();
  int64_t power = Client().AttributeInfo->BattleValue;
  Play("tap UpgradeBtn\nwait 0.6\nexpect ProgressText 17/30\nexpect PropsCountText 1");
  EXPECT_EQ(Client().AttributeInfo->BattleValue, power);
  Play(
      "tap UpgradeBtn\nuntil \"Buy it with gems.\"\ngive 10007 20\nwait 0.1\nexpect PropsCountText "
      "13");
  EXPECT_EQ(Sent("UpgradeMagicCircle").size(), 1u);
}

TEST_F(CirclesTest, TheScreenTellsWhereToFindWhatIsMissing) {
  Keep(Props::MagicStone, 48);
  Keep(Props::BreakthroughStone, 5);
  OpenScreen();
  Play("tap UpgradeBtn\nwait 0.6\ntap UpgradeBtn\nuntil BreakthroughBtn\ntap BreakthroughBtn");
  Play("until BackpackPropsGuideUIView\nexpect BackpackPropsGuideUIView \"Breakthrough Stone\"");
  EXPECT_TRUE(Sent("BreakthroughMagicCircle").empty());
}

TEST_F(CirclesTest, TheDotsFollowTheReplyThatComesAfterTheItems) {
  OpenScreen();
  Play("tap UpgradeBtn\nwait 0.6\ntap UpgradeBtn\nwait 0.2");
  EXPECT_EQ(DotsAt("RoleInfo_MagicCircle_Upgrade"), 0);
  Keep(Props::BreakthroughStone, 5);
  EXPECT_EQ(DotsAt("RoleInfo_MagicCircle_Breakthrough"), 0);
  PlayerOnServer().Add(Props::BreakthroughStone, 1);
  Pass(0.1);
  EXPECT_EQ(DotsAt("RoleInfo_MagicCircle_Breakthrough"), 1);
}

TEST_F(CirclesTest, WhatALevelHasTakenCountsForItsDot) {
  for (int32_t stones : {18, 17}) {  // 12 of 30 are in
    Keep(Props::MagicStone, stones);
    Pass(0.2);
    EXPECT_EQ(DotsAt("RoleInfo_MagicCircle_Upgrade"), stones == 18);
  }
}

TEST_F(CirclesTest, ACircleWithoutAStarIsRaisedByWhatItsRecordSays) {
  auto& circle = *Client().MagicCircle;
  circle.CircleStar = circle.CircleLevel = 0;
  OpenScreen();
  Play("tap UpgradeBtn\nexpect sent UpgradeMagicCircle\ntap CloseBtn\nwait 1");
  Client().MagicCircle->CircleStar = 0;
  Client().MagicCircle->CircleLevel = Client().MagicCircle->BreakthroughLevel;
  Play("tap FaZhenBtn\nuntil BreakthroughBtn\nwait 0.3\ntap BreakthroughBtn");
  Play("expect sent BreakthroughMagicCircle");
}

TEST_F(CirclesTest, TheLastStarOffersNoBreakthrough) {
  for (GamePlayerData* side : {&Client(), &Server()}) {
    side->MagicCircle->CircleStar = 10;
    side->MagicCircle->CircleLevel = side->MagicCircle->BreakthroughLevel = 100;
  }
  Play("tap FaZhenBtn\nuntil lastLevelNote\nwait 0.3\ntap TipBtn\nuntil AntCritNextText");
  Play("expect AntCritNextText Max");
  EXPECT_FALSE(Find("BreakthroughBtn"));
  EXPECT_FALSE(Find("AFKObject"));
  EXPECT_EQ(DotsAt("RoleInfo_MagicCircle"), 0);
}

TEST_F(CirclesTest, WithoutARecordThePageShowsTheFirstLevel) {
  Client().MagicCircle = nullptr;
  OpenPage();
  Play("expect LevelText Lv1\nuntil AlreadyBtn\ntap UpgradeBtn\nwait 0.6\nexpect LevelText Lv29");
}

}  // namespace

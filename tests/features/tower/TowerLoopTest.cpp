#include "engine/scene/Scene.h"
#include "features/tower/DungeonMainUIView.h"
#include "foundation/GameEventDef.h"
#include "sandbox/world/Calendar.h"
#include "tests/features/tower/TowerTest.h"

namespace {

constexpr const char* kChallenge = "ChallengeDungeonTowerBattleOnly";

struct TowerLoopTest : TowerTest {
  void Open() { Play("open DungeonMainUIContext\nuntil nodeChallenge\nwait 0.1"); }
  void SkipToSecondsBeforeMidnight(int64_t seconds) {
    Play(fmt::format("skip {}s", Sandbox::Today().SecondsLeft() - seconds));
  }
};

TEST_F(TowerLoopTest, WithASlowServerEachPickIsSpentOnceAndEachLevelFoughtOnce) {
  PlaceAt(10024);
  Decide(10024, true);
  Decide(10025, false);
  DungeonData::SetDungeonAutoEnable(true);
  Open();
  Play(R"(server delay ChallengeDungeonTowerBattleWin 4
          server delay AutoSelectAddition 2
          server delay GetDungeonTowerData 1
          tap btnNext
          until Lose 60
          until btnNext
          wait 4)");
  EXPECT_THAT(Sent(kChallenge), testing::ElementsAre("10024", "10025"));
  EXPECT_EQ(Sent("AutoSelectAddition").size(), 1u);
  EXPECT_EQ(Run().AdditionSelectedNum, 5);
  ExpectSameRun();
}

TEST_F(TowerLoopTest, AVictoryCountsAlthoughTheConnectionIsLostAsItIsConfirmed) {
  Decide(10023, true);
  Decide(10024, false);
  Open();
  Play("server disconnect ChallengeDungeonTowerBattleWin 1\ntap btnNext\nuntil Lose 60\nwait 2");
  EXPECT_THAT(Sent(kChallenge), testing::ElementsAre("10023", "10024"));
  ExpectSameRun();
}

TEST_F(TowerLoopTest, ANewDayInMidFightWaitsForTheEndOfTheVictory) {
  PlaceAt(10024);
  Decide(10024, true);
  SkipToSecondsBeforeMidnight(2);
  Open();
  int64_t gold = Server().GameData->Asserts.Get(10001);
  Play("server delay GetDungeonTowerData 1\ntap btnNext\nuntil BattleTopBar");
  auto* stage = Scene::Find("BattleUI")->Get<BattleUI>();
  Ref<BattleEntityBinder> guard = stage->right->binder;
  Play("until BoxiangRewardGroup");
  EXPECT_TRUE(guard);
  Play("until btnPass\nwait 3\nexpect synced");
  EXPECT_EQ(Sent(kChallenge).size(), 1u);
  EXPECT_TRUE(Sent("BuildAdditions").empty());
  EXPECT_EQ(Run().MaxLevelId, 10025);
  EXPECT_GT(Server().GameData->Asserts.Get(10001), gold);
  ExpectSameRun();
}

TEST_F(TowerLoopTest, MidnightTakesTheOffersAway) {
  ++Run().AdditionNum;
  SkipToSecondsBeforeMidnight(3);
  Open();
  Play("until NumText 1\nuntil btnPass 5\ngone NumText 1");
}

TEST_F(TowerLoopTest, NoFightOfYesterdaysRunBeginsAfterMidnight) {
  Decide(10023, true);
  Open();
  Play("tap btnNext\nuntil autoNextText 60\nskip 1d\nuntil btnPass 5\nwait 3");
  EXPECT_THAT(Sent(kChallenge), testing::ElementsAre("10023"));
}

TEST_F(TowerLoopTest, ClosedOffersComeBackOnlyWithTheButton) {
  ++Run().AdditionNum;
  Open();
  Play("until NumText\nwait 0.3\ntap Background\nwait 2");
  EXPECT_EQ(Sent("BuildAdditions").size(), 1u);
  EXPECT_FALSE(Shows("btnNext"));
  Play("tap btnBuff\nuntil NumText");
}

TEST_F(TowerLoopTest, OffersStayOpenUnderTheFingerThatHasAskedForThem) {
  ++Run().AdditionNum;
  Open();
  Play("until NumText\nwait 0.3\ntap Background\nuntil btnBuff\nwait 1");
  Vec2 place = TouchPoint("btnBuff");
  for (int tap = 1; tap <= 20; ++tap) {
    TapNow(place);
    Pass(0.3);
    EXPECT_TRUE(tap <= 2 || FindVisible("NumText")) << tap;
  }
}

TEST_F(TowerLoopTest, AFailedAutomaticPickLeavesTheButton) {
  for (const char* fault : {"refuse", "null"}) {
    SCOPED_TRACE(fault);
    ++Run().AdditionNum;
    DungeonData::SetDungeonAutoEnable(true);
    Play(fmt::format("server {} AutoSelectAddition 1", fault));
    Open();
    EXPECT_FALSE(Shows("btnBuff"));
    Play("wait 2\nexpect sent AutoSelectAddition");
    EXPECT_TRUE(Sent("AutoSelectAddition").empty());
    Play("tap btnBuff\nuntil btnNext\ntap CloseBtn\nwait 0.3");
    Sent("AutoSelectAddition").clear();
    ExpectSameRun();
  }
}

TEST_F(TowerLoopTest, LeavingDuringTheReplayForfeitsTheWin) {
  Decide(10023, true);
  Open();
  Play("tap btnNext\nuntil BattleTopBar\ntap CloseBtn\nwait 3\nexpect synced");
  EXPECT_EQ(Run().CurrentLevelId, 10023);
}

TEST_F(TowerLoopTest, AfterTheLastLevelThereIsNoChallenge) {
  PlaceAt(10150);
  Decide(10150, true);
  Open();
  Play("tap btnNext\nuntil nodeCleared 30\nwait 3\nexpect UITitleBar \"Level 15-10\"");
  EXPECT_FALSE(Shows("btnNext"));
  EXPECT_EQ(Sent(kChallenge).size(), 1u);
}

TEST_F(TowerLoopTest, AFriendlyFightEndsTheReplayAndTheFightersStandAnewAfterIt) {
  Decide(10023, true);
  Open();
  Play("tap btnRanking\nuntil Top1");
  Scene::Find("btnNext")->Get<Button>()->Click();
  Play("until BattleTopBar");
  auto* tower = UIManager::Instance().Get<DungeonMainUIContext>();
  tower->NotifyVisible(false);
  Pass(0.3);
  Scene::Find("BattleEffect")->DestroyChildren();
  Pass(3);
  tower->NotifyVisible(true);
  Play("until Top1 1\nuntil btnNext 1\nwait 3");
  EXPECT_TRUE(Scene::Find("BattleUI")->Get<BattleUI>()->right->binder->node->Active());
  EXPECT_EQ(Run().CurrentLevelId, 10024);
  EXPECT_EQ(Sent(kChallenge).size(), 1u);
}

TEST_F(TowerLoopTest, TheScreenCanShowTheDragonAndExplainABuff) {
  Open();
  UIManager::Instance().Get<DungeonMainUIContext>()->View()->updatePlayerAnimation();
  Pass(0.2);
  EXPECT_EQ(Scene::Find("ani_play_pet")->Get<SkeletonGraphic>()->State().Playing(0), "idle");
  auto buff = Sandbox::MakeRunBuff(10002);
  buff->Level = 3;
  DungeonMainUIView::onClickBtnItem(buff, Scene::Find("btnAllBuff"));
  Play(R"(until DescriptionText
          expect DescriptionText "Attack +9%"
          expect AmountText "Lv3")");
}

}  // namespace

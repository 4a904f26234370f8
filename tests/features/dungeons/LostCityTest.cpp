/*
 * Plays the buff picks of a tower run through the windows and checks that client and sandbox
 * server agree afterwards. OpenPick writes the run into the server's player, has the client fetch
 * it and opens the pick window once the offers are built. The Play scripts then tap or spoil
 * replies, and ExpectSameRun compares both sides.
 */
#include "data/DungeonData.h"
#include "data/SettingDataManager.h"
#include "engine/scene/Scene.h"
#include "features/dungeons/lostcity/LostCityMapUIView.h"
#include "features/dungeons/lostcity/LostCityPopups.h"
#include "net/commands/Campaign.h"
#include "sandbox/handlers/tower/TowerRun.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

struct LostCityTest : VeteranTest {
  static constexpr int32_t kHeldBuff = 10002, kNewBuff = 10018;

  DungeonInfoData& Run() { return Sandbox::TowerRunOf(PlayerOnServer()); }

  // At level 10023 four slots are open, and the veteran holds four buffs.
  void OpenPick(int32_t picks, int32_t levelId = 10023) {
    Run().CurrentLevelId = levelId;
    Run().AdditionNum += picks;
    // The order matters: the new buff comes first and is what SelectBtn takes when nothing is
    // tapped, while DungeonBuffPickItem1 is the held one.
    Run().Temp = {Sandbox::MakeRunBuff(kNewBuff), Sandbox::MakeRunBuff(kHeldBuff)};
    Commands::GetDungeonTowerData();
    Commands::BuildAdditions([] { UIManager::Instance().Open<LostCityBuffPickUIContext>(); });
    Play("until SelectBtn\nwait 0.3");
  }

  void ExpectSameRun(int32_t picksLeft) {
    EXPECT_EQ(Json::Write(DungeonData::Instance().Additions()), Json::Write(Run().Additions));
    EXPECT_EQ(DungeonData::Instance().GetResidueNum(), picksLeft);
    EXPECT_EQ(Run().AdditionNum - Run().AdditionSelectedNum, picksLeft);
  }
};

TEST_F(LostCityTest, TheRankingLeadsToAMapOfSeventyCells) {
  Play(R"(open LostCityMainUIContext
          until Top1
          expect Top1 Floor
          expect SelfRankItem "Not ranked"
          tap ChallengeBtn
          until 6_9)");
  Node* grid = Scene::Find("gridContent");
  // Rows 0 to 6 hold ten cells each, row by row, so child 10 is 1_0 and there is no row 7.
  ASSERT_EQ(grid->ChildCount(), 70);
  EXPECT_EQ(grid->Child(10)->Name(), "1_0");
  auto* map = Scene::Find("LostCityMapUIView")->Get<LostCityMapUIView>();
  EXPECT_EQ(map->GetGridByPos(2, 9)->node->Name(), "2_9");
  EXPECT_FALSE(map->GetGridByPos(7, 0));
}

TEST_F(LostCityTest, AHeldBuffGainsALevelAndTheLastPickCloses) {
  OpenPick(1);
  Play(R"(expect DungeonBuffPickItem1 "+3%"
          until DungeonBuffPickItem1/ClickBtn/dungeonAttributeItem/nodeSkill/skillUp
          tap DungeonBuffPickItem1/ClickBtn
          until DungeonBuffPickItem1/ClickBtn/Pick
          tap SelectBtn
          expect sent SaveAddition 10002
          gone SelectBtn 1)");
  ExpectSameRun(0);
  EXPECT_EQ(Run().Additions[0]->Level, 2);
}

TEST_F(LostCityTest, ANewBuffTakesAFreeSlot) {
  // Level 10031 has room for a fifth buff, and the second pick keeps the window open with new
  // offers.
  OpenPick(2, 10031);
  Play("tap SelectBtn\nexpect sent SaveAddition 10018\nuntil DungeonBuffPickItem2");
  ExpectSameRun(1);
  EXPECT_EQ(Run().Additions.size(), 5u);
}

TEST_F(LostCityTest, WithoutAFreeSlotANewBuffReplacesAHeldOne) {
  OpenPick(1);
  // Cancelling goes back to the offers and spends nothing. AttributeItem_1 stands for
  // Additions[1], and the command names the new buff before the one that it replaces.
  Play(R"(tap SelectBtn
          until CancelBtn
          expect AttributeItem_4 4-1
          tap CancelBtn
          wait 0.6
          tap SelectBtn
          until NextBtn
          wait 0.3
          tap AttributeItem_1
          tap NextBtn
          expect sent ReplaceAddition "10018,10004"
          gone SelectBtn 1)");
  ExpectSameRun(0);
  EXPECT_EQ(Run().Additions[1]->ConfigId, kNewBuff);
}

TEST_F(LostCityTest, ARefreshAsksUntilThePlayerTicksTheBoxAndIsNotOfferedForTheLastPick) {
  OpenPick(3);
  // Ticking the box alone sends nothing. Confirming gives up one pick of three, and the second
  // refresh, now unasked, takes another, which leaves one.
  Play("tap RefreshBtn\nuntil tglNoTips\nwait 0.3\ntap tglNoTips");
  EXPECT_TRUE(Sent("GiveUpAddition").empty());
  Play("tap btnConfirm\nuntil DungeonBuffPickItem2\nwait 0.6\ntap RefreshBtn\nwait 0.6");
  ExpectSameRun(1);
  Play("until SelectBtn\ngone RefreshBtn 0");
}

TEST_F(LostCityTest, APickWithAnUnreadableReplyCountsAndBringsNewOffers) {
  OpenPick(2, 10031);
  Play("server garble SaveAddition 1\ntap SelectBtn\nuntil DungeonBuffPickItem2");
  ExpectSameRun(1);
}

TEST_F(LostCityTest, NoPickIsSpentWhileTheNextOffersAreOnTheirWay) {
  OpenPick(3, 10031);
  SettingDataManager::Instance().Silence("TowerRefresh");
  Play("server refuse SaveAddition 1\ntap SelectBtn\nwait 1");
  ExpectSameRun(3);
  // This pick goes through, 3 - 1 = 2, but the next offers don't come. The two clicks in that gap
  // must spend nothing; refreshing was silenced above so that no question holds back the second
  // one.
  Play("server drop BuildAdditions\ntap SelectBtn\nwait 4");
  Scene::Find("SelectBtn")->Get<Button>()->Click();
  Scene::Find("RefreshBtn")->Get<Button>()->Click();
  Play("gone SelectBtn 7");
  ExpectSameRun(2);
}

}  // namespace

#include "battle/stage/BattleUI.h"
#include "battle/stage/StageSides.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ScrollView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "progress/quests/TaskManager.h"
#include "records/Battle.h"
#include "records/growth/MagicCircle.h"
#include "records/growth/Runes.h"
#include "records/growth/Talent.h"
#include "tests/features/campaign/CampaignTest.h"

namespace {

using testing::ElementsAre;

struct CurtainTest : CampaignTest {
  int defeatsAnnounced = 0;

  CurtainTest() {
    Events.Register(GameEventDef::EVENT_PVP_END_FAILURE, [this] { ++defeatsAnnounced; });
    ShowCircleUpgrade(false);
  }
  static void ShowCircleUpgrade(bool isDue) {
    RedPointSystem::Instance().SetRedPointNum(RedPointConst::RoleInfo_MagicCircle_Upgrade, isDue);
  }
  void OpenAt(int32_t levelId) {
    PlaceAt(levelId);
    Play("tap AdventureBtn\nuntil BtnChallenge");
  }
  void FightUntilResult(bool isWon) {
    Decide(10001, isWon);
    OpenAt(10001);
    Play("tap BtnChallenge\nuntil HideBtn\nwait 0.1");
    analytics.clear();
  }
  static BattleUI& Stage() { return *Scene::Root()->GetInChildren<BattleUI>(); }
};

TEST_F(CurtainTest, TheRecordMovesThePanelAndTheFightFollows) {
  OpenAt(10001);
  Node* panel = Scene::Find("BottomNode");
  float home = panel->LocalPosition().y;
  Play("server delay StartAdventureBattle 0.8 1\ntap BtnChallenge\nwait 0.5");
  EXPECT_EQ(panel->LocalPosition().y, home);
  EXPECT_THAT(analytics, ElementsAre("click_challenge 1-1"));

  Play("gone MonsterName\nwait 0.3");
  EXPECT_FALSE(Stage().IsFighting());
  Play("until BattleTopBar 0.5");
  EXPECT_NEAR(panel->LocalPosition().y, home - 1000, 1);
  EXPECT_TRUE(Shows("BattleSpeedBtn"));
  EXPECT_FALSE(Shows("ReplaceBtn") || Shows("SelfPowerBar"));

  Play("until HideBtn\ntap HideBtn\nuntil BtnChallenge");
  EXPECT_NEAR(panel->LocalPosition().y, home, 1);
  EXPECT_TRUE(Shows("ReplaceBtn") && Shows("SelfPowerBar"));
  EXPECT_FALSE(Shows("BattleSpeedBtn") || Shows("BattleTopBar") || Shows("AdventureLog"));
  EXPECT_EQ(defeatsAnnounced, 0);
}

TEST_F(CurtainTest, WhoeverTapsWhereSkipWillBeIsHeardAsSoonAsItIsThere) {
  Decide(10001, false);
  Lookup<AdventureLevelConfig>(10001)->Attack = 1;
  OpenAt(10001);
  Play("never tap skipBtn\ntap BtnChallenge\nuntil SkipRound\nwait 1");
  Vec2 place = ScreenRect(*FindVisible("SkipRound")).Center();
  for (; !Shows("skipBtn"); Pass(0.45)) TapNow(place);
  for (int tap = 0; tap < 2; ++tap, Pass(0.45)) TapNow(place);
  EXPECT_FALSE(Stage().IsFighting());
}

TEST_F(CurtainTest, NextGoesOnWithoutThePreviewOrAnEmptyStage) {
  FightUntilResult(true);
  Sent("GetAdventureLevelInfo").clear();
  Play("server delay StartAdventureBattle 0.5 1\ntap NextBen");
  EXPECT_TRUE(PassUntil([] {
    EXPECT_FALSE(Shows("BottomNode") || Shows("TopNode"));
    EXPECT_TRUE(Stage().left->binder->node->Active() && Stage().right->binder->node->Active());
    return Stage().IsFighting();
  }));
  EXPECT_THAT(Stage().right->binder->node->Name(), testing::StartsWith("BattleEntity_Lion"));
  EXPECT_FALSE(Shows("AdventureLogItem"));
  EXPECT_TRUE(Sent("GetAdventureLevelInfo").empty());
  EXPECT_THAT(analytics, ElementsAre("adven_next"));
}

TEST_F(CurtainTest, TheChallengeWaitsForTheFreshLevel) {
  FightUntilResult(true);
  Play("server refuse GetAdventureLevelInfo 1\ntap HideBtn\nwait 2");
  EXPECT_TRUE(Shows("BtnReward"));
  EXPECT_FALSE(Shows("BtnChallenge") || Shows("MonsterName") || Shows("RewardContent"));
  Play("until BtnChallenge 4\ntap CloseBtn\ngone BtnReward");
  EXPECT_THAT(analytics, ElementsAre("adven_sure", "click_back_home"));
}

TEST_F(CurtainTest, EachButtonOfAResultLeadsItsOwnWay) {
  struct Case {
    bool isWon;
    std::string button;
    const char* shown;
    std::vector<std::string> events;
    int defeats;
  };
  const Case cases[] = {
      {true, "CloseBtn", "AdventureBtn", {"adven_sure"}, 0},
      {false, "CloseBtn", "AdventureBtn", {}, 0},
      {false, "HideBtn", "BtnChallenge", {"adven_sure"}, 1},
      {false, "NextBtn", "BattleTopBar", {"adven_rechallenge 1-1"}, 0},
      {false, "CircleBtn", "FazhenLayout", {"adven_sure", "adven_improve_strength"}, 1},
      {false, "MakeBtn", "HollowOutMask", {"adven_improve_strength"}, 0},
  };
  for (auto& each : cases) {
    SCOPED_TRACE(each.button);
    defeatsAnnounced = 0;
    FightUntilResult(each.isWon);
    Play("tap " + each.button + "\nwait 0.1");
    EXPECT_EQ(analytics, each.events);
    EXPECT_EQ(defeatsAnnounced, each.defeats);
    EXPECT_TRUE(PassUntil([&] { return Scene::Find(each.shown) && Shows(each.shown); }, 1));
    UIManager::Instance().ClearUIAll();
    Pass(0.5);
  }
}

TEST_F(CurtainTest, ADefeatByAHairsBreadthInvitesToTryAgain) {
  const struct {
    int64_t hpLeft;
    const char* advice;
  } cases[] = {{201, "Grow stronger"}, {200, "That was close"}};
  for (auto& each : cases) {
    FightUntilResult(false);
    UIManager::Instance().Close(UIManager::Instance().Find("AdventureFailuresUIContext"));
    auto record = Stage().battleData;
    record->RightMaxHp = 1000;
    record->BattleRounds.back()->RightStatus = New<EntityStatus>(2, each.hpLeft);
    Stage().LoseAction();
    Play(fmt::format("until advice\nexpect advice \"{}\"", each.advice));
    UIManager::Instance().ClearUIAll();
    Pass(0.5);
  }
}

TEST_F(CurtainTest, TheCircleShortcutLeadsToAnUpgradeThatWaits) {
  ShowCircleUpgrade(true);
  FightUntilResult(false);
  Play("tap CircleBtn\nuntil HollowOutMask 1");
  EXPECT_EQ(TaskManager::Instance().Cur_target->node->Name(), "FaZhenBtn");
}

TEST_F(CurtainTest, WithoutTheMagicCircleThereIsNoLineupAndNoFourthShortcut) {
  Lookup<UnlockConfig>(Feature::Circles)->UnlockLevel = 999;
  Client().UnLockIds.erase(KeyOf(Feature::Circles));
  FightUntilResult(false);
  EXPECT_FALSE(Shows("CircleBtn"));
  Play("tap HideBtn\nuntil BtnChallenge");
  EXPECT_FALSE(Shows("ReplaceBtn"));
}

TEST_F(CurtainTest, ThePreviewShowsTalentsOfBothSidesAndOnlyItsOwnRewards) {
  auto& level = *Lookup<AdventureLevelConfig>(10005);
  level.BattleTalents = {10003, 0, 10004};
  level.TalentLevels = {7, 1, 1};
  Client().Talent->AllTalents.erase(10004);
  Client().Talent->InBattleTalents = {10002};
  Client().Talent->AllTalents[10002]->Level = 9;
  OpenAt(10005);
  Play("expect BattleTalent0 \"Lv7\"\nexpect BattleTalent3 \"Lv9\"");
  Play("expect BattleTalent2 \"Lv1\"");  // the player has never seen this one
  EXPECT_FALSE(Shows("BattleTalent1") || Shows("BattleTalent4"));
  EXPECT_EQ(TextOn(*Scene::Find("RewardContent")), "450\n5\n1");

  Play("tap BtnChallenge\nuntil HideBtn\ntap HideBtn\nuntil BtnChallenge");
  EXPECT_FALSE(Shows("BattleTalent0"));
  EXPECT_EQ(TextOn(*Scene::Find("RewardContent")), "500\n5");
}

TEST_F(CurtainTest, ACircleChosenAfterADefeatShowsOnTheHero) {
  FightUntilResult(false);
  Play("tap CircleBtn\nuntil FazhenLayout\nwait 0.5\ntap FazhenItem 2");
  Ref<Node> before = Stage().left->binder->shieldParticle;
  Play("tap NextBtn\nexpect sent SetupMagicCircle 10002\nwait 0.3");
  ASSERT_TRUE(Stage().left->binder->shieldParticle);
  EXPECT_NE(Stage().left->binder->shieldParticle.Get(), before.Get());
}

TEST_F(CurtainTest, ASideBringsItsCircleItsRuneAndItsDragons) {
  Client().MagicCircle = New<MagicCircle>();
  for (auto [id, index] : {std::pair(10003, 3), {7, 7}, {0, 0}}) {
    Client().MagicCircle->BattleCircleId = id;
    EXPECT_EQ(StageSide::OfPlayer().circleIndex, index);
  }
  Json::Read(R"({"InBattleSymbolIds": {"2": 5}})", Client().SymbolData = nullptr);
  EXPECT_FALSE(StageSide::OfPlayer().look->symbolActive);
  Client().SymbolData->InBattleSymbolIds[1] = 4;
  EXPECT_TRUE(StageSide::OfPlayer().look->symbolActive);

  Json::Read(R"({"InBattleDragonId": 8, "Dragons": [{"Id": "6", "ConfigId": 10002},
                 {"Id": "8", "ConfigId": 10004, "CooperateId": 6}]})",
             Client().DragonData = nullptr);
  EXPECT_THAT(StageSide::OfPlayer().dragonIds, ElementsAre(10004, 10002));
  Client().DragonData->InBattleDragonId = 9;
  EXPECT_TRUE(StageSide::OfPlayer().dragonIds.empty());

  EXPECT_THAT(StageSide::OfMonster("", "", {10003, 10001}, {}).dragonIds, ElementsAre(10003));
  EXPECT_TRUE(StageSide::OfMonster("", "", {0, 10001}, {}).dragonIds.empty());
}

TEST_F(CurtainTest, TheLastRewardIsClaimedBeyondTheLastLevel) {
  Decide(10600, true);
  OpenAt(10600);
  Play(R"(tap BtnChallenge
          until NextBen
          tap NextBen
          until "All levels cleared"
          wait 0.5)");
  EXPECT_EQ(Sent("StartAdventureBattle").size(), 1u);
  EXPECT_FALSE(Shows("BtnChallenge") || Shows("MonsterName") || Shows("RightFighter"));

  Play(R"(tap CloseBtn
          wait 0.5
          tap AdventureBtn
          until BtnReward
          tap BtnReward
          wait 0.5)");
  Scene::Find("ChapterRewardUIView")->GetInChildren<ScrollView>()->SetPosition(1, 0.1f);
  Play("wait 0.1\nuntil \"Adventure 30-20\" 0.1");
  Node* row = FindVisible("\"Adventure 30-20\"")->Parent();
  Pilot().Touch(ScreenRect(*row->Find("GetBtn")).Center());
  Play("expect sent ReceiveAdventureReward 10060\nuntil RewardUIView");
  EXPECT_EQ(Client().GameData->RewardEquipments.size(), 1u);
}

struct FirstChapterTest : NewPlayerTest {};

TEST_F(FirstChapterTest, TenVictoriesThenAWallThatALongVisitToTheForgeBreaks) {
  auto line = std::exchange(PlayerOnServer().line, nullptr);
  while (Server().GameData->Level < 10) ForgeOnce(PlayerOnServer());
  Sandbox::BeginRank(PlayerOnServer(), Server().GameData->Stage + 1);
  Sandbox::UpdatePower(PlayerOnServer());
  PlayerOnServer().line = line;
  PlayerOnServer().PushAll();
  Play(R"(always tap skipBtn
          always tap CloseBtn while LevelRewardUIView
          wait 5
          tap AdventureBtn
          until BtnChallenge
          tap BtnChallenge
          always tap NextBen
          until AdventureFailuresUIView 300
          never tap NextBen)");
  int32_t wall = Client().GameData->AdventureLevelId;
  EXPECT_GT(wall, 10010);
  Play("tap NextBtn\ngone NextBtn\nuntil HideBtn");
  // A lucky retry only moves the wall.
  if (FindVisible("NextBen"))
    Play("always tap NextBen\nuntil AdventureFailuresUIView 300\nnever tap NextBen");
  wall = Client().GameData->AdventureLevelId;

  Play(R"(wait 0.3
          tap UpBtn
          until HollowOutMask
          always tap EquipCommitBtn while finaAnim
          always tap SellBtn
          always tap Egg
          wait 300
          never tap Egg
          wait 10
          tap AdventureBtn
          until BtnChallenge
          tap BtnChallenge
          until HideBtn)");
  EXPECT_EQ(Client().GameData->AdventureLevelId, wall + 1);
}

}  // namespace

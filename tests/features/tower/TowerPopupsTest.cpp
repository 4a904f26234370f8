#include "data/SettingDataManager.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "features/tower/DungeonRankUIView.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "records/Settings.h"
#include "records/growth/MagicCircle.h"
#include "records/growth/Talent.h"
#include "tests/AnalyticsWatch.h"
#include "tests/features/tower/TowerTest.h"

namespace {

struct TowerPopupsTest : TowerTest {
  static std::string TextOf(const char* path) { return Scene::Find(path)->Get<Text>()->GetText(); }
  void CloseScreen(const char* name) {
    UIManager::Instance().Close(UIManager::Instance().Find(name));
  }
};

TEST_F(TowerPopupsTest, PreferencesAreKeptAndTheAutomaticModeEndsWithTheDay) {
  DungeonData::SaveSettingValue(4, 3);
  DungeonData::SaveSettingValue(7, 2);
  DungeonData::SetDungeonAutoEnable(true);
  SettingDataManager::SetUnInit();
  EXPECT_THAT(DungeonData::PreferenceArguments(), testing::ElementsAre("", "", "", "", "2"));
  Play("open DungeonBuffPresetUIContext\nuntil EndBtn\nexpect Dropdown4 Defence\nskip 1d");
  EXPECT_FALSE(DungeonData::IsDungeonAutoEnable());
  DungeonData::SetDungeonAutoEnable(true);
  EXPECT_EQ(Settings().DailyDungeonAuto.size(), 1u);
}

TEST_F(TowerPopupsTest, TheRankingNamesTheOwnPlaceAndNobodyTwice) {
  auto ranking = New<DungeonRankingData>();
  for (int32_t place = 1; place <= 4; ++place) {
    auto row = New<DungeonRankingUser>();
    row->Name = row->RoleId = "Climber" + std::to_string(place);
    row->Ranking = place;
    row->MaxLevelId = 10025;
    ranking->List.push_back(row);
    if (place < 4) ranking->Top3.push_back(row);
  }
  struct Case {
    int32_t place;
    const char *text, *level;
  } cases[] = {{1, "1", "Level 3-2"}, {9999, "9999", "Level 3-2"}, {10000, "9999+", "Level 3-2"}};
  for (auto& [place, text, level] : cases) {
    ranking->MyRanking = place;
    auto* screen = UIManager::Instance().Open<DungeonRankUIContext>();
    Play("until SelfRankItem\nwait 0.3");
    screen->View()->Show(*ranking);
    Play("until Top3\nexpect Top3 \"Level 3-5\"\nexpect loopScroll Climber4");
    Node* list = Scene::Find("loopScroll");
    EXPECT_EQ(list->Get<RowList>()->Count(), 1);
    Node* own = Scene::Find("SelfRankItem");
    EXPECT_EQ(own->Find("rankIndex")->Get<Text>()->GetText(), text);
    EXPECT_EQ(own->Find("score")->Get<Text>()->GetText(), level);
    CloseScreen("DungeonRankUIContext");
  }
}

TEST_F(TowerPopupsTest, TheMilestonesScrollToTheFirstThatIsNotReached) {
  struct Case {
    int32_t best;
    float position;
  } cases[] = {{10005, 1}, {10040, 0.7f}, {10140, 0}, {10150, 1}};
  for (auto [best, position] : cases) {
    DungeonData::Instance().MaxConfig = Lookup<DungeonTowerConfig>(best);
    Play("open DungeonRewardUIContext\nuntil ListContent\nwait 0.3");
    EXPECT_NEAR(Scene::Find("ScrollView")->Get<ScrollView>()->Position().y, position, 0.03) << best;
    EXPECT_EQ(Shows("GotTips"), best > 10005);
    CloseScreen("DungeonRewardUIContext");
  }
}

TEST_F(TowerPopupsTest, ACircleCostsItsOwnPrice) {
  std::string price;
  AnalyticsWatch watch([&](auto& name, auto& values) {
    if (name == "adven_use_magic_stone") price = values.Get("price");
  });
  Lookup<MagicCircleConfig>(10003)->CostDiamond = 300;
  Play(fmt::format("give 10002 {}", 299 - Server().GameData->Asserts.Get(10002)));
  Play(R"(open DungeonFazhenUIContext
          until InUseBtn
          wait 0.3
          tap FazhenItem 3
          expect costText 300
          tap unlockBtn
          until btnConfirm
          wait 0.3
          tap btnConfirm
          until BackpackPropsGuideUIView
          wait 0.3
          tap CloseBtn
          gone BackpackPropsGuideUIView)");
  EXPECT_TRUE(Sent("UnlockMagicCircle").empty());
  Play(
      "give 10002 1\nwait 0.1\ntap unlockBtn\nuntil btnConfirm\nwait 0.3\ntap btnConfirm\nuntil "
      "InUseBtn\nexpect synced");
  EXPECT_EQ(price, "300");
}

TEST_F(TowerPopupsTest, ABoughtCircleIsOwnedAlthoughItsSetUpFails) {
  Play(R"(server refuse SetupMagicCircle 1
          open DungeonFazhenUIContext
          until InUseBtn
          wait 0.3
          tap FazhenItem 3
          tap unlockBtn
          until btnConfirm
          wait 0.3
          tap btnConfirm
          until NextBtn
          wait 0.3
          tap NextBtn
          gone FazhenLayout 1)");
  EXPECT_EQ(Server().MagicCircle->BattleCircleId, 10003);
}

TEST_F(TowerPopupsTest, ABoughtCircleFightsAlthoughItsScreenHasClosed) {
  Play(R"(server delay UnlockMagicCircle 1 1
          open DungeonFazhenUIContext
          until InUseBtn
          wait 0.3
          tap FazhenItem 3
          tap unlockBtn
          until btnConfirm
          wait 0.3
          tap btnConfirm
          wait 0.2
          tap CloseBtn
          gone FazhenLayout
          wait 2
          expect synced)");
  EXPECT_EQ(Server().MagicCircle->BattleCircleId, 10003);
}

TEST_F(TowerPopupsTest, ARefusalIsReadAfterItsScreenHasClosed) {
  ++Run().AdditionNum;
  Play(R"(server delay SaveAddition 1 1
          open DungeonMainUIContext
          until DungeonBuffPickItem0 10
          wait 0.5
          tap SelectBtn
          wait 0.2)");
  --Run().AdditionNum;
  CloseScreen("DungeonBuffPickUIContext");
  Play("until \"No choices are left\"");
}

TEST_F(TowerPopupsTest, TheLineupOpensTalentSlotsByLevel) {
  struct Case {
    int32_t level;
    bool isUnlocked;
    const char* count;
    int locks;
  } cases[] = {
      {42, true, "1/1", 2}, {43, true, "1/2", 1}, {55, true, "1/3", 0}, {60, false, "1/3", 3}};
  Client().Talent->InBattleTalents = {Client().Talent->InBattleTalents[0]};
  for (auto [level, isUnlocked, count, locks] : cases) {
    Client().GameData->Level = level;
    if (!isUnlocked) Client().UnLockIds.erase(KeyOf(Feature::Fairies));
    Play("open DungeonLineUpUIContext\nuntil TalentCount");
    EXPECT_EQ(TextOf("TalentCount"), count);
    EXPECT_EQ(Shows("TalentMaskLocked0") + Shows("TalentMaskLocked1") + Shows("TalentMaskLocked2"),
              locks);
    EXPECT_EQ(Shows("TalentMaskLocked"), !isUnlocked);
    CloseScreen("DungeonLineUpUIContext");
  }
}

TEST_F(TowerPopupsTest, TheDetailsMarkTheStrongestRateAndResistance) {
  Play(R"(open DungeonDetailUIContext {"Hp":512400,"Crit":0.155,"Stun":0.1,"AntMiss":0.2}
          until BonusType4)");
  EXPECT_EQ(TextOf("BonusType1"), "512400");
  EXPECT_EQ(TextOf("BonusType4"), "15.5%");
  for (int row = 0; row <= 22; ++row) {
    Color color = FindNodes(fmt::format("BonusType{}", row)).at(0)->Get<Text>()->GetColor();
    EXPECT_EQ(color == Color::Hex(0x8E2338), row == 4 || row == 14) << row;
  }
}

}  // namespace

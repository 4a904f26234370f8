#include <fmt/format.h>

#include <optional>

#include "data/DataManager.h"
#include "driver/Sight.h"
#include "engine/scene/Scene.h"
#include "features/dungeons/lair/EggDungeonUIView.h"
#include "features/dungeons/menu/CoveMenuUIView.h"
#include "features/dungeons/menu/FuBenMenuUIView.h"
#include "features/dungeons/realm/DamageDungeonBattleUIView.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "net/commands/Campaign.h"
#include "records/Battle.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Ranking.h"
#include "records/modes/Bay.h"
#include "records/modes/WorldBoss.h"
#include "sandbox/Player.h"
#include "sandbox/world/Mail.h"
#include "sandbox/world/Progress.h"
#include "tests/AnalyticsWatch.h"
#include "tests/Dots.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

using testing::ElementsAre;

struct ChallengeMenuTest : NewPlayerTest {};

TEST_F(ChallengeMenuTest, TheStatusLinesWaitForTheirFeatures) {
  auto lines = [] {
    std::vector<std::string> all;
    for (int32_t id = 10001; id <= 10007; ++id) all.push_back(ChallengeStatusOf(id));
    return all;
  };
  auto& store = EditState();
  Client().GameData->Asserts[Props::ArenaTicket] = 2;
  Client().DailyData->DungeonDailyData = New<DungeonDailyData>(1, 2);
  Client().DungeonTowerLevelId = 0;
  auto bay = store.ResCollectionDatas[Client().RoleId] = New<ResCollectionData>();
  bay->TotalStaffCount = 4;
  bay->WorkingStaffCount = 1;
  store.worldBossActivety = New<WorldBoss::WorldBossActivety>(false, 7);
  EXPECT_THAT(lines(), ElementsAre("", "", "", "", "", "", ""));

  for (auto each : {Feature::Arena, Feature::DevilLair, Feature::SecretRealm, Feature::Tower,
                    Feature::PeakArena, Feature::WorldBoss, Feature::TreasureHunt})
    Client().UnLockIds[KeyOf(each)] = 0;
  store.worldBossActivety->Status = true;
  EXPECT_THAT(lines(), ElementsAre("Tickets: 2", "Sweeps left: 4", "Attempts left: 3", "Level 1-1",
                                   "Tickets: 0", "The boss is here!", "Idle (3/4)"));
}

TEST_F(ChallengeMenuTest, ALockedModeSaysWhyAndStaysShut) {
  Play(R"(open FuBenMenuUIContext
          until DevilLairBtn
          tap DevilLairBtn/LockingClickBtn
          until "Reach level 28")");
  EXPECT_FALSE(UIManager::Instance().Has<EggDungeonUIContext>());
}

TEST_F(ChallengeMenuTest, TheCoveOpensTheViewThatAnEntryNames) {
  Play(R"(open CoveMenuUIContext
          until "Idle: 3"
          wait 0.3
          tap CoveShoresBtn
          until FuBenDetailListUIView)");
  EXPECT_EQ(UIManager::Instance().Get<FuBenDetailListUIContext>()->NewAssetKey,
            "FuBenDetailListUIView");
  EXPECT_FALSE(UIManager::Instance().Has<CoveMenuUIContext>());
}

struct DevilLairTest : VeteranTest {
  std::vector<std::string> analytics;
  std::optional<AnalyticsWatch> watch;

  void OpenLair(int32_t bestLevelId, int32_t heroLevel) {
    Server().GameData->DungeonChallengeId = bestLevelId;
    Server().GameData->Level = heroLevel;
    PlayerOnServer().PushAll();
    Play("wait 0.2\nopen EggDungeonUIContext\nuntil levels\nwait 0.3");
    watch.emplace([this](auto& name, auto& values) {
      analytics.push_back(name + " " + values.Get("status") + values.Get("times") +
                          values.Get("location"));
    });
  }

  // The level of each of the first rows, and the control or the lock's text that it shows.
  static std::vector<std::string> FirstRows(size_t count) {
    std::vector<std::string> rows;
    for (Node* row : Scene::Find("levels")->Find("ListContent")->Children()) {
      if (!row->Active() || rows.size() == count) continue;
      Node* lock = row->Find("unlockText");
      std::string state = lock->Active()                      ? lock->Get<Text>()->GetText()
                          : row->Find("quickBtn")->Active()   ? "sweep"
                          : row->Find("finishMask")->Active() ? "cleared"
                                                              : "fight";
      rows.push_back(row->Find("titleName")->Get<Text>()->GetText() + " " + state);
    }
    return rows;
  }
};

TEST_F(DevilLairTest, ANewcomerMayFightOnlyTheFirstLevel) {
  OpenLair(0, 24);
  EXPECT_THAT(FirstRows(3), ElementsAre("Level 1 fight", "Level 2 Clear the previous level",
                                        "Level 3 Reach level 29"));
  Commands::StartResDungeonChallenge(10002);
  Play("until \"This is not your next level\"");
}

TEST_F(DevilLairTest, TheNextLevelOfTheLairLiesWhereTheLastOneDid) {
  Play("open EggDungeonUIContext\nuntil DragonKingBattleBtn6\nwait 1\nalways tap skipBtn");
  Vec2 place = TouchPoint("DragonKingBattleBtn6");
  Play("tap DragonKingBattleBtn6\nuntil BattleSuccessUIView 60\nwait 1\ntap CloseBtn");
  Play("until DragonKingBattleBtn7\nwait 1");
  EXPECT_EQ(TouchPoint("DragonKingBattleBtn7"), place);
}

TEST_F(DevilLairTest, ClearedLevelsStandAtTheEnd) {
  OpenLair(10039, 100);
  EXPECT_THAT(FirstRows(4), ElementsAre("Level 39 sweep", "Level 40 Reach level 199",
                                        "Level 1 cleared", "Level 2 cleared"));
}

TEST_F(DevilLairTest, SweepsCostMoreEachTimeUntilNoneIsLeft) {
  OpenLair(10006, 72);
  int64_t gems = PlayerOnServer().Count(Props::Gems);
  int64_t stamina = PlayerOnServer().Count(Props::Stamina);
  EXPECT_EQ(DotsAt("Fuben_DragonKing_Free"), 1);
  for (int i = 0; i < 5; ++i) {
    Play("tap quickBtn");
    if (i > 0) Play("until btnConfirm\nwait 0.3\ntap btnConfirm");
    Play("until RewardUIView\ntap RewardUIView/CloseBtn\nwait 0.6");
  }
  Play("expect quickBtnTextRoot 80\ntap quickBtn\nwait 0.6\ntap CloseBtn");
  EXPECT_EQ(Sent("SweepResDungeon").size(), 5u);
  EXPECT_EQ(gems - PlayerOnServer().Count(Props::Gems), 20 + 40 + 60 + 80);
  EXPECT_EQ(PlayerOnServer().Count(Props::Stamina) - stamina, 5 * 40);
  EXPECT_EQ(DotsAt("Fuben_DragonKing_Free"), 0);
  EXPECT_THAT(analytics,
              testing::IsSupersetOf({"devil_lair_fight free5", "devil_lair_fight diamond4",
                                     "click_back_home devil_lair"}));
}

TEST_F(DevilLairTest, AWinCountsForQuestsAndALossClearsNothing) {
  int64_t stamina = PlayerOnServer().Count(Props::Stamina);
  Commands::StartResDungeonChallenge(10007);
  Pass(0.5);
  EXPECT_EQ(PlayerOnServer().Count(Props::Stamina) - stamina, 90);
  EXPECT_EQ(Client().Counter.Get(TaskTypeEnum::ResDungeonLevel), 7);

  OpenLair(10011, 72);
  Lookup<EggDungeonConfig>(10012)->Hp = 2'000'000'000;
  Play(R"(always tap skipBtn
          tap DragonKingBattleBtn11
          until BattleFailuresUIView 60
          wait 1
          tap CloseBtn
          gone ResDungeonBattleUIView
          until DragonKingBattleBtn11)");
  EXPECT_EQ(Server().GameData->DungeonChallengeId, 10011);
}

TEST(DamageBoxTest, ADamageFillsTheFirstBoxThatItDoesNotPass) {
  const std::tuple<int64_t, size_t, int64_t, int64_t> cases[] = {
      {0, 0, 0, 1000}, {1000, 0, 1000, 1000}, {3500, 2, 500, 3000}, {9000, 2, 3000, 3000}};
  for (auto [damage, index, filled, size] : cases) {
    DamageBox box = DamageBox::At({1000, 3000, 6000}, damage);
    EXPECT_EQ(std::tie(box.index, box.filled, box.size), std::tie(index, filled, size)) << damage;
  }
  EXPECT_EQ(DamageBox::At({}, 5).Ratio(), 1);
}

TEST(DamageBoxTest, PercentagesRoundHalvesToEven) {
  for (auto [value, text] : {std::pair(2.5, "2%"), {0.125, "12%"}, {0.005, "0.5%"}})
    EXPECT_EQ(DamageDungeonBattleUIView::FormatPercentage(value), text);
}

struct SecretRealmTest : VeteranTest {
  static DamageDungeonBattleUIView& Fight() {
    return *UIManager::Instance().Get<DamageDungeonBattleUIContext>()->View();
  }
};

TEST_F(SecretRealmTest, TheBarEndsWhereTheLatestDamageLeftIt) {
  Play("open DamageDungeonBattleUIContext {\"DamageSize\":[1000,3000,6000]}\nwait 0.1");
  Fight().battleUI->BattleCallback(3500);
  Pass(0.1);
  Fight().battleUI->BattleCallback(1000);
  Play("wait 0.35\nexpect CountText 3\nexpect ProgressText 1500/3000");
  EXPECT_FLOAT_EQ(Fight().node->Find("HealthBarUI/hpBar")->Get<Image>()->FillAmount(), 0.5f);
}

TEST_F(SecretRealmTest, RivalsFightOnceADay) {
  auto damages = [this] {
    std::vector<int64_t> all;
    Commands::GetDamageDungeonRandDataList([&](const Ptr<GenieDungeonRankData>& ranking) {
      for (auto& row : ranking->List) all.push_back(row->Value);
    });
    Pass(0.2);
    return all;
  };
  std::vector<int64_t> today = damages();
  EXPECT_GT(today.size(), 10u);
  EXPECT_EQ(damages(), today);
  Play("skip 1d");
  EXPECT_NE(damages(), today);
}

TEST_F(SecretRealmTest, AFightPaysWhatItShowsAndTheNextDayMailsThePrize) {
  auto before = Json::Write(Server().GameData->Asserts);
  Play("open GenieDungeonUIContext\nuntil BattleBtn\nwait 0.3\ntap BattleBtn\nuntil BattleTopBar");
  Ptr<BattleData> record = Fight().battleUI->battleData;
  Play("tap BattleSpeedBtn\nuntil AllDamageText 90");
  DamageBox box = DamageBox::At(record->DamageSize, record->LeftTotalDamage);
  Play(fmt::format("expect AllDamageText {}\nexpect ProgressText {}/{}", record->LeftTotalDamage,
                   box.filled, box.size));

  Map<int32_t, int64_t> expected;
  Json::Read(before, expected);
  ASSERT_FALSE(record->Rewards.empty());
  for (auto& [id, count] : record->Rewards)
    EXPECT_EQ(PlayerOnServer().Count(id), expected[id] + count);
  EXPECT_EQ(Sandbox::ProgressOf(PlayerOnServer(), TaskTypeEnum::GenieDungeonTimes), 1);

  auto prizes = [this] {
    return std::ranges::count_if(Sandbox::MailsOf(PlayerOnServer()), [](auto& mail) {
      return mail->Title.starts_with("Secret Realm");
    });
  };
  Play("skip 1d\nwait 2\nskip 1d\nwait 2");
  EXPECT_EQ(prizes(), 1);
}

}  // namespace

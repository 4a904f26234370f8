#include "net/commands/Campaign.h"
#include "records/Battle.h"
#include "sandbox/world/Progress.h"
#include "tests/features/tower/TowerTest.h"

namespace {

struct TowerServerTest : TowerTest {
  // Returns none for a refusal.
  Ptr<BattleData> Challenge(int32_t levelId) {
    Ptr<BattleData> record;
    Commands::ChallengeDungeonTower(levelId, [&](const Ptr<BattleData>& reply) { record = reply; });
    Pass(0.2);
    return record;
  }
  // Returns the gems that it brought.
  int64_t Confirm() {
    int64_t before = Server().GameData->Asserts.Get(10002);
    Commands::ChallengeDungeonTowerBattleWin();
    Pass(0.2);
    return Server().GameData->Asserts.Get(10002) - before;
  }
};

TEST_F(TowerServerTest, OnlyAConfirmedWinPaysAndAdvancesAndOnlyOnce) {
  PlaceAt(10030);
  Decide(10030, false);
  EXPECT_FALSE(Challenge(10031));
  EXPECT_FALSE(Challenge(10030)->IsWin);
  EXPECT_EQ(Confirm(), 0);

  Decide(10030, true);
  constexpr int32_t kFirstClearAndMilestone = 50 + 49;
  EXPECT_EQ(Challenge(10030)->Rewards.Get(10002), kFirstClearAndMilestone);
  EXPECT_EQ(Run().CurrentLevelId, 10030);
  EXPECT_EQ(Confirm(), kFirstClearAndMilestone);
  EXPECT_EQ(Confirm(), 0);
  EXPECT_EQ(Run().CurrentLevelId, 10031);
  EXPECT_EQ(Sandbox::ProgressOf(PlayerOnServer(), TaskTypeEnum::DungeonLevel), 10030);
  EXPECT_EQ(Sandbox::ProgressOf(PlayerOnServer(), TaskTypeEnum::DungeonTimes), 2);
  EXPECT_FALSE(Challenge(10031)) << "a pick is left";

  Run().CurrentLevelId = 10030;
  Run().AdditionSelectedNum = Run().AdditionNum;
  EXPECT_TRUE(Challenge(10030));
  EXPECT_EQ(Confirm(), 0) << "it isn't the first clear";
}

TEST_F(TowerServerTest, TheHeroFightsWithTheBuffsOfTheRun) {
  Run().Additions = kEmpty;
  double bare = double(Challenge(10023)->LeftMaxHp);
  Run().Additions = {Sandbox::MakeRunBuff(10004)};
  Run().Additions[0]->Level = 10;
  EXPECT_NEAR(double(Challenge(10023)->LeftMaxHp) / bare, 1.3, 0.001);
}

TEST_F(TowerServerTest, TheAutomaticPickGoesByPreferenceAndThenByQuality) {
  constexpr int32_t kFineAttack = 10003, kLife = 10004, kDefence = 10007;
  struct Case {
    List<std::string> preferences;
    int32_t taken;
  } cases[] = {{{"", "", "", "", ""}, kFineAttack},
               {{"", "2", "", "1", ""}, kDefence},
               {{"9", "1", "2", "", ""}, kLife}};
  for (auto& [preferences, taken] : cases) {
    ++Run().AdditionNum;
    Run().Additions = kEmpty;
    Run().Temp = {Sandbox::MakeRunBuff(kLife), Sandbox::MakeRunBuff(kFineAttack),
                  Sandbox::MakeRunBuff(kDefence)};
    Commands::AutoSelectAddition(preferences);
    Pass(0.2);
    ASSERT_EQ(Run().Additions.size(), 1u);
    EXPECT_EQ(Run().Additions[0]->ConfigId, taken);
  }
}

TEST_F(TowerServerTest, TheQuickPassComesOnceADayAndOnlyAfterAGoodRun) {
  auto pass = [this] {
    int64_t before = Server().GameData->Asserts.Get(10001);
    Commands::QuickChallengeDungeonTower();
    Pass(0.2);
    return Server().GameData->Asserts.Get(10001) - before;
  };
  EXPECT_EQ(pass(), 0);
  Play("skip 1d");
  EXPECT_TRUE(Run().Additions.empty());
  EXPECT_FALSE(Challenge(10001));
  EXPECT_EQ(pass(), 34000);
  EXPECT_EQ(pass(), 0);

  PlaceAt(10007);
  Play("skip 1d");
  EXPECT_EQ(pass(), 0);
  EXPECT_TRUE(Challenge(10001));
}

}  // namespace

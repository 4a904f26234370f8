/*
 * Plays the campaign on a sandbox server with no client, to check its balance and its payments.
 * StartAnew has to come first, as there is no player before it; ForgeUpTo then makes the hero
 * stronger. Fight goes through the server's command and moves the campaign on, while IsWonAgainst
 * asks the resolver about a chosen level. Chance plays a part in drawn pieces and fights, so the
 * balance tests repeat their runs and accept a range.
 */
#include <algorithm>

#include "foundation/config/Hero.h"
#include "foundation/config/Props.h"
#include "records/Battle.h"
#include "records/Common.h"
#include "records/growth/Dragon.h"
#include "records/growth/Runes.h"
#include "records/growth/Talent.h"
#include "sandbox/fights/Resolver.h"
#include "sandbox/world/Rivals.h"
#include "tests/Serving.h"
#include "tests/features/campaign/CampaignTest.h"

namespace {

struct CampaignServerTest : CleanTest {
  std::optional<Sandbox::Server> server;
  Sandbox::Player* player = nullptr;
  int32_t servers = 0;

  void StartAnew(Sandbox::Start start = Sandbox::Start::New) {
    // This destroys the server before it, so pointers and references taken from that one are dead
    // and the player is looked up again. The new number in the file name keeps a run from loading
    // the state of the last.
    server.emplace(fmt::format("{}/{}.json", TempFolder(), ++servers), "");
    server->PrepareAccount(start);
    player = Sandbox::Everybody(*server).back();
  }
  GameData& Game() { return *player->data.GameData; }
  void ForgeUpTo(int32_t level) {
    while (Game().Level < level) ForgeOnce(*player);
  }
  std::string Send(const std::string& command, Sandbox::Words arguments = {}) {
    return ServeFor(*player, command, arguments);
  }
  BattleData Fight() { return ServeFor<BattleData>(*player, "StartAdventureBattle"); }
  bool IsWonAgainst(const AdventureLevelConfig& level) {
    auto hero = Sandbox::FighterOf(*player), monster = Sandbox::MonsterOf(level);
    return Sandbox::ResolveFight(hero, monster)->IsWin;
  }
  // How many of the first month's levels the hero wins, on the average.
  double CountLevelsInReach() {
    constexpr int kFights = 10, kLevels = 300;
    // The tests change the hero's companions between calls, so his power is reckoned anew before
    // any fight.
    Sandbox::UpdatePower(*player);
    int wins = 0;
    for (int32_t id = 10001; id <= 10000 + kLevels; ++id)
      for (int fight = 0; fight < kFights; ++fight)
        wins += IsWonAgainst(*Lookup<AdventureLevelConfig>(id));
    // Wins are divided by the fights per level, so a level won in 7 of 10 fights counts as 0.7 and
    // the most that can be reached is 300.
    return double(wins) / kFights;
  }
};

TEST_F(CampaignServerTest, AboutTenVictoriesAreFollowedByWallsThatForgingBreaks) {
  constexpr int32_t kKillsBetweenTries = 20, kLastLevel = 10040;
  for (int run = 0; run < 3; ++run) {
    StartAnew();
    ForgeUpTo(10);
    while (Fight().IsWin) continue;
    // AdventureLevelId is the level to be fought next, so standing at 10012 means eleven
    // victories.
    int32_t firstWins = Game().AdventureLevelId - 10001;
    EXPECT_GE(firstWins, 9);
    EXPECT_LE(firstWins, 14);

    std::map<int32_t, int32_t> killsAtWall;
    while (Game().AdventureLevelId <= kLastLevel) {
      if (Fight().IsWin) continue;
      // Kills are added up for each level that stopped the hero. Nineteen rounds of 20 make 380
      // and still pass; the twentieth makes 400 and ends the test, which also keeps the loop from
      // running forever.
      ASSERT_LT(killsAtWall[Game().AdventureLevelId] += kKillsBetweenTries, 400);
      for (int kill = 0; kill < kKillsBetweenTries; ++kill) ForgeOnce(*player);
    }
    EXPECT_GE(killsAtWall.size(), 4u);
    EXPECT_LE(killsAtWall.size(), 20u);
  }
}

TEST_F(CampaignServerTest, AMonstersPowerTellsANewcomerWhetherHeWins) {
  constexpr int kHeroes = 4, kFights = 20;
  constexpr double kMargin = 1.15;
  struct {
    int wins = 0, fights = 0;
  } asStronger, asWeaker;
  for (int run = 0; run < kHeroes; ++run) {
    StartAnew();
    for (int32_t level : {10, 12, 14, 16, 20}) {
      ForgeUpTo(level);
      Sandbox::UpdatePower(*player);
      for (int32_t id = 10011; id <= 10026; id += 3) {
        auto row = Lookup<AdventureLevelConfig>(id);
        double ratio = double(Sandbox::PowerOf(*player)) / double(row->Power);
        // Powers this close leave the outcome open, so the pair is left out: 1100 against 1000 is
        // skipped, while 1200 against 1000 counts as stronger.
        if (ratio < kMargin && ratio > 1 / kMargin) continue;
        auto& count = ratio > 1 ? asStronger : asWeaker;
        count.fights += kFights;
        for (int fight = 0; fight < kFights; ++fight) count.wins += IsWonAgainst(*row);
      }
    }
  }
  // Both comparisons are strict, so the test also fails if no fight at all fell into one of the
  // groups.
  EXPECT_GT(asStronger.wins, asStronger.fights * 0.95);
  EXPECT_LT(asWeaker.wins, asWeaker.fights * 0.05);
}

TEST_F(CampaignServerTest, RunesDragonsAndFairiesEachBringTheHeroLevelsFurther) {
  constexpr double kLeastWorth = 5;
  StartAnew(Sandbox::Start::Veteran);
  auto& data = player->data;
  double reached = CountLevelsInReach();
  auto countWithout = [this](auto& companions) {
    // The companions are taken away only for the count and then put back, so each kind is measured
    // with the other two in place.
    auto kept = std::exchange(companions, nullptr);
    double count = CountLevelsInReach();
    companions = kept;
    return count;
  };
  EXPECT_LT(countWithout(data.SymbolData), reached - kLeastWorth);
  EXPECT_LT(countWithout(data.DragonData), reached - kLeastWorth);
  EXPECT_LT(countWithout(data.Talent), reached - kLeastWorth);
}

TEST_F(CampaignServerTest, AChapterRewardIsPaidOnceAndOnlyByItsClaim) {
  StartAnew();
  EXPECT_THROW(Fight(), Sandbox::Refusal);  // the campaign is locked
  ForgeUpTo(20);
  // Level 10010 completes the first ten, so its victory makes the reward ready. Until then the
  // claim below must be refused.
  Game().AdventureLevelId = 10010;
  EXPECT_THROW(Send("ReceiveAdventureReward", {"10001"}), Sandbox::Refusal);

  int64_t gems = player->Count(Props::Gems);
  BattleData record = Fight();
  // Only the level's own reward is paid by the fight. The 110 gems of the chapter are named in the
  // record but not yet added.
  gems += record.Rewards.Get(Props::Gems);
  EXPECT_EQ(player->Count(Props::Gems), gems);
  EXPECT_EQ(record.ChapterRewards.Get(Props::Gems), 110);

  auto shown = ServeFor<List<Ptr<AssertUpdate>>>(*player, "ReceiveAdventureReward", {"10001"});
  EXPECT_TRUE(FirstWith(&AssertUpdate::Id, 19001, shown)) << "the piece";
  EXPECT_THROW(Send("ReceiveAdventureReward", {"10001"}), Sandbox::Refusal);
  EXPECT_THROW(Send("ReceiveAdventureReward", {"7"}), Sandbox::Refusal);
  // This is checked after the two refused claims, so it also shows that neither of them paid
  // anything.
  EXPECT_EQ(player->Count(Props::Gems), gems + 110);
  EXPECT_EQ(Game().RewardEquipments.size(), 1u);
}

TEST_F(CampaignServerTest, ARanksCampaignTaskIsWonWithGearAloneBelowItsCap) {
  int32_t tasks = 0;
  StartAnew();
  for (auto& rank : ConfigManager::Instance().GetList<LevelTaskConfig>()) {
    Sandbox::PlaceAtLevel(*player, rank->MaxLevel);
    auto task = FirstWith(&GameTask::TaskId, 10001 + int32_t(TaskTypeEnum::AdventureLevel),
                          player->data.UpgradeTask->Tasks);
    // Some ranks may have no campaign task. The count of tasks is checked at the end so that the
    // test can't pass by skipping them all.
    if (!task) continue;
    ++tasks;
    // Drawing many pieces and wearing each better one gives the hero good gear for this level,
    // with no change to his level or other companions.
    for (int draws = 0; draws < 300; ++draws) {
      auto piece = Sandbox::DrawPiece(*player);
      if (piece->BattleValue > 0) Game().Equipments[piece->Index] = piece;
    }
    EXPECT_LT(task->CurrentValue, task->TaskRequestValue);
    // The hero is put on the very level the task asks for, so a single victory has to complete it.
    Game().AdventureLevelId = task->TaskRequestValue;
    bool isWon = false;
    for (int tries = 0; tries < 20 && !isWon; ++tries) isWon = Fight().IsWin;
    EXPECT_TRUE(isWon) << "rank " << rank->Id;
    EXPECT_EQ(task->CurrentValue, task->TaskRequestValue);
  }
  EXPECT_GT(tasks, 3);
}

}  // namespace

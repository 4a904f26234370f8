#include <algorithm>

#include "data/DataManager.h"
#include "engine/scene/Scene.h"
#include "features/worldboss/WorldBossBattleUIView.h"
#include "features/worldboss/WorldBossMainUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Arenas.h"
#include "foundation/config/Props.h"
#include "net/commands/Arena.h"
#include "records/Common.h"
#include "records/modes/WorldBoss.h"
#include "sandbox/Player.h"
#include "sandbox/world/Progress.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

struct WorldBossRulesTest : CleanTest {};

TEST_F(WorldBossRulesTest, TheBarRunsFromTheFirstTargetToTheLast) {
  struct {
    std::vector<int32_t> targets;
    int64_t damage;
    float progress;
  } cases[] = {{{10, 20, 30, 40}, 5, 0},    {{10, 20, 30, 40}, 20, 1 / 3.f},
               {{10, 20, 30, 40}, 99, 1},   {{10, 20, 40, 50}, 30, 1 / 2.f},
               {{10, 20, 30}, 99, 2 / 3.f}, {{}, 99, 0}};
  for (auto& each : cases) {
    List<Ptr<WorldBossTargetConfig>> rows = kEmpty;
    for (int32_t damage : each.targets) {
      auto row = New<WorldBossTargetConfig>();
      row->RequestDamage = damage;
      rows.push_back(row);
    }
    EXPECT_FLOAT_EQ(WorldBossMainUIView::ProgressOf(each.damage, rows), each.progress);
  }
}

TEST_F(WorldBossRulesTest, TheHitsAddUpToTheDamage) {
  for (int64_t total : std::vector<int64_t>{0, 19, 61, 123456, 5'000'000'000'000, INT64_MAX}) {
    auto totals = WorldBossBattleUIView::SplitDamage(total);
    EXPECT_GE(totals.front(), 0);
    EXPECT_TRUE(std::ranges::is_sorted(totals));
    EXPECT_EQ(totals.back(), total);
    bool hasEmptyHit = std::ranges::adjacent_find(totals) != totals.end();
    EXPECT_TRUE(!hasEmptyHit || total < 100) << total;
  }
}

struct WorldBossTest : VeteranTest {
  WorldBossTest() { Play("open WorldBossMainUIContext\nuntil \"Frost Wyrm\"\nwait 0.3"); }

  static WorldBoss::WorldBossData& State() { return *EditState().worldBossData; }
  static Node* Find(const char* path) { return UIManager::Instance().UIRoot->Find(path, true); }
  static std::vector<Node*> Figures() { return UIManager::Instance().BattleContainer->Children(); }

  void OpenWheel() { Play("tap btnTurntable\nuntil btnOneOp\nwait 0.3"); }
  // Returns the server's message, which is empty when it has agreed.
  template <class Command, class... Values>
  std::string RefusalOf(const Command& command, Values... values) {
    std::string refusal;
    command(values..., {}, [&](int32_t, const std::string& message) { refusal = message; });
    Pass(0.2);
    return refusal;
  }
};

TEST_F(WorldBossTest, TheFightCountsUpToItsDamageAndGivesTheBossBack) {
  Node* boss = Figures().at(0);
  Vec3 place = boss->Position();
  auto counted = [] {
    return Find("WorldBossBattleUIView")->Find("txtDamage")->Get<Text>()->GetText();
  };
  // The hero strikes until he falls, and the last blow still hits.
  Play("tap btnChallenge\nuntil \"Ends in 3 s\"");
  std::string beforeTheLast = counted();
  Play("until \"Ends in 1 s\"");
  std::string total = counted();
  Play("until WorldBossBattleAccountUIView");
  EXPECT_EQ(Find("imgHpBar")->Get<Image>()->FillAmount(), 0);
  Play("tap txtDamageHistory\nwait 0.5");
  EXPECT_EQ(total, std::to_string(State().WorldBossDamage));
  EXPECT_NE(beforeTheLast, total);
  ASSERT_THAT(Figures(), testing::ElementsAre(boss));
  EXPECT_EQ(boss->LocalScale().x, 1);
  EXPECT_FLOAT_EQ(boss->Position().x, place.x);
  Play("tap btnClose");
  EXPECT_THAT(Figures(), testing::IsEmpty());
}

TEST_F(WorldBossTest, TheFightEndsAlsoWhenTheBossNeverAttacks) {
  Play("frames 10\ntap btnChallenge\nuntil btnSkip");
  Figures().at(0)->SetActive(false);
  Play("until WorldBossBattleAccountUIView 12");
}

// The sweep is confirmed in a dialog, which has closed by then.
TEST_F(WorldBossTest, NoButtonTakesATapInVainDuringASweep) {
  Play(R"(tap btnChallenge
          until btnSkip
          tap btnSkip
          until txtDamageHistory
          tap txtDamageHistory
          wait 0.6
          server delay QuickStartWorldBoss 1
          tap btnSweep
          until btnConfirm
          tap btnConfirm
          wait 0.5)");
  auto* challenge = Find("btnChallenge")->Get<Button>();
  EXPECT_TRUE(challenge->Waiting());
  Play("until \"Wheel Ticket\"");
  EXPECT_FALSE(challenge->Waiting());
}

TEST_F(WorldBossTest, AClaimedBoxOpensToTheEndAndIsClaimedOnce) {
  Play("tap btnChallenge\nuntil btnSkip\ntap btnSkip\nuntil txtDamageHistory");
  Play("tap txtDamageHistory\nuntil boxDot1\ntap rewardBox1/btnOpen\nwait 0.5");
  Skeleton& box = Find("rewardBox1/boxSkeletonGraphic")->Get<SkeletonGraphic>()->State();
  EXPECT_EQ(box.Playing(0), "open");
  Play(
      "tap \"Tap to close\"\nwait 0.7\ntap rewardBox1/btnOpen\nuntil \"You have claimed this "
      "already\"");
  EXPECT_EQ(box.Playing(0), "idle");
  EXPECT_EQ(RefusalOf(Commands::GetWorldBossDamageRewards, 1), "Already received");
}

TEST_F(WorldBossTest, TheServerKeepsTheRules) {
  EXPECT_EQ(RefusalOf(Commands::QuickStartWorldBoss), "Fight once before you sweep");
  EXPECT_EQ(RefusalOf(Commands::GetWorldBossDamageRewards, 1), "Deal more damage first");
  Play("tap btnClose");
  for (int fight = 0; fight < 3; ++fight) EXPECT_EQ(RefusalOf(Commands::StartWorldBoss), "");
  EXPECT_EQ(RefusalOf(Commands::StartWorldBoss), "No attempts are left");

  int64_t gems = PlayerOnServer().Count(Props::Gems);
  EXPECT_EQ(RefusalOf(Commands::BuyWorldBossTimes, 1), "");
  EXPECT_EQ(RefusalOf(Commands::BuyWorldBossTimes, 2), "");
  EXPECT_EQ(RefusalOf(Commands::BuyWorldBossTimes, 1), "No purchases are left");
  EXPECT_EQ(gems - PlayerOnServer().Count(Props::Gems), 350);

  EXPECT_EQ(RefusalOf(Commands::GetWorldBoss), "");
  int64_t expected = State().WorldBossDamage + State().Damage;
  EXPECT_EQ(RefusalOf(Commands::QuickStartWorldBoss), "");
  EXPECT_EQ(State().WorldBossDamage, expected);
  EXPECT_EQ(State().ChallengeTimes, 2);

  Play("skip 810m\nwait 0.3");
  EXPECT_FALSE(DataManager::Instance().worldBossActivety->Status);
  EXPECT_EQ(RefusalOf(Commands::StartWorldBoss), "The boss isn't here now");
}

TEST_F(WorldBossTest, AttemptsAreForSaleAlsoBeforeTheServerTellsOfTheBoss) {
  EditState().worldBossActivety = nullptr;
  Play("tap btnAddFightCount\nuntil btnConfirm 2");
}

TEST_F(WorldBossTest, ThePlateStopsAtTheFirstPrizeAfterAtLeastOneTurn) {
  OpenWheel();
  Node* plate = Find("imgPlate");
  std::pair<int32_t, float> cases[] = {
      {Props::Gold, -684}, {Props::Gold, -684}, {Props::StarDiamonds, -360}, {Props::Hammer, -396}};
  for (auto [item, angle] : cases) {
    List<Ptr<AssertUpdate>> won{New<AssertUpdate>(item, 1), New<AssertUpdate>(Props::Gems, 1)};
    Events.Raise(GameEventDef::EVENT_WORLD_BOSS_TURNTABLE_TURN_RESULT, won);
    EXPECT_GE(plate->Turn(), 0);
    Play("tap btnOneOp\nuntil WorldBossGetRewardUIView\ntap \"Tap to close\"");
    EXPECT_FLOAT_EQ(plate->Turn(), angle);
  }
  EXPECT_THAT(Sent("GetCarouselRewards"), testing::IsEmpty());
}

TEST_F(WorldBossTest, RarePrizesRunOutUntilTheNextWeek) {
  Play("give 10076 500");
  int64_t diamonds = PlayerOnServer().Count(Props::StarDiamonds);
  OpenWheel();
  Play("expect txtRemain_6 \"3 left\"");
  for (int draw = 0; draw < 40; ++draw) Commands::GetCarouselRewards(10);
  Play(R"(until "Tap to close"
          wait 1
          tap "Tap to close"
          expect txtRemain_1 "0 left"
          expect txtRemain_6 "0 left"
          tap btnDropProb
          until "0 left")");
  EXPECT_EQ(PlayerOnServer().Count(Props::StarDiamonds), diamonds + 30);
  EXPECT_EQ(Sandbox::ProgressOf(PlayerOnServer(), TaskTypeEnum::LuckyTimes), 400);
  Play("skip 1w\nuntil \"3 left\"");
}

TEST_F(WorldBossTest, TheWheelsClockStopsAndAsksOnce) {
  Play("wait 1\nserver drop GetWorldBoss");
  State().CarouselRemainingTime = 2;
  OpenWheel();
  Sent("GetWorldBoss").clear();
  Play("wait 3\nexpect txtResetTime \"in 00:00\"");
  size_t asked = Sent("GetWorldBoss").size();
  Events.Raise(GameEventDef::EVENT_WORLD_BOSS_TURNTABLE_UPDATE);
  Pass(1);
  EXPECT_EQ(Sent("GetWorldBoss").size(), asked);
}

}  // namespace

/*
 * Checks the guild trial, in which members fight a row of bosses and earn boxes for the layers of
 * health they take off. BossChain, the clock and the texts are tested by themselves on small
 * numbers. The other tests set kills, wounds and inspiration on the server's TrialDay, run fights
 * through the screens or as plain commands, and compare the outcome with the server. Time is
 * skipped to reach the closing of the fights and the change of day, where dots go out and
 * unclaimed rewards turn into mail.
 */
#include <fmt/format.h>

#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Graphic.h"
#include "features/guildtrial/TrialDots.h"
#include "features/guildtrial/TrialRules.h"
#include "features/guildtrial/UnionChallengeBattleUIView.h"
#include "foundation/config/Guild.h"
#include "foundation/utils/Numbers.h"
#include "progress/redpoints/ClaimDots.h"
#include "records/Player.h"
#include "records/guild/GuildTrial.h"
#include "sandbox/handlers/guildtrial/TrialDay.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Mail.h"
#include "tests/Dots.h"
#include "tests/Serving.h"
#include "ui/UIManager.h"

namespace {

using GuildTrial::BossChain;
using testing::ElementsAre;

// Layers and boxes are both ten, so a boss of 1000 health loses one layer and yields one box for
// each 100.
Ptr<UnionChallengeLevelConfig> TenLayerBoss(int64_t hp) {
  auto boss = New<UnionChallengeLevelConfig>();
  boss->Hp = hp;
  boss->HpBarCount = boss->HarmRewardItemCount = 10;
  return boss;
}

// The percents at which the moves end; a "+" marks a new layer.
std::string Describe(const std::vector<GuildTrial::BarMove>& moves) {
  std::vector<std::string> words;
  for (auto& move : moves)
    words.push_back(fmt::format("{}{}", move.isNewLayer ? "+" : "", move.to.Percent()));
  return fmt::format("{}", fmt::join(words, " "));
}

struct GuildTrialRulesTest : CleanTest {};

TEST_F(GuildTrialRulesTest, AHitMovesTheBarThroughItsLayersAndEarnsBoxes) {
  // At 250 health the front layer is half full. A hit of 80 empties its 50 and takes 30 from the
  // next, which gives "0 +70" and one box. A hit of 350 on 1000 passes three layers but still
  // shows just two moves. Damage beyond the last layer is dropped, and a hit of 0 moves nothing.
  const struct {
    int64_t hp, startPercent, damage;
    const char* moves;
    int32_t boxes;
  } cases[] = {{1000, 100, 1, "99", 0},    {250, 50, 30, "20", 0},     {250, 50, 80, "0 +70", 1},
               {250, 50, 50, "0 +100", 1}, {650, 50, 100, "0 +50", 1}, {1000, 100, 350, "0 +50", 3},
               {250, 50, 250, "0 +0", 3},  {40, 40, 900, "0", 1},      {250, 50, 0, "", 0}};
  for (auto& each : cases) {
    BossChain chain({TenLayerBoss(1000)}, each.hp);
    // Health that ends exactly on a layer's edge, such as 1000, means a full front layer and not
    // an empty one.
    EXPECT_EQ(chain.FrontLayer().Percent(), each.startPercent);
    EXPECT_EQ(Describe(chain.Hit(each.damage)), each.moves) << each.hp << " " << each.damage;
    EXPECT_EQ(chain.Boxes(), each.boxes) << each.hp << " " << each.damage;
  }
}

TEST_F(GuildTrialRulesTest, TheNextBossTakesTheVeryNextHitAndNothingIsCarriedOver) {
  BossChain chain({TenLayerBoss(1000), TenLayerBoss(2000)}, 60);
  // The first boss has 60 health left, and the other 440 of the hit are lost. The bar goes
  // straight to the second boss at full health.
  EXPECT_EQ(Describe(chain.Hit(500)), "0 +100");
  // A layer of the second boss holds 200. The hit takes two whole layers and 50 of the third,
  // which leaves 75 percent and earns two boxes.
  EXPECT_EQ(Describe(chain.Hit(450)), "0 +75");
  EXPECT_EQ(chain.Boxes(), 1 + 2);
  chain.Hit(9000);
  EXPECT_EQ(Describe(chain.Hit(10)), "");
  EXPECT_EQ(chain.Boxes(), 1 + 10);

  // A chain without bosses and a boss with nothing filled in must both take a hit quietly, without
  // dividing by a layer of no size.
  BossChain none({}, 500), broken({New<UnionChallengeLevelConfig>()}, 500);
  EXPECT_EQ(Describe(none.Hit(1)) + Describe(broken.Hit(1)), "");
  EXPECT_EQ(none.Boxes() + broken.Boxes() + broken.FrontLayer().Percent(), 0);
}

TEST_F(GuildTrialRulesTest, ASmallShareOfDamageKeepsItsDecimals) {
  // Shares below one percent keep their decimals, and larger ones are rounded to whole percents.
  // Exactly 12.5 becomes 12 while 45.6 becomes 46. Shares above the whole are not cut off.
  const std::pair<float, const char*> cases[] = {
      {0, "0%"},       {0.0012f, "0.12%"}, {0.005f, "0.5%"}, {0.01f, "1%"},
      {0.125f, "12%"}, {0.456f, "46%"},    {2, "200%"}};
  for (auto& [share, text] : cases) EXPECT_EQ(GuildTrial::DamageShareText(share), text);
}

TEST_F(GuildTrialRulesTest, TheClockShowsTheLastSecondThenSettlesThenEnds) {
  auto secondsOf = [](int64_t challenge, int64_t reward) {
    UnionChallengeData state;
    state.ChallengeRemainTime = challenge;
    state.RewardRemainTime = reward;
    // Counted from second -1, two seconds of fighting end at second 1, which still shows as 0. The
    // five seconds of settling are 2 to 6, and at 7 the clock is over.
    GuildTrial::Clock clock(state, -1);
    std::string shown;
    for (int64_t now = 0; !clock.IsOver(now); ++now)
      shown += clock.IsSettling(now) ? "s" : std::to_string(clock.ChallengeSecondsLeft(now));
    return shown;
  };
  EXPECT_EQ(secondsOf(2, 5), "10sssss");
  EXPECT_EQ(secondsOf(0, 3), "sss");
  EXPECT_EQ(secondsOf(0, 0), "");
}

struct GuildTrialTest : Serving<VeteranTest> {
  // The item that a fight's boxes are paid in; its count before and after a fight tells how many
  // were earned.
  static constexpr int32_t kTrialChest = 10428;

  // Before the rivals get up.
  GuildTrialTest() { Play("skip 15h\nwait 0.1"); }

  void OpenTrial() { Play("open UnionChallengeUIContext\nuntil \"Attempts left\"\nwait 0.3"); }
  // Looks the trial up on each call. After a change of day it gives the new day's trial, whose
  // kills start at 0 again.
  Sandbox::TrialDay& TrialOnServer() {
    return Sandbox::TrialOf(Pilot().Server(), *Sandbox::GuildOf(PlayerOnServer()));
  }
  void FillInspiration() {
    TrialOnServer().Layers = Sandbox::kMostInspirations;
    // This is 1 hour, 1 minute and 40 seconds. The text "01:01:3" in the test of the watched fight
    // thus fits while 1 to 10 seconds have passed.
    TrialOnServer().InspiredUntil = Time::UnixSeconds() + 3700;
  }
};

TEST_F(GuildTrialTest, AWatchedFightEndsWithTheServersBoxesAndHealth) {
  FillInspiration();
  // Boss() follows from the number of kills, so the kills have to be set before its health is
  // read. With 100 health left on this boss, the fight goes on into the next one.
  TrialOnServer().Kills = 5;
  int64_t bothBosses = TrialOnServer().Boss().Hp;
  TrialOnServer().Wounds = bothBosses - 100;
  OpenTrial();
  int64_t chests = PlayerOnServer().Count(kTrialChest);
  Play(R"(expect JiaChengText "25%"
          expect LeftTimeText "01:01:3"
          tap ChallengeBtn
          until UnionChallengeBattleUIView 1
          until UnionChallengeGetRewardUIView 120
          wait 1)");
  auto& trial = TrialOnServer();
  ASSERT_EQ(trial.Kills, 6);
  auto& stage = UIManager::Instance().Get<UnionChallengeBattleUIContext>()->View()->battleUI;
  EXPECT_EQ(stage->rightNameText->GetText(), GuildTrial::BossName(trial.Boss().Id));
  int64_t layer = trial.Boss().Hp / trial.Boss().HpBarCount;
  // Taking 1 off before the remainder and adding it back makes a full layer count as 1 and not as
  // 0. With layers of 100, a health of 200 gives 1 and 250 gives 0.5.
  double share = double((trial.Health() - 1) % layer + 1) / double(layer);
  // Boss() is the next boss by now, so the sum covers both bosses that the fight has touched. The
  // share of damage on the screen refers to that sum.
  bothBosses += trial.Boss().Hp;
  int64_t damage = trial.Shares[PlayerOnServer().id].Damage;
  Play(
      fmt::format("expect CountText {}\nexpect ProgressText {}\n"
                  "expect AllDamageText \"{} ({})\"",
                  PlayerOnServer().Count(kTrialChest) - chests, Utils::ShareText(share), damage,
                  Utils::ShareText(double(damage) / double(bothBosses))));
  auto fillOf = [](const char* name) {
    return Scene::Find("HealthBarUI")->Find(name)->Get<Image>()->FillAmount();
  };
  // Either of two images can be the front layer. If hpBar is empty, the layer in front is
  // yellowBar.
  float front = fillOf("hpBar") > 0 ? fillOf("hpBar") : fillOf("yellowBar");
  EXPECT_NEAR(front * 100, share * 100, 1);
}

TEST_F(GuildTrialTest, TheScreenOutlastsAServerThatFailsIt) {
  FillInspiration();
  // Without data the screen must still open and close, and its buttons must not send a fight or an
  // inspiration.
  Play(R"(server null GetUnionChallengeData
          open UnionChallengeUIContext
          wait 1.5
          tap ChallengeBtn
          tap GuWuBtn
          tap RankBtn
          tap CloseBtn
          gone UnionChallengeUIView
          server clear)");
  EXPECT_TRUE(Sent("UnionChallenge").empty() && Sent("UnionChallengeInspire").empty());
  OpenTrial();
  // A refused inspiration leaves its one try. The two fights get empty replies but still use up
  // their attempts, and the third tap is turned down without a request, so the server has seen
  // only two.
  Play(R"(server refuse UnionChallengeInspire 1
          tap GuWuBtn
          wait 0.6
          expect GuWuCountText "1"
          server null UnionChallenge 2
          tap ChallengeBtn
          until "Attempts left: 1"
          wait 0.6
          tap ChallengeBtn
          until "Attempts left: 0"
          wait 0.6
          tap ChallengeBtn
          until "No attempts are left")");
  EXPECT_EQ(Sent("UnionChallenge").size(), 2u);
}

TEST_F(GuildTrialTest, TheServerKeepsTheLimitsOfADay) {
  EXPECT_EQ(RefusalOf("GetUnionChallengeReward"), "There is nothing to claim");
  EXPECT_EQ(RefusalOf("GetUnionChallengeDamageReward"), "There is nothing to claim");
  // The number is how often the command is accepted before it is refused. The fights have to come
  // before the two rewards, because until then there is nothing to claim.
  const std::pair<const char*, int> limits[] = {{"UnionChallengeInspire", 1},
                                                {"UnionChallenge", 2},
                                                {"GetUnionChallengeReward", 1},
                                                {"GetUnionChallengeDamageReward", 1}};
  for (auto [command, times] : limits) {
    while (times-- > 0) EXPECT_EQ(RefusalOf(command), "") << command;
    EXPECT_NE(RefusalOf(command), "") << command;
  }

  // The fights of this day are closed, but the kills made so far can still be claimed.
  Play("skip 45h");
  EXPECT_EQ(RefusalOf("UnionChallenge"), "This isn't open right now");
  ASSERT_GT(TrialOnServer().Kills, 0);
  auto member = Sandbox::GuildOf(PlayerOnServer())->FindMember(PlayerOnServer().id);
  member->JoinTime = Time::UnixSeconds();
  // The fights are closed as well, yet the answer speaks of new members, so membership is checked
  // first.
  EXPECT_THAT(RefusalOf("UnionChallenge"), testing::StartsWith("New members"));
  EXPECT_EQ(RefusalOf("GetUnionChallengeReward"), "There is nothing to claim");
  // One day of membership is enough to claim, even though no fight is possible at this hour.
  member->JoinTime -= 86400;
  EXPECT_EQ(RefusalOf("GetUnionChallengeReward"), "");
}

TEST_F(GuildTrialTest, TheLastBossStaysDeadAndInspirationWearsOff) {
  FillInspiration();
  // The inspiration set above lasts a little over an hour, so it has run out. The new one must
  // begin at one layer and not add to the old ones.
  Play("skip 2h");
  EXPECT_EQ(RefusalOf("UnionChallengeInspire"), "");
  auto& trial = TrialOnServer();
  EXPECT_EQ(trial.Layers, 1);
  // Nine kills bring up the last boss, which is left with 5 health. The fight is credited with
  // just those 5, and no further boss appears after it.
  trial.Kills = 9;
  trial.Wounds = trial.Boss().Hp - 5;
  EXPECT_EQ(RefusalOf("UnionChallenge"), "");
  EXPECT_EQ(trial.Shares[PlayerOnServer().id].Damage, 5);
  EXPECT_EQ(RefusalOf("UnionChallenge"), "All of today's bosses have fallen");
}

TEST_F(GuildTrialTest, RivalsKillsLightTheDotAndComeByMailWhenNobodyClaimsThem) {
  auto dots = [] { return DotsAt("Union_Challenge_Reward_Union"); };
  auto mails = [&] {
    return std::ranges::count_if(Sandbox::MailsOf(PlayerOnServer()), [](auto& mail) {
      return mail->Title.starts_with("Alliance Trial");
    });
  };
  Play("open UnionChallengeRewordUIContext\nuntil noRewards");
  EXPECT_EQ(dots(), 0);
  auto before = mails();
  // The rivals' kills light the dot on the same day, while the mail has to wait until the day is
  // over.
  Play("skip 18h\nwait 0.2");
  EXPECT_EQ(dots(), 1);
  EXPECT_EQ(mails(), before);
  // The day has changed: the unclaimed reward comes as exactly one mail, and the new trial starts
  // without kills.
  Play("skip 6h\nwait 0.2");
  EXPECT_EQ(mails(), before + 1);
  EXPECT_EQ(TrialOnServer().Kills, 0);
  // The dot is the client's own and goes out only after it has heard from the server again.
  Play("wait 6");
  EXPECT_EQ(dots(), 0);
}

TEST_F(GuildTrialTest, TheDotsOfItsFightsGoOutWhenTheyHaveEnded) {
  Play("wait 6");
  EXPECT_EQ(DotsAt("Union_Challenge_Inspiring"), 1);
  Play("skip 22h\nwait 0.1");
  auto dots = [] {
    return DotsAt("Union_Challenge_Inspiring") + DotsAt("Union_Challenge_FightBtn");
  };
  EXPECT_EQ(dots(), 0);
  // Its unused tries are still told.
  OpenTrial();
  // Opening the screen brings the unused inspiration to the client once more, which must not light
  // the dots again after the fights have closed.
  Play("expect GuWuCountText 1");
  EXPECT_EQ(dots(), 0);
}

TEST_F(GuildTrialTest, NothingCallsANewMemberToTheTrial) {
  // The same two open attempts are counted for someone who joined a day ago and for someone who
  // joined just now. Only the first gets dots for them.
  for (int64_t joined : {Time::UnixSeconds() - 86400, Time::UnixSeconds()}) {
    Client().SelfUnionData->FindMember(Client().RoleId)->JoinTime = joined;
    GuildTrial::CountTries({.ChallengeTimes = 2, .InspireTimes = 1, .ChallengeRemainTime = 60});
    EXPECT_EQ(DotsAt("Union_Challenge_FightBtn"), joined < Time::UnixSeconds() ? 2 : 0);
  }
}

TEST_F(GuildTrialTest, AListOfRewardsLightsNoDotBecauseItMayTellOfClaimedOnes) {
  // The dot must stay as it was in both cases, so receiving the list neither lights it nor puts it
  // out.
  for (int32_t lit : {0, 1}) {
    ShowDot(RedPointConst::Union_Challenge_Reward_Union, lit == 1);
    GuildTrial::CountGuildRewards({New<UnionRewards>()});
    EXPECT_EQ(DotsAt("Union_Challenge_Reward_Union"), lit);
  }
}

}  // namespace

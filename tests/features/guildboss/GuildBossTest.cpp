/*
 * Checks the guild boss at three levels: the rule that turns a finished fight into the player's
 * new record, the run that the sandbox server keeps, and the screens that replay a fight. A
 * challenge changes the fight on the server first; its reply is then played out with bodies and
 * damage numbers, and the kept record in DataManager has to agree with the server afterwards.
 * FightOnServer gives the tests direct access to the server's side, so they can prepare a level or
 * mark a run before the screen opens.
 */
#include <fmt/format.h>

#include "battle/bodies/BattleEffects.h"
#include "driver/Sight.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Screen.h"
#include "features/campaign/AdventureCurtainUIView.h"
#include "features/guildboss/BossRules.h"
#include "features/guildboss/UnionBossUsePropDialogUIView.h"
#include "foundation/config/Guild.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/guild/GuildBoss.h"
#include "sandbox/handlers/guildboss/BossRun.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Mail.h"
#include "tests/Clock.h"
#include "tests/Serving.h"
#include "ui/UIManager.h"

namespace {

using testing::ElementsAre;

struct GuildBossRulesTest : CleanTest {};

TEST_F(GuildBossRulesTest, AFightLeadsToTheLevelAndHealthAtWhichItsRoundsEnd) {
  auto fullHp = [](int32_t id) { return Lookup<UnionBossConfig>(id)->Hp; };
  // Each damage is one round. In the fourth row 900 finishes 10001, the second round takes all the
  // health of 10002, and the third leaves 10003 with 7 less than full. A starting health of 0
  // stands for full health, and 10030 has no successor, so it begins again with full health.
  const struct {
    int32_t startId;
    int64_t startHp;
    std::vector<int64_t> damages;
    int32_t endId;
    int64_t endHp;
  } cases[] = {{10001, 900, {}, 10001, 900},
               {10001, 900, {207}, 10001, 693},
               {10001, 0, {207}, 10001, fullHp(10001) - 207},
               {10001, 900, {900, fullHp(10002), 7}, 10003, fullHp(10003) - 7},
               {10001, 900, {900}, 10002, fullHp(10002)},
               {10030, 900, {900}, 10030, fullHp(10030)},
               {10030, 900, {900, 5}, 10007, 77}};  // no such level: the record keeps its own
  for (auto& each : cases) {
    // The record starts at another level and health than the fight, so a result worked out from
    // the record instead of the fight would show. The total of 5000 is likewise taken over from
    // the fight and not added up from the rounds.
    UnionBossData boss{.BossId = 10007, .ChallengeTimes = 2, .CurHp = 77};
    UnionBossBattleData fight;
    fight.StartBossId = each.startId;
    fight.StartHp = each.startHp;
    fight.UnionTotalDamage = 5000;
    for (int64_t damage : each.damages)
      fight.RoundDamages.push_back(New<UnionBossDamageResult>(damage));
    boss = GuildBoss::AfterFight(boss, fight);
    EXPECT_EQ(std::tie(boss.BossId, boss.CurHp), std::tie(each.endId, each.endHp));
    EXPECT_EQ(boss.ChallengeTimes, 1);
    EXPECT_EQ(boss.TotalDamage, 5000u);
  }
}

struct GuildBossTest : Serving<VeteranTest> {
  void OpenBoss() { Play("until DoingItem1028\ntap DoingItem1028\nuntil StartBtn\nwait 0.2"); }
  void CloseResult() { Play("until UnionBossRewardUIView\nwait 0.3\ntap Bg"); }
  // Asks for the current run on each call. Once time has been skipped, that may be a new run, so
  // call this again instead of keeping an earlier reference.
  Sandbox::GuildBossFight& FightOnServer() {
    return Sandbox::CurrentBossRun(Pilot().Server()).Fights[Client().UnionId];
  }
  // So that the veteran's fight has a single round.
  void MoveToLastLevel() {
    // LevelIndex counts from 0, so this is the thirtieth level, which no further level follows.
    // Without wounds it stands at full health.
    FightOnServer().LevelIndex = 29;
    FightOnServer().Wounds = 0;
  }
};

TEST_F(GuildBossTest, AFlightEndsNoRun) {
  // The damage serves as a mark: a newly begun run would not have it.
  FightOnServer().Shares["10000901"].Damage = 500'000;
  // The sign in these zone names runs against the usual one: CET-1 is an hour ahead of UTC, JST-9
  // nine hours ahead and HST10 ten hours behind. The player thus moves far to both sides.
  for (auto* zone : {"CET-1", "HST10", "JST-9"}) {
    ChooseTimeZone(zone);
    EXPECT_EQ(FightOnServer().Shares["10000901"].Damage, 500'000) << zone;
  }
}

TEST_F(GuildBossTest, ANewRunGoesOnWhereItHasNotBegunYet) {
  auto& server = PlayerOnServer().server;
  auto start = [&] { return Sandbox::CurrentBossRun(server).Start; };
  // Goes on by the hour until there is a run with another start and that start has passed. Both
  // conditions are needed, because the next run can already be the current one before it opens.
  for (int64_t former = start(); start() == former || start() > Time::UnixSeconds();)
    SkipSeconds(3600);
  FightOnServer().Shares["10000901"].Damage = 500'000;
  // Far to the west the local clock is still short of the hour at which the run began. The run
  // must go on all the same and keep its damage.
  ChooseTimeZone("HST10");
  EXPECT_EQ(FightOnServer().Shares["10000901"].Damage, 500'000);
}

TEST_F(GuildBossTest, HeStaysAwayWhileHisNextRunIsKnown) {
  // Three days on, the boss is closed. The tap must bring the notice and not the screen with
  // StartBtn, even for a moment.
  Play(R"(skip 3d
          tap UnionBtn
          until "until it opens"
          wait 0.5
          tap BossBtn
          until "This isn't open right now"
          gone StartBtn 0)");
  EXPECT_EQ(DataManager::Instance().unionBossData->RemainTime, 0);
}

TEST_F(GuildBossTest, AfterASkipTheScreenAndTheKeptRecordShowWhatTheServerHas) {
  // Starting at the first level with full health lets one fight pass several levels, which the
  // check of LevelIndex below makes sure of.
  FightOnServer().LevelIndex = 0;
  FightOnServer().Wounds = 0;
  OpenBoss();
  Play("tap StartBtn\nuntil SkipBtn\ntap SkipBtn\ngone SkipBtn 0.1");
  CloseResult();
  auto& fight = FightOnServer();
  ASSERT_GT(fight.LevelIndex, 2);
  const UnionBossData& kept = *DataManager::Instance().unionBossData;
  EXPECT_EQ(kept.BossId, fight.Level().Id);
  EXPECT_EQ(kept.CurHp, fight.Health());
  EXPECT_EQ(int64_t(kept.TotalDamage), fight.Damage);
  EXPECT_EQ(kept.ChallengeTimes, 1);
  // The end time was fixed when the reply came, and the clock has gone on since. With a RemainTime
  // of 100, there may be 98 to 100 seconds left.
  EXPECT_LE(kept.BossEndTime - Time::UnixSeconds(), kept.RemainTime);
  EXPECT_GT(kept.BossEndTime - Time::UnixSeconds(), kept.RemainTime - 3);
  Play(fmt::format("until BossSkeleton\nexpect BossLevel {}\nexpect BossHpText \"{}/\"",
                   fight.Level().Name, Utils::NumberToString(fight.Health())));
}

TEST_F(GuildBossTest, AReplayCannotBeLeftAndTheHeroStandsAgainAfterIt) {
  // With a single round, the one damage number on the screen is also the total that the result
  // names.
  MoveToLastLevel();
  OpenBoss();
  // CloseBtn is tapped over and over during the replay. The boss still gets to strike, so the taps
  // haven't closed the screen.
  Play("tap StartBtn\nuntil TouchShield\nalways tap CloseBtn");
  Play("until BossAttackSkeleton\ngone SkipBtn 0\nuntil normalDemage(Clone)");
  // The reference empties when its node is destroyed. That it is empty after the fight shows that
  // the hero now standing there is a new body and not the fallen one.
  Ref<Node> fallen = BattleEffects::Container()->Find("BattleEntity_Man");
  ASSERT_TRUE(fallen);
  std::string dealt = Scene::Find("DamageText")->Get<Text>()->GetText();
  Play("never tap CloseBtn\nuntil UnionBossRewardUIView\nexpect ContentText \": " + dealt + "\"");
  CloseResult();
  Play("until StartBtn\nuntil BattleEntity_Man\ngone BossName 0\nwait 0.5");
  EXPECT_FALSE(fallen);

  // The container is shared with other screens, so closing this one may remove its own bodies but
  // not a node that somebody else put there.
  Ref<Node> foreign = Node::Make("foreign", BattleEffects::Container());
  Play("tap CloseBtn\nwait 0.3");
  EXPECT_THAT(BattleEffects::Container()->Children(), ElementsAre(foreign.Get()));
}

TEST_F(GuildBossTest, TheHealthBarStaysOnTheScreenWhenTheWindowChangesDuringAFight) {
  OpenBoss();
  Play("tap StartBtn\nuntil normalDemage(Clone)");
  // The window first grows or shrinks to 2400 and then goes to 1920. At 1920 the name must have
  // its top below 1920 and its lower edge above 1720, so it follows the upper edge of the screen.
  for (float height : {2400, 1920}) {
    Screen::Resize({1080, height});
    Pass(0.1);
    Rect name = ScreenRect(*Scene::Find("BossName"));
    EXPECT_LT(name.Top(), height);
    EXPECT_GT(name.y, height - 200);
  }
}

TEST_F(GuildBossTest, AStageThatClosesLeavesTheBodiesOfAnotherScreen) {
  // The campaign's screen is opened first and closed while the boss is already showing. Both put
  // their bodies in one container, so clearing all of it would leave the boss without a fight.
  Play("tap AdventureBtn\nuntil BtnChallenge");
  UIManager::Instance().OpenScreen("UnionBossMainUIContext");
  Pass(0.5);
  UIManager::Instance().Close<AdventureCurtainUIContext>();
  Play("wait 0.5\ntap StartBtn\nuntil normalDemage(Clone)");
}

TEST_F(GuildBossTest, ALateReplyIsReplayedOnceAndARefusalCostsNothing) {
  MoveToLastLevel();
  OpenBoss();
  // Three taps lead to two requests. The first is refused and leaves both attempts, the second
  // waits four seconds for its reply, and the third falls into that wait and must send nothing.
  Play(R"(server refuse UnionBossChallenge 1
          tap StartBtn
          wait 1
          expect ChallengeTimesText "Attempts left: 2"
          server delay UnionBossChallenge 4 1
          tap StartBtn
          wait 3.3
          tap StartBtn)");
  CloseResult();
  EXPECT_EQ(DataManager::Instance().unionBossData->ChallengeTimes, 1);
  EXPECT_EQ(Sent("UnionBossChallenge").size(), 2u);
}

TEST_F(GuildBossTest, TheBossGivesWayToAFriendlyFightFromItsRanking) {
  OpenBoss();
  // The pointer is used again after the friendly fight, so the body has to be hidden and shown
  // again, not destroyed and rebuilt.
  auto* hero = BattleEffects::Container()->Find("BattleEntity_Man")->Get<CanvasGroup>();
  Play(R"(tap RankBtn
          until PersonRewardBtn
          wait 0.3
          tap PersonRewardBtn
          tap Top1
          until RoleDetailUIView
          wait 0.5
          tap BattleBtn
          until PvPBattleUIView
          gone PersonRewardBtn 1)");
  EXPECT_EQ(hero->Alpha(), 0);
  Play("always tap skipBtn\nalways tap CloseBtn while PvPBattleUIView\nuntil PersonRewardBtn 60");
  Pass(0.1);
  EXPECT_EQ(hero->Alpha(), 1);
}

TEST_F(GuildBossTest, TheServerKeepsTriesHornsAndTimes) {
  // Asking for one horn more than there are and asking for a negative number are both refused. The
  // count then falls by exactly one, so neither refusal has cost anything.
  int64_t horns = PlayerOnServer().Count(Props::WarHorn);
  EXPECT_NE(RefusalOf("AddUnionBossChallengeTimes", {std::to_string(horns + 1)}), "");
  EXPECT_NE(RefusalOf("AddUnionBossChallengeTimes", {"-1"}), "");
  EXPECT_EQ(RefusalOf("AddUnionBossChallengeTimes", {"1"}), "");
  EXPECT_EQ(PlayerOnServer().Count(Props::WarHorn), horns - 1);
  EXPECT_EQ(RefusalOf("UnionBossChallenge"), "");

  // The free try lapses with the day, and the horn's keeps.
  Play("skip 1d");
  // On the first day there were two free tries and one from the horn, and one fight was made. The
  // new day brings two free tries again, and with the horn's that makes three.
  for (int fights = 0; fights < 3; ++fights) EXPECT_EQ(RefusalOf("UnionBossChallenge"), "");
  EXPECT_EQ(RefusalOf("UnionBossChallenge"), "No attempts are left");

  // Three days have passed by now, so the boss and the shop that goes with it are both closed.
  Play("skip 2d");
  EXPECT_EQ(RefusalOf("UnionBossChallenge"), "This isn't open right now");
  EXPECT_EQ(RefusalOf("DragonCrystalPay", {"1201"}), "This isn't open right now");
  Play("skip 1d");
  Sandbox::LeaveGuild(PlayerOnServer());
  EXPECT_EQ(RefusalOf("UnionBossChallenge"), "Join an Alliance first");
}

TEST_F(GuildBossTest, UnusedTriesAndTheFreePackLoseTheirDotsWhenTheBossLeaves) {
  // The dot must be lit after two days, while the boss can still be fought, and go out on the
  // third, when it has closed.
  Play(R"(tap UnionBtn
          until BossBtn/Node/redpointDisplay
          skip 2d
          wait 0.2
          until BossBtn/Node/redpointDisplay 0.1
          skip 1d
          gone BossBtn/Node/redpointDisplay)");
}

TEST_F(GuildBossTest, RivalsWearTheBossDownAndAFighterGetsBothPrizesOnce) {
  auto prizes = [&] {
    std::vector<std::string> contents;
    for (auto& mail : Sandbox::MailsOf(PlayerOnServer()))
      if (mail->Title == "Alliance Boss: your place") contents.push_back(mail->Content);
    return contents;
  };
  // A fight of his own is what entitles the player to the second, personal prize.
  RefusalOf("UnionBossChallenge");
  int64_t damage = FightOnServer().Damage;
  Play("skip 2d");
  EXPECT_GT(FightOnServer().Damage, damage);
  EXPECT_THAT(prizes(), ElementsAre());

  // The pauses between the skips let the server act on each stretch of time. The further days
  // after the closing must not bring the two mails a second time.
  Play("skip 1d\nwait 0.1\nskip 1d\nwait 0.1\nskip 3d\nwait 0.1");
  EXPECT_THAT(prizes(), ElementsAre(testing::StartsWith("Your Alliance finished"),
                                    testing::StartsWith("You finished")));
}

TEST_F(GuildBossTest, TheUseDialogOffersNoMoreThanThePlayerMayHave) {
  auto& row = *Lookup<ShopConfig>(101);  // ten times at most
  int64_t price = row.BuyCostCount;
  constexpr int32_t kPlain = UnionBossUsePropDialogUIView::kNoExchange;
  // The last column is the highest count that the dialog may confirm. One coin short of three
  // prices pays for 2, nine exchanges out of ten leave 1 whatever the player owns, and ten leave
  // none.
  const struct {
    int32_t id, exchanged, paidWith;
    int64_t owned, most;
  } cases[] = {{Props::WarHorn, kPlain, Props::WarHorn, 2, 2},
               {Props::WarHorn, kPlain, Props::WarHorn, 0, 0},
               {row.Id, 0, row.BuyCostId, 3 * price - 1, 2},
               {row.Id, 9, row.BuyCostId, 100 * price, 1},
               {row.Id, 10, row.BuyCostId, 100 * price, 0}};
  for (auto& each : cases) {
    SetPropsCount(each.paidWith, each.owned);
    // Stays at two zeros when nothing is confirmed, which is what the rows with a highest count of
    // 0 expect.
    std::pair<int32_t, int64_t> confirmed;
    auto* dialog =
        UIManager::Instance().Open<UnionBossUsePropDialogUIContext>(each.id, each.exchanged);
    dialog->OnViewCreated(dialog, [&](BuyConfirmView* view) {
      view->BuyConfirmCallback.Add([&](int32_t id, int64_t count) { confirmed = {id, count}; });
    });
    // Three taps go past every highest count in the table, so the dialog itself has to stop the
    // number.
    Play("until AddBtn\nwait 0.3\ntap AddBtn\ntap AddBtn\ntap AddBtn");
    if (each.exchanged == 0) Play("until \"You get 100\"");
    Play("tap PurchaseBtn");
    // Nothing can be confirmed here for one of two reasons. Without any horns a guide to getting
    // them opens, and with all exchanges used a notice appears. Either way the dialog stays open
    // and has to be closed by hand.
    if (each.most == 0)
      Play(each.owned == 0 ? "until BackpackPropsGuideUIView\nwait 0.4\ntap "
                             "BackpackPropsGuideUIView/btnMask\nwait 0.4\ntap CloseBtn"
                           : "until \"No purchases are left\"\ntap CloseBtn");
    Play("gone UnionBossUsePropDialogUIView");
    EXPECT_EQ(confirmed, std::pair(each.most ? each.id : 0, each.most));
  }
}

}  // namespace

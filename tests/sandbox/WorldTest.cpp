/*
 * Runs the sandbox server's world on a temporary server file and checks its rankings, rivals,
 * guilds, payments, bonuses and calendar. Most tests prepare an account, move the clock and
 * compare what the world then says, some of them again after Restart has read the same file anew.
 * The tests on OnlineWorldTest go through a connected client instead: they change the player on
 * the server or move the clock, let time pass, and then read the client's copy.
 */
#include <algorithm>
#include <map>
#include <optional>
#include <set>

#include "engine/base/Calendar.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Times.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Ranking.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/GuildWar.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Mail.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Ranks.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/kingdom/Staging.h"
#include "tests/Clock.h"
#include "tests/Serving.h"

namespace Sandbox {
namespace {

using GeneralRank::GeneralRankData;
using GeneralRank::GeneralRankUser;

// The index counts from 0 and the rank from 1. A player without a score has index -1 and so gets
// rank 0.
Command ladder("TestLadder", [](Player& player) {
  Ranking ranking(player, PowerOf);
  auto rows = ranking.Rows<GeneralRankUser>(50);
  return GeneralRankData{rows, ranking.own.index + 1, ranking.own.score};
});

// The one player whom the blessing below touches. The blessing is registered for the whole
// program, so a test that sets this must clear it again, or later calculations would compare
// against a player who may be gone.
Player* blessed = nullptr;
PowerShare blessing([](Player& player, AttributeInfo& hero) {
  if (&player != blessed) return;
  hero.AttackBonus += 0.5f;
  AddAttribute(hero, int32_t(BonusTypeEnum::Attack), 90);
  AddAttribute(hero, int32_t(BonusTypeEnum::AntAttr), 0.25);
});

struct WorldTest : CleanTest {
  // Optional so that it can be rebuilt in place: emplace destroys the old server before the new
  // one opens the file.
  std::optional<Server> server{std::in_place, TempFolder() + "/server.json", ""};

  Player& Prepare(Start start) {
    server->PrepareAccount(start);
    // Relies on the account prepared last standing at the end of the list.
    return *Everybody(*server).back();
  }
  void Restart() { server.emplace(TempFolder() + "/server.json", ""); }
  static void SkipDays(int64_t days) { SkipSeconds(days * 86'400); }
  std::vector<int64_t> RivalsPowers() {
    std::vector<int64_t> powers;
    for (Player* rival : Rivals(*server)) powers.push_back(PowerOf(*rival));
    return powers;
  }
  int64_t CountRivalsAbove(int32_t level) {
    return std::ranges::count_if(
        Rivals(*server), [&](Player* rival) { return rival->data.GameData->Level > level; });
  }
};

TEST_F(WorldTest, ALadderOfFiveLinesShowsFacesAroundThePlayer) {
  Player& player = Prepare(Start::Veteran);
  auto reply = ServeFor<GeneralRankData>(player, "TestLadder");
  ASSERT_EQ(reply.List.size(), 50u);
  // Between 11 and 34 of 50, so that there are faces both above and below the player.
  EXPECT_THAT(reply.MyRank, testing::AllOf(testing::Gt(10), testing::Lt(35)));
  EXPECT_EQ(reply.List[reply.MyRank - 1]->RoleId, player.id);
  EXPECT_EQ(reply.MyValue, player.data.AttributeInfo->BattleValue);

  std::set<std::string> names;
  std::set<int32_t> avatars;
  int64_t previous = INT64_MAX;
  for (auto& row : reply.List) {
    names.insert(row->PlayerName);
    avatars.insert(row->Avatar);
    // The exchange hands out the BattleValue of the row above and stores this row's for the next
    // one, which checks the descending order. INT64_MAX lets the first row pass.
    EXPECT_LE(row->Value, std::exchange(previous, row->BattleValue));
    EXPECT_EQ(Lookup<AppearanceConfig>(row->Outward)->Type, 1);
    EXPECT_EQ(Lookup<AppearanceConfig>(row->Avatar)->Type, 2);
    EXPECT_EQ(Lookup<AppearanceConfig>(row->AvatarFrame)->Type, 3);
    // The row's level must fit its stage, whose limit stands in the row with id 20000 plus the
    // stage.
    EXPECT_GE(Lookup<LevelTaskConfig>(20000 + row->Stage)->MaxLevel, row->Level);
  }
  EXPECT_EQ(names.size(), 50u);
  EXPECT_GE(avatars.size(), 8u);
}

TEST_F(WorldTest, ARankingLeavesOutWhoHasNoScore) {
  Player& player = Prepare(Start::New);
  // The player scores 0 here and the rivals do not, so the player gets no place and the places are
  // as many as the rivals.
  auto score = [](Player& each) { return IsRivalId(each.id) ? MadeUpScore(each, "Tower", 20) : 0; };
  Ranking ranking(player, score);
  EXPECT_EQ(ranking.own.index, -1);
  EXPECT_EQ(ranking.places.size(), size_t(kRivalCount));
  EXPECT_GT(ranking.places.front().score, ranking.places.back().score);
  // A second ranking must put the same rival in eighth place: made-up scores are repeatable.
  EXPECT_EQ(Ranking(player, score).places[7].player, ranking.places[7].player);
  EXPECT_THROW(FindCharacter(*server, "12345"), Refusal);
}

TEST_F(WorldTest, RivalsOutliveARestartAndGrowAsDaysPass) {
  Prepare(Start::New);
  auto powers = RivalsPowers();
  auto avatar = Rivals(*server)[40]->data.Avatar;
  // Another seed before the restart, so that equal powers cannot come from drawing the same random
  // numbers again.
  Random::Seed(99);
  Restart();
  EXPECT_EQ(RivalsPowers(), powers);

  SkipDays(7);
  auto later = RivalsPowers();
  int grown = 0;
  for (int i = 0; i < kRivalCount; ++i) {
    // No rival may lose power within the week, and more than 50 of them must gain some.
    EXPECT_GE(later[i], powers[i]) << i;
    grown += later[i] > powers[i];
  }
  EXPECT_GT(grown, 50);
  EXPECT_EQ(Rivals(*server)[40]->data.Avatar, avatar);

  SkipDays(3650);
  EXPECT_GT(CountRivalsAbove(219), 30);  // at the last level
}

TEST_F(WorldTest, RivalsCatchUpOvernight) {
  PlaceAtLevel(Prepare(Start::New), 100);
  // Nobody is above the player on the day of the jump to level 100. One night later 16 to 24
  // rivals are.
  EXPECT_EQ(CountRivalsAbove(100), 0);
  SkipDays(1);
  EXPECT_THAT(CountRivalsAbove(100), testing::AllOf(testing::Gt(15), testing::Lt(25)));
}

TEST_F(WorldTest, RivalsGoAheadOfWhoPlaysEverySecondDay) {
  Player& player = Prepare(Start::New);
  // The result is dropped: the rivals are just looked up once before the player jumps to level 60.
  Rivals(*server);
  PlaceAtLevel(player, 60);
  SkipDays(2);
  // At least 24 after two days in which nobody looked at the rivals, about the most that the test
  // before allows for one night.
  EXPECT_GT(CountRivalsAbove(60), 23);
}

TEST_F(WorldTest, GuildsKeepTheirMembersAndALeader) {
  Player& player = Prepare(Start::New);
  auto guilds = Guilds(*server);
  ASSERT_EQ(guilds.size(), 6u);
  EXPECT_GT(guilds[0]->BattleValue, guilds[5]->BattleValue);
  Player& leader = FindCharacter(*server, guilds[0]->Members[0]->RoleId);
  EXPECT_EQ(guilds[0]->Members[0]->RoleName, leader.data.Name);
  EXPECT_THROW(JoinGuild(leader, *guilds[1]), Refusal);
  EXPECT_FALSE(GuildOf(player));

  // The founder leaves a guild of two, so the other member inherits the leadership, and this has
  // to survive the restart.
  auto founded = FoundGuild(player, "Robins", 2);
  LeaveGuild(leader);
  JoinGuild(leader, *founded);
  LeaveGuild(player);
  // A copy, because leader refers to a player of the server that Restart destroys.
  std::string id = leader.id;
  Restart();
  Player& heir = FindCharacter(*server, id);
  EXPECT_EQ(GuildOf(heir)->Name, "Robins");
  EXPECT_EQ(GuildOf(heir)->Members[0]->Job, GuildJob::Leader);
  // The heir was the last member, so the guild ends with this and the count is back at six.
  LeaveGuild(heir);
  EXPECT_EQ(Guilds(*server).size(), 6u);
}

// Fights the same guild war three times, each time on a server file of its own. The first run
// claims everything and notes the gain. The other two leave or disband the guild without claiming,
// and their mail must bring exactly the same items.
TEST_F(WorldTest, WhoLeavesAGuildIsMailedWhatCouldBeClaimedThere) {
  const std::pair<const char*, Words> claims[] = {{"GetUnionActivityReward", {}},
                                                  {"GetUnionTaskReward", {}},
                                                  {"GetUnionChallengeReward", {}},
                                                  {"GetUnionChallengeDamageReward", {}},
                                                  {"DKGetAchievementChargedReward", {"1"}},
                                                  {"DKGetAchievementChargedReward", {"2"}},
                                                  {"DKUseAllTreasureMap", {}},
                                                  {"DKGetScalePoint", {}}};
  const int64_t battle =
      GuildWar::StageTimes(GuildWar::Now().event, GuildWar::Stage::Battle, 1).start;
  std::map<int32_t, int64_t> claimed;
  // The claims must come first, since the other two runs are compared with what they yield.
  for (std::string end : {"claims", "leaves", "disbands"}) {
    // One second into the battle. The clock is set before the server is built, so that each run
    // begins at the same moment.
    Time::SetUnixMilliseconds((battle + 1) * 1000);
    server.emplace(TempFolder() + "/" + end + ".json", "");
    Player& player = Prepare(Start::Veteran);
    for (const char* order : {"calm", "raid"}) GuildWar::StageBattle(player, {order});
    SkipSeconds(600);
    GuildWar::VisitEvent(player);
    ServeFor(player, "UnionChallenge");
    if (end == "claims") {
      // Counts are subtracted before the claims and added after them, which leaves the gain: 100
      // before and 130 after give 30.
      for (auto& [id, count] : player.data.GameData->Asserts) claimed[id] -= count;
      // An empty refusal means that the command was granted.
      for (auto& [command, words] : claims) EXPECT_EQ(RefusalFor(player, command, words), "");
      for (auto& [id, count] : player.data.GameData->Asserts) claimed[id] += count;
      // Items that did not change would stand here with 0, but they are in no mail, and the maps
      // are compared entry by entry.
      std::erase_if(claimed, [](auto& gain) { return gain.second == 0; });
      continue;
    }
    // Fetched before leaving, as GuildOf finds nothing afterwards and the player is to come back
    // to this guild.
    auto guild = GuildOf(player);
    if (end == "leaves")
      LeaveGuild(player);
    else
      ServeFor(player, "DismissUnion");
    std::map<int32_t, int64_t> mailed;
    for (auto& mail : MailsOf(player))
      if (mail->Content.starts_with("You are no longer a member"))
        for (auto& item : mail->Props) mailed[item->Id] += item->Count;
    EXPECT_EQ(mailed, claimed) << end;
    // A disbanded guild cannot be joined again, so the rest is for the run that leaves.
    if (end == "disbands") continue;
    // A detour through another guild and back must not open the mailed rewards a second time.
    JoinGuild(player, *SavedGuilds(*server)[5]);
    LeaveGuild(player);
    JoinGuild(player, *guild);
    for (auto& [command, words] : claims)
      EXPECT_NE(RefusalFor(player, command, words), "") << command;
  }
}

TEST_F(WorldTest, PayingTakesAllOrNothing) {
  Player& player = Prepare(Start::New);
  Grant(player, ItemsOf({Props::Gold, Props::Gems}, {100, 10}));
  // With 100 gold and 10 gems, the first price fails at the gems although the gold would do, the
  // second asks for 120 gold in two parts, and the third is negative. None of them may take any
  // gold.
  for (const Items& price :
       {Items{{Props::Gold, 50}, {Props::Gems, 11}}, Items{{Props::Gold, 60}, {Props::Gold, 60}},
        Items{{Props::Gold, -5}}}) {
    EXPECT_THROW(Pay(player, price), Refusal);
    EXPECT_EQ(player.Count(Props::Gold), 100);
  }
  Pay(player, ItemsOf({"10001:70", "10002:10"}));
  EXPECT_EQ(player.Count(Props::Gold), 30);
  EXPECT_EQ(player.Count(Props::Gems), 0);
}

TEST_F(WorldTest, BonusesMultiplyWhatAllFeaturesAdd) {
  Player& player = Prepare(Start::New);
  auto plain = AttributesOf(player);
  blessed = &player;
  auto hero = AttributesOf(player);
  blessed = nullptr;
  EXPECT_EQ(plain.Attack, 10);
  // The blessing's 90 joins the plain 10 before the bonus of one half multiplies the sum: 100 *
  // 1.5 = 150. Multiplying first would give 105.
  EXPECT_EQ(hero.Attack, 150);
  EXPECT_EQ(hero.AntAttr, 0.25f);
  // The 140 more attack count 10 each and the 25 hundredths of AntAttr 100 each, 3900 together.
  EXPECT_EQ(hero.BattleValue - plain.BattleValue, 140 * 10 + 25 * 100);
}

TEST_F(WorldTest, WeeksAndSeasonsStartOnMondayAtMidnight) {
  // Monday is day 1, so this goes to the next Monday: from a Wednesday, day 3, it skips 5 days.
  SkipDays(8 - DayOfWeek());
  EXPECT_EQ(Calendar::Now().Days() % 7, 4);  // 1970-01-05 was a Monday
  for (auto period : {Today, ThisWeek, ThisSeason}) {
    Period now = period();
    EXPECT_EQ(Calendar::Local(now.end).seconds % 86400, 0);
    // One second before the end, 1 second is left. At the end itself the next period has already
    // begun, with the next number and without a gap.
    Time::SetUnixMilliseconds(now.end * 1000 - 1000);
    EXPECT_EQ(period().SecondsLeft(), 1);
    Time::SetUnixMilliseconds(now.end * 1000);
    EXPECT_EQ(period().number, now.number + 1);
    EXPECT_EQ(period().start, now.end);
    // The clock moves on through the loop: the day that began on Monday ends on a Tuesday, and the
    // week and the season end on Mondays.
    EXPECT_EQ(DayOfWeek(), period == Today ? 2 : 1);
  }
}

TEST_F(WorldTest, ADayEndsWhenItsDateDoesAlsoIfSummerTimeSkipsMidnightOrRepeatsIt) {
  // New York, Santiago, Cairo, the Azores, Amman before 2022, and Lord Howe with its half hour.
  for (auto* timeZone : {"EST5EDT,M3.2.0,M11.1.0", "<-04>4<-03>,M9.1.6/24,M4.1.6/24",
                         "EET-2EEST,M4.5.5/0,M10.5.4/24", "<-01>1<+00>,M3.5.0/0,M10.5.0/1",
                         "EET-2EEST,M3.5.4/24,M10.5.5/1", "<+1030>-10:30<+11>-11,M10.1.0,M4.1.0"}) {
    ChooseTimeZone(timeZone);
    // 366 steps cross both clock changes of a year in each zone.
    for (int day = 0; day < 366; ++day) {
      SkipDays(1);
      int64_t end = Today().end, date = Calendar::Now().Days();
      // The second before the end still has today's date, and the end itself has tomorrow's.
      ASSERT_EQ(Calendar::Local(end - 1).Days(), date) << timeZone;
      ASSERT_EQ(Calendar::Local(end).Days(), date + 1) << timeZone;
      ASSERT_EQ(Time::UnixSeconds() + Utils::GetNowTimeTill2400(), end) << timeZone;
      // On a day of 23 or 25 hours, adding 20 hours to its start could give 21 or 19 o'clock
      // instead.
      ASSERT_EQ(Calendar::Local(TimeOnDay(DayNumber(), 20, 0)).Hour(), 20) << timeZone;
    }
  }
}

TEST_F(WorldTest, SeasonsCountFromTheMondayOfTheServersOpening) {
  SkipDays(9);
  Prepare(Start::New);
  int64_t monday = ThisWeek().start;
  EXPECT_EQ(ThisSeason().start, monday);
  // The season of the opening still runs after 20 days, also for a server that has read the
  // opening from its file. Seven days later a new one has begun with the current week.
  SkipDays(20);
  Restart();
  EXPECT_EQ(ThisSeason().start, monday);
  SkipDays(7);
  EXPECT_EQ(ThisSeason().start, ThisWeek().start);
}

struct OnlineWorldTest : VeteranTest {
  // Takes whatever stamina there is, so that any seen later must have come with a new day.
  void SpendStamina() {
    Pay(PlayerOnServer(), {{Props::Stamina, PlayerOnServer().Count(Props::Stamina)}});
  }
};

TEST_F(OnlineWorldTest, ANewDayReachesThePlayerOnce) {
  EXPECT_EQ(Client().ServerOpenDay, Veteran::kDays);
  SpendStamina();
  // Three days skipped at once count as three for the server's age. The hour skipped below stays
  // within the day and brings no stamina.
  Play("skip 3d\nexpect synced");
  EXPECT_EQ(Client().ServerOpenDay, Veteran::kDays + 3);
  EXPECT_GT(Client().GetPropsCount(Props::Stamina), 0);
  SpendStamina();
  Play("skip 1h\nexpect synced");
  EXPECT_EQ(Client().GetPropsCount(Props::Stamina), 0);
}

TEST_F(OnlineWorldTest, DaysGoOnAfterTheClockWasAhead) {
  int64_t ahead = 400 * 86'400;
  App().SkipTime(ahead);
  // Gives the server time to notice the date 400 days ahead before the clock goes back. The days
  // that follow are earlier than that one and must still bring stamina.
  Pass(1);
  App().SkipTime(-ahead);
  for (int day = 1; day <= 2; ++day) {
    SpendStamina();
    Play("skip 1d");
    EXPECT_GT(Client().GetPropsCount(Props::Stamina), 0) << "day " << day;
  }
}

TEST_F(OnlineWorldTest, AWrongDateChangesNeitherTheSeasonNorTheServersAge) {
  int64_t season = ThisSeason().start;
  for (int64_t days : {400, -400, 9, -9, -1}) {
    // There and back again, such as 9 days ahead and then 9 back, so the clock ends where it
    // began. Each time some time passes for the server to notice the date.
    for (int64_t moved : {days, -days}) {
      App().SkipTime(moved * 86'400);
      Pass(1.5);
    }
    EXPECT_EQ(ThisSeason().start, season) << days;
    EXPECT_EQ(Client().ServerOpenDay, Veteran::kDays) << days;
  }
}

TEST_F(OnlineWorldTest, ExperienceRaisesLevelAndPowerUpToTheLastLevel) {
  int64_t power = Client().AttributeInfo->BattleValue;
  BeginRank(PlayerOnServer(), 28);
  PlayerOnServer().Push("UpgradeTask", Server().UpgradeTask);
  // 2^40 is far more than the levels take. The level stops at 220 and some experience is left over
  // in TotalExp.
  AddExp(PlayerOnServer(), int64_t(1) << 40);
  Play("expect synced");
  EXPECT_EQ(Client().GameData->Level, 220);
  EXPECT_GT(Client().GameData->TotalExp, 0);
  EXPECT_GT(Client().AttributeInfo->BattleValue, power);
}

}  // namespace
}  // namespace Sandbox

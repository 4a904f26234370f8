#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <set>

#include "engine/base/Time.h"
#include "foundation/config/Props.h"
#include "net/commands/GuildWar.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "records/guild/HexMap.h"
#include "sandbox/Handler.h"
#include "sandbox/world/GuildWar.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/kingdom/Battle.h"
#include "sandbox/world/kingdom/Staging.h"
#include "tests/Clock.h"
#include "tests/Serving.h"

namespace Sandbox::GuildWar {
namespace {

using namespace DezariDozeror::DTO;

struct WarProfile {
  std::string Name, UnionName;
  FIELDS(Name, UnionName)
};

std::vector<Event> endedWars;
EndListener noteEndedWar([](Server&, const Event& event) { endedWars = {event}; });

struct GuildWarServerTest : CleanTest {
  std::optional<Server> server;
  Player* player = nullptr;
  const int64_t number = Now().event;

  GuildWarServerTest() {
    endedWars.clear();
    Restart();
  }
  void Restart() {
    server.emplace(TempFolder() + "/server.json", "");
    server->PrepareAccount(Start::Veteran);
    player = Everybody(*server).back();
  }
  void GoTo(Stage stage, int32_t round = 1, int64_t second = 1) {
    SkipSeconds(StageTimes(number, stage, round).start + second - Time::UnixSeconds());
  }
  void JoinCalmBattle() {
    GoTo(Stage::Battle);
    StageBattle(*player, {"calm"});
  }

  template <class Reply = bool>
  Reply Ask(const std::string& command, const Words& words = {}) {
    Reply reply{};
    Json::Read(ServeFor(*player, command, words), reply);
    return reply;
  }
  std::string RefusalOf(const std::string& command, const Words& words = {}) {
    return RefusalFor(*player, command, words);
  }
  MapStatus Status() {
    return Ask<MapStatus>("DKGetMapStatus", {Ask<GroupIdsResponse>("DKGetGroups").Me});
  }
  TileStatus Tile(int32_t site) { return Ask<TileStatus>("DKGetTileStatus", {Param(site)}); }
  HealingRoomInfo Room() { return Ask<HealingRoomInfo>("DKGetEnergy", {player->id}); }

  static const Board::Site& Site(int32_t site) { return Board::Get().sites[site]; }
  static std::string Param(int32_t site) {
    return fmt::format("({};{};0)", Site(site).top.x, Site(site).top.y);
  }
  static int32_t FirstOfType(int32_t type) {
    auto& sites = Board::Get().sites;
    return int32_t(std::ranges::find(sites, type, &Board::Site::type) - sites.begin());
  }
  Soldier& Me() { return RequireSeat(*player).soldier; }
  Battle Fight() { return RequireSeat(*player).battle; }
  int32_t Base() { return Board::Get().bases[Me().Side]; }
  int32_t Tower() { return Site(Base()).borders[0]; }
  const Guild& OwnGuild() { return *CurrentEvent(*server).FindGuild(GuildIdOf(*player)); }

  void MarchTo(int32_t site) {
    ASSERT_TRUE(Ask("DKMove", {Param(site)}));
    SkipSeconds(Status().You->Duration);
  }
  void FightOnce(const std::string& roleId = "") {
    ASSERT_TRUE(Ask("DKAttack", {roleId}));
    SkipSeconds(kFightSeconds);
  }
};

TEST_F(GuildWarServerTest, TheStagesFollowEachOtherWithoutGaps) {
  auto schedule = Ask<ScheduleDetails>("DKGetScheduleDetails");
  std::vector<Ptr<RangeTimestamp>> stages = {schedule.RegisterTime};
  for (auto& round : schedule.Rounds) {
    auto& times = *round->RoundTimeInfo;
    stages.insert(stages.end(), {times.StageGrouping, times.StageBattle, times.StageStatistic});
    EXPECT_EQ(times.StageBattle->EndTimestamp - times.StageBattle->StartTimestamp, 25 * 60);
  }
  stages.push_back(schedule.DistributeTime);
  ASSERT_EQ(stages.size(), 11u);
  int64_t time = stages[0]->StartTimestamp;
  for (auto& stage : stages) {
    EXPECT_EQ(stage->StartTimestamp, std::exchange(time, stage->EndTimestamp));
    EXPECT_EQ(MomentAt(stage->StartTimestamp).stage, MomentAt(time - 1).stage);
    EXPECT_NE(MomentAt(time).stage, MomentAt(time - 1).stage);
  }
  EXPECT_EQ(time - stages[0]->StartTimestamp, 2 * 3600);

  LeaveGuild(*player);
  EXPECT_FALSE(Ask<ScheduleDetails>("DKGetScheduleDetails").RegisterTime);
}

TEST_F(GuildWarServerTest, GuildsAndPlayersOfOtherServersHaveCards) {
  auto ids = Ask<std::vector<std::string>>("DKGetJoinedUnions");
  ASSERT_EQ(ids.size(), 16u);
  auto& guilds = CurrentEvent(*server).Guilds;
  Guild foreign = *std::ranges::find_if(guilds, [](auto& g) { return g.ServerId != Server::kId; });
  auto card = Ask<DKUnionInfo>("DKGetUnionInfo", {foreign.Id});
  EXPECT_EQ(card.Name, foreign.Name);
  ASSERT_EQ(card.Members[0]->Job, GuildJob::Leader);
  auto profile = Ask<WarProfile>("GetCrossPlayerInFo", {card.Members[0]->RoleId, card.ServerId});
  EXPECT_EQ(profile.Name, card.Members[0]->RoleName);
  EXPECT_EQ(profile.UnionName, foreign.Name);
  EXPECT_EQ(RefusalOf("DKGetUnionInfo", {"nobody"}), "No such Alliance");
}

TEST_F(GuildWarServerTest, OnlyWhatBordersTheGuildsGroundIsReached) {
  EXPECT_EQ(RefusalOf("DKMove", {Param(0)}), "No battle is running");
  JoinCalmBattle();
  for (int32_t site = 0; site < int32_t(Board::Get().sites.size()); ++site)
    EXPECT_EQ(Tile(site).CanMove, site == Base() || std::ranges::count(Site(Base()).borders, site));
  EXPECT_FALSE(Ask("DKMove", {Param(FirstOfType(TileType::Keep))}));
  EXPECT_EQ(RefusalOf("DKMove", {"(99;99;0)"}), "No building stands there");

  int32_t centre = FirstOfType(TileType::Centre);
  int32_t enemyBase = Board::Get().bases[(Me().Side + 1) % kGuildsOfGroup];
  for (int32_t site : {centre, enemyBase}) Fight().ChangeOwner(Site(site).borders[0], Me().Side);
  const std::pair<int64_t, bool> seconds[] = {{kProtectionEnds - 1, false},
                                              {kProtectionEnds, true},
                                              {kProtectionReturns - 1, true},
                                              {kProtectionReturns, false}};
  for (auto [second, isOpen] : seconds) {
    GoTo(Stage::Battle, 1, second);
    EXPECT_EQ(Tile(centre).CanMove, isOpen) << second;
    EXPECT_EQ(Tile(enemyBase).CanMove, isOpen) << second;
    MapStatus status = Status();
    EXPECT_EQ(status.CanAttackCenter, isOpen);
  }
}

TEST_F(GuildWarServerTest, AnAcceleratedMarchEndsWhenTheClientExpectsIt) {
  JoinCalmBattle();
  int32_t far = FirstOfType(TileType::Centre);
  Fight().ChangeOwner(far, Me().Side);
  EXPECT_NE(RefusalOf("DKAccelerate"), "");
  int64_t gems = player->Count(Props::Gems);
  int32_t promised = Tile(far).MoveDuration;
  ASSERT_TRUE(Ask("DKMove", {Param(far)}));
  EXPECT_FALSE(Ask("DKMove", {Param(Tower())}));
  for (int32_t wait : {3, 2}) {
    SkipSeconds(wait);
    Ask("DKAccelerate");
  }
  EXPECT_EQ(player->Count(Props::Gems), gems - 40);
  auto march = Status().You;
  EXPECT_EQ(march->Duration, promised);
  SkipSeconds(march->RemainingTime() - 1);
  EXPECT_TRUE(Status().You->IsMoving());
  SkipSeconds(1);
  EXPECT_EQ(Status().You->From, Site(far).top);
}

TEST_F(GuildWarServerTest, BeatingTheGuardsTakesABuildingThatThenPaysByTheMinute) {
  JoinCalmBattle();
  const int32_t tower = Tower();
  MarchTo(tower);
  for (int32_t left = Site(tower).guards; left > 0; --left) {
    ASSERT_EQ(Tile(tower).NumberOfDefenders(), left);
    ASSERT_TRUE(Ask("DKAttack", {Tile(tower).NPCs[0]->RoleId}));
    EXPECT_FALSE(Ask("DKAttack", {""}));
    TileStatus during = Tile(tower);
    EXPECT_EQ(during.NumberOfAttackers(), 1);
    EXPECT_EQ(during.NumberOfDefenders(), left);
    SkipSeconds(kFightSeconds);
    EXPECT_EQ(Room().CurrentEnergy, during.FightingPlayers[0]->Attacker->FinalEnergy);
  }
  EXPECT_TRUE(Status().LastTake);
  SkipSeconds(5);  // as a client does that has missed the reply
  EXPECT_TRUE(Status().LastTake);
  EXPECT_FALSE(Status().LastTake);
  EXPECT_EQ(Tile(tower).UnionId, GuildIdOf(*player));
  EXPECT_EQ(Tile(tower).NPCs[0]->UnionId, GuildIdOf(*player));

  GoTo(Stage::Battle, 1, 180);
  const Member& member = *CurrentEvent(*server).FindMember(player->id);
  EXPECT_EQ(member.Score, Site(tower).guards * kScoreForGuard + Site(tower).score);
  EXPECT_EQ(member.Fights.size(), size_t(Site(tower).guards));
  EXPECT_EQ(OwnGuild().Conquests[0]->Position, Site(tower).top);
  EXPECT_EQ(OwnGuild().DragonPoints(), (1 + 3) * Site(tower).score);
  EXPECT_EQ(OwnGuild().Mines.at(0).Mined, 3 * Site(tower).scalesPerMinute);
}

TEST_F(GuildWarServerTest, ARivalBarsTheGuardsAndTheLoserHealsAtTheBase) {
  JoinCalmBattle();
  const int32_t tower = Tower();
  MarchTo(tower);
  EXPECT_EQ(RefusalOf("DKUseDragonFruit", {"1"}), "Return to your base first");
  StageBattle(*player, {"rival"});
  StageBattle(*player, {"energy", "1"});
  EXPECT_FALSE(Ask("DKAttack", {Tile(tower).NPCs[0]->RoleId}));
  std::string rival = Tile(tower).Attackers[0]->RoleId;
  FightOnce(rival);

  MapStatus news = Status();
  EXPECT_TRUE(news.LastLost);
  EXPECT_EQ(news.You->From, Site(Base()).top);
  EXPECT_EQ(news.LastOpponent->RoleId, rival);
  MapStatus next = Status();
  EXPECT_FALSE(next.LastLost);
  EXPECT_EQ(next.WeakenedLevel, 1);
  EXPECT_FALSE(Tile(tower).CanMove);
  EXPECT_FALSE(Ask("DKMove", {Param(tower)}));

  HealingRoomInfo before = Room();
  Ask("DKUpdateEnergy", {"-1"});
  Ask("DKUpdateEnergy", {"300"});
  EXPECT_EQ(Room().CurrentEnergy, before.CurrentEnergy + 300);
  EXPECT_EQ(Room().Energyball->CurrentEnergy, before.Energyball->CurrentEnergy - 300);
  SkipSeconds(10);
  EXPECT_EQ(Room().CurrentEnergy, before.CurrentEnergy + 300 + 10 * before.RecoveryRate);
  Ask("DKResetEnergy", {"999999999999"});
  EXPECT_EQ(Room().CurrentEnergy, before.FightEnergy);

  Me().Energy -= kEnergyOfFruit + 1;
  EXPECT_EQ(RefusalOf("DKResetEnergy", {"1"}), "Energy can be reset once a round");
  int64_t fruit = player->Count(kDragonFruit);
  Ask("DKUseDragonFruit", {"9"});
  EXPECT_EQ(player->Count(kDragonFruit), fruit - 2);
  EXPECT_EQ(Room().CurrentEnergy, before.FightEnergy);
  SkipSeconds(WarEnergy::kWeaknessSecondsPerLevel);
  EXPECT_EQ(Room().WeakenedState->Level, 0);
}

TEST_F(GuildWarServerTest, DefeatsInARowAskForEverMoreEnergy) {
  JoinCalmBattle();
  const int32_t tower = Tower();
  for (int32_t percent : {20, 30, 40, 50, 100, 100}) {
    Fight().Place(Me(), tower);
    Fight().state.Sites[tower].Guards[0] = INT32_MAX;
    FightOnce();
    EXPECT_THAT(Status().LastOpponent->RoleId, testing::HasSubstr("npc"));
    HealingRoomInfo room = Room();
    ASSERT_EQ(room.Config->WeakenedMinEnergy, room.FightEnergy * percent / 100);
    Me().Energy = room.Config->WeakenedMinEnergy - 1;
    EXPECT_FALSE(Tile(tower).CanMove);
    ++Me().Energy;
    EXPECT_TRUE(Tile(tower).CanMove);
  }
}

TEST_F(GuildWarServerTest, WinsDropSpoilsAndMakeAStreak) {
  constexpr int32_t kWins = 100;
  JoinCalmBattle();
  const int32_t tower = Tower();
  MarchTo(tower);
  std::vector<int64_t> before;
  for (Drop drop : kDrops) before.push_back(player->Count(drop.item));
  for (int32_t wins = 0; wins < kWins; ++wins) {
    EXPECT_EQ(bool(Status().ConsecutiveWinPlayer), wins >= 5);
    Me().Energy = Me().MaxEnergy;
    Fight().state.Sites[tower].Guards[0] = 1;
    FightOnce();
  }
  EXPECT_EQ(Status().ConsecutiveWinPlayer->ConsecutiveWin, kWins);
  EXPECT_TRUE(Status().You->ShowUser);
  for (size_t i = 0; i < before.size(); ++i)
    EXPECT_NEAR(player->Count(kDrops[i].item) - before[i], kDrops[i].chance,
                2 + kDrops[i].chance / 2);
}

TEST_F(GuildWarServerTest, TheBuffsForFightsLeaveMoreEnergy) {
  JoinCalmBattle();
  GoTo(Stage::Battle, 1, kBuffsBegin);
  auto energyLeftWith = [&](int32_t buff) {
    Event event = Fight().event;
    BattleState state = Fight().state;
    Battle battle{*server, event, state};
    Soldier& rival = state.Soldiers[0];
    for (Holding& site : state.Sites)
      if (site.BuffId == buff) site.Owner = rival.Side;
    battle.Place(rival, Site(rival.At).borders[0]);
    // One fight may take as many blows with a buff as without.
    int32_t sum = 0;
    for (int32_t guardEnergy = 2000; guardEnergy < 6000; guardEnergy += 500) {
      state.Sites[rival.At].Guards = {guardEnergy};
      EXPECT_TRUE(battle.Attack(rival));
      sum += std::exchange(state.Duels, {}).at(0).AttackerLeft;
      rival.IsFighting = false;
    }
    return sum;
  };
  EXPECT_GT(energyLeftWith(kEnergyBuff), energyLeftWith(kMoveBuff));
  EXPECT_GT(energyLeftWith(kSoldierBuff), energyLeftWith(kMoveBuff));
}

TEST_F(GuildWarServerTest, TheAutomaticAttackEndsWithItsConquestAndMaySpareRivals) {
  JoinCalmBattle();
  EXPECT_FALSE(Ask("DKAuto", {Param(FirstOfType(TileType::Keep)), "True", "False"}));
  const int32_t tower = Tower();
  ASSERT_TRUE(Ask("DKAuto", {Param(tower), "True", "True"}));
  SkipSeconds(2);
  StageBattle(*player, {"rival"});
  SkipSeconds(60);
  EXPECT_TRUE(Tile(tower).OnlyNPC);
  EXPECT_TRUE(CurrentEvent(*server).FindMember(player->id)->Fights.empty());

  ASSERT_TRUE(Ask("DKAuto", {Param(tower), "True", "False"}));
  SkipSeconds(900);
  EXPECT_EQ(Tile(tower).UnionId, GuildIdOf(*player));
  EXPECT_FALSE(Status().AutoMove);
}

TEST_F(GuildWarServerTest, ABuffServesItsHolderFromItsTimeOn) {
  JoinCalmBattle();
  auto buffs = Ask<DKBuffs>("DKGetBuffs");
  ASSERT_EQ(buffs.TileBuffs.size(), 4u);
  int32_t march = Tile(Tower()).MoveDuration, rate = Room().RecoveryRate;
  for (auto& buff : buffs.TileBuffs)
    if (buff->BuffId == kRecoverBuff || buff->BuffId == kMoveBuff)
      Fight().ChangeOwner(Board::Get().SiteAt(buff->Position), Me().Side);
  EXPECT_TRUE(Status().BuffIds.empty());
  EXPECT_EQ(Tile(Tower()).BuffId, -1);
  SkipSeconds(buffs.ActiveTimestamp - Time::UnixSeconds());
  EXPECT_THAT(Status().BuffIds.Copy(), testing::ElementsAre(kRecoverBuff, kMoveBuff));
  EXPECT_LT(Tile(Tower()).MoveDuration, march);
  EXPECT_GT(Room().RecoveryRate, rate);
}

TEST_F(GuildWarServerTest, AGuildWhoseBaseIsStormedIsOutAndLast) {
  JoinCalmBattle();
  const int32_t tower = Tower(), enemySide = (Me().Side + 1) % kGuildsOfGroup;
  const int32_t enemyBase = Board::Get().bases[enemySide], gate = Site(enemyBase).borders[0];
  const int32_t theirs = FirstOfType(TileType::Centre);
  Fight().ChangeOwner(gate, Me().Side);
  Fight().ChangeOwner(theirs, enemySide);
  GoTo(Stage::Battle, 1, kProtectionEnds);
  MarchTo(enemyBase);
  // The defenders come before the guards.
  EXPECT_FALSE(Ask("DKAttack", {Tile(enemyBase).NPCs[0]->RoleId}));
  for (Soldier& soldier : Fight().state.Soldiers)
    if (soldier.Side == enemySide) Fight().Place(soldier, theirs);
  std::ranges::fill(Fight().state.Sites[enemyBase].Guards, 1);
  for (int32_t guard = 0; guard < Site(enemyBase).guards; ++guard) FightOnce();
  EXPECT_TRUE(Status().LastTake);
  EXPECT_EQ(Tile(enemyBase).UnionId, Fight().GuildOn(enemySide).Id);
  EXPECT_EQ(Tile(enemyBase).NumberOfDefenders(), 0);
  EXPECT_EQ(Tile(theirs).UnionId, "");
  EXPECT_EQ(Fight().GuildOn(enemySide).Rounds[0].Place, 4);

  SkipSeconds(1);
  StageBattle(*player, {"fall"});
  EXPECT_TRUE(Status().You->IsEliminated);
  EXPECT_EQ(RefusalOf("DKMove", {Param(tower)}), "Your Alliance is out of this round");
  auto round = Ask<ScheduleDetails>("DKGetScheduleDetails").Rounds[0];
  EXPECT_GT(round->BattleTimestamp->EndTimestamp, Time::UnixSeconds());
  GoTo(Stage::Battle, 2);
  EXPECT_EQ(OwnGuild().Rounds[0].RankPoint, RankPointsFor(kEdge, 3));
  EXPECT_FALSE(Status().You->IsEliminated);
}

TEST_F(GuildWarServerTest, APlayerFightsForOneGuildInARound) {
  JoinCalmBattle();
  LeaveGuild(*player);
  JoinGuild(*player, *SavedGuilds(*server)[1]);
  EXPECT_TRUE(Status().You->IsEliminated);
  EXPECT_EQ(RefusalOf("DKAttack", {""}), "You have no place in this round");
  auto isOut = [this](size_t round) {
    auto schedule = Ask<ScheduleDetails>("DKGetScheduleDetails");
    return schedule.Rounds[round]->BattleTimestamp->IsInRange(Time::UnixSeconds());
  };
  EXPECT_TRUE(isOut(0));
  GoTo(Stage::Battle, 2);
  EXPECT_FALSE(isOut(1));
  EXPECT_EQ(Status().You->UnionId, SavedGuilds(*server)[1]->Id);

  LeaveGuild(*player);
  FoundGuild(*player, "Late", 0);
  EXPECT_EQ(Ask<GroupIdsResponse>("DKGetGroups").Me, "");
}

TEST_F(GuildWarServerTest, AHundredShellsGiveADragon) {
  size_t dragons = player->data.DragonData->Dragons.size();
  int64_t shells = player->Count(kEggShell);
  Ask("DKExchangeEggShell");
  EXPECT_NE(RefusalOf("DKExchangeEggShell"), "");
  EXPECT_EQ(player->Count(kEggShell), shells - 100);
  EXPECT_EQ(player->data.DragonData->Dragons.size(), dragons + 1);
}

TEST_F(GuildWarServerTest, CatchingUpAfterARestartEqualsPlayingEverySecond) {
  constexpr int64_t kSeconds = 700;
  GoTo(Stage::Battle);
  Ask("DKAuto", {Param(Tower()), "True", "False"});
  Battle battle = Fight();
  Event event = battle.event;
  BattleState state = battle.state;
  Battle stepped{*server, event, state};
  for (int64_t second = 1; second <= kSeconds; ++second)
    stepped.PlayUntil(Time::UnixSeconds() + second);

  SkipSeconds(kSeconds / 2);
  CurrentEvent(*server);
  Restart();
  SkipSeconds(kSeconds / 2);
  EXPECT_EQ(Json::Write(Fight().state), Json::Write(state));
  EXPECT_EQ(OwnGuild().DragonPoints(), event.FindGuild(OwnGuild().Id)->DragonPoints());
  EXPECT_GT(OwnGuild().DragonPoints(), 0);
}

TEST_F(GuildWarServerTest, OnlyAVisitedEventIsPlayedToItsEnd) {
  CurrentEvent(*server);
  // The main screen and the red dots ask for these.
  for (const char* query :
       {"DKGetScheduleDetails", "DKGetAchievementInfo", "DKGetPredictionRewards",
        "DKGetAchievementCharged", "DKGetDragonScaleTile", "DKGetTreasureMap"})
    ServeFor(*player, query);
  SkipSeconds(kEventSeconds);
  Ask<GroupIdsResponse>("DKGetGroups");
  EXPECT_TRUE(endedWars.empty());

  SkipSeconds(3 * 86400);
  server->Poll();
  ASSERT_EQ(endedWars.size(), 1u);
  Event event = std::exchange(endedWars, {})[0];
  EXPECT_EQ(event.Number, number + 1);
  EXPECT_EQ(CurrentEvent(*server).Round, 0);
  EXPECT_TRUE(endedWars.empty());

  // Each round is grouped anew, and the best after two rounds have met in the centre.
  auto early = [](const Guild& guild) { return guild.RankPoints() - guild.Rounds[2].RankPoint; };
  std::set<std::pair<std::string, int32_t>> places;
  for (const Guild& guild : event.Guilds) {
    for (auto& round : guild.Rounds) places.emplace(round.GroupId, round.Place);
    for (const Guild& other : event.Guilds)
      EXPECT_FALSE(guild.Rounds[2].Area == kCenter && other.Rounds[2].Area != kCenter &&
                   early(guild) < early(other));
  }
  EXPECT_EQ(places.size(), 3u * 16);
}

TEST_F(GuildWarServerTest, NoBaseIsFavouredAndEqualGuildsEndClose) {
  constexpr int kBattles = 24;
  GoTo(Stage::Grouping);
  Event start = CurrentEvent(*server);
  Group group = start.Groups[0];
  for (size_t i = 0; i < start.Members.size(); ++i) {
    start.Members[i].Power = 50'000;
    start.Members[i].GuildId = group.GuildIds[i % kGuildsOfGroup];
  }
  double shares[kGuildsOfGroup] = {};
  for (int i = 0; i < kBattles; ++i) {
    Event event = start;
    event.Number += i;
    BattleState state;
    Battle battle{*server, event, state};
    battle.Prepare(group);
    battle.PlayUntil(state.Start + 120);
    EXPECT_GT(std::ranges::count(state.Sites, kNone, &Holding::Owner), 10) << "left for a player";
    battle.PlayUntil(state.End);
    double sum = 0;
    for (int side = 0; side < kGuildsOfGroup; ++side) sum += battle.GuildOn(side).DragonPoints();
    for (int side = 0; side < kGuildsOfGroup; ++side)
      shares[side] += battle.GuildOn(side).DragonPoints() / sum / kBattles;
  }
  EXPECT_THAT(shares, testing::Each(testing::DoubleNear(0.25, 0.05)));
}

TEST_F(GuildWarServerTest, APlayerWhoKeepsAttackingLiftsTheGuild) {
  GoTo(Stage::Battle);
  auto nearestTarget = [](const Battle& battle, const Soldier& me) {
    int32_t best = kNone;
    for (int32_t site = 0; site < std::ssize(battle.state.Sites); ++site) {
      if (battle.state.Sites[site].Owner == me.Side || Site(site).type == TileType::Base ||
          !battle.CanReach(me.Side, site))
        continue;
      if (best == kNone || battle.MarchSeconds(me, site) < battle.MarchSeconds(me, best))
        best = site;
    }
    return best;
  };
  // Three battles in a row can hide the difference, since each goes its own way.
  int32_t points[2] = {};
  for (uint32_t dice = 1; dice <= 12; ++dice) {
    for (bool attacks : {false, true}) {
      Event event = Fight().event;
      BattleState state = Fight().state;
      state.Dice = dice * 0x9E3779B9;
      Battle battle{*server, event, state};
      Soldier& me = state.Soldiers[Fight().IndexOf(Me())];
      while (state.Clock < state.End) {
        if (attacks && me.AutoTarget == kNone) me.AutoTarget = nearestTarget(battle, me);
        battle.PlayUntil(state.Clock + 10);
      }
      points[attacks] += battle.GuildOn(me.Side).DragonPoints();
    }
  }
  EXPECT_GT(points[true], points[false] * 1.15);
}

struct GuildWarWireTest : VeteranTest {};

TEST_F(GuildWarWireTest, TheClientsOrdersAreUnderstoodAndItsCountsKeptUp) {
  Play("kingdom battle2\nbattle calm");
  auto [battle, soldier] = RequireSeat(PlayerOnServer());
  const int32_t tower = battle.board.sites[soldier.At].borders[0];
  const Cell cell = battle.board.sites[tower].top;
  int accepted = 0;
  auto count = [&](bool isAccepted) { accepted += isAccepted; };
  Commands::DKMove(cell, count);
  Commands::DKAccelerate();
  Play("expect sent DKAccelerate\nskip 20s");
  Commands::DKAttack("", count);
  Commands::DKAuto(cell, true, true, count);
  Play("expect sent DKAuto\nskip 1m");
  std::string owner;
  Commands::DKGetTileStatus(cell, [&](const Ptr<TileStatus>& tile) { owner = tile->UnionId; });
  Play("wait 0.2\nexpect synced");
  EXPECT_EQ(accepted, 3);
  EXPECT_EQ(owner, Client().UnionId);
}

}  // namespace
}  // namespace Sandbox::GuildWar

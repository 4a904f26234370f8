#include <gmock/gmock.h>

#include "features/kingdom/panels/EnergyRules.h"
#include "features/kingdom/panels/TileRules.h"
#include "records/guild/GuildWarEnergy.h"

namespace {

using namespace GuildWar;
using DTO::TileStatus;
using testing::ElementsAre;

constexpr Cell kHere{1, 1}, kThere{4, 2};

Ptr<DTO::TilePlayerStatus> Somebody(std::string roleId, std::string unionId) {
  auto player = New<DTO::TilePlayerStatus>();
  player->RoleId = roleId;
  player->UnionId = unionId;
  return player;
}

Ptr<DTO::TileFighting> FightOf(Ptr<DTO::TilePlayerStatus> attacker,
                               Ptr<DTO::TilePlayerStatus> defender, int64_t start = 0) {
  return New<DTO::TileFighting>(attacker, defender, start, 4);
}

Situation StandingHere() {
  return {.roleId = "me", .unionId = "ours", .position = kHere, .destination = kHere};
}

// A row's player, with "!" behind an attack button, or "-" for the heading of the guards with the
// rival who must be beaten first.
std::vector<std::string> Describe(const std::vector<TileRow>& rows) {
  std::vector<std::string> texts;
  for (auto& row : rows)
    texts.push_back(row.player  ? row.player->RoleId + (row.showsAttack ? "!" : "")
                    : row.rival ? "- " + row.rival->RoleId
                                : "-");
  return texts;
}

TEST(TileRules, TheButtonFollowsThePlayersSituation) {
  using enum TileButton;
  using Change = std::function<void(TileStatus&, Situation&)>;
  Change own = [](auto& tile, auto&) { tile.UnionId = "ours"; };
  Change unreachable = [](auto& tile, auto&) { tile.CanMove = false; };
  Change queued = [](auto& tile, auto&) { tile.Attackers = {Somebody("me", "ours")}; };
  Change fighting = [](auto&, auto& player) { player.isFighting = true; };
  Change mayHurry = [](auto&, auto& player) { player.canAccelerate = true; };
  Change marching = [](auto&, auto& player) {
    player.isMoving = true;
    player.destination = kThere;
  };
  const struct {
    Cell target;
    std::vector<Change> changes;
    TileButton button;
  } cases[] = {
      {kThere, {}, Attack},
      {kThere, {unreachable}, AttackOff},
      {kThere, {unreachable, queued}, AttackOff},
      {kHere, {unreachable}, AttackOff},
      {kHere, {unreachable, queued}, Attack},
      {kHere, {queued, fighting}, AttackOff},
      {kHere, {marching}, AttackOff},
      {kThere, {own}, Move},
      {kThere, {own, fighting}, MoveOff},
      {kThere, {own, unreachable}, MoveOff},
      {kHere, {own}, MoveOff},
      {{9, 9}, {own, marching}, MoveOff},
      {kThere, {marching}, AccelerateOff},
      {kThere, {own, unreachable, marching, mayHurry}, Accelerate},
  };
  for (auto& each : cases) {
    TileStatus tile{.CanMove = true, .UnionId = "theirs"};
    Situation player = StandingHere();
    for (auto& change : each.changes) change(tile, player);
    EXPECT_EQ(ButtonFor(tile, each.target, player), each.button) << "case " << &each - cases;
  }
}

TEST(TileRules, RivalsAreAttackedFirstThenDefendersThenGuards) {
  TileStatus tile{.UnionId = "theirs"};
  auto rows = [&] { return Describe(DefenseRows(tile, kHere, StandingHere(), true)); };
  EXPECT_THAT(rows(), ElementsAre("-"));

  tile.Attackers = {Somebody("me", "ours")};
  tile.Defenders = {Somebody("a", "theirs"), Somebody("b", "theirs")};
  tile.NPCs = {Somebody("npc_g", "theirs"), Somebody("npc_h", "theirs")};
  tile.FightingPlayers = {FightOf(Somebody("x", "ours"), Somebody("npc_k", "theirs")),
                          FightOf(Somebody("y", "ours"), Somebody("s", "theirs")),
                          FightOf(Somebody("z", "ours"), Somebody("t", "third")),
                          FightOf(nullptr, nullptr)};
  EXPECT_THAT(rows(), ElementsAre("a!", "b!", "s", "-", "npc_g", "npc_h", "npc_k"));
  tile.Defenders = {};
  EXPECT_THAT(rows(), ElementsAre("s", "-", "npc_g!", "npc_h!", "npc_k"));
  tile.Attackers.push_back(Somebody("rival", "third"));
  EXPECT_THAT(rows(), ElementsAre("s", "- rival", "npc_g", "npc_h", "npc_k"));

  EXPECT_THAT(Describe(AttackRows(tile, kHere, StandingHere(), true)),
              ElementsAre("me", "rival!", "x", "y", "z", "t!"));
  EXPECT_THAT(Describe(AttackRows(tile, kHere, StandingHere(), false)),
              ElementsAre("me", "rival", "x", "y", "z", "t"));
}

TEST(TileRules, OnlyAnIdleAttackerOnTheTileMayAttack) {
  TileStatus tile{.Attackers = {Somebody("rival", "third")}, .UnionId = "theirs"};
  EXPECT_TRUE(AttackRows(tile, kHere, StandingHere(), true)[0].enablesAttack);
  EXPECT_FALSE(AttackRows(tile, kHere, {.isFighting = true}, true)[0].enablesAttack);

  tile = {.Defenders = {Somebody("a", "theirs")}, .UnionId = "theirs"};
  auto isEnabled = [&](Situation player, bool isOnTile) {
    return DefenseRows(tile, kHere, player, isOnTile)[0].enablesAttack;
  };
  EXPECT_TRUE(isEnabled(StandingHere(), true));
  EXPECT_FALSE(isEnabled(StandingHere(), false));
  EXPECT_FALSE(isEnabled({.unionId = "ours", .isMoving = true}, true));
  EXPECT_FALSE(isEnabled({.unionId = "ours", .isFighting = true}, true));
  EXPECT_FALSE(isEnabled({.unionId = "theirs"}, true));
}

TEST(TileRules, AFightIsListedForFiveSeconds) {
  TileStatus tile;
  for (int64_t start : {95, 96})
    tile.FightingPlayers.push_back(FightOf(Somebody("a", ""), Somebody("b", ""), start));
  auto rows = FightRows(tile, kHere, 100);
  ASSERT_EQ(rows.size(), 1u);
  EXPECT_EQ(rows[0].fight->Timestamp, 96);
}

TEST(TileRules, TheClickGuardOpensTwoSecondsAfterAReplyOrFiveWithoutOne) {
  ClickGuard guard;
  int32_t lost = guard.Begin(90);
  EXPECT_FALSE(guard.CanSendRequest(94));
  EXPECT_TRUE(guard.CanSendRequest(95));

  int32_t next = guard.Begin(96);
  guard.OnReceiveResponse(lost, 97);
  EXPECT_FALSE(guard.CanSendRequest(100));
  guard.OnReceiveResponse(next, 100);
  EXPECT_FALSE(guard.CanSendRequest(101));
  EXPECT_TRUE(guard.CanSendRequest(102));
}

TEST(EnergyRules, WithoutACapTheBarIsEmpty) { EXPECT_EQ(EnergyShare(10, 0), 0); }

TEST(EnergyRules, TheCapGrowsWithTheRootOfThePower) {
  for (auto [power, cap] : {std::pair{0, 5000},
                            {7'300'000, 5000},
                            {7'300'001, 5001},
                            {8'300'000, 6000},
                            {107'300'000, 15'000}})
    EXPECT_EQ(WarEnergy::CapOfPower(power), cap);
}

TEST(EnergyRules, TheReserveGivesNoMoreThanItHoldsOrIsMissing) {
  HealingRoomInfo room{.CurrentEnergy = 3000, .FightEnergy = 5000};
  EXPECT_EQ(ReplenishLimitOf(room), 0);
  room.Energyball = New<Energyball>(1500);
  EXPECT_EQ(ReplenishLimitOf(room), 1500);
  room.Energyball->CurrentEnergy = 4000;
  EXPECT_EQ(ReplenishLimitOf(room), 2000);
  room.CurrentEnergy = 5200;
  EXPECT_EQ(ReplenishLimitOf(room), 0);
}

TEST(EnergyRules, AResetCountsForItsRound) {
  HealingRoomInfo room{.Config = New<Config>()};
  room.Config->LastResetTime = "2026-03-02T10:00:00+00:00";
  for (auto [start, wasReset] :
       {std::pair{1'772'445'500, true}, {1'772'445'700, false}, {0, false}})
    EXPECT_EQ(WasEnergyReset(room, start), wasReset);
}

TEST(EnergyRules, AWeaknessLastsByItsLevelFromAStartInAnyTimeZone) {
  constexpr int64_t kNow = 1'772'445'650;  // 2026-03-02 10:00:50 UTC
  const struct {
    int32_t level;
    const char* start;
    int32_t percent, secondsLeft;
  } cases[] = {
      {2, "2026-03-02T10:00:00+00:00", 30, 70}, {2, "2026-03-02T18:00:00.1234567+08:00", 30, 70},
      {1, "2026-03-02T06:30:00-03:30", 20, 10}, {9, "2026-03-02T10:00:00Z", 100, 250},
      {1, "2026-03-02T09:59:50Z", 0, 0},        {0, "2026-03-02T10:00:00Z", 0, 0},
      {3, "2026-13-02T10:00:00Z", 0, 0},        {3, "", 0, 0},
  };
  for (auto& each : cases) {
    HealingRoomInfo room{.WeakenedState = New<WeaknessState>(each.level, each.start)};
    Weakness weakness = WeaknessOf(room, kNow).value_or(Weakness());
    EXPECT_EQ(weakness.percent, each.percent) << each.start;
    EXPECT_EQ(weakness.secondsLeft, each.secondsLeft) << each.start;
  }
}

}  // namespace

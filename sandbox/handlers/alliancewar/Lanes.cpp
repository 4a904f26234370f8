/*
 * Answers the players' requests about the lanes, fights and reports of their guild's match. A
 * command builds an OwnMatch, which gets the match through WarMatchOf and notes which side the
 * guild has. Lanes change only in the preparation and adjustment phases. Once the fights exist
 * they already hold their outcomes, so the commands compare start and end times with the clock and
 * hold back what hasn't happened yet.
 */
#include <algorithm>

#include "engine/base/Time.h"
#include "records/Battle.h"
#include "records/modes/Arena.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/alliancewar/Match.h"
#include "sandbox/world/Guilds.h"

namespace Sandbox {
namespace {

// A match as one of its guilds sees it.
struct OwnMatch {
  Ptr<WarMatch> match;
  int32_t side = 0;

  explicit OwnMatch(Player& player) {
    std::string guildId = RequireGuild(player)->Id;
    match = WarMatchOf(player.server, guildId);
    // Without a match the side stays 0 and means nothing, so the match has to be tested first, as
    // Own and IsFought do.
    if (match) side = match->SideOf(guildId);
  }
  WarSide& Own() const {
    if (!match) throw Refusal("You have no match this time");
    return match->Sides[side];
  }
  bool IsFought() const { return match && !match->Fights.empty(); }
};

int32_t LaneNamed(const std::string& name) {
  for (int32_t lane = 0; lane < kLaneCount; ++lane)
    if (name == kLaneNames[lane]) return lane;
  throw Refusal("No such lane");
}

LanesData LanesOf(const WarSide& side) {
  List<Ptr<LaneElementData>> lanes[kLaneCount] = {kEmpty, kEmpty, kEmpty};
  for (int32_t lane = 0; lane < kLaneCount; ++lane)
    for (auto& id : side.Lanes[lane])
      lanes[lane].push_back(New<LaneElementData>(id, int32_t(lanes[lane].size()) + 1));
  return {lanes[0], lanes[1], lanes[2]};
}

void RequireAdjustment(Player& player) {
  if (CurrentWarPhase() != WarPhase::Adjustment) throw Refusal("The lanes can't be changed now");
  RequireGuild(player, GuildJob::Deputy);
}

// The winner is told only once the fight is over. The counts are those of that time.
Ptr<BattleReport> ReportOf(const OwnMatch& own, int32_t lane, const WarFight* fight, int64_t time) {
  const WarMatch& match = *own.match;
  auto report = New<BattleReport>();
  report->MatchId = std::to_string(match.Number);
  report->LiveCount = match.Standing(own.side, lane, time);
  report->OpponentLiveCount = match.Standing(1 - own.side, lane, time);
  if (!fight) return report;
  report->BattleId = fight->Id;
  report->startAt = fight->Start;
  // The role that fought on the left of the record comes first, and the guild ids follow the same
  // order.
  for (int32_t side : {fight->First, 1 - fight->First}) {
    report->RoleIds.push_back(fight->RoleIds[side]);
    report->UnionIds.push_back(match.Sides[side].GuildId);
  }
  // Winner is a side, so it indexes the fight's own list and not the reordered one in the report.
  if (fight->End <= time) report->WinnerId = fight->RoleIds[fight->Winner];
  return report;
}

Command getWarLanes("ServerWarGetLane", [](Player& player, std::string guildId) {
  OwnMatch own(player);
  // The id may name either guild of the player's match; another id gives empty lanes.
  int32_t side = own.match ? own.match->SideOf(guildId) : -1;
  return side < 0 ? LanesData() : LanesOf(own.match->Sides[side]);
});

Command swapWarLanes("ServerWarSwapLane", [](Player& player, std::string one, std::string other) {
  RequireAdjustment(player);
  // The reference outlives this temporary because the list of open matches holds the match as
  // well.
  WarSide& side = OwnMatch(player).Own();
  std::swap(side.Lanes[LaneNamed(one)], side.Lanes[LaneNamed(other)]);
  return LanesOf(side);
});

Command setWarLane("ServerWarSetLane", [](Player& player, std::string roleId, std::string laneName,
                                          int32_t position) {
  // In the preparation players may only place themselves; other changes need the adjustment phase
  // and a deputy's rank.
  bool isJoining = CurrentWarPhase() == WarPhase::Preparation && roleId == player.id;
  if (!isJoining) RequireAdjustment(player);
  WarSide& side = OwnMatch(player).Own();
  // An unknown lane name is refused here, before the player is taken out of a lane.
  auto& lane = side.Lanes[LaneNamed(laneName)];
  if (position < 1) throw Refusal("No such place");
  size_t left = 0;
  // Taking the role out of every lane first keeps it from standing in two places. If nothing was
  // removed, the refusal below leaves the lanes as they were.
  for (auto& each : side.Lanes) left += std::erase(each, roleId);
  if (left == 0 && !isJoining) throw Refusal("This player stands in no lane");
  // Whoever joins goes to the end, whatever position was sent. Otherwise the position counts after
  // the removal: moving the first of three to position 3 gives min(2, 2), the end of the two that
  // are left.
  size_t place = isJoining ? lane.size() : std::min(size_t(position - 1), lane.size());
  lane.insert(lane.begin() + place, roleId);
  return LanesOf(side);
});

Command getWarBattle("ServerWarGetCurrentBattle", [](Player& player) {
  OwnMatch own(player);
  if (!own.IsFought()) return CurrentBattle();
  int64_t now = Time::UnixSeconds();
  auto currentOf = [&](int32_t lane) {
    const WarFight* current = nullptr;
    // The fights are in order of their start, so the last one that has started is kept. It stays
    // the current one after its end, then with its winner.
    for (auto& fight : own.match->Fights[lane])
      if (fight.Start <= now) current = &fight;
    return ReportOf(own, lane, current, now);
  };
  return CurrentBattle{currentOf(0), currentOf(1), currentOf(2)};
});

Command getWarReport("ServerWarGetWarReport", [](Player& player) {
  OwnMatch own(player);
  if (!own.IsFought()) return MatchReport();
  auto reportsOf = [&](int32_t lane) {
    List<Ptr<BattleReport>> reports = kEmpty;
    for (auto& fight : own.match->Fights[lane])
      if (fight.End <= Time::UnixSeconds())
        reports.push_back(ReportOf(own, lane, &fight, fight.End));
    return reports;
  };
  return MatchReport{reportsOf(0), reportsOf(1), reportsOf(2)};
});

Command getWarFight("ServerWarGetBattleDetail", [](Player& player, std::string battleId) {
  OwnMatch own(player);
  for (int32_t lane = 0; own.IsFought() && lane < kLaneCount; ++lane)
    for (auto& fight : own.match->Fights[lane]) {
      // A fight that is still running is treated like an unknown one, since its record would give
      // the result away.
      if (fight.Id != battleId || fight.End > Time::UnixSeconds()) continue;
      auto duel = New<PvPBattleData>();
      Json::Read(fight.Record, duel->BattleData);
      return duel;
    }
  throw Refusal("No such fight");
});

}  // namespace
}  // namespace Sandbox

/*
 * Plays the matches of the alliance war, from filling the lanes to telling the results. WarMatchOf
 * finds or opens a guild's match in a list shared by the whole server, and AdvanceWarMatch brings
 * a match up to the present. Until the combat it updates the lanes, then it computes the fights in
 * one go, and after the combat it tells the listeners once. Requests for a match and a timer at
 * the end of the combat both lead there through SettleWarMatches.
 */
#include "sandbox/handlers/alliancewar/Match.h"

#include <algorithm>
#include <optional>

#include "engine/base/Time.h"
#include "records/Battle.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/fights/Resolver.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/SeededChance.h"

namespace Sandbox {
namespace {

constexpr int32_t kLanesToWin = 2;

struct WarMatches {
  List<Ptr<WarMatch>> Open = kEmpty;
  FIELDS(Open)
};

std::vector<Ptr<WarMatch>>& OpenWarMatches(Server& server) {
  return server.Shared<WarMatches>("WarMatches").Open.Edit();
}

// Each rival comes at a moment of the preparation's first half, and takes the shortest lane.
void LetRivalsJoinLanes(Server& server, WarMatch& match, int64_t now) {
  Period preparation = WarPhaseTimes(match.Number, WarPhase::Preparation);
  // The rivals' moments all lie in the first half, so nobody is left to come after a call this
  // late.
  if (match.JoinedUntil >= preparation.end) return;
  auto span = int32_t(preparation.end - preparation.start);
  for (WarSide& side : match.Sides) {
    std::vector<std::pair<int64_t, std::string>> arrivals;
    for (auto& id : FindWarGuild(server, side.GuildId).members) {
      // Seeded by match and role, so a rival gets the same moment on each call. That lets the
      // window from JoinedUntil to now pick every rival just once.
      SeededChance chance(fmt::format("lane {} {}", match.Number, id));
      // For a preparation of 12 hours the moments run from 3 hours before its start to 6 hours
      // after it, so about a third of the rivals are there from the beginning.
      int64_t time = preparation.start + Random::Range(-span / 4, span / 2);
      if (IsRivalId(id) && time > match.JoinedUntil && time <= now) arrivals.emplace_back(time, id);
    }
    // The order matters because each arrival changes which lane is shortest. Among equally short
    // lanes the first is taken.
    std::ranges::sort(arrivals);
    for (auto& [time, id] : arrivals)
      std::ranges::min_element(side.Lanes, {}, &std::vector<std::string>::size)->push_back(id);
  }
  match.JoinedUntil = now;
}

void DropFormerMembers(Server& server, WarSide& side) {
  auto members = FindWarGuild(server, side.GuildId).members;
  for (auto& lane : side.Lanes)
    std::erase_if(lane, [&](auto& id) { return std::ranges::count(members, id) == 0; });
}

// The winner stays, wounded. What doesn't fit into the combat is decided at its end.
std::vector<WarFight> FightLane(Server& server, const WarMatch& match, int32_t lane,
                                const WarBuffs (&buffs)[2]) {
  Period combat = WarPhaseTimes(match.Number, WarPhase::Combat);
  std::vector<WarFight> fights;
  // The number of a side's fallen is also the index of its next fighter in the lane.
  size_t fallen[2] = {};
  std::optional<Fighter> fighters[2];
  auto hasFighters = [&](int side) { return fallen[side] < match.Sides[side].Lanes[lane].size(); };
  while (hasFighters(0) && hasFighters(1)) {
    WarFight fight;
    for (int side : {0, 1}) {
      fight.RoleIds.push_back(match.Sides[side].Lanes[lane][fallen[side]]);
      // The winner's Fighter is kept from the last fight with its wounds; only a side whose
      // fighter fell gets a new one.
      if (!fighters[side]) fighters[side] = WarFighterOf(server, fight.RoleIds[side], buffs[side]);
    }
    fight.Id = fmt::format("{}-{}-{}", match.Number, kLaneNames[lane], fights.size() + 1);
    // The left side alternates from fight to fight and starts differently in neighbouring lanes.
    // This matters because the left wins only by a kill, so a fight that runs out of rounds goes
    // to the right.
    fight.First = int32_t(fights.size() + lane) % 2;
    // The third fight starts 120 seconds into the combat and ends at 180. Fights beyond the combat
    // get its end as both start and end.
    fight.Start = std::min(combat.start + int64_t(fights.size()) * kWarFightSeconds, combat.end);
    fight.End = std::min(fight.Start + kWarFightSeconds, combat.end);
    // Must be in place before the call below, whose default seed is drawn from Random::Next at
    // that moment.
    SeededChance chance(fight.Id + match.Sides[0].GuildId);
    auto record = ResolveFight(*fighters[fight.First], *fighters[1 - fight.First]);
    fight.Winner = record->IsWin ? fight.First : 1 - fight.First;
    fight.Record = Json::Write(record);
    ++fallen[1 - fight.Winner];
    fighters[1 - fight.Winner].reset();
    fights.push_back(std::move(fight));
  }
  return fights;
}

void FightWarMatch(Server& server, WarMatch& match) {
  // Comes before the test for an opponent, because a Fights list that isn't empty marks the match
  // as fought. A guild without an opponent gets three empty lanes.
  match.Fights.resize(kLaneCount);
  if (match.Sides.size() < 2) return;
  WarBuffs buffs[2];
  for (int side : {0, 1})
    buffs[side] = WarBuffSource::Of(server, match.Number, match.Sides[side].GuildId);
  for (int32_t lane = 0; lane < kLaneCount; ++lane)
    match.Fights[lane] = FightLane(server, match, lane, buffs);
}

WarResult ResultOfSide(const WarMatch& match, int32_t side) {
  WarResult result;
  result.Match = match.Number;
  result.GuildId = match.Sides[side].GuildId;
  result.OpponentId = match.Sides[1 - side].GuildId;
  for (int32_t lane = 0; lane < kLaneCount; ++lane) {
    // The largest time counts all fights as over. A lane is won by having someone left in it, so
    // one that both sides left empty is won by neither.
    result.LanesWon += match.Standing(side, lane, INT64_MAX) > 0;
    // Those who stood in the lane but never had their turn are listed too, with no wins.
    for (auto& id : match.Sides[side].Lanes[lane]) {
      auto wins = std::ranges::count_if(match.Fights[lane], [&](const WarFight& fight) {
        return fight.Winner == side && fight.RoleIds[side] == id;
      });
      result.Fighters.push_back({id, int32_t(wins)});
    }
  }
  result.IsWin = result.LanesWon >= kLanesToWin;
  return result;
}

void AdvanceWarMatch(Server& server, WarMatch& match) {
  int64_t now = Time::UnixSeconds();
  Period combat = WarPhaseTimes(match.Number, WarPhase::Combat);
  if (match.Fights.empty()) {
    LetRivalsJoinLanes(server, match, now);
    // Whoever has left the guild must be gone from the lanes before the fights are computed from
    // them.
    for (WarSide& side : match.Sides) DropFormerMembers(server, side);
    if (now >= combat.start) FightWarMatch(server, match);
  }
  // The time is tested first, since the exchange marks the match as settled. The mark is set
  // before the listeners are told, so a nested call can't tell them again.
  if (now < combat.end || std::exchange(match.IsSettled, true) || match.Sides.size() < 2) return;
  for (int32_t side : {0, 1}) WarResultListener::TellAll(server, ResultOfSide(match, side));
}

void SettleAtEndOfCombat(Server& server, const WarMatch& match) {
  server.After(double(WarPhaseTimes(match.Number, WarPhase::Combat).SecondsLeft()),
               [&server] { SettleWarMatches(server); });
}

// Sets a timer for each open match again. If several timers run for one match, the later ones find
// it settled and tell nothing.
Arrival resumeWarMatches([](Player& player) {
  for (auto& match : OpenWarMatches(player.server)) SettleAtEndOfCombat(player.server, *match);
});

}  // namespace

int32_t WarMatch::SideOf(const std::string& guildId) const {
  auto side = std::ranges::find(Sides, guildId, &WarSide::GuildId);
  return side == Sides.end() ? -1 : int32_t(side - Sides.begin());
}

int32_t WarMatch::Standing(int32_t side, int32_t lane, int64_t time) const {
  // The cast turns a side of -1 into a huge number, so this covers both an unknown side and a
  // missing opponent.
  if (size_t(side) >= Sides.size()) return 0;
  auto standing = int32_t(Sides[side].Lanes[lane].size());
  if (!Fights.empty())
    for (auto& fight : Fights[lane]) standing -= fight.End <= time && fight.Winner != side;
  return standing;
}

Fighter WarFighterOf(Server& server, const std::string& roleId, const WarBuffs& buffs) {
  Player& player = FindCharacter(server, roleId);
  Fighter fighter = FighterOf(player);
  FitForDuel(fighter, player.data.GameData->Level);
  // The buffs are percentages: 15 becomes 0.15.
  ApplyBonus(fighter.attributes, BonusTypeEnum::Attack, float(buffs.attack) / 100);
  ApplyBonus(fighter.attributes, BonusTypeEnum::Hp, float(buffs.health) / 100);
  ApplyBonus(fighter.attributes, BonusTypeEnum::Defense, float(buffs.defence) / 100);
  return fighter;
}

void SettleWarMatches(Server& server) {
  // A copy, because a listener may ask for a match.
  for (auto& match : std::vector(OpenWarMatches(server))) AdvanceWarMatch(server, *match);
  // Old matches are dropped only after they were advanced, so their results have been told by
  // then. The list is fetched anew because a listener may have added to it.
  std::erase_if(OpenWarMatches(server),
                [](auto& match) { return match->Number != CurrentWarMatch(); });
}

WarGuild OpponentInMatch(Server& server, const std::string& guildId, int64_t match) {
  for (auto& open : OpenWarMatches(server)) {
    int32_t side = open->SideOf(guildId);
    if (open->Number != match || side < 0) continue;
    // A match opened without an opponent keeps none, so the guild isn't paired afresh here.
    if (open->Sides.size() < 2) return {};
    return FindWarGuild(server, open->Sides[1 - side].GuildId);
  }
  return WarOpponent(server, guildId, match);
}

Ptr<WarMatch> WarMatchOf(Server& server, const std::string& guildId) {
  SettleWarMatches(server);
  // Either guild's id finds the match, so whichever guild asks second shares the one already
  // opened.
  for (auto& match : OpenWarMatches(server))
    if (match->SideOf(guildId) >= 0) return match;
  if (CurrentWarPhase() < WarPhase::Preparation || !FindWarGuild(server, guildId).IsRegistered())
    return nullptr;

  auto match = New<WarMatch>();
  match->Number = CurrentWarMatch();
  match->Sides.emplace_back().GuildId = guildId;
  std::string opponentId = WarOpponent(server, guildId, match->Number).id;
  if (!opponentId.empty()) match->Sides.emplace_back().GuildId = opponentId;
  // Has to be in the list before it is advanced, so that a listener who asks for this match finds
  // it and doesn't open another.
  OpenWarMatches(server).push_back(match);
  // A match opened late catches up at once: rivals whose time has come take their lanes, and the
  // fights are computed if the combat has begun.
  AdvanceWarMatch(server, *match);
  SettleAtEndOfCombat(server, *match);
  return match;
}

}  // namespace Sandbox

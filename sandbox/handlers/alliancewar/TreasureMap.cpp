/*
 * Plays a treasure map second by second, catching up whenever it is asked to. In each second the
 * undecided treasures collect points from the walkers in their rings, and every 25 seconds a new
 * wave is placed and rivals are sent to it. Walkers aren't moved step by step: a walk is stored as
 * start, goal and time of departure, from which the place at any moment follows. When a treasure
 * is decided, or one side is far behind, rivals walk home to wait for the next wave.
 */
#include "sandbox/handlers/alliancewar/TreasureMap.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Time.h"
#include "sandbox/Player.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/SeededChance.h"

namespace Sandbox {
namespace {

constexpr int32_t kHuntersOfSide = 5;
// A treasure is decided 20 seconds after its wave and the next comes at 25, which leaves the
// rivals 5 seconds to go home.
constexpr int64_t kWaveSeconds = 25, kTreasureSeconds = 20;
constexpr int32_t kPercentOfBuff = 5, kBuffKinds = 3;
// Two walkers more than the other side open this gap in 6 seconds.
constexpr int32_t kHopelessGap = 12;  // of points
constexpr float kWalkingSpeed = 500;
constexpr Vec2 kRingRadius = {170, 130};
// A wave has one chest at such a place and one opposite to it. Buffs lie in the middle.
constexpr Vec2 kChestPlaces[] = {{280, -290}, {-290, -250}};
// Both lie inside the ellipse: 130/170 and 50/130 give a length of about 0.86. There are two, so
// at most two rivals of a side can be sent to one treasure.
constexpr Vec2 kPlacesInRing[] = {{130, -50}, {125, 60}};

// The homes stand in a row, from x = -180 for the first to 340 for the fifth, turned for the side.
Vec2 HomeOfHunter(int32_t side, size_t index) {
  return TreasureMap::SeenBy(side, {-180 + 130 * float(index % kHuntersOfSide), -460});
}

bool IsInRing(Vec2 offset) {
  return Vec2{offset.x / kRingRadius.x, offset.y / kRingRadius.y}.Length() <= 1;
}

}  // namespace

Vec2 TreasureMap::Walker::PlaceAt(int64_t milliseconds) const {
  Vec2 from = {Face.PosX, Face.PosY}, goal = {GoalX, GoalY};
  // A departure still to come counts as nothing walked, so the walker waits at the start. 500 ms
  // after it, 250 units are walked, a quarter of a way of 1000.
  float walked = kWalkingSpeed * float(std::max<int64_t>(milliseconds - SetOut, 0)) / 1000;
  float distance = (goal - from).Length();
  // Also covers a walker whose goal is its start, where the division would be by zero.
  return walked >= distance ? goal : Lerp(from, goal, walked / distance);
}

void TreasureMap::Walker::WalkTo(Vec2 goal, int64_t milliseconds) {
  // Must be worked out before the goal is overwritten, as it depends on the walk that is being
  // broken off.
  Vec2 from = PlaceAt(milliseconds);
  Face.PosX = from.x;
  Face.PosY = from.y;
  GoalX = goal.x;
  GoalY = goal.y;
  SetOut = milliseconds;
}

TreasureMap TreasureMap::Make(Server& server, int64_t match, const WarGuild& one,
                              const WarGuild& other) {
  // The guild with the smaller id becomes side 0, so the Id, and the seeds made from it, don't
  // depend on which guild asked first.
  if (other.id < one.id) return Make(server, match, other, one);
  TreasureMap map;
  map.Id = fmt::format("map{}_{}", match, one.id);
  map.Match = match;
  // One second early, so that the first second played is the start itself, which places wave 0.
  map.PlayedUntil = WarPhaseTimes(match, WarPhase::TreasureCollect).start - 1;
  map.GuildIds = {one.id, other.id};
  for (int32_t side : {0, 1}) {
    size_t hunters = 0;
    for (auto& id : (side == 0 ? one : other).members) {
      // Only rivals are put on the map, up to five a side; players get a walker when they enter.
      if (hunters < kHuntersOfSide && IsRivalId(id))
        map.AddWalker(FindCharacter(server, id), side, HomeOfHunter(side, hunters++));
    }
  }
  return map;
}

TreasureMap::Walker* TreasureMap::FindWalker(const std::string& roleId) {
  for (Walker& walker : Walkers)
    if (walker.Face.RoleId == roleId) return &walker;
  return nullptr;
}

TreasureMap::Walker& TreasureMap::AddWalker(Player& member, int32_t side, Vec2 place) {
  // Adding can move the other walkers in memory, so pointers to them must not be kept across this
  // call.
  Walker& walker = Walkers.emplace_back();
  FillFace(walker.Face, member);
  walker.Face.TreasureMapId = Id;
  walker.Face.UnionId = GuildIds[side];
  walker.Side = side;
  walker.GoalX = walker.Face.PosX = place.x;
  walker.GoalY = walker.Face.PosY = place.y;
  return walker;
}

void TreasureMap::PlayUntilNow() {
  Period hunt = WarPhaseTimes(Match, WarPhase::TreasureCollect);
  // The last second played is the one before the end, however late the map is looked at.
  while (PlayedUntil < std::min(Time::UnixSeconds(), hunt.end - 1)) {
    int64_t passed = ++PlayedUntil - hunt.start;
    // The seed depends on the map and the second, not on when somebody looks.
    SeededChance chance(fmt::format("{} {}", Id, passed));
    // Collecting comes before placing, so a new treasure counts from the next second: a walker
    // there throughout earns 20 points.
    for (Treasure& treasure : Treasures)
      if (treasure.Winner == kUndecided) Collect(treasure);
    if (passed % kWaveSeconds == 0) PlaceWave(int32_t(passed / kWaveSeconds));
  }
}

WarBuffs TreasureMap::BuffsOf(int32_t side) const {
  auto percentOf = [&](int32_t buffType) {
    // Two buffs of a kind give 10 percent.
    return kPercentOfBuff * int32_t(std::ranges::count_if(Treasures, [&](auto& treasure) {
             return treasure.Winner == side && treasure.BuffType == buffType;
           }));
  };
  return {.attack = percentOf(1), .health = percentOf(2), .defence = percentOf(3)};
}

// Both guilds send equally many to most treasures, so that a player decides those. Only beside a
// buff the second chest is uneven by chance.
void TreasureMap::PlaceWave(int32_t wave) {
  size_t first = Treasures.size();
  std::vector<int32_t> hunters[2];
  auto place = [&](Vec2 at, int32_t buffType, int32_t ofSouth, int32_t ofNorth) {
    Treasure& treasure = Treasures.emplace_back();
    treasure.Id = fmt::format("{}_{}", Id, Treasures.size());
    treasure.BuffType = buffType;
    treasure.X = at.x;
    treasure.Y = at.y;
    treasure.Start = PlayedUntil;
    treasure.End = PlayedUntil + kTreasureSeconds;
    hunters[0].push_back(ofSouth);
    hunters[1].push_back(ofNorth);
  };
  bool hasBuff = wave % 2 == 1;
  // Waves 1, 3 and 5 bring kinds 1, 2 and 3, and wave 7 starts again with 1.
  if (hasBuff) place({}, 1 + wave / 2 % kBuffKinds, 2, 2);
  // Waves 0 and 1 use the first place, 2 and 3 the second. The random sign decides which of the
  // two opposite ends gets the single hunters.
  Vec2 chest = kChestPlaces[wave / 2 % 2] * (Random::Value() < 0.5f ? 1.f : -1.f);
  place(chest, 0, 1, 1);
  // The upper bound is excluded, so this is 1 or 2. With a buff a side needs at most 2 + 1 + 2 = 5
  // hunters, as many as it has.
  int32_t ofSouth = hasBuff ? Random::Range(1, 3) : 2;
  int32_t ofNorth = hasBuff ? Random::Range(1, 3) : 2;
  place(-chest, 0, ofSouth, ofNorth);
  for (int32_t side : {0, 1}) SendRivals(side, first, hunters[side]);
}

void TreasureMap::SendRivals(int32_t side, size_t firstTreasure,
                             const std::vector<int32_t>& counts) {
  std::vector<Walker*> idle;
  for (Walker& walker : Walkers)
    if (walker.Side == side && IsRivalId(walker.Face.RoleId)) idle.push_back(&walker);
  for (size_t i = 0; i < counts.size(); ++i) {
    const Treasure& treasure = Treasures[firstTreasure + i];
    for (int32_t sent = 0; sent < counts[i] && !idle.empty(); ++sent) {
      auto chosen = idle.begin() + Random::Range(0, int32_t(idle.size()));
      // The south's places are mirrored, so that the two sides stand in different halves of the
      // ring.
      Vec2 offset = kPlacesInRing[sent] * Vec2{side == 0 ? -1.f : 1.f, 1};
      int64_t setOut = PlayedUntil * 1000 + Random::Range(300, 2500);
      (*chosen)->WalkTo(Vec2{treasure.X, treasure.Y} + offset, setOut);
      // Nobody is sent to two treasures of a wave; if a side runs out of rivals, the later
      // treasures get fewer.
      idle.erase(chosen);
    }
  }
}

// Everybody in the ring collects a point each second. Rivals give up when they are far behind.
void TreasureMap::Collect(Treasure& treasure) {
  // Filled anew each second until the decision, after which it keeps those who were there at the
  // end; they may open the chest.
  treasure.Present.clear();
  for (const Walker& walker : Walkers) {
    if (!IsInRing(walker.PlaceAt(PlayedUntil * 1000) - Vec2{treasure.X, treasure.Y})) continue;
    treasure.Present.push_back(walker.Face.RoleId);
    ++treasure.Points[walker.Side];
  }
  int32_t lead = treasure.Points[0] - treasure.Points[1];
  // With equal points this names side 1, but it is used only when there is a lead.
  int32_t leader = lead > 0 ? 0 : 1;
  if (PlayedUntil >= treasure.End) {
    // A tie is decided by lot.
    treasure.Winner = lead == 0 ? Random::Range(0, 2) : leader;
    SendHome(treasure, 0);
    SendHome(treasure, 1);
  } else if (std::abs(lead) >= kHopelessGap) {
    SendHome(treasure, 1 - leader);
  }
}

void TreasureMap::SendHome(const Treasure& treasure, int32_t side) {
  size_t index = 0;
  for (Walker& walker : Walkers) {
    if (walker.Side != side || !IsRivalId(walker.Face.RoleId)) continue;
    // The index also advances for rivals who stay, so each keeps a home of their own.
    Vec2 home = HomeOfHunter(side, index++);
    // The goal is tested and not the place, so rivals still on their way turn back too, while
    // those already sent home aren't sent again each second.
    if (IsInRing({walker.GoalX - treasure.X, walker.GoalY - treasure.Y}))
      walker.WalkTo(home, PlayedUntil * 1000 + Random::Range(500, 2000));
  }
}

}  // namespace Sandbox

/*
 * Serves the treasure hunt, in which two opposed guilds share one map. The maps are kept for the
 * whole server and have no timer: looking one up makes it if needed and plays the seconds that
 * have passed, so commands see its present state. RequireTreasureMap guards the players' commands
 * on the map, and EnterTreasureMap gives the player a walker. Places are stored in the map's
 * coordinates and turned for the side that looks at them. Chests that were won but not opened are
 * mailed when a day begins or before another map is added.
 */
#include "records/guild/TreasureHunt.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/alliancewar/Match.h"
#include "sandbox/handlers/alliancewar/TreasureMap.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

// Counts the maps of all guilds and matches together; the one made first is dropped first.
constexpr size_t kKeptTreasureMaps = 8;
// Keeps a treasure listed a little beyond its end, so that its winner can still be seen.
constexpr int64_t kSecondsListedWhenDecided = 3;
// As the walker's own side sees it; SeenBy turns it into a place on the map.
constexpr Vec2 kTreasureMapGate = {0, -600};

struct TreasureMaps {
  std::vector<TreasureMap> Maps;  // the latest last
  FIELDS(Maps)
};

Items ContentsOfWarChest() { return {{Props::WarMedal, 10}, {Props::Gold, 2000}}; }

// Players may already enter during the preparation, when the map has no treasures yet.
bool IsTreasureHuntOn() {
  WarPhase phase = CurrentWarPhase();
  return phase == WarPhase::TreasureCollectPrepare || phase == WarPhase::TreasureCollect;
}

bool IsAmong(const std::vector<std::string>& roleIds, const Player& player) {
  return std::ranges::count(roleIds, player.data.RoleId) > 0;
}

// Present is the list of the last second counted, so having collected earlier isn't enough: a
// player must still have stood in the ring when the chest was decided.
bool HasWonChest(TreasureMap& map, const TreasureMap::Treasure& chest, const Player& player) {
  return chest.BuffType == 0 && IsAmong(chest.Present, player) &&
         chest.Winner == map.SideOf(player.data.UnionId);
}

// Chests sent by mail are in ClaimedBy too, so the limit covers both ways of getting them.
bool MayOpenChest(const TreasureMap& map, const Player& player) {
  auto isOpened = [&](auto& chest) { return IsAmong(chest.ClaimedBy, player); };
  return std::ranges::count_if(map.Treasures, isOpened) < kChestsOfTreasureMap;
}

// Who had left the map when a chest was won there couldn't open it, and gets it by mail.
void MailWonChests(Server& server) {
  for (TreasureMap& map : server.Shared<TreasureMaps>("TreasureMaps").Maps) {
    // While the current hunt is on, its players can still open their chests themselves.
    if (map.Match == CurrentWarMatch() && IsTreasureHuntOn()) continue;
    // Must come before the loop: it decides chests whose time ran out while nobody looked, and it
    // can add treasures to the list walked through below.
    map.PlayUntilNow();
    for (auto& chest : map.Treasures) {
      for (auto& roleId : chest.Present) {
        Player& player = server.FindPlayer(roleId);
        if (IsRivalId(roleId) || !HasWonChest(map, chest, player) ||
            IsAmong(chest.ClaimedBy, player) || !MayOpenChest(map, player))
          continue;
        // Marking the chest makes a second run skip it, and it counts towards the limit at once:
        // with a limit of 5, a player who won 7 and opened 3 gets 2 by mail.
        chest.ClaimedBy.push_back(roleId);
        MailPayout(player, "Treasure Hunt",
                   {.unclaimed = ContentsOfWarChest(), .news = "The hunt is over."});
      }
    }
  }
}

// None for a guild without an opponent.
TreasureMap* FindTreasureMap(Server& server, int64_t match, const std::string& guildId) {
  // Both guilds are compared, so whichever asks second gets the map made for the first. The
  // pointer holds only until another map is made, since adding and dropping move the maps.
  auto& maps = server.Shared<TreasureMaps>("TreasureMaps").Maps;
  auto map = std::ranges::find_if(maps, [&](const TreasureMap& each) {
    return each.Match == match && std::ranges::count(each.GuildIds, guildId) > 0;
  });
  if (map == maps.end()) {
    WarGuild opponent = OpponentInMatch(server, guildId, match);
    if (opponent.id.empty()) return nullptr;
    // Has to happen before the oldest map is dropped, as its unopened chests would be lost with
    // it.
    MailWonChests(server);
    if (maps.size() >= kKeptTreasureMaps) maps.erase(maps.begin());
    map = maps.insert(maps.end(),
                      TreasureMap::Make(server, match, FindWarGuild(server, guildId), opponent));
  }
  map->PlayUntilNow();
  return &*map;
}

// An empty id means the player's map.
TreasureMap& RequireTreasureMap(Player& player, const std::string& mapId = "") {
  if (!IsTreasureHuntOn()) throw Refusal("It isn't time for the treasure hunt");
  TreasureMap* map = FindTreasureMap(player.server, CurrentWarMatch(), player.data.UnionId);
  if (!map) throw Refusal("Your Alliance has no opponent");
  // The id sent is only compared, not used for the search, so a player can't reach another guild's
  // map with it.
  if (!mapId.empty() && mapId != map->Id) throw Refusal("This isn't your Alliance's map");
  return *map;
}

// A player who has come without joining, or for another guild, starts at the gate.
TreasureMap::Walker& EnterTreasureMap(TreasureMap& map, Player& player) {
  int32_t side = map.SideOf(player.data.UnionId);
  // Without this, a player who changed sides would go on collecting for the former guild.
  std::erase_if(map.Walkers, [&](const TreasureMap::Walker& walker) {
    return walker.Face.RoleId == player.data.RoleId && walker.Side != side;
  });
  // Joining again leaves the walker where it is, on its way.
  if (auto* walker = map.FindWalker(player.data.RoleId)) return *walker;
  return map.AddWalker(player, side, TreasureMap::SeenBy(side, kTreasureMapGate));
}

Ptr<TreasureCollectPlayerInfor> DescribeWalker(const TreasureMap::Walker& walker, int32_t viewer) {
  auto record = New<TreasureCollectPlayerInfor>(walker.Face);
  // Face holds the point where the walk began, so the position is replaced by the present one,
  // turned for the viewer.
  Vec2 place = TreasureMap::SeenBy(viewer, walker.PlaceAt(Time::UnixMilliseconds()));
  record->PosX = place.x;
  record->PosY = place.y;
  return record;
}

Ptr<TreasureInfor> DescribeTreasure(TreasureMap& map, const TreasureMap::Treasure& treasure,
                                    int32_t viewer) {
  auto record = New<TreasureInfor>();
  record->Id = treasure.Id;
  record->Type = treasure.BuffType ? "buff" : "item";
  record->BuffType = treasure.BuffType;
  record->TreasureMapId = map.Id;
  Vec2 place = TreasureMap::SeenBy(viewer, {treasure.X, treasure.Y});
  record->PosX = place.x;
  record->PosY = place.y;
  for (int32_t side : {0, 1}) record->CollectData[map.GuildIds[side]] = treasure.Points[side];
  // kUndecided is no side, so it must not be used as an index.
  if (treasure.Winner != TreasureMap::kUndecided)
    record->WinnerUnionId = map.GuildIds[treasure.Winner];
  record->StartTime = record->StartCollectTime = treasure.Start;
  record->EndCollectTime = treasure.End;
  record->EndTime = treasure.End + kSecondsListedWhenDecided;
  // With an end at 1020 this gives 15 at 1005, and 0 during the seconds in which the decided
  // treasure is still listed.
  record->EndCountdown = std::max<int64_t>(treasure.End - Time::UnixSeconds(), 0);
  for (auto& item : treasure.BuffType ? Items() : ContentsOfWarChest()) {
    record->Props.push_back(item.Id);
    record->PropsCount.push_back(int32_t(item.Count));
  }
  record->PlayerPositions = kEmpty;
  // Somebody present may have lost their walker by changing guilds, and is then left out.
  for (auto& roleId : treasure.Present)
    if (auto* walker = map.FindWalker(roleId))
      record->PlayerPositions.push_back(DescribeWalker(*walker, viewer));
  return record;
}

MapInfor DescribeTreasureMap(TreasureMap& map, Player& player) {
  int32_t viewer = map.SideOf(player.data.UnionId);
  MapInfor record{kEmpty, kEmpty};
  for (auto& walker : map.Walkers) record.Players.push_back(DescribeWalker(walker, viewer));
  // Old treasures are only hidden, not removed: the buffs won and the unopened chests are still
  // counted from them.
  for (auto& treasure : map.Treasures)
    if (Time::UnixSeconds() < treasure.End + kSecondsListedWhenDecided)
      record.Treasures.push_back(DescribeTreasure(map, treasure, viewer));
  return record;
}

// Works for any match and outside the hunt too. If nobody opened the map it is made here and
// played by the rivals alone, so its buffs count all the same.
WarBuffSource treasureBuffs([](Server& server, int64_t match, const std::string& guildId) {
  TreasureMap* map = FindTreasureMap(server, match, guildId);
  return map ? map->BuffsOf(map->SideOf(guildId)) : WarBuffs();
});

Command joinTreasureHunt("TreasureCollectJoinEvent", [](Player& player) {
  auto& walker = EnterTreasureMap(RequireTreasureMap(player), player);
  return DescribeWalker(walker, walker.Side);
});

Command getTreasureMap("TreasureCollectGetMapInfo", [](Player& player, std::string mapId) {
  return DescribeTreasureMap(RequireTreasureMap(player, mapId), player);
});

Command walkOnTreasureMap("TreasureCollectChangePos", [](Player& player, std::string mapId,
                                                         int32_t x, int32_t y) {
  Vec2 goal = {float(x), float(y)};
  // The goal is checked as the player sees it, before it is turned, and before a walker is added
  // for a refused request.
  if (!IsOnTreasureMap(goal)) throw Refusal("This lies outside the map");
  auto& walker = EnterTreasureMap(RequireTreasureMap(player, mapId), player);
  walker.WalkTo(TreasureMap::SeenBy(walker.Side, goal), Time::UnixMilliseconds());
  return DescribeWalker(walker, walker.Side);
});

Command getTreasureBuffs("TreasureCollectGetBuffInfo", [](Player& player) {
  WarBuffs won;
  // Relies on the order of the phases: the buffs stay visible in those that follow the hunt.
  if (CurrentWarPhase() >= WarPhase::TreasureCollect)
    won = WarBuffSource::Of(player.server, CurrentWarMatch(), player.data.UnionId);
  // The keys are the BuffType numbers that BuffsOf counts.
  return Map<std::string, int32_t>{{"1", won.attack}, {"2", won.health}, {"3", won.defence}};
});

Command claimWarChest("TreasureCollectGetReward", [](Player& player, std::string treasureId) {
  TreasureMap& map = RequireTreasureMap(player);
  auto chest = std::ranges::find(map.Treasures, treasureId, &TreasureMap::Treasure::Id);
  // A buff has an Id as well, but can't be claimed.
  if (chest == map.Treasures.end() || chest->BuffType != 0) throw Refusal("There is no such chest");
  if (!HasWonChest(map, *chest, player)) throw Refusal("You haven't won this chest");
  if (IsAmong(chest->ClaimedBy, player)) throw Refusal("Already claimed");
  if (!MayOpenChest(map, player)) throw Refusal("You have opened all your 5 chests");
  // Noted under the id that IsAmong compares, so neither a second request nor the mail pays this
  // chest again.
  chest->ClaimedBy.push_back(player.data.RoleId);
  GrantAndShow(player, ContentsOfWarChest());
  return DescribeTreasureMap(map, player);
});

// Runs for one player but mails to everybody; later runs find the chests marked and send nothing
// more.
NewDay settleTreasureHunts([](Player& player) { MailWonChests(player.server); });

}  // namespace
}  // namespace Sandbox

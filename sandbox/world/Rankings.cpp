/*
 * Ranks players by a given score, and writes the fields that describe a player in lists.
 * Constructing a Ranking does the work: it runs the score once per player, sorts, numbers the
 * places and picks out the player who asks. Its rows then get their fields from WriteFace by way
 * of JSON, which lets records of different types be filled by field name.
 */
#include "sandbox/world/Rankings.h"

#include <algorithm>

#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

// A new field needs a member here, its name in FIELDS and a value in WriteFace.
struct Face {
  std::string RoleId, ServerId, ServerName, UnionId, Name, PlayerName, RoleName;
  int64_t BattleValue = 0;
  int32_t Level = 0, Stage = 0, BuildingDeviceLevel = 0, DragonId = 0, RoleType = 0;
  int32_t Avatar = 0, AvatarFrame = 0, Outward = 0, Arms = 0, Bubble = 0, Title = 0;
  FIELDS(RoleId, ServerId, ServerName, UnionId, Name, PlayerName, RoleName, BattleValue, Level,
         Stage, BuildingDeviceLevel, DragonId, RoleType, Avatar, AvatarFrame, Outward, Arms, Bubble,
         Title)
};

}  // namespace

std::string WriteFace(Player& player) {
  auto& data = player.data;
  return Json::Write(Face{.RoleId = data.RoleId,
                          .ServerId = data.ServerId,
                          .ServerName = data.ServerName,
                          .UnionId = data.UnionId,
                          .Name = data.Name,
                          .PlayerName = data.Name,
                          .RoleName = data.Name,
                          .BattleValue = PowerOf(player),
                          .Level = data.GameData->Level,
                          .Stage = data.GameData->Stage,
                          .BuildingDeviceLevel = data.GameData->BuildingDeviceLevel,
                          .DragonId = data.BattleDragonConfigId,
                          .RoleType = data.RoleType,
                          .Avatar = data.Avatar,
                          .AvatarFrame = data.AvatarFrame,
                          .Outward = data.Outward,
                          .Arms = data.Arms,
                          .Bubble = data.Bubble,
                          .Title = data.Title});
}

Ranking::Ranking(Player& asking, const std::function<int64_t(Player&)>& score)
    : own{&asking, 0, -1} {
  for (Player* player : Everybody(asking.server))
    if (int64_t value = score(*player); value > 0) places.push_back({player, value, 0});
  // Players equal in both score and power keep the order in which Everybody gave them.
  std::stable_sort(places.begin(), places.end(), [](const Place& a, const Place& b) {
    return a.score != b.score ? a.score > b.score : PowerOf(*a.player) > PowerOf(*b.player);
  });
  // The indexes can be set only now that the order is final. `own` is a copy, so it must be taken
  // after its index is set, or it would keep 0.
  for (size_t i = 0; i < places.size(); ++i) {
    places[i].index = int32_t(i);
    if (places[i].player == &asking) own = places[i];
  }
}

// Builds the whole ranking for one number, so a caller that needs several places does better with
// one Ranking. With scores of 80, 50 and 0, the players get 1, 2 and 0.
int32_t PlaceBy(Player& player, const std::function<int64_t(Player&)>& score) {
  return Ranking(player, score).own.index + 1;
}

}  // namespace Sandbox

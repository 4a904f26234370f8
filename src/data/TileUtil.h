#pragma once

#include <functional>
#include <map>

#include "engine/base/Calendar.h"
#include "engine/base/Time.h"
#include "engine/scene/Routine.h"
#include "net/Asker.h"
#include "records/guild/HexMap.h"

struct RoleDetailInfoData;
struct UnionDailyShop;

// What the client knows of the guild war. It follows the replies to its commands.
// features/kingdom/map/TileView.h adds what belongs to the map in the scene.
namespace TileUtil {

namespace DTO = DezariDozeror::DTO;

// The fixed map (TileGeometry.cpp).

constexpr int32_t TYPE_PATH_VALUE = TileType::Path;

inline const HexMap& TileDefinitions() { return HexMap::Get(); }
inline const std::vector<Cell>& GetNeighbourTiles(Cell cell) {
  return HexMap::Get().Neighbours(cell);
}
inline int32_t ManhattanDistance(Cell from, Cell to) { return HexMap::Distance(from, to); }
inline Cell GetTopPosition(Cell cell) { return HexMap::Get().TopOf(cell); }
inline int32_t GetDragonType(Cell cell) { return HexMap::Get().TypeOf(cell); }
// The cells of the building at a cell, beginning with that one.
std::vector<Cell> GetNearbyBuildingTiles(Cell cell);

// The kind of building, in the player's language.
std::string GetDragonTypeString(Cell cell);
// The dragon that guards a building. Its plain name followed by " Icon" is the key of its picture.
std::string GetDragonName(Cell cell, bool localized = true);
// "(12;7;0)"
std::string Vector3IntToParam(Cell cell);

// The event and the group that is watched (TileUtil.cpp).

const Ptr<DTO::ScheduleDetails>& scheduleDetails();
const List<Ptr<DTO::DKGroup>>& Groups();
const std::string& MyGroupId();
const std::string& CurrentGroupId();  // of the group that is watched
const Ptr<::HealingRoomInfo>& HealingRoomInfo();
const List<Ptr<UnionDailyShop>>& blackMarketItems();

const List<std::string>& UnionIds();                  // a guild's place in this list is its colour
const std::map<std::string, Cell>& UnionPositions();  // each guild's base
// The state of the buildings by their top cells. It is empty before a group's first status.
const std::unordered_map<Cell, Ptr<DTO::TileDynamicData>>& TileDict();
// The same for the player's own group, also while another one is watched.
const std::unordered_map<Cell, Ptr<DTO::TileDynamicData>>& OwnTileDict();
Cell LastPosition();  // of the player, at the last status

// The last status, or none.
const Ptr<DTO::MapStatus>& MapStatus();
// The state of the building at any of its cells; an empty record if none is known.
Ptr<DTO::TileDynamicData> GetTileDynamicData(Cell cell);
// Returns -1 for a guild that isn't in the group.
int32_t GetUnionIndex(const std::string& unionId);
// The way over paths and the guild's buildings: see HexMap::Route.
std::vector<Cell> PathBetweenTiles(Cell from, Cell to, const std::string& unionId);

int32_t PlayerCurrentEnergy();
int32_t PlayerMaxEnergy();
Cell PlayerCurrentPosition();
Cell PlayerCurrentDestination();
bool IsPlayerMoving();
// Returns whether the player stands still on the own guild's base.
bool IsOnBase();

// Turns to another group, whose buildings aren't known yet.
void WatchGroup(const std::string& groupId);
// The server has put the player into no group.
void ForgetGroups();
// Forgets the watched group's buildings and bases.
void Reset();
void ForgetServer();

// Profiles and guild cards (TileCaches.cpp). Each is asked for until one reply has come, and then
// answered at once. The callback never gets an absent record, and doesn't run after a refusal.

void UseCrossPlayerInfo(const std::string& roleId, const std::string& serverId,
                        std::function<void(const Ptr<RoleDetailInfoData>&)> callback,
                        bool queued = false);
// An empty id gives an empty card.
void UseUnionInfo(const std::string& unionId,
                  std::function<void(const Ptr<DTO::DKUnionInfo>&)> callback,
                  Asker asker = Asker::Poll);
void ClearCaches();

// Times (TileUtil.cpp).

inline int64_t GetUnixSecond() { return Time::UnixSeconds(); }
inline DateTime UnixToLocal(int64_t time) { return Calendar::Local(time); }
// The local time by a pattern such as "MM/dd HH:mm:ss".
inline std::string ConvertSecondsToTimestamp(int64_t time, std::string_view pattern) {
  return Calendar::Print(UnixToLocal(time), pattern);
}
// "00:59", from an hour on "27:00:59"
std::string ConvertSecondsToTimeRemaining(int64_t seconds);
// The same, but from a day on in days and hours.
std::string ConvertSecondsToDaysRemaining(int64_t seconds);

// An absent list has the length 0.
template <class T>
int32_t Length(const List<T>& list) {
  return int32_t(list.size());
}

// Runs the action in the first frame in which the condition holds.
Routine DelayCallback(std::function<bool()> condition, std::function<void()> action);

}  // namespace TileUtil

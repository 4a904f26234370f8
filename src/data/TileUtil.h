#pragma once

#include <functional>
#include <map>

#include "engine/base/Calendar.h"
#include "engine/base/Math.h"
#include "engine/base/Object.h"
#include "engine/base/Time.h"
#include "engine/scene/Routine.h"
#include "records/guild/HexMap.h"

class HexGrid;
class Node;
class SpriteRenderer;
struct RoleDetailInfoData;
struct UnionDailyShop;

// What the screens of the guild war share.
namespace TileUtil {

namespace DTO = DezariDozeror::DTO;

// The fixed map (TileGeometry.cpp), which is HexMap placed in the world.

constexpr int32_t TYPE_PATH_VALUE = TileType::Path;
inline Ref<HexGrid> Bigmap;  // the grid of world points unless another is given

inline const HexMap& TileDefinitions() { return HexMap::Get(); }
inline const std::vector<Cell>& GetNeighbourTiles(Cell cell) {
  return HexMap::Get().Neighbours(cell);
}
inline int32_t ManhattanDistance(Cell from, Cell to) { return HexMap::Distance(from, to); }
inline Cell GetTopPosition(Cell cell) { return HexMap::Get().TopOf(cell); }
inline int32_t GetDragonType(Cell cell) { return HexMap::Get().TypeOf(cell); }
// The cells of the building at a cell, beginning with that one.
std::vector<Cell> GetNearbyBuildingTiles(Cell cell);

// Without any grid, every cell lies at the origin.
Vec2 CellToWorld(Cell cell, const HexGrid* grid = nullptr);
Vec2 GetObjectiveCenterPosition(Cell cell, const HexGrid* grid = nullptr);
// The step from a cell to the next one in its row.
Vec2 VectorTileDistance();
float FloatTileDistance();

// The kind of building, in the player's language.
std::string GetDragonTypeString(Cell cell);
// The dragon that guards a building. Its plain name followed by " Icon" is the key of its picture.
std::string GetDragonName(Cell cell, bool localized = true);
// "(12;7;0)"
std::string Vector3IntToParam(Cell cell);

// The event and the group that is watched (TileUtil.cpp).

inline Ptr<DTO::ScheduleDetails> scheduleDetails;
inline List<Ptr<DTO::DKGroup>> Groups;
inline std::string MyGroupId, CurrentGroupId;
inline Ptr<::HealingRoomInfo> HealingRoomInfo;
inline List<Ptr<UnionDailyShop>> blackMarketItems;
inline Cell LastPosition;
inline bool DontShowAcceleratePopUp = false, DontShowActivityIntro = false;
inline bool IsProtectingBoat = false, isProtectingDark = false;  // the bases, and the centre

inline List<std::string> UnionIds;                  // a guild's place in this list is its colour
inline std::map<std::string, Cell> UnionPositions;  // each guild's base
inline std::map<std::string, std::vector<Cell>> UnionTiles;  // the top cells that each one holds
// The state of the buildings by their top cells. It is empty before a group's first status.
inline std::unordered_map<Cell, Ptr<DTO::TileDynamicData>> TileDict;
inline Ref<Node> OwnMarchMarker;  // set while the player's march is drawn

// The last status, or none.
const Ptr<DTO::MapStatus>& MapStatus();
// Stores a status. Buildings that it doesn't list keep their state.
void SetMapStatus(const Ptr<DTO::MapStatus>& status);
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
Vec2 PlayerWorldPosition();

// Forgets the watched group's buildings, bases and territory.
void Reset();
// Forgets everything but the fixed map and the intro's box, which is meant for the next login.
void ForgetServer();

// Profiles and guild cards (TileCaches.cpp). Each is asked for until one reply has come, and then
// answered at once. The callback never gets an absent record, and doesn't run after a refusal.

void UseCrossPlayerInfo(const std::string& roleId, const std::string& serverId,
                        std::function<void(const Ptr<RoleDetailInfoData>&)> callback,
                        bool queued = false);
// An empty id gives an empty card.
void UseUnionInfo(const std::string& unionId,
                  std::function<void(const Ptr<DTO::DKUnionInfo>&)> callback);
void ClearCaches();

// Times, toasts and icons (TileUtil.cpp).

inline int64_t GetUnixSecond() { return Time::UnixSeconds(); }
inline DateTime UnixToLocal(int64_t time) { return Calendar::Local(time); }
// The local time by a pattern such as "MM/dd HH:mm:ss".
inline std::string ConvertSecondsToTimestamp(int64_t time, std::string_view pattern) {
  return Calendar::Print(UnixToLocal(time), pattern);
}
// "27:00:59"
std::string ConvertSecondsToTimeRemaining(int64_t seconds);
// "03:00:59", from a day on "01d 03:00:59"
std::string ConvertSecondsToDaysRemaining(int64_t seconds);

// An absent list has the length 0.
template <class T>
int32_t Length(const List<T>& list) {
  return int32_t(list.size());
}

// Runs the action in the first frame in which the condition holds.
Routine DelayCallback(std::function<bool()> condition, std::function<void()> action);
void ShowToast(Node* parent, const std::string& text, float duration = 1);
// Shows a player's avatar. Any of the renderers may be absent.
void UpdateIcon(const RoleDetailInfoData& profile, SpriteRenderer* background,
                SpriteRenderer* avatar, SpriteRenderer* frame);

}  // namespace TileUtil

/*
 * Answers questions about the guild war from the one state behind EditTiles, and changes that
 * state when a status arrives or another group is watched. SetMapStatus merges the listed
 * buildings into TileDict, and GetTileDynamicData then goes from a cell to its building's top cell
 * and on to that dictionary. WatchGroup has to set the group's id before a status of that group is
 * stored, since SetMapStatus compares the two group ids to decide whether the own group's copy is
 * renewed.
 */
#include "data/TileUtil.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/TileState.h"
#include "engine/base/Calendar.h"
#include "foundation/utils/Times.h"
#include "records/Player.h"

namespace TileUtil {
namespace {

// Null before the first status and also when the status has no entry for the player, so callers
// test it before use.
const DTO::PlayerStatus* FindYou() { return MapStatus() ? MapStatus()->You.Get() : nullptr; }

}  // namespace

const Ptr<DTO::ScheduleDetails>& scheduleDetails() { return EditTiles().scheduleDetails; }
const List<Ptr<DTO::DKGroup>>& Groups() { return EditTiles().Groups; }
const std::string& MyGroupId() { return EditTiles().MyGroupId; }
const std::string& CurrentGroupId() { return EditTiles().CurrentGroupId; }
const Ptr<::HealingRoomInfo>& HealingRoomInfo() { return EditTiles().HealingRoomInfo; }
const List<Ptr<UnionDailyShop>>& blackMarketItems() { return EditTiles().blackMarketItems; }
const List<std::string>& UnionIds() { return EditTiles().UnionIds; }
const std::map<std::string, Cell>& UnionPositions() { return EditTiles().UnionPositions; }
const std::unordered_map<Cell, Ptr<DTO::TileDynamicData>>& TileDict() {
  return EditTiles().TileDict;
}
const std::unordered_map<Cell, Ptr<DTO::TileDynamicData>>& OwnTileDict() {
  return EditTiles().OwnTileDict;
}
const Ptr<DTO::MapStatus>& MapStatus() { return EditTiles().MapStatus; }
Cell LastPosition() { return EditTiles().LastPosition; }

Ptr<DTO::TileDynamicData> GetTileDynamicData(Cell cell) {
  auto found = TileDict().find(GetTopPosition(cell));
  // The empty record is made anew at each call and isn't put into TileDict, so writing to it
  // changes nothing for later callers.
  return found == TileDict().end() ? New<DTO::TileDynamicData>() : found->second;
}

int32_t GetUnionIndex(const std::string& unionId) {
  auto found = std::find(UnionIds().begin(), UnionIds().end(), unionId);
  return found == UnionIds().end() ? -1 : int32_t(found - UnionIds().begin());
}

std::vector<Cell> PathBetweenTiles(Cell from, Cell to, const std::string& unionId) {
  return HexMap::Get().Route(from, to, [&](const HexMap::Building& building) {
    return GetTileDynamicData(building.top)->UnionId == unionId;
  });
}

int32_t PlayerCurrentEnergy() { return MapStatus() ? MapStatus()->CurrentEnergy : 0; }

int32_t PlayerMaxEnergy() { return MapStatus() ? MapStatus()->MaxEnergy : 0; }

Cell PlayerCurrentPosition() { return FindYou() ? FindYou()->From : Cell{}; }

Cell PlayerCurrentDestination() { return FindYou() ? FindYou()->To : Cell{}; }

bool IsPlayerMoving() { return FindYou() && FindYou()->IsMoving(); }

bool IsOnBase() {
  auto* you = FindYou();
  if (!you || you->From != you->To || GetDragonType(you->From) != TileType::Base) return false;
  auto base = TileDict().find(you->From);
  return base != TileDict().end() && base->second->UnionId == Player().UnionId;
}

void SetMapStatus(const Ptr<DTO::MapStatus>& status) {
  auto& tiles = EditTiles();
  tiles.MapStatus = status;
  for (auto& tile : status->Tiles) tiles.TileDict[tile->Position] = tile;
  // Taken after the merge, so the copy also holds buildings from earlier statuses. While another
  // group is watched it stays as it was.
  if (tiles.CurrentGroupId == tiles.MyGroupId) tiles.OwnTileDict = tiles.TileDict;
  // Bases are gathered only while none is known, so later statuses don't change them until Reset.
  // If a guild is listed with two bases, try_emplace keeps the first.
  if (tiles.UnionPositions.empty()) {
    for (auto& tile : status->Tiles)
      if (GetDragonType(tile->Position) == TileType::Base && !tile->UnionId.empty())
        tiles.UnionPositions.try_emplace(tile->UnionId, tile->Position);
  }
  // Needs the new status in place, because it reads the player's position through MapStatus.
  tiles.LastPosition = PlayerCurrentPosition();
}

void WatchGroup(const std::string& groupId) {
  EditTiles().CurrentGroupId = groupId;
  Reset();
}

void ForgetGroups() {
  EditTiles().Groups = nullptr;
  EditTiles().MyGroupId.clear();
  EditTiles().OwnTileDict.clear();
}

// OwnTileDict is left alone, which lets it serve while another group is watched.
void Reset() {
  EditTiles().UnionPositions.clear();
  EditTiles().TileDict.clear();
}

void ForgetServer() {
  ClearCaches();
  EditTiles() = {};
}

std::string ConvertSecondsToTimeRemaining(int64_t seconds) {
  // A time that has already run out is shown as 0, not as a negative one.
  return Utils::TimeToString(std::max<int64_t>(seconds, 0));
}

std::string ConvertSecondsToDaysRemaining(int64_t seconds) {
  return Utils::GetTimeFormat(std::max<int64_t>(seconds, 0));
}

// Both functions are taken by value so that the coroutine owns them while it waits; references
// could outlive what the caller passed.
Routine DelayCallback(std::function<bool()> condition, std::function<void()> action) {
  co_await Until(condition);
  action();
}

}  // namespace TileUtil

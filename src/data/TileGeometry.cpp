/*
 * Works out facts about cells of the hex map: the cells of a building, the dragon of a tile with
 * its texts, and a cell written as a parameter.
 */
#include <algorithm>
#include <cstdlib>

#include "data/TileUtil.h"
#include "foundation/config/Guild.h"
#include "foundation/utils/Localize.h"
#include "records/Lookup.h"

namespace TileUtil {
namespace {

// Rows of DezariDozerorDragonNameConfig. Each land has three, for its towers, keeps and nests.
constexpr std::pair<const char*, int32_t> kFirstDragonOfLand[] = {
    {"desert", 3}, {"fire", 0}, {"forest", 6}};
// "None" is -1 because 0 is a real row, that of the fire tower.
constexpr int32_t kFordDragon = 9, kVoidDragon = 10, kPlainDragon = 11, kNoDragon = -1;

// A land's tower, keep and nest follow one another: in the desert they are 3, 4 and 5. A fire keep
// is 1, or 9 where y is between -1 and 1.
int32_t FindDragonId(const HexMap::Definition& tile) {
  std::string terrain = tile.tileNames.empty() ? "" : tile.tileNames[0];
  for (auto [land, first] : kFirstDragonOfLand) {
    if (terrain.find(land) == std::string::npos) continue;
    if (tile.type == TileType::Tower) return first;
    // The fire land has a second keep, at the ford in the east.
    bool isFord = first == 0 && std::abs(tile.position.y) <= 1;
    if (tile.type == TileType::Keep) return isFord ? kFordDragon : first + 1;
    // Within a named land, tiles of other types have no dragon, whereas outside them the type
    // isn't looked at.
    return tile.type == TileType::Nest ? first + 2 : kNoDragon;
  }
  return terrain.find("void") != std::string::npos ? kVoidDragon : kPlainDragon;
}

}  // namespace

std::vector<Cell> GetNearbyBuildingTiles(Cell cell) {
  auto* building = HexMap::Get().BuildingAt(cell);
  if (!building) return {cell};
  std::vector<Cell> cells = building->cells;
  // Puts the asked cell first by a swap: for the third of a, b, c the result is c, b, a. The
  // building must list that cell.
  std::iter_swap(cells.begin(), std::find(cells.begin(), cells.end(), cell));
  return cells;
}

std::string GetDragonTypeString(Cell cell) {
  auto& row = Lookup<DezariDozerorObjectiveConfig>(GetDragonType(cell));
  return row ? Texts::Get("DezariDozeror", row->NameLocalized) : "";
}

std::string GetDragonName(Cell cell, bool localized) {
  auto* tile = HexMap::Get().Find(cell);
  int32_t id = tile ? FindDragonId(*tile) : kNoDragon;
  if (id == kNoDragon) return "";
  auto& row = Lookup<DezariDozerorDragonNameConfig>(id);
  if (!row) return "";
  if (!localized) return row->Name;
  // Rows 0 to 9 have their texts in one table, the void and the plain in another.
  return Texts::Get(id < kVoidDragon ? "DragonGenie" : "DezariDozeror", row->LocalizedName);
}

std::string Vector3IntToParam(Cell cell) { return Format("({0};{1};{2})", cell.x, cell.y, cell.z); }

}  // namespace TileUtil

#include "records/guild/HexMap.h"

#include <algorithm>
#include <queue>
#include <stdexcept>
#include <tuple>
#include <unordered_set>

#include "engine/assets/Assets.h"
#include "engine/json/Json.h"

namespace {

constexpr size_t kObstacleLayer = 2;

std::vector<Cell> ReconstructPath(const std::unordered_map<Cell, Cell>& cameFrom, Cell origin,
                                  Cell goal) {
  std::vector<Cell> path{goal};
  for (auto step = cameFrom.find(goal); step != cameFrom.end() && step->second != origin;
       step = cameFrom.find(step->second))
    path.push_back(step->second);
  std::reverse(path.begin(), path.end());
  return path;
}

}  // namespace

const HexMap& HexMap::Get() {
  static const HexMap map = [] {
    DezariDozeror::DTO::ServerTilemapDefinition definition;
    std::string text = Assets::Read("ServerMap");
    if (text.empty()) throw std::runtime_error("no map");  // the next call reads it again
    Json::Read(text, definition);
    return HexMap(definition);
  }();
  return map;
}

HexMap::HexMap(const DezariDozeror::DTO::ServerTilemapDefinition& definition)
    : definitions(definition.tiles) {
  for (auto& tile : definitions) places[tile->position].definition = tile;
  for (auto& [cell, place] : places) LinkNeighbours(cell, place);
  for (auto& tile : definitions)
    if (tile->type != TileType::Path && !BuildingAt(tile->position)) AddBuilding(*tile);
  for (auto& building : buildings) FindBorders(building);
}

void HexMap::LinkNeighbours(Cell cell, Place& place) {
  auto [x, y, z] = cell;
  int32_t d = y & 1 ? -1 : 1;
  const Cell around[] = {{x + 1, y, z}, {x - 1, y, z},     {x, y - 1, z},
                         {x, y + 1, z}, {x - d, y - d, z}, {x - d, y + d, z}};
  for (Cell each : around)
    if (IsPassable(each)) place.neighbours.push_back(each);
}

void HexMap::AddBuilding(const Definition& first) {
  auto index = int32_t(buildings.size());
  Building building{first.position, first.type, first.unionIndex, {first.position}, {}};
  places[first.position].building = index;
  for (size_t i = 0; i < building.cells.size(); ++i) {
    Cell cell = building.cells[i];
    if (std::tie(cell.x, cell.y) > std::tie(building.top.x, building.top.y)) building.top = cell;
    for (Cell next : Neighbours(cell)) {
      Place& place = places[next];
      if (place.definition->type != first.type || place.building >= 0) continue;
      place.building = index;
      building.cells.push_back(next);
    }
  }
  buildings.push_back(std::move(building));
}

void HexMap::FindBorders(Building& building) const {
  std::vector<Cell> reached = building.cells;
  std::unordered_set<Cell> seen(reached.begin(), reached.end());
  for (size_t i = 0; i < reached.size(); ++i) {
    for (Cell next : Neighbours(reached[i])) {
      if (seen.contains(next) || !seen.insert(TopOf(next)).second) continue;
      if (auto* other = BuildingAt(next))
        building.borders.push_back(other->top);
      else
        reached.push_back(next);
    }
  }
}

const HexMap::Definition* HexMap::Find(Cell cell) const {
  auto found = places.find(cell);
  return found == places.end() ? nullptr : found->second.definition.Get();
}

int32_t HexMap::TypeOf(Cell cell) const {
  auto* tile = Find(cell);
  return tile ? tile->type : TileType::Path;
}

bool HexMap::IsPassable(Cell cell) const {
  auto* tile = Find(cell);
  return tile &&
         (tile->tileNames.size() <= kObstacleLayer || tile->tileNames[kObstacleLayer].empty());
}

const HexMap::Building* HexMap::BuildingAt(Cell cell) const {
  auto found = places.find(cell);
  if (found == places.end() || found->second.building < 0) return nullptr;
  return &buildings[found->second.building];
}

Cell HexMap::TopOf(Cell cell) const {
  auto* building = BuildingAt(cell);
  return building ? building->top : cell;
}

const std::vector<Cell>& HexMap::Neighbours(Cell cell) const {
  static const std::vector<Cell> none;
  auto found = places.find(cell);
  return found == places.end() ? none : found->second.neighbours;
}

int32_t HexMap::Distance(Cell from, Cell to) {
  int32_t dq = (from.x - from.y / 2) - (to.x - to.y / 2), dy = from.y - to.y;
  return (std::abs(dq) + std::abs(dy) + std::abs(dq + dy)) / 2;
}

std::vector<Cell> HexMap::Route(Cell from, Cell to,
                                const std::function<bool(const Building&)>& canCross) const {
  Cell origin = TopOf(from), goal = TopOf(to);
  // The estimate of the whole way, that of the rest, and the cell.
  using Candidate = std::tuple<int32_t, int32_t, int32_t, int32_t>;
  std::priority_queue<Candidate, std::vector<Candidate>, std::greater<>> open;
  std::unordered_map<Cell, int32_t> steps{{origin, 0}};
  std::unordered_map<Cell, Cell> cameFrom;
  std::unordered_set<Cell> closed;
  open.emplace(0, 0, origin.x, origin.y);
  while (!open.empty()) {
    Cell current{std::get<2>(open.top()), std::get<3>(open.top()), origin.z};
    open.pop();
    if (current == goal) return ReconstructPath(cameFrom, origin, goal);
    if (!closed.insert(current).second) continue;
    int32_t taken = steps[current] + 1;
    for (Cell next : Neighbours(current)) {
      auto* building = BuildingAt(next);
      if (building && next != goal && !canCross(*building)) continue;
      auto [known, isNew] = steps.try_emplace(next, taken);
      if (!isNew && taken >= known->second) continue;
      known->second = taken;
      cameFrom[next] = current;
      int32_t rest = Distance(next, goal);
      open.emplace(taken + rest, rest, next.x, next.y);
    }
  }
  return {};
}

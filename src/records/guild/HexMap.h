#pragma once

#include <functional>
#include <unordered_map>
#include <vector>

#include "records/guild/GuildWarMap.h"

template <>
struct std::hash<Cell> {
  size_t operator()(Cell cell) const { return size_t(uint32_t(cell.x)) * 7919 + uint32_t(cell.y); }
};

// The types of the guild war's cells. Those of buildings are ids of DezariDozerorObjectiveConfig.
namespace TileType {
constexpr int32_t Base = 0, Tower = 1, Centre = 2, Nest = 3, Keep = 4, Path = 5;
}  // namespace TileType

// The fixed map of the guild war, which client and server share. Odd rows stand half a cell to the
// right. A cell that the map lacks counts as a path that leads nowhere.
class HexMap {
 public:
  using Definition = DezariDozeror::DTO::ServerTileDefinition;

  // Touching cells of one type.
  struct Building {
    Cell top;  // the cell with the largest x, then y; the server knows the building by it
    int32_t type = 0;
    int32_t unionIndex = 0;  // of a base, from 0
    std::vector<Cell> cells;
    // The top cells of the buildings to which a road leads without passing a third one.
    std::vector<Cell> borders;
  };

  // The map of the asset "ServerMap", which is read at the first call.
  static const HexMap& Get();
  explicit HexMap(const DezariDozeror::DTO::ServerTilemapDefinition& definition);

  const List<Ptr<Definition>>& Definitions() const { return definitions; }
  const Definition* Find(Cell cell) const;
  int32_t TypeOf(Cell cell) const;
  bool IsPassable(Cell cell) const;

  // Bases and objectives, in the order of the asset.
  const std::vector<Building>& Buildings() const { return buildings; }
  // The building that covers a cell, or nullptr for a path.
  const Building* BuildingAt(Cell cell) const;
  // The top cell of the building at a cell. A path is its own top.
  Cell TopOf(Cell cell) const;
  // The passable cells around a cell.
  const std::vector<Cell>& Neighbours(Cell cell) const;

  // The steps between two cells without obstacles. It may be off by one in negative rows.
  static int32_t Distance(Cell from, Cell to);

  // Finds a way between the top cells of two buildings, over paths and over the buildings that
  // `canCross` accepts; any other building can only be the goal, entered at its top cell. Returns
  // the cells after the origin up to the goal, or none.
  std::vector<Cell> Route(Cell from, Cell to,
                          const std::function<bool(const Building&)>& canCross) const;

 private:
  struct Place {
    Ptr<Definition> definition;
    std::vector<Cell> neighbours;
    int32_t building = -1;
  };

  void LinkNeighbours(Cell cell, Place& place);
  void AddBuilding(const Definition& first);
  void FindBorders(Building& building) const;

  List<Ptr<Definition>> definitions;
  std::unordered_map<Cell, Place> places;
  std::vector<Building> buildings;
};

/*
 * Turns the buildings of the hex map and their config rows into the table of sites on which
 * battles are played. Get builds the table at its first call, and it stays unchanged from then on.
 * A site's index is its building's position in the map's list, so bases, borders and march times
 * all refer to sites by that number.
 */
#include "sandbox/world/kingdom/Board.h"

#include <cmath>

#include "foundation/config/Guild.h"
#include "records/Lookup.h"
#include "records/guild/HexMap.h"
#include "sandbox/world/GuildWar.h"

namespace Sandbox::GuildWar {
namespace {

struct Middle {
  double x = 0, y = 0;  // in widths of a cell
};

Middle MiddleOf(const HexMap::Building& building) {
  constexpr double kRowHeight = 0.875;
  auto count = double(building.cells.size());
  Middle middle;
  for (Cell cell : building.cells) {
    // Odd rows are shifted by half a width, so cell (2, 1) counts as x = 2.5.
    middle.x += (cell.x + (cell.y & 1) / 2.0) / count;
    middle.y += cell.y * kRowHeight / count;
  }
  return middle;
}

// A march goes straight from one middle to the other, as the client draws it.
int32_t MarchSecondsBetween(Middle from, Middle to) {
  constexpr double kToSetOut = 5, kPerCell = 2;
  // Middles 10 widths apart take 5 + 2 * 10 = 25 seconds.
  return int32_t(std::lround(kToSetOut + kPerCell * std::hypot(from.x - to.x, from.y - to.y)));
}

Board MakeBoard() {
  auto& buildings = HexMap::Get().Buildings();
  Board board;
  board.bases.resize(kGuildsOfGroup);
  for (auto& building : buildings) {
    auto& row = *Lookup<DezariDozerorObjectiveConfig>(building.type);
    if (building.type == TileType::Base)
      board.bases.at(building.unionIndex) = int32_t(board.sites.size());
    board.sites.push_back({building.top, building.type, row.NpcCount, row.NpcEnergy, row.Score,
                           row.DragonScalePerMin});
    Board::Site& site = board.sites.back();
    // SiteAt reads the map and not this board, so a border may name a site that hasn't been added
    // yet.
    for (Cell border : building.borders) site.borders.push_back(board.SiteAt(border));
    for (auto& other : buildings)
      site.marchSeconds.push_back(MarchSecondsBetween(MiddleOf(building), MiddleOf(other)));
  }
  return board;
}

}  // namespace

const Board& Board::Get() {
  static const Board board = MakeBoard();
  return board;
}

int32_t Board::SiteAt(Cell cell) const {
  const HexMap::Building* building = HexMap::Get().BuildingAt(cell);
  return building ? int32_t(building - HexMap::Get().Buildings().data()) : kNone;
}

}  // namespace Sandbox::GuildWar

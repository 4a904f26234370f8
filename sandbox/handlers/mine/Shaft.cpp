/*
 * Digs through a grid that scrolls downward: emptying a cell spreads `Status` through connected
 * empty land, and rows are added at the bottom while a tunnel lies in the last row but one. The
 * flood takes the window as const yet changes its cells, which sit behind pointers. Break doesn't
 * check its cell, so it needs one for which CanDig holds.
 */
#include "sandbox/handlers/mine/Shaft.h"

#include <algorithm>

#include "foundation/ConfigManager.h"
#include "foundation/config/TreasureMine.h"
#include "foundation/utils/Lookups.h"

namespace Sandbox::Shaft {
namespace {

using TreasureData::kColumns;
using TreasureData::kRows;
using TreasureData::TreasureGridData;

bool IsInside(Cell cell) {
  return cell.x >= 0 && cell.x < kColumns && cell.y >= 0 && cell.y < kRows;
}

TreasureGridData& At(const Window& window, Cell cell) { return *window[cell.y][cell.x]; }

bool IsTunnel(const Ptr<TreasureGridData>& grid) { return grid->Id == kEmptyLand && grid->Status; }

void Reach(const Window& window, Cell cell);

void ReachNeighbours(const Window& window, Cell cell) {
  for (auto [right, down] : {std::pair{-1, 0}, {1, 0}, {0, -1}, {0, 1}})
    Reach(window, {cell.x + right, cell.y + down});
}

// The flag is set before the recursion, so two empty neighbours can't call each other forever.
// Rock is marked but stops the flood.
void Reach(const Window& window, Cell cell) {
  if (!IsInside(cell) || std::exchange(At(window, cell).Status, true)) return;
  if (At(window, cell).Id == kEmptyLand) ReachNeighbours(window, cell);
}

void AddRow(Window& window) {
  auto& blocks = ConfigManager::Instance().GetList<TreasureExcavateConfig>();
  List<float> weights;
  for (auto& block : blocks) weights.push_back(block->Probability);
  List<Ptr<TreasureGridData>> row;
  for (int32_t x = 0; x < kColumns; ++x)
    row.push_back(New<TreasureGridData>(Utils::GetRandom(1, blocks, weights)[0]->Id));

  window.Edit().erase(window.begin());
  window.push_back(row);
  // The old bottom row is now at kRows - 2, so the new row can be entered just below the tunnels
  // there.
  for (int32_t x = 0; x < kColumns; ++x)
    if (IsTunnel(window[kRows - 2][x])) Reach(window, {x, kRows - 1});
}

}  // namespace

Window Make(std::initializer_list<std::string_view> rows) {
  Window window;
  for (std::string_view digits : rows) {
    window.push_back(kEmpty);
    for (char digit : digits) window.back().push_back(New<TreasureGridData>(digit - '0'));
  }
  for (int32_t x = 0; x < kColumns; ++x) Reach(window, {x, 0});
  return window;
}

bool CanDig(const Window& window, Cell cell) {
  return IsInside(cell) && At(window, cell).Status && At(window, cell).Id != kEmptyLand;
}

Cell ChooseCell(const Window& window) {
  Cell best;
  int32_t bestBlock = kEmptyLand;
  for (int32_t y = 0; y < kRows; ++y) {
    for (int32_t x = 0; x < kColumns; ++x) {
      // Only a lower id is passed over, so the last of equal cells wins: the lowest row, and in it
      // the rightmost.
      if (!CanDig(window, {x, y}) || At(window, {x, y}).Id < bestBlock) continue;
      best = {x, y};
      bestBlock = At(window, best).Id;
    }
  }
  return best;
}

int32_t Break(Window& window, Cell cell) {
  At(window, cell).Id = kEmptyLand;
  // Calling Reach on the cell itself would do nothing, as a cell that can be dug already has its
  // `Status`.
  ReachNeighbours(window, cell);
  int32_t added = 0;
  for (; std::ranges::any_of(window[kRows - 2], IsTunnel); ++added) AddRow(window);
  return added;
}

}  // namespace Sandbox::Shaft

#pragma once

#include "engine/base/Cell.h"
#include "records/modes/TreasureMine.h"

// The window of the treasure mine. A cell's `Status` says that a tunnel leads to it: rock can then
// be dug, and empty land leads on to its neighbours.
namespace Sandbox::Shaft {

using Window = List<List<Ptr<TreasureData::TreasureGridData>>>;

// The rows of TreasureExcavateConfig.
enum Block : int32_t { kEmptyLand = TreasureData::kEmptyLand, kEarth, kStone, kCrystal, kChest };

// A window from a digit for each cell, row by row. It is entered from above.
Window Make(std::initializer_list<std::string_view> rows);
bool CanDig(const Window& window, Cell cell);
// The most precious cell that can be dug; of equal ones the deepest.
Cell ChooseCell(const Window& window);
// Empties the cell, and moves the window down until two rows of rock lie below the tunnels, so
// that there is always something to dig. Returns the number of new rows.
int32_t Break(Window& window, Cell cell);

}  // namespace Sandbox::Shaft

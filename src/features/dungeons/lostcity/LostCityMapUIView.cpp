/*
 * Builds the lost city's map as a grid of cloned cells and finds a cell by its coordinates.
 */
#include "features/dungeons/lostcity/LostCityMapUIView.h"

#include "engine/base/Format.h"

COMPONENT_SOURCE(LostCityMapGrid)
COMPONENT_SOURCE(LostCityMapBagItem)
COMPONENT_SOURCE(LostCityMapHpItem)
SCREEN_SOURCE(LostCityMapUI)

void LostCityMapGrid::SetGridPos(int32_t x, int32_t y) {
  gridPos = {x, y};
  node->SetName(Format("{0}_{1}", x, y));
}

void LostCityMapUIView::OnStart() {
  constexpr int32_t kColumns = 7, kRows = 10;
  for (int32_t x = 0; x < kColumns; ++x) {
    for (int32_t y = 0; y < kRows; ++y) {
      // Makes 7 × 10 = 70 cells, column by column, so cell (2, 3) is the 24th.
      Node* cell = gridItemPrefab->Clone(gridContent);
      cell->SetActive(true);
      _gridList.emplace_back(cell->Get<LostCityMapGrid>())->SetGridPos(x, y);
    }
  }
}

LostCityMapGrid* LostCityMapUIView::GetGridByPos(int32_t x, int32_t y) const {
  for (auto& cell : _gridList)
    if (cell->GridPos() == std::pair(x, y)) return cell.Get();
  // Coordinates outside the grid give null, so callers must test the result.
  return nullptr;
}

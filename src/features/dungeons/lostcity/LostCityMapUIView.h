#pragma once

#include <vector>

#include "ui/UIContext.h"

// A cell of the lost city's map.
class LostCityMapGrid : public Component {
  COMPONENT(LostCityMapGrid, Component)
 public:
  // Also names the node, as "column_row".
  void SetGridPos(int32_t x, int32_t y);
  std::pair<int32_t, int32_t> GridPos() const { return gridPos; }

 private:
  std::pair<int32_t, int32_t> gridPos;
};

// A place in the bag and a life, above the map. Without a run both stay empty.
class LostCityMapBagItem : public Component {
  COMPONENT(LostCityMapBagItem, Component)
};

class LostCityMapHpItem : public Component {
  COMPONENT(LostCityMapHpItem, Component)
};

// Lays out the cells of the lost city. There is no run to show on them.
class LostCityMapUIView : public UIView {
  COMPONENT(LostCityMapUIView, UIView)
 public:
  // Returns null outside the map.
  LostCityMapGrid* GetGridByPos(int32_t x, int32_t y) const;

 protected:
  void OnStart() override;

 private:
  Element<Node> gridContent{this, "gridContent"}, gridItemPrefab{this, "gridItemPrefab"};
  std::vector<Ref<LostCityMapGrid>> _gridList;
};

SCREEN(LostCityMapUI, .ScreenFillRate = 100)

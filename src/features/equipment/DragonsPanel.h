#pragma once

#include <vector>

#include "engine/ui/LayoutGroups.h"
#include "features/equipment/DragonItem.h"
#include "ui/UIContext.h"

// The pieces that the hero wears, by slot, and the hero's four attributes. A tap on a piece opens
// its detail card.
class DragonsPanel : public UIView {
  COMPONENT(DragonsPanel, UIView, dragons)
 protected:
  void OnStart() override;

 private:
  void updateDragons(int32_t index);
  void updateAttr();

  std::vector<Ref<DragonItem>> dragons;
  Element<Text> AtkText{this, "AtkText"}, HpText{this, "HpText"}, DefText{this, "DefText"},
      SpdText{this, "SpdText"};
};

// The same pieces in a grid of three by three, which takes its size from the canvas. View files
// write <DragonsGridView/>.
class DragonsGrid : public UIView {
  COMPONENT(DragonsGrid, UIView)
 protected:
  void OnStart() override;

 private:
  void FitToCanvas();
  void updateUI();
};

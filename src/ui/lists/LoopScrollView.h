#pragma once

#include "engine/ui/ScrollView.h"
#include "ui/lists/RowList.h"

// A list on a scroll view whose content is a row, column or grid, anchored where the first row is.
// Only the rows in sight have a copy, which keeps its row until that scrolls out. Rows that take
// their size from their content (`fit`) can't be placed unmeasured, so all of them have a copy.
class LoopScrollView : public RowList {
  COMPONENT(LoopScrollView, RowList)
 public:
  void ScrollToStart() override { ScrollTo(0); }
  void ScrollToEnd() override { ScrollTo(1); }
  // At index / (count - 1) the row of that index is wholly in sight.
  void ScrollTo(float share);

 protected:
  void OnBind() override;
  void OnLateFrame() override { ShowVisibleRows(); }
  void ShowVisibleRows() override;

 private:
  int Axis() const { return view->Vertical() ? 1 : 0; }
  // Whether the first row is at the left or lower end.
  bool StartsLow() const { return (Axis() == 0) != group->Backwards(Axis()); }
  float ScrolledDistance() const;

  Ref<ScrollView> view;
  Ref<LayoutGroup> group;
  Padding padding;  // around all rows
};

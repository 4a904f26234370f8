/*
 * Keeps copies for the lines in and just around the window, and pads the layout group for the
 * others so that the content keeps its full length. OnBind stores the original padding, from which
 * ShowVisibleRows starts anew on each late frame, so the additions don't pile up. ScrollTo calls
 * it directly, without waiting for that frame.
 */
#include "ui/lists/LoopScrollView.h"

#include <algorithm>

#include "engine/base/Log.h"

COMPONENT_SOURCE(LoopScrollView)

void LoopScrollView::OnBind() {
  RowList::OnBind();
  view = node->Get<ScrollView>();
  if (!view || !view->Content()) return Log::Error("Content不能为空");
  group = view->Content()->Get<LayoutGroup>();
  if (!group) return Log::Error("The content of {} is no row, column or grid", node->Name());
  padding = group->GetPadding();
}

// How far the content's starting edge lies beyond the window's: 0 at the start, growing towards
// the end, whichever side the first row is on.
float LoopScrollView::ScrolledDistance() const {
  int axis = Axis();
  Rect window = view->node->LocalRect(), inner = view->Content()->LocalRect();
  float place = Vec2(view->Content()->LocalPosition())[axis];
  return StartsLow() ? window.Min()[axis] - inner.Min()[axis] - place
                     : inner.Max()[axis] + place - window.Max()[axis];
}

void LoopScrollView::ScrollTo(float share) {
  if (!group) return;
  view->Stop();
  view->SetPosition(Axis(), StartsLow() ? share : 1 - share);
  ShowVisibleRows();
}

void LoopScrollView::ShowVisibleRows() {
  if (!group || !Item()) return;
  int axis = Axis();
  auto* grid = dynamic_cast<Layouts::Grid*>(group.Get());
  bool sizesDiffer = axis == 0 ? Item()->Hints().fitWidth : Item()->Hints().fitHeight;
  // Rows of different sizes have no common step to calculate with.
  if (sizesDiffer && !grid) return RowList::ShowVisibleRows();
  int perLine = grid ? grid->PerLine() : 1;
  float step = (grid ? grid->Cell() : Item()->Size())[axis] + group->Spacing()[axis];
  if (step <= 0) return;

  Padding space = padding;
  float& low = axis == 0 ? space.left : space.bottom;
  float& high = axis == 0 ? space.right : space.top;
  float& before = StartsLow() ? low : high;
  float& after = StartsLow() ? high : low;
  int lines = (Count() + perLine - 1) / perLine;
  // Two lines more than fit whole, as lines can be cut at both ends: a window of 500 with a step
  // of 120 takes 4 + 2.
  int seen = std::min(lines, int(view->node->Size()[axis] / step) + 2);
  // With 20 lines, 6 seen, a step of 120, a distance of 650 and a padding of 10, `line` is 5,
  // which leaves 9 lines after. The limits matter when the content is pulled past an end.
  int line = std::clamp(int((ScrolledDistance() - before) / step), 0, lines - seen);
  // Padding stands in for the lines that are out of sight.
  before += float(line) * step;
  after += float(lines - seen - line) * step;
  group->SetPadding(space);
  ShowRows(line * perLine, std::min(seen * perLine, Count() - line * perLine));
}

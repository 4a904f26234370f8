/*
 * Shows a long list with few nodes. Show works out from the scroll position which lines are
 * needed, lets padding take the place of the rest and hands the range to ShowRows. That reorders
 * the copies so that rows still in range keep theirs, clones more if needed, and has Fill refresh
 * those whose index changed. This happens in each late frame and whenever the count is set.
 */
#include "ui/widgets/LoopScrollView.h"

#include <algorithm>

#include "engine/base/Log.h"

void LoopSelectableItem::Select() {
  if (list) list->SetSelectedIndex(index);
}

void LoopScrollView::OnBind() {
  view = node->Get<ScrollView>();
  group = view && view->Content() ? view->Content()->Get<LayoutGroup>() : nullptr;
  if (!group || !item) return Log::Error("{} is no list of items", node->Name());
  padding = group->GetPadding();
  // The item serves as the template, so it stays hidden and only its clones are shown.
  item->SetActive(false);
}

void LoopScrollView::ChangeCount(int32_t value) {
  count = std::max(value, 0);
  // No row has the index -1, so Fill refreshes even the copies that keep their row.
  for (Row& row : rows) row.index = -1;
  Show();
  if (selected) selected(selectedIndex);
}

void LoopScrollView::SetSelectedIndex(int32_t value) {
  if (selectedIndex == value) return;
  selectedIndex = value;
  // Hidden copies are told too, because Fill skips a copy that comes back with the same index.
  for (Row& row : rows)
    if (auto* part = row.node ? row.node->Get<LoopSelectableItem>() : nullptr)
      part->ShowSelected(part->index == value);
  if (selected) selected(value);
}

// How far the first row's end of the content lies outside the window.
float LoopScrollView::Scrolled(int axis, bool fromLow) const {
  Rect window = view->node->LocalRect(), inner = view->Content()->LocalRect();
  float place = Vec2(view->Content()->LocalPosition())[axis];
  return fromLow ? window.Min()[axis] - inner.Min()[axis] - place
                 : inner.Max()[axis] + place - window.Max()[axis];
}

void LoopScrollView::Show() {
  if (!group || !item) return;
  int axis = view->Vertical() ? 1 : 0;
  // Rows start at the left or the top, unless the group runs backwards.
  bool fromLow = (axis == 0) != group->Backwards(axis);
  auto* grid = dynamic_cast<Grid*>(group.Get());
  int perLine = grid ? grid->PerLine() : 1;
  float step = (grid ? grid->Cell() : item->Size())[axis] + group->Spacing()[axis];
  if (step <= 0) return;

  Padding space = padding;
  float& low = axis == 0 ? space.left : space.bottom;
  float& high = axis == 0 ? space.right : space.top;
  float& before = fromLow ? low : high;
  float& after = fromLow ? high : low;
  // Rounds up, so that 10 items in lines of 4 take 3 lines.
  int lines = (count + perLine - 1) / perLine;
  // Two lines more than fit whole, as one may be cut off at each end: a window of 500 with steps
  // of 120 needs 6.
  int seen = std::min(lines, int(view->node->Size()[axis] / step) + 2);
  int line = std::clamp(int((Scrolled(axis, fromLow) - before) / step), 0, lines - seen);
  // Padding stands in for the lines that are out of sight.
  before += float(line) * step;
  // In that example 360 is added before the copies and 1320 after them, so the content's length
  // stays the same.
  after += float(lines - seen - line) * step;
  group->SetPadding(space);
  ShowRows(line * perLine, std::min(seen * perLine, count - line * perLine));
}

void LoopScrollView::ShowRows(int from, int shown) {
  int shift = from - std::exchange(first, from), had = int(rows.size());
  // Copies that left at one end are reused at the other. The second remainder makes a backward
  // shift positive: -1 with 6 copies rotates by 5.
  if (shift != 0 && had > 0)
    std::rotate(rows.begin(), rows.begin() + (shift % had + had) % had, rows.end());
  // The number of copies never shrinks; spare ones are hidden below.
  rows.resize(size_t(std::max(had, shown)));
  bool moved = shift != 0;
  for (Row& row : rows) {
    if (row.node) continue;
    row = {item->Clone(group->node)};
    moved = true;
  }
  // Moving each copy to the end in turn leaves the siblings in the order of `rows`.
  if (moved)
    for (Row& row : rows) row.node->SetLast();
  // A handler may change the count, and with it the rows.
  for (size_t i = 0; i < rows.size(); ++i) {
    bool on = int(i) < shown && first + int(i) < count;
    rows[i].node->SetActive(on);
    if (on) Fill(rows[i], first + int(i));
  }
}

void LoopScrollView::Fill(Row& row, int32_t index) {
  // The index is stored before the handler runs, so a handler that leads back here doesn't fill
  // the same row again.
  if (std::exchange(row.index, index) == index) return;
  Node* shown = row.node.Get();
  if (auto* part = shown->Get<LoopSelectableItem>()) {
    part->list = this;
    part->index = index;
    part->ShowSelected(index == selectedIndex);
  }
  if (refresh) refresh(index, shown);
}

/*
 * Shows rows through reusable clones of a hidden item. Fill sets the count and calls
 * ShowVisibleRows, which a subclass can narrow to the rows in sight. ShowRows then matches the
 * clones to that range, and FillCopy runs the refresh handler where a clone's row has changed.
 */
#include "ui/lists/RowList.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/ui/StrayTaps.h"

COMPONENT_SOURCE(RowList)

void LoopSelectableItem::Select() {
  if (list) list->SetSelectedIndex(index);
}

void RowList::OnBind() {
  if (!item) return Log::Error("The list {} has no child \"item\"", node->Name());
  item->SetActive(false);
}

void RowList::Fill(int32_t rows) {
  int32_t before = std::exchange(count, std::max(rows, 0));
  // Another row may lie below the player's finger now.
  if (count > before) StrayTaps::Renew(node);
  if (count < before) HoldOff();
  // Without this FillCopy would skip the copies that keep their row, and they would go on showing
  // old content.
  for (Copy& copy : copies) copy.index = -1;
  if (emptyState) emptyState->SetActive(count == 0);
  if (item) ShowVisibleRows();
  if (selected) selected(selectedIndex);
}

void RowList::HoldOff() {
  StrayTaps::Replace(node);
  // A button that has just been tapped belongs to another row now.
  node->EachInChildren<Selectable>([](Selectable* each) { each->Release(); });
}

void RowList::SetSelectedIndex(int32_t value) {
  if (selectedIndex == value) return;
  selectedIndex = value;
  for (Copy& copy : copies)
    if (auto* part = copy.node ? copy.node->Get<LoopSelectableItem>() : nullptr)
      part->ShowSelected(part->index == value);
  if (selected) selected(value);
}

int32_t RowList::IndexOf(const Node* copy) const {
  for (const Copy& each : copies)
    if (each.node.Get() == copy) return each.index;
  return -1;
}

void RowList::ShowRows(int32_t from, int32_t shown) {
  int shift = from - std::exchange(first, from), had = int(copies.size());
  // Copies whose rows stay in the range are kept as they are. With 6 copies and `from` going from
  // 0 to 1, the first copy goes to the back for row 6. On the way back the shift of -1 becomes 5,
  // which brings the last copy to the front.
  if (shift != 0 && had > 0)
    std::rotate(copies.begin(), copies.begin() + (shift % had + had) % had, copies.end());
  // The number of copies doesn't shrink; those beyond `shown` are switched off below and wait for
  // reuse.
  copies.resize(size_t(std::max(had, shown)));
  bool moved = shift != 0;
  for (Copy& copy : copies) {
    if (copy.node) continue;
    copy = {item->Clone(item->Parent())};
    moved = true;
  }
  if (moved)
    for (Copy& copy : copies) copy.node->SetLast();
  // A handler may change the count, and with it the copies.
  for (size_t i = 0; i < copies.size(); ++i) {
    bool on = int(i) < shown && first + int(i) < count;
    copies[i].node->SetActive(on);
    if (on) FillCopy(copies[i], first + int(i));
  }
}

void RowList::FillCopy(Copy& copy, int32_t index) {
  // A copy that already holds this row is left alone, so calling ShowRows every frame costs
  // little.
  if (std::exchange(copy.index, index) == index) return;
  Node* shown = copy.node.Get();
  if (auto* part = shown->Get<LoopSelectableItem>()) {
    part->list = this;
    part->index = index;
    part->ShowSelected(index == selectedIndex);
  }
  if (refresh) refresh(index, shown);
}

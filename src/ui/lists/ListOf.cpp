/*
 * Connects a list's records to the row copies of a RowList. Bind installs two handlers: one fills
 * a copy through FillRow, the other sorts again when the page opens. Copies are reused for other
 * rows, so a tap handler is connected once per copy and asks for the row only at the tap.
 */
#include "ui/lists/ListOf.h"

#include <algorithm>

#include "engine/base/Log.h"

bool ListElement::Bind(Node* node) {
  list = node->Get<RowList>();
  if (!list || !list->Item()) return false;
  if (!HasRowIds() && list->Item()->Get<Selectable>())
    Log::Error("The rows of {} can be tapped, so their record needs a RowId()", Name());
  list->SetRefreshHandler([this](int32_t index, Node* row) {
    // A copy seen for the first time gets the taps added so far; AddTapHandler connects later ones
    // to the copies known here.
    if (std::find(rows.begin(), rows.end(), Ref<Node>(row)) == rows.end()) {
      rows.emplace_back(row);
      for (const Tap& tap : taps) Connect(row, tap);
    }
    // One record that can't be shown must not cost the rows after it.
    Guarded(Name(), [&] { FillRow(row, index); });
  });
  list->SetOpenHandler([this] { SortAnew(); });
  return true;
}

void ListElement::AddTapHandler(std::string button, std::function<void(int32_t)> handler) {
  if (!button.empty()) {
    Node* named = (*this)->Item()->Find(button);
    if (!named || !named->Get<Button>())
      return Log::Error("The rows of {} have no button {}", Name(), button);
  }
  taps.push_back({std::move(button), std::move(handler)});
  for (auto& row : rows)
    if (row) Connect(row.Get(), taps.back());
}

void ListElement::Connect(Node* row, const Tap& tap) {
  Node* tapped = tap.button.empty() ? row : row->Find(tap.button);
  tapped->GetOrAdd<Button>()->OnClick([list = list, row, handler = tap.handler] {
    // A copy that was connected for row 3 and now shows row 7 reports 7.
    int32_t index = list ? list->IndexOf(row) : -1;
    if (index >= 0) handler(index);
  });
}

#pragma once

#include <functional>
#include <vector>

#include "engine/ui/LayoutGroups.h"
#include "ui/UIContext.h"

class RowList;

// A row that can be the selected one.
class LoopSelectableItem : public UIView {
  COMPONENT_BASE(LoopSelectableItem, UIView)
 public:
  int32_t Index() const { return index; }
  virtual void ShowSelected(bool selected) = 0;

 protected:
  // Makes this row the selected one.
  void Select();

 private:
  friend RowList;
  Ref<RowList> list;
  int32_t index = -1;
};

// Shows any number of rows as copies of its child "item", which stays hidden. The child
// "emptyState", if there is one, appears once the list is known to have no rows. Screens use it
// through ListOf.
class RowList : public Component {
  COMPONENT(RowList, Component, item, emptyState)
 public:
  using Refresh = std::function<void(int32_t index, Node* row)>;

  // The handler fills a copy with what its row shows.
  void SetRefreshHandler(Refresh handler) { refresh = std::move(handler); }
  // The handler is called whenever the list's page opens, also when that is a tab.
  void SetOpenHandler(std::function<void()> handler) { opened = std::move(handler); }
  // The handler is also called whenever the count is set.
  void SetSelectChangeHandler(std::function<void(int32_t)> handler) {
    selected = std::move(handler);
  }

  int32_t Count() const { return count; }
  // Shows so many rows and fills all of them anew. The scroll position stays.
  void Fill(int32_t rows);
  // Call this when rows change places. No finger reaches them before they can have been seen.
  void HoldOff();
  int32_t SelectedIndex() const { return selectedIndex; }
  void SetSelectedIndex(int32_t value);
  // The row that a copy shows now, or -1.
  int32_t IndexOf(const Node* copy) const;
  Node* Item() const { return item.Get(); }

  virtual void ScrollToStart() {}
  virtual void ScrollToEnd() {}

 protected:
  void OnBind() override;
  void OnActivate() override {
    if (opened) opened();
  }
  virtual void ShowVisibleRows() { ShowRows(0, count); }
  void ShowRows(int32_t from, int32_t shown);

 private:
  struct Copy {
    Ref<Node> node;
    int32_t index = -1;  // the row that it was filled with
  };
  void FillCopy(Copy& copy, int32_t index);

  Ref<Node> item, emptyState;
  std::vector<Copy> copies;
  int32_t first = 0;  // the row that the first copy shows
  int32_t count = 0, selectedIndex = -1;
  Refresh refresh;
  std::function<void(int32_t)> selected;
  std::function<void()> opened;
};

#pragma once

#include <functional>
#include <vector>

#include "engine/ui/LayoutGroups.h"
#include "engine/ui/ScrollView.h"
#include "ui/UIContext.h"

class LoopScrollView;

// A row that can be the selected one.
class LoopSelectableItem : public UIView {
  COMPONENT_BASE(LoopSelectableItem, UIView)
 public:
  int32_t Index() const { return index; }
  virtual void ShowSelected(bool selected) = 0;

 protected:
  void Select();  // for its click handler

 private:
  friend LoopScrollView;
  Ref<LoopScrollView> list;
  int32_t index = -1;
};

// Beside a scroll view, whose content holds one `item` in a row, column or grid: shows any number
// of them with copies for those that are seen. A copy stays with its row until that is out of
// sight. The content is anchored where the first row is.
class LoopScrollView : public Component {
  COMPONENT(LoopScrollView, Component, item)
 public:
  using Refresh = std::function<void(int32_t index, Node* row)>;

  // Fills a copy with what its row shows.
  void SetRefreshHandler(Refresh handler) { refresh = std::move(handler); }
  // Also told of the selected row when the count is set.
  void SetSelectChangeHandler(std::function<void(int32_t)> handler) {
    selected = std::move(handler);
  }

  int32_t Count() const { return count; }
  // Fills all rows anew, and stays where it is.
  void ChangeCount(int32_t value);
  int32_t SelectedIndex() const { return selectedIndex; }
  void SetSelectedIndex(int32_t value);

 protected:
  void OnBind() override;
  void OnLateFrame() override { Show(); }

 private:
  struct Row {
    Ref<Node> node;
    int32_t index = -1;  // what it was filled with
  };
  void Show();
  void ShowRows(int from, int shown);
  void Fill(Row& row, int32_t index);
  float Scrolled(int axis, bool fromLow) const;

  Ref<Node> item;
  Ref<ScrollView> view;
  Ref<LayoutGroup> group;
  Padding padding;  // around all rows
  std::vector<Row> rows;
  int32_t first = 0;  // the one that the first copy shows
  int32_t count = 0, selectedIndex = -1;
  Refresh refresh;
  std::function<void(int32_t)> selected;
};

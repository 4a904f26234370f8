#pragma once

#include "engine/ui/Toggle.h"

// A toggle with a page that is there while the tab is on.
class TabButton : public Toggle {
  COMPONENT(TabButton, Toggle, page, purchase)
 protected:
  void OnStart() override;
  void ShowState() override;

 private:
  Ref<Node> page;
  bool purchase = false;  // leads to a shop, which some accounts may not see
};

// The tabs below its node, counted from 0.
class TabBarGroup : public ToggleGroup, public Changing<int32_t> {
  COMPONENT(TabBarGroup, ToggleGroup)
 public:
  int32_t SelectedIndex() const { return Value(); }
  void SetSelectedIndex(int32_t index);

 protected:
  void OnBind() override;
};

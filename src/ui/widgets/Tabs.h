#pragma once

#include "engine/ui/Toggle.h"

// A toggle that shows its page while it is on.
class TabButton : public Toggle {
  COMPONENT(TabButton, Toggle, page, purchase)
 protected:
  void OnStart() override;
  void ShowState() override;

 private:
  Ref<Node> page;
  bool purchase = false;  // leads to a shop, which some accounts may not see
};

// Groups the tabs below its node, whose indexes count from 0.
class TabBarGroup : public ToggleGroup, public ValueControl<int32_t> {
  COMPONENT(TabBarGroup, ToggleGroup)
 public:
  int32_t SelectedIndex() const { return Value(); }
  // Calls the handlers also for the tab that is on already.
  void SetSelectedIndex(int32_t index);

 protected:
  void OnBind() override;
};

#pragma once

#include "ui/UIContext.h"
#include "ui/widgets/Tabs.h"

// The privilege cards: lifelong, weekly and monthly ones. "Weekly Card" and "Monthly Card" open it
// on theirs.
class BusinessRightUIView : public UIView {
  COMPONENT(BusinessRightUIView, UIView)
 protected:
  void OnShow(std::string page = {});
  void OnStart() override { TabBtns->SetSelectedIndex(curIndex); }

 private:
  Element<TabBarGroup> TabBtns{this, "TabBtns"};
  int32_t curIndex = 0;
};

SCREEN(BusinessRightUI, .ScreenFillRate = 100)

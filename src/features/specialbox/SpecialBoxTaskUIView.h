#pragma once

#include <vector>

#include "features/eventwidgets/ActivityCells.h"
#include "features/specialbox/SpecialBoxRules.h"
#include "progress/redpoints/RedPointDisplay.h"
#include "ui/widgets/Countdown.h"
#include "ui/widgets/Tabs.h"

// The tab of one day's tasks.
class SpecialBoxDayTab : public ElementHost {
  COMPONENT(SpecialBoxDayTab, ElementHost)
 public:
  void Show(int32_t day, bool isOpen);

 private:
  Element<Text> textOff{this, "textOff"}, textOn{this, "textOn"};
  Element<Node> lock{this, "lock"};
  Element<RedPointDisplayImp2> dot{this, "dot"};
};

// The special box's seven days of tasks, above them what they have saved in the treasure bowl.
class SpecialBoxTaskUIView : public UIView {
  COMPONENT(SpecialBoxTaskUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void OnGetResult();
  void UpdateUI();

  Element<TabBarGroup> DayBtns{this, "DayBtns"};
  ListOf<ActivityTaskItem> tasks{this, "scrollView"};
  Element<Text> ValueText{this, "ValueText"}, BowlNote{this, "BowlNote"};
  Element<Countdown> ActivityTimeText{this, "ActivityTimeText"};
  Element<Button> ClickBtn{this, "ClickBtn"};
};

SCREEN(SpecialBoxTaskUI, .Layer = UILayer::Top)

#pragma once

#include "engine/base/EventBus.h"
#include "features/passes/RewardTrackPage.h"
#include "ui/widgets/Tabs.h"

namespace GameEventDef {

EVENT(EVENT_WARORDER_CHANGE)
// One key under two names: raising either wakes the listeners of both.
inline constexpr Event<> EVENT_WARORDER_CHECKIN_CHANGE = EVENT_WARORDER_CHANGE;

}  // namespace GameEventDef

// A track of the season pass: its levels, or with checkIn="true" the days played.
class BusinessWarOrderContainer : public RewardTrackPage {
  COMPONENT(BusinessWarOrderContainer, RewardTrackPage, checkIn)
 protected:
  void OnBind() override;
  void OnStart() override;
  void OnUnlocked(const Passes::Track& bought) override;

 private:
  bool checkIn = false;
};

// The season pass. Each tab asks for its content when it is first shown.
class BusinessWarOrderUIView : public UIView {
  COMPONENT(BusinessWarOrderUIView, UIView)
 public:
  void DoUpdate() override;

 protected:
  void OnStart() override;

 private:
  void AskForHiddenTabs();

  Element<TabBarGroup> TabBtns{this, "TabBtns"};
  Element<TimedPage> levels{this, "LevelsPage"}, checkIn{this, "CheckInPage"},
      tasks{this, "TasksPage"}, packs{this, "PacksPage"};
};

SCREEN(BusinessWarOrderUI, .ScreenFillRate = 100)

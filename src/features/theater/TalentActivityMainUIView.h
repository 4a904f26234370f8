#pragma once

#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/widgets/Tabs.h"

// The theater's window. Its tabs are tasks, shows, packs, top-up and ranking.
class TalentActivityMainUIView : public UIView {
  COMPONENT(TalentActivityMainUIView, UIView)
 public:
  void OnShow(std::string tab = "");

 protected:
  void OnStart() override;

 private:
  void ShowPopularity();
  void ShowTimes();
  Routine CountDown();

  int32_t DefaultIndex = 4;

  Element<TabBarGroup> TabBtns{this, "TabBtns"};
  Element<Node> packsTab{this, "TabButton2"}, topUpTab{this, "TabButton3"};
  Element<Node> FireAndTicket{this, "FireAndTicket"};
  Element<Text> ActivityTimeText{this, "ActivityTimeText"}, FireCountText{this, "FireCountText"},
      TicketTimeText{this, "TicketTimeText"};
  RoutineHandle countdown;
};

SCREEN(TalentActivityMainUI, .ScreenFillRate = 100)

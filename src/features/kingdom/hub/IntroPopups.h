#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "ui/UIContext.h"

namespace GuildWar {

// The line with the event's beginning and end. It is empty while no schedule is known.
std::string EventTimeText();

}  // namespace GuildWar

// Invites the player to the event.
class DKPopupActivityIntroUIView : public UIView {
  COMPONENT(DKPopupActivityIntroUIView, UIView)
 public:
  void OnInitCompleted() override;
  bool OnCloseTap() override;

 private:
  Element<Text> timeText{this, "TimeText"};
  Element<Button> goBtn{this, "GoBtn"};
  Element<Toggle> doNotAskAgain{this, "DoNotAskAgain"};
};

SCREEN(DKPopupActivityIntroUI, .Layer = UILayer::Bottom)

// The rules.
class DKPopupActivityDescriptionUIView : public UIView {
  COMPONENT(DKPopupActivityDescriptionUIView, UIView)
};

SCREEN(DKPopupActivityDescriptionUI, .Layer = UILayer::Top)

// The help pages.
class DKPopupActivityInstructionUIView : public UIView {
  COMPONENT(DKPopupActivityInstructionUIView, UIView)
};

SCREEN(DKPopupActivityInstructionUI, .Layer = UILayer::Top)

#pragma once

#include <functional>

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

namespace Valley {

// Gets true for a confirmation and false for a cancellation. Closing the dialog is neither.
using Answer = std::function<void(bool)>;

// The answer that sends a request. The button that is being tapped now waits for the reply.
Answer WhenConfirmed(std::function<void()> request);

}  // namespace Valley

// The valley's question before it spends something.
class DragonAlertUIView : public UIView {
  COMPONENT(DragonAlertUIView, UIView)
 public:
  void OnShow(std::string message, Valley::Answer callback = {});

 protected:
  void OnStart() override;

  Valley::Answer answer;

 private:
  void Finish(bool isConfirmed);

  Element<Button> btnCancel{this, "btnCancel"}, btnConfirm{this, "btnConfirm"};
  Element<Text> txtContent{this, "txtContent"};
};

SCREEN(DragonAlertUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false)

// The same question with the crystals of a quick gain.
class DragonQuickGainAlertUIView : public DragonAlertUIView {
  COMPONENT(DragonQuickGainAlertUIView, DragonAlertUIView)
 public:
  void OnShow(int64_t quickGain, Valley::Answer callback = {});

 private:
  Element<Text> txtQuickGain{this, "txtQuickGain"};
};

SCREEN(DragonQuickGainAlertUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false)

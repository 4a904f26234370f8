#pragma once

#include "ui/UIContext.h"

// Invites the player to share a picture of the hero. The view's ShareButton does the work.
class DailyShareUIView : public UIView {
  COMPONENT(DailyShareUIView, UIView)
};

SCREEN(DailyShareUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false)

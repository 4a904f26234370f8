#pragma once

#include "ui/UIContext.h"

// Screens that only announce a coming feature. They have no code beyond their view files.

class AttendantFosterUIView : public UIView {
  COMPONENT(AttendantFosterUIView, UIView)
};
SCREEN(AttendantFosterUI, .ScreenFillRate = 1000)

class SwornMainUIView : public UIView {
  COMPONENT(SwornMainUIView, UIView)
};
// It opens in front of a profile.
SCREEN(SwornMainUI, .Layer = UILayer::Top, .ScreenFillRate = 100)

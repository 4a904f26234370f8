#pragma once

#include "ui/UIContext.h"

// Screens of what will open later: their view files are all there is.

class AttendantFosterUIView : public UIView {
  COMPONENT(AttendantFosterUIView, UIView)
};
SCREEN(AttendantFosterUI, .ScreenFillRate = 1000)

class SwornMainUIView : public UIView {
  COMPONENT(SwornMainUIView, UIView)
};
SCREEN(SwornMainUI, .ScreenFillRate = 100)

#pragma once

#include <functional>

#include "ui/UIContext.h"

// The base of screens that show a fight.
class FightView : public UIView {
  COMPONENT_BASE(FightView, UIView)
};

// Runs the function once no fight is on the screen. A slow server's answer may come when the player
// watches another one already, which it must neither cover nor replace.
void AfterOtherFights(std::function<void()> show);

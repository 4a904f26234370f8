#pragma once

#include "ui/UIContext.h"

// Stands over the battle map while its camera shows the whole minimap, and lets all taps through.
class DezariDozerorMapOverviewUIView : public UIView {
  COMPONENT(DezariDozerorMapOverviewUIView, UIView)
 public:
  void OnInitCompleted() override;
  void OnHide() override;
};

SCREEN(DezariDozerorMapOverviewUI, .Layer = UILayer::Top, .ScreenFillRate = 100)

#pragma once

#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// The line under a mode's name in the challenge menu. It is empty while the mode is locked.
std::string ChallengeStatusOf(int32_t entryId);

// A banner of the challenge menu, which opens its mode.
class FuBenMenuItem : public UIView {
  COMPONENT(FuBenMenuItem, UIView, configId, mode)
 protected:
  void OnStart() override;

 private:
  void ShowStatus();

  int32_t configId = 0;  // of InstanceDungeonConfig
  std::string mode;      // for analytics
  Element<Text> tipsText{this, "tipsText"};
};

class FuBenMenuUIView : public UIView {
  COMPONENT(FuBenMenuUIView, UIView)
};

SCREEN(FuBenMenuUI, .AssetKey = "FuBenMenuUI", .ScreenFillRate = 0)

#pragma once

#include <vector>

#include "engine/anim/Figures.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/support/AnimationCarriers.h"

// Celebrates the levels since `before` and shows what they bring. It closes by itself after a few
// seconds.
class LevelRewardUIView : public UIView {
  COMPONENT(LevelRewardUIView, UIView)
 protected:
  void OnShow(int32_t before) { level = before; }
  void OnStart() override;

 private:
  void FillRows();
  void AddRow(const char* element, const char* label, int64_t before, int64_t after);
  void CountLevelUp();
  Routine RevealRows();
  Routine CountDown();

  int32_t level = 0, newLevel = 0;  // the next one may be reached while this is shown
  std::vector<Ref<Node>> Attrs;     // in the order in which they appear
  Element<Button> closeBtn{this, "CloseBtn"};
  Element<SkeletonGraphic> effect{this, "effect"};
  Element<Text> LevelText{this, "Level"}, shareLevel{this, "LevelShare"},
      AutoCloseText{this, "closeText"};
  Element<AnimationCurveData> levelAnim{this, "levelAnim"};
};

SCREEN(LevelRewardUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .Kind = ScreenKind::Gain)

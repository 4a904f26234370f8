#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// Summons the Demon King. Each fight spends one of the pursuits that kills store up.
class CallDevilsUIView : public UIView {
  COMPONENT(CallDevilsUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowGuaranteedDrop();
  void ShowPursuits(bool animate);
  void SummonBoss();

  Element<Text> TextDrop{this, "TextDrop"}, TextStorage{this, "TextStorage"},
      TextTodayCount{this, "TextTodayCount"}, ProgressText{this, "ProgressText"},
      BossCountText{this, "BossCountText"};
  Element<Image> Progress{this, "Progress"};
  Element<Button> BattleBtn{this, "BattleBtn"};
};

SCREEN(CallDevilsUI)

#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// Calls the Demon King, whose trail the hero finds by and by.
class CallDevilsUIView : public UIView {
  COMPONENT(CallDevilsUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowDrop();
  void Fill(bool animate);
  void Fight();

  Element<Text> TextDrop{this, "TextDrop"}, TextStorage{this, "TextStorage"},
      TextTodayCount{this, "TextTodayCount"}, ProgressText{this, "ProgressText"},
      BossCountText{this, "BossCountText"};
  Element<Image> Progress{this, "Progress"};
  Element<Button> BattleBtn{this, "BattleBtn"};
};

SCREEN(CallDevilsUI)

/*
 * A countdown window for one boss: OnShow keeps the record it is given, OnStart draws from it, and
 * Fight reads its times again when the button is tapped.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

struct SpecialBossData;

// Calls the Ancient Dragon King while its time lasts.
class CallBossUIView : public UIView {
  COMPONENT(CallBossUIView, UIView)
 protected:
  void OnShow(Ptr<SpecialBossData> called);
  void OnStart() override;

 private:
  void Fight();

  Element<Text> TimeDescText{this, "TimeDescText"}, TimeText{this, "TimeText"},
      BattleBtnText{this, "BattleBtnText"};
  Element<Button> BattleBtn{this, "BattleBtn"};
  Ptr<SpecialBossData> boss;
};

SCREEN(CallBossUI)

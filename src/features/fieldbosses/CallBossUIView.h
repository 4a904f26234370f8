#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

struct SpecialBossData;

// Summons the Ancient Dragon King, a boss that can only be fought within a time window.
class CallBossUIView : public UIView {
  COMPONENT(CallBossUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void Show(const Ptr<SpecialBossData>& called);
  void ShowCountdown();
  void SummonBoss();

  Element<Text> TimeDescText{this, "TimeDescText"}, TimeText{this, "TimeText"},
      BattleBtnText{this, "BattleBtnText"};
  Element<Button> BattleBtn{this, "BattleBtn"};
  Ptr<SpecialBossData> boss;
};

SCREEN(CallBossUI)

#pragma once

#include "battle/stage/BattleHostView.h"

// The plain host of a fight: it shows a record, then the victory or defeat screen.
class CommonBattleUIView : public BattleHostView {
  COMPONENT(CommonBattleUIView, BattleHostView)
 public:
  void OnShow(Ptr<BattleData> record);
  void CloseBtnClick();

  // For the opener: they run when the result screen has been closed.
  OwnedCallback<> WinAction, LoseAction;

 protected:
  void OnStart() override;

 private:
  Element<Button> closeButton{this, "LeaveBattleBtn"};
  Ptr<BattleData> battleData;
};
SCREEN(CommonBattleUI, .Layer = UILayer::Middle, .ScreenFillRate = 100)

#pragma once

#include "battle/stage/BattleHostView.h"

// The plain host of a fight: it shows a record, then the victory or defeat screen.
class CommonBattleUIView : public BattleHostView {
  COMPONENT(CommonBattleUIView, BattleHostView)
 public:
  // A record that was read from JSON has no looks, so the opponent's may be given beside it, with
  // the bodies of a chain of monsters.
  void OnShow(Ptr<BattleData> record, Ptr<BattleEntity> opponent = {},
              List<std::string> monsters = {});
  void CloseBtnClick();

  // For the opener: they run when the result screen has been closed.
  OwnedCallback<> WinAction, LoseAction;

 protected:
  void OnStart() override;

 private:
  Element<Button> closeButton{this, "LeaveBattleBtn"};
  HostedFight fight;
};
SCREEN(CommonBattleUI, .Layer = UILayer::Middle, .ScreenFillRate = 100, .Kind = ScreenKind::Fight)

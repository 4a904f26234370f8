#pragma once

#include "battle/stage/BattleHostView.h"

// Replays a fight in the devil lair.
class ResDungeonBattleUIView : public BattleHostView {
  COMPONENT(ResDungeonBattleUIView, BattleHostView)
 public:
  // They run when the result screen has been closed.
  OwnedCallback<> WinAction, LoseAction;

  void OnShow(Ptr<BattleData> record);

 protected:
  void OnStart() override;

 private:
  Ptr<BattleData> battleData;
};

SCREEN(ResDungeonBattleUI, .Layer = UILayer::Middle, .Kind = ScreenKind::Fight)

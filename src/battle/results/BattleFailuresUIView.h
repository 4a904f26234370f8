#pragma once

#include "engine/anim/Figures.h"
#include "engine/ui/Button.h"
#include "foundation/config/Enums.h"
#include "ui/UIContext.h"

// The defeat screen, with three shortcuts to growing stronger. What follows it goes into the
// controller's CloseAction, which the shortcuts don't run.
class BattleFailuresUIView : public UIView {
  COMPONENT(BattleFailuresUIView, UIView)
 public:
  OwnedCallback<> CloseAction;  // runs after the controller's

  virtual void CloseBtnClick();
  void OnClickBtnDragon() { LeaveForGuide(TaskTypeEnum::IsDragonOn); }
  void OnClickBtnUp() { LeaveForGuide(TaskTypeEnum::BuildEquipmentTimes); }
  void OnClickBtnMake() { LeaveForGuide(TaskTypeEnum::BuildEquipmentLevel); }

 protected:
  void OnStart() override;
  void ShowShortcuts();
  // Ends the battle and closes the screen.
  void Leave();
  // Closes all screens, and shows where tasks of this type are done.
  static void LeaveForGuide(TaskTypeEnum type);

  Element<Button> CloseBtn{this, "CloseBtn"}, DragonBtn{this, "DragonBtn"}, UpBtn{this, "UpBtn"},
      MakeBtn{this, "MakeBtn"};
  Element<SkeletonGraphic> resultSkeleton{this, "Skeleton"};
};

SCREEN(BattleFailuresUI, .Layer = UILayer::Top, .Kind = ScreenKind::Gain)

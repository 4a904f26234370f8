#pragma once

#include "features/dragons/DragonWidgets.h"
#include "ui/lists/ListOf.h"

// Lets the player choose the dragon to wish for, and announces the choice.
class DragonFancySelectUIView : public UIView {
  COMPONENT(DragonFancySelectUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowKind(const Ptr<DragonDetail>& choice);
  void Confirm();

  ListOf<SelectDragonItem> items{this, "DragonsContent"};
  Element<Text> SkillDesc{this, "SkillDesc"}, DragonName{this, "DragonName"};
  Element<Image> DragonLevelBg{this, "nameBanner"};
  Element<SkeletonGraphic> DragonSkel{this, "DragonSkel"};
  Element<Button> ConfirmBtn{this, "ConfirmBtn"};
  Ptr<DragonDetail> selected;
};

SCREEN(DragonFancySelectUI)

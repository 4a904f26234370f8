#pragma once

#include "engine/base/EventBus.h"
#include "features/dragons/DragonWidgets.h"
#include "ui/lists/ListOf.h"

namespace GameEventDef {

EVENT(EVENT_FANCY_DRAGON_SELECTED, int32_t)  // a DragonGenieConfig id

}  // namespace GameEventDef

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

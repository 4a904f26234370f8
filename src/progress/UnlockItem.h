#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "foundation/config/Ids.h"

// Locks a button until one of its features opens, together with all that hangs out of it, such as
// its name:
//
//   <Image sprite="button_icon">
//     <_Button/> <_UnlockItem UnlockIds="AutoForging"/>
//     <Image name="Icon" sprite="icon_forge"/>
//     <Locked/>
//   </Image>
class UnlockItem : public Component {
  COMPONENT(UnlockItem, Component, UnlockIds, Icon, LockingClickBtn)
 public:
  bool IsUnlock() const;
  // Tells the player what opens the feature, unless it is open.
  void ExplainLock() const;
  void updateUI();
  // For views that answer taps on the lock themselves.
  void RemoveLockBtnListener();
  // Unlocks the button for good, for a player with another right to it.
  void Lift();

 protected:
  void OnBind() override;
  void OnStart() override;
  void OnPointerClick(PointerEvent&) override;

 private:
  void ShowLocked(bool locked);

  List<Feature> UnlockIds;
  Ref<Image> Icon;
  Ref<Button> LockingClickBtn;

  Color originalIconColor;
  int onClick = 0;
};

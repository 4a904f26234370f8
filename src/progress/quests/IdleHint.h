#pragma once

#include "engine/scene/Component.h"

// Points at the quest bar when the player has done nothing on the main screen for five seconds.
class IdleHint : public Component {
  COMPONENT(IdleHint, Component)
 public:
  // To be called once in every `interval` of seconds.
  void CheckIsShouldTaskGuideEgg(bool isUnlockingOrGuiding, float interval);

 protected:
  void OnStart() override;

 private:
  void ResetTaskGuideEgg();

  int32_t UnTapCount = 0;
};

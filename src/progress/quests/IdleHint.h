#pragma once

#include "engine/scene/Component.h"

// Points at the quest bar for a moment when the player has done nothing on the main screen for five
// seconds, and then rests for longer.
class IdleHint : public Component {
  COMPONENT(IdleHint, Component)
 public:
  // To be called once in every `interval` of seconds.
  void CheckIsShouldTaskGuideEgg(bool isUnlockingOrGuiding, float interval);
  // Points at once, for a player who has asked for the way. Returns false without a quest.
  static bool PointAtQuestBar();

 protected:
  void OnStart() override;

 private:
  void ResetTaskGuideEgg();
  void EndHint();
  bool Point();

  int32_t UnTapCount = 0;
  bool isPointing = false, hasPointed = false;
};

#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Text.h"

struct UnlockConfig;

// Announces a new feature: its icon appears in a light and flies to the feature's button.
class UnlockController : public Component {
  COMPONENT(UnlockController, Component, UnlockBG, UnlockObjectPlaceHold, UnlockObject, Icon, Title)
 public:
  // The caller activates the node before, and deactivates it in `dismiss`.
  void StartUnlockAnimation(Ptr<UnlockConfig> row, std::function<void()> dismiss);

 private:
  Routine Announce(Ptr<UnlockConfig> row, std::function<void()> dismiss);

  Ref<Node> UnlockBG, UnlockObjectPlaceHold, UnlockObject;
  Ref<Image> Icon;
  Ref<Text> Title;
};

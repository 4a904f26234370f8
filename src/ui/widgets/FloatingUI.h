#pragma once

#include "engine/anim/Tween.h"
#include "engine/ui/Text.h"

// Bobs up and down around its anchor.
class FloatingUI : public Component {
  COMPONENT(FloatingUI, Component, yFloatRange, floatSpeed, placeHold)
 public:
  float yFloatRange = 0.05f;
  float floatSpeed = 2;         // seconds for one move
  bool isStopFloating = false;  // takes effect when the present move ends
  Ref<Node> placeHold;

  void StartFloating();

 protected:
  void OnActivate() override { StartFloating(); }

 private:
  void ReturnToAnchor();
  void StartMove();

  Tween moveTween;
  RoutineHandle nextMove;
};

// The parts of a button that can be locked; its screen sets them.
class SpriteLockButton : public Component {
  COMPONENT(SpriteLockButton, Component, LockIcon, TitleText)
 public:
  Ref<Node> LockIcon;
  Ref<Text> TitleText;
};

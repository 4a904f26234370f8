#pragma once

#include <functional>

#include "engine/scene/Component.h"

// Repeats an action while a finger rests on its node. A button on the node still gets its click
// when the finger leaves.
class LongClickListener : public Component {
  COMPONENT(LongClickListener, Component, startInterval, interval)
 public:
  std::function<void()> onLongClick;

  // Ends the repeats until the next press.
  void Reset() { isPointerDown = false; }

 protected:
  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override { Reset(); }
  void OnPointerExit(PointerEvent&) override { Reset(); }
  void OnDeactivate() override { Reset(); }
  void OnFrame() override;

 private:
  float startInterval = 1, interval = 0.2f;
  float time = 0;  // since the press or the last repeat
  bool isPointerDown = false, isLongClick = false;
};

#pragma once

#include "engine/scene/Node.h"
#include "engine/ui/Control.h"

// A switch. Its state shows as another sprite, or as nodes that are active only in that state.
class Toggle : public Pressable, public ValueControl<bool> {
  COMPONENT(Toggle, Pressable, isOn, spriteOn, shownOn, shownOff)
 public:
  bool IsOn() const { return isOn; }
  void SetOn(bool value) { Set(value, true); }
  void SetOnSilently(bool value) { Set(value, false); }

 protected:
  void OnTap() override;
  void ShowState() override;

 private:
  void Set(bool value, bool notify);

  bool isOn = false;
  SpriteRef spriteOn;
  Ref<Node> shownOn, shownOff;
};

// Of the toggles below its node at most one is on. A tap selects another toggle; only code can
// switch all off.
class ToggleGroup : public Component {
  COMPONENT(ToggleGroup, Component)
 public:
  Toggle* First() const;  // the one that is on, or nullptr
  int Value() const;      // its place among its siblings, or -1

 private:
  friend Toggle;
  std::vector<Ref<Toggle>> Toggles() const;
};

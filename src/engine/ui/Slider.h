#pragma once

#include "engine/scene/Node.h"
#include "engine/ui/Control.h"

// A number that is set by dragging a knob along the node; without a knob, a bar that shows one.
class Slider : public Selectable, public ValueControl<float> {
  COMPONENT(Slider, Selectable, min, max, value, whole, vertical, fill, knob)
 public:
  float Min() const { return min; }
  float Max() const { return max; }
  void SetRange(float lowest, float highest);
  float Value() const { return value; }
  void SetValue(float wanted) { Set(wanted, true); }
  void SetValueSilently(float wanted) { Set(wanted, false); }

 protected:
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnPointerClick(PointerEvent&) override {}  // so a busy finger waits here as for a button
  void OnDrag(PointerEvent& event) override;
  bool CanFollow(Vec2) const override { return bool(knob); }
  void ShowState() override;

 private:
  void Set(float wanted, bool notify);
  // Places along the node, from 0 to 1.
  float Part() const;
  float PlaceOf(const PointerEvent& event) const;

  float min = 0, max = 1, value = 0;
  bool whole = false, vertical = false;
  Ref<Image> fill;
  Ref<Node> knob;
  float grip = 0;         // from the finger to the middle of the knob
  float valueBefore = 0;  // the finger went down
};

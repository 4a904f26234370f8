#include "engine/ui/Slider.h"

#include "engine/ui/Camera.h"
#include "engine/ui/Pointer.h"

COMPONENT_SOURCE(Slider)

void Slider::SetRange(float lowest, float highest) {
  min = lowest;
  max = highest;
  SetValue(value);
  ShowState();
}

void Slider::Set(float wanted, bool notify) {
  if (whole) wanted = std::round(wanted);
  wanted = std::max(min, std::min(wanted, max));
  if (value == wanted) return;
  value = wanted;
  ShowState();
  if (notify) Raise(changed, value);
}

float Slider::Part() const { return max > min ? (value - min) / (max - min) : 0; }

void Slider::ShowState() {
  float part = Part();
  if (fill) fill->SetFillAmount(part);
  if (!knob) return;
  Vec2 place = vertical ? Vec2{0.5f, part} : Vec2{part, 0.5f};
  knob->SetAnchors(place, place);
  if (auto* picture = knob->Get<Image>()) picture->SetGrey(!interactable);
}

float Slider::PlaceOf(const PointerEvent& event) const {
  Rect area = node->LocalRect();
  Vec2 at = node->ToLocal(Display::View().Inverse() * event.position) - area.Min();
  return vertical ? at.y / area.height : at.x / area.width;
}

void Slider::OnPointerDown(PointerEvent& event) {
  bool onKnob = knob && event.hit && event.hit->IsUnder(knob.Get());
  grip = onKnob ? Part() - PlaceOf(event) : 0;
  valueBefore = value;
  OnDrag(event);
}

void Slider::OnPointerUp(PointerEvent& event) {
  if (event.isCancelled) SetValue(valueBefore);
}

void Slider::OnDrag(PointerEvent& event) {
  if (knob && Ready()) SetValue(Lerp(min, max, PlaceOf(event) + grip));
}

#include "engine/ui/Toggle.h"

COMPONENT_SOURCE(Toggle)
COMPONENT_SOURCE(ToggleGroup)

void Toggle::OnTap() {
  if (!isOn || !node->GetInParents<ToggleGroup>()) SetOn(!isOn);
}

void Toggle::Set(bool value, bool notify) {
  if (isOn == value) return;
  isOn = value;
  ShowState();
  if (auto* group = node->GetInParents<ToggleGroup>(); group && isOn)
    for (auto& each : group->Toggles())
      if (each && isOn && !(each == this)) each->Set(false, notify);
  if (notify && isOn == value) Raise(changed, isOn);
}

void Toggle::ShowState() {
  Pressable::ShowState();
  if (Image* picture = Picture(); picture && isOn && spriteOn) picture->SetStandIn(spriteOn);
  if (shownOn) shownOn->SetActive(isOn);
  if (shownOff) shownOff->SetActive(!isOn);
}

std::vector<Ref<Toggle>> ToggleGroup::Toggles() const {
  std::vector<Ref<Toggle>> found;
  node->EachInChildren<Toggle>([&](Toggle* each) {
    if (each->node->GetInParents<ToggleGroup>() == this) found.emplace_back(each);
  });
  return found;
}

Toggle* ToggleGroup::First() const {
  for (auto& each : Toggles())
    if (each->IsOn()) return each.Get();
  return nullptr;
}

int ToggleGroup::Value() const {
  Toggle* on = First();
  return on ? on->node->Index() : -1;
}

#include "engine/ui/Button.h"

#include "engine/assets/Assets.h"
#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"

bool Selectable::Interactable() const {
  if (!interactable) return false;
  for (Node* each = node; each; each = each->Parent())
    if (auto* group = each->Get<CanvasGroup>(); group && !group->Interactable()) return false;
  return true;
}

void Selectable::SetInteractable(bool value) {
  if (interactable == value) return;
  interactable = value;
  ShowState();
}

void Selectable::Hold() { heldUntil = Time::Real() + 3; }
void Selectable::Release() { heldUntil = 0; }
bool Selectable::Ready() const { return Interactable() && Time::Real() >= heldUntil; }

void Button::OnCreate() {
  if (!picture) picture = node->Get<Image>();
  if (picture) normal = picture->Sprite();
}

void Button::Click() {
  if (!Ready()) return;
  if (!operation.empty()) {
    for (Node* each = node; each; each = each->Parent()) {
      auto components = each->Components();
      for (Component* component : components)
        if (component->Invoke(operation, argument)) each = nullptr;
      if (!each) break;
    }
  }
  clicked();
}

void Button::OnPointerDown(PointerEvent&) {
  pressed = true;
  ShowState();
}

void Button::OnPointerUp(PointerEvent&) {
  pressed = false;
  ShowState();
}

void Button::OnPointerClick(PointerEvent&) { Click(); }

void Button::ShowState() {
  if (!picture || !normal) return;
  const char* variant = !interactable ? "_off" : pressed ? "_down" : "";
  std::string key = normal->name + variant;
  picture->SetSprite(*variant && Assets::Current().Find(key) ? Assets::Sprite(key) : normal);
}

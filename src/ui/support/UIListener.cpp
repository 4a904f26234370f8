#include "ui/support/UIListener.h"

#include "engine/ui/Button.h"

COMPONENT_SOURCE(UIListener)

UIListener* UIListener::Get(Node* node, std::any context) {
  auto* listener = node->GetOrAdd<UIListener>();
  listener->EventData = {{}, std::move(context)};
  return listener;
}

void UIListener::OnPointerClick(PointerEvent& event) {
  auto* button = node->Get<Button>();
  if (!button || button->Interactable()) Call(OnClick, event);
}

void UIListener::Call(Callback callback, const PointerEvent& event) {
  EventData.PointerData = event;
  if (callback) callback(EventData);
}

#pragma once

#include <any>
#include <functional>

#include "engine/scene/Node.h"
#include "engine/ui/Pointer.h"

struct UIEventData {
  PointerEvent PointerData;
  std::any OtherData;  // what UIListener::Get was given
};

// Turns the pointer events of its node into callbacks.
class UIListener : public Component {
  COMPONENT(UIListener, Component)
 public:
  using Callback = std::function<void(const UIEventData&)>;

  UIEventData EventData;
  Callback OnClickDown, OnClickUp, OnClick, OnStartDrag, OnOverDrag, OnDraging, OnDroping;

  // Returns the node's listener, which is added if there is none.
  static UIListener* Get(Node* node, std::any context = {});

 protected:
  void OnPointerDown(PointerEvent& event) override { Call(OnClickDown, event); }
  void OnPointerUp(PointerEvent& event) override { Call(OnClickUp, event); }
  void OnPointerClick(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent& event) override { Call(OnStartDrag, event); }
  void OnEndDrag(PointerEvent& event) override { Call(OnOverDrag, event); }
  void OnDrag(PointerEvent& event) override { Call(OnDraging, event); }
  void OnDrop(PointerEvent& event) override { Call(OnDroping, event); }
  bool CanFollow(Vec2) const override { return OnStartDrag || OnDraging || OnOverDrag; }

 private:
  // Takes a copy, because a callback may replace itself.
  void Call(Callback callback, const PointerEvent& event);
};

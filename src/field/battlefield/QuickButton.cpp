#include "engine/ui/Control.h"

namespace {

// Does its work as soon as it is touched, without waiting for the finger to leave.
class QuickButton : public Pressable {
  COMPONENT(QuickButton, Pressable)
 protected:
  void OnPointerDown(PointerEvent& event) override {
    Pressable::OnPointerDown(event);
    if (Ready()) Raise(Signal<>());
  }
  void OnTap() override {}
};

}  // namespace

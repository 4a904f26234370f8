#include "engine/ui/Control.h"

namespace {

// A button that acts when it is touched, without waiting for the finger to lift.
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

#include "engine/scene/Node.h"
#include "engine/ui/Screen.h"

namespace {

// Keeps its node, whose parent covers the screen, away from notches and rounded corners.
class SafeAreaAdapter : public Component {
  COMPONENT(SafeAreaAdapter, Component)
 protected:
  void OnFrame() override {
    Rect safe = Screen::SafeArea();
    Vec2 unit{1 / Screen::Size().x, 1 / Screen::Size().y};
    node->SetAnchors(safe.Min() * unit, safe.Max() * unit);
  }
};

}  // namespace

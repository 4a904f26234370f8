#include <utility>

#include "engine/base/Log.h"
#include "engine/scene/Node.h"
#include "engine/ui/Screen.h"

namespace {

// Keeps its node, whose parent covers the screen, away from notches and rounded corners.
class SafeAreaAdapter : public Component {
  COMPONENT(SafeAreaAdapter, Component)
 protected:
  void OnStart() override {
    static bool logged = false;
    if (std::exchange(logged, true)) return;
    Rect safe = Screen::SafeArea();
    Log::Info("safeArea:x={},y={},w={},h={}", safe.x, safe.y, safe.width, safe.height);
  }

  void OnActivate() override { FitSafeArea(); }
  void OnFrame() override { FitSafeArea(); }

 private:
  void FitSafeArea() {
    Rect safe = Screen::SafeArea();
    Vec2 unit{1 / Screen::Size().x, 1 / Screen::Size().y};
    node->SetAnchors(safe.Min() * unit, safe.Max() * unit);
  }
};
COMPONENT_SOURCE(SafeAreaAdapter)

}  // namespace

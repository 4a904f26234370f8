#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"
#include "engine/ui/StrayTaps.h"

namespace {

// Stands on or in buttons that appear by themselves or below a busy finger, and dims them for as
// long as they ignore its taps.
class DimWhileNew : public Component {
  COMPONENT(DimWhileNew, Component)
 protected:
  void OnStart() override {
    auto* button = node->GetInParents<Pressable>();
    buttons = button ? button->node : node;
    buttons->GetOrAdd<CanvasGroup>()->SetAlpha(kDim);
  }
  void OnFrame() override {
    buttons->Get<CanvasGroup>()->SetAlpha(StrayTaps::IsTooNew(*buttons) ? kDim : 1);
  }

 private:
  static constexpr float kDim = 0.3f;

  Node* buttons = nullptr;  // the node itself, or one above it
};
COMPONENT_SOURCE(DimWhileNew)

}  // namespace

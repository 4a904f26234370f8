#include <algorithm>

#include "engine/base/Time.h"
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
    constexpr float kFade = 0.1f;
    auto* group = buttons->Get<CanvasGroup>();
    bool isNew = StrayTaps::IsTooNew(*buttons);
    group->SetAlpha(isNew ? kDim : std::min(1.f, group->Alpha() + Time::Delta() / kFade));
  }

 private:
  static constexpr float kDim = 0.3f;

  Node* buttons = nullptr;  // the node itself, or one above it
};
COMPONENT_SOURCE(DimWhileNew)

}  // namespace

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/StrayTaps.h"

namespace {

// Stands on buttons that appear by themselves or below a busy finger, and dims them for as long as
// they ignore its taps.
class DimWhileNew : public Component {
  COMPONENT(DimWhileNew, Component)
 protected:
  void OnStart() override { node->GetOrAdd<CanvasGroup>()->SetAlpha(kDim); }
  void OnFrame() override {
    constexpr float kFade = 0.1f;
    auto* group = node->Get<CanvasGroup>();
    bool isNew = StrayTaps::IsTooNew(*node);
    group->SetAlpha(isNew ? kDim : std::min(1.f, group->Alpha() + Time::Delta() / kFade));
  }

 private:
  static constexpr float kDim = 0.3f;
};
COMPONENT_SOURCE(DimWhileNew)

}  // namespace

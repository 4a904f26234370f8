#include <algorithm>

#include "engine/ui/ScrollView.h"
#include "ui/support/UGUITool.h"

namespace {

// On a picture at the upper edge of a scroll view: shows it as far as rows have gone past that
// edge.
class ScrollFade : public Component {
  COMPONENT(ScrollFade, Component)
 protected:
  void OnBind() override {
    auto* view = node->GetInParents<ScrollView>();
    view->OnChange([this, view](Vec2) {
      Rect content = UGUITool::CalculateBounds(view->node, view->Content());
      float hidden = content.Top() - view->node->LocalRect().Top();
      node->Get<Graphic>()->SetAlpha(std::clamp(hidden / node->Size().y, 0.f, 1.f));
    });
  }
};
COMPONENT_SOURCE(ScrollFade)

}  // namespace

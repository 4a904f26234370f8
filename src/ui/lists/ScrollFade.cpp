#include <algorithm>

#include "engine/ui/ScrollView.h"
#include "ui/support/UGUITool.h"

namespace {

// On a picture at the upper or lower edge of a scroll view: shows it as far as the content reaches
// past that edge.
class ScrollFade : public Component {
  COMPONENT(ScrollFade, Component, lower)
 protected:
  void OnBind() override {
    auto* view = node->GetInParents<ScrollView>();
    view->OnChange([this, view](Vec2) {
      Rect content = UGUITool::CalculateBounds(view->node, view->Content());
      Rect window = view->node->LocalRect();
      float hidden = lower ? window.y - content.y : content.Top() - window.Top();
      node->Get<Graphic>()->SetAlpha(std::clamp(hidden / node->Size().y, 0.f, 1.f));
    });
  }

 private:
  bool lower = false;
};
COMPONENT_SOURCE(ScrollFade)

}  // namespace

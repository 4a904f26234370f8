#include <algorithm>

#include "engine/ui/ScrollView.h"
#include "ui/support/UGUITool.h"

namespace {

ENUM(ScrollEdge, Top, Bottom, Left, Right)

// On a picture at an edge of a scroll view: shows it as far as the content goes past that edge.
class ScrollFade : public Component {
  COMPONENT(ScrollFade, Component, edge)
 protected:
  void OnBind() override {
    auto* view = node->GetInParents<ScrollView>();
    view->OnChange([this, view](Vec2) {
      float hidden = HiddenPart(UGUITool::CalculateBounds(view->node, view->Content()),
                                view->node->LocalRect());
      node->Get<Graphic>()->SetAlpha(std::clamp(hidden / node->Size().y, 0.f, 1.f));
    });
  }

 private:
  float HiddenPart(const Rect& content, const Rect& window) const {
    switch (edge) {
      case ScrollEdge::Top: return content.Top() - window.Top();
      case ScrollEdge::Bottom: return window.y - content.y;
      case ScrollEdge::Left: return window.x - content.x;
      default: return content.Right() - window.Right();
    }
  }

  ScrollEdge edge{};
};
COMPONENT_SOURCE(ScrollFade)

}  // namespace

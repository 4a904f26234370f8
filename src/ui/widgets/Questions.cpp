#include <array>

#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/StrayTaps.h"
#include "ui/support/UGUITool.h"
#include "ui/widgets/PriceLabel.h"

namespace {

// Stands on the buttons that answer a question. To close the dialog or to tick its box is part of
// the answer, so all of it needs calm.
class DialogNeedsCalm : public Component {
  COMPONENT(DialogNeedsCalm, Component)
 protected:
  void OnCreate() override {
    if (auto* dialog = node->GetInParents<CanvasGroup>()) dialog->node->GetOrAdd<NeedsCalm>();
  }
};
COMPONENT_SOURCE(DialogNeedsCalm)

// Stands on a question, and moves it up or down if one of its answers or its price would come up
// below the finger that has asked for it. So a quick player can answer at once, and one who taps on
// without looking answers nothing.
class StepsAside : public Component {
  COMPONENT(StepsAside, Component)
 protected:
  void OnStart() override {
    node->EachInChildren<DialogNeedsCalm>([this](auto* each) { Avoid(*each->node); });
    node->EachInChildren<PriceLabel>([this](PriceLabel* each) {
      if (auto* button = each->node->GetInParents<Selectable>()) Avoid(*button->node);
    });
  }

 private:
  void Avoid(const Node& answer) {
    constexpr float kReach = StrayTaps::kTremble;
    auto tap = StrayTaps::LastPlace();
    if (!tap || !answer.Active()) return;
    Vec2 finger = UGUITool::ScreenPointToLocal(node->Parent(), *tap) - node->LocalPosition();
    Rect area = UGUITool::CalculateBounds(node, &answer);
    float higher = finger.y + kReach - area.y, lower = finger.y - kReach - area.Top();
    bool isBeside = finger.x < area.x - kReach || finger.x > area.Right() + kReach;
    if (isBeside || higher <= 0 || lower >= 0) return;
    for (float way : higher < -lower ? std::array{higher, lower} : std::array{lower, higher}) {
      if (!Fits(way)) continue;
      return node->SetAnchoredPosition(node->AnchoredPosition() + Vec2{0, way});
    }
  }

  bool Fits(float shift) const {
    constexpr float kTitle = 80;  // how far it rises above the dialog
    Rect safe = Screen::SafeArea(), area = node->LocalRect();
    float y = node->LocalPosition().y + shift;
    return y + area.y >= UGUITool::ScreenPointToLocal(node->Parent(), safe.Min()).y &&
           y + area.Top() + kTitle <= UGUITool::ScreenPointToLocal(node->Parent(), safe.Max()).y;
  }
};
COMPONENT_SOURCE(StepsAside)

}  // namespace

#include <array>

#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/StrayTaps.h"
#include "ui/UIContext.h"
#include "ui/support/UGUITool.h"
#include "ui/widgets/ButtonLook.h"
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

// Stands on a question, and moves it up or down if one of its answers or its price would cover the
// button that has asked for it. So a quick player can answer at once, and one who taps on without
// looking answers nothing. What one and the same button asks always opens at one place.
class StepsAside : public Component {
  COMPONENT(StepsAside, Component)
 protected:
  void OnStart() override {
    auto* screen = node->GetInParents<UIContext>();
    if (!screen || !screen->Opener()) return;
    const Node* opener = screen->Opener()->node;
    // Of a card, the player taps the part that looks like a button.
    if (auto* look = opener->GetInChildren<ButtonLook>()) opener = look->node;
    Rect tapped = UGUITool::CalculateBounds(node->Parent(), opener);
    node->EachInChildren<DialogNeedsCalm>([&](auto* each) { Avoid(tapped, *each->node); });
    node->EachInChildren<PriceLabel>([&](PriceLabel* each) {
      if (auto* button = each->node->GetInParents<Selectable>()) Avoid(tapped, *button->node);
    });
  }

 private:
  void Avoid(const Rect& tapped, const Node& answer) {
    if (!answer.Active()) return;
    // Most taps hit the middle half of a button.
    float reach = StrayTaps::kTremble + tapped.height / 4;
    Rect area = UGUITool::CalculateBounds(node, &answer);
    Vec2 place = tapped.Center() - node->LocalPosition();
    float higher = place.y + reach - area.y, lower = place.y - reach - area.Top();
    if (higher <= 0 || lower >= 0) return;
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

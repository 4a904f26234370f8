#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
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
  // In the dialog's first frame, once it has its content.
  void OnLateFrame() override {
    SetEnabled(false);
    auto* screen = node->GetInParents<UIContext>();
    if (!screen || screen->IsUnasked()) return;
    tapped = FindTapped(Button::Of(screen->Why()));

    node->EachInChildren<DialogNeedsCalm>([&](auto* each) { KeepAway(*each->node); });
    node->EachInChildren<NeedsCalm>([&](auto* each) { KeepAwayButtonOf(each); });
    node->EachInChildren<PriceLabel>([&](auto* each) { KeepAwayButtonOf(each); });
    std::vector<float> ways{0};
    for (auto [lower, higher] : blocked) ways.insert(ways.end(), {lower, higher});
    std::ranges::sort(ways, {}, [](float each) { return std::abs(each); });
    auto way = std::ranges::find_if(ways, [this](float each) { return IsFree(each); });
    if (way != ways.end()) node->SetAnchoredPosition(node->AnchoredPosition() + Vec2{0, *way});
  }

 private:
  // Returns where the player has tapped: on the button that has led here, or on the answer to
  // another question since.
  Rect FindTapped(const Button* button) const {
    Vec2 finger = UGUITool::ScreenPointToLocal(node->Parent(), Pointer::Position());
    auto areaOf = [&](const Node* part) { return UGUITool::CalculateBounds(node->Parent(), part); };
    if (!button || !areaOf(button->node).Contains(finger)) return {finger.x, finger.y, 0, 0};
    // Of a card, he taps the part that looks like a button.
    auto* look = button->node->GetInChildren<ButtonLook>();
    return areaOf(look ? look->node : button->node);
  }

  void KeepAwayButtonOf(const Component* mark) {
    if (auto* button = mark->node->GetInParents<Selectable>()) KeepAway(*button->node);
  }

  // Keeps an answer away from the tapped button.
  void KeepAway(const Node& answer) {
    if (!answer.Active() || !answer.IsUnder(node)) return;
    // In the dialog's own space, because it still grows as it pops up.
    Rect area = UGUITool::CalculateBounds(node, &answer);
    // Most taps hit the middle half of a button.
    float reach = StrayTaps::kTremble + (tapped.height + area.height) / 4;
    float way = tapped.Center().y - node->LocalPosition().y - area.Center().y;
    blocked.emplace_back(way - reach, way + reach);
  }

  bool IsFree(float way) const {
    auto blocks = [=](auto& each) { return each.first < way && way < each.second; };
    return std::ranges::none_of(blocked, blocks) && (way == 0 || Fits(way));
  }

  bool Fits(float shift) const {
    constexpr float kTitle = 80;  // how far it rises above the dialog
    Rect safe = Screen::SafeArea(), area = node->LocalRect();
    float y = node->LocalPosition().y + shift;
    return y + area.y >= UGUITool::ScreenPointToLocal(node->Parent(), safe.Min()).y &&
           y + area.Top() + kTitle <= UGUITool::ScreenPointToLocal(node->Parent(), safe.Max()).y;
  }

  Rect tapped;
  std::vector<std::pair<float, float>> blocked;  // ways that would cover it
};
COMPONENT_SOURCE(StepsAside)

}  // namespace

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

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
    if (!screen || !screen->Asker()) return;
    const Node* button = screen->Asker()->node;
    // Of a card, the player taps the part that looks like a button.
    if (auto* look = button->GetInChildren<ButtonLook>()) button = look->node;
    tapped = UGUITool::CalculateBounds(node->Parent(), button);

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
  void KeepAwayButtonOf(const Component* mark) {
    if (auto* button = mark->node->GetInParents<Selectable>()) KeepAway(*button->node);
  }

  // Keeps an answer away from the tapped button.
  void KeepAway(const Node& answer) {
    if (!answer.Active() || !answer.IsUnder(node)) return;
    Rect area = UGUITool::CalculateBounds(node->Parent(), &answer);
    // Most taps hit the middle half of a button.
    float reach = StrayTaps::kTremble + (tapped.height + area.height) / 4;
    float way = tapped.Center().y - area.Center().y;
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

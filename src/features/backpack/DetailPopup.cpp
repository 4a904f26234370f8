/*
 * Places a popup beside the cell it explains and passes the tap that closes it on to the control
 * underneath. PlaceBox reads the rectangle that PointAt stores, so PointAt has to run first.
 */
#include "features/backpack/DetailPopup.h"

#include "engine/ui/Pointer.h"
#include "engine/ui/Screen.h"
#include "ui/widgets/Tabs.h"

namespace {

constexpr float kGap = 12, kTop = 100, kBottom = 52;

}  // namespace

void DetailPopup::PointAt(const Ref<Node>& tapped) {
  if (tapped) {
    // The corners go through world space, since the tapped node and the popup have different local
    // coordinates. Without a tapped node the rectangle keeps its former value.
    Rect area = tapped->LocalRect();
    Vec2 low = node->ToLocal(tapped->ToWorld(area.Min()));
    Vec2 high = node->ToLocal(tapped->ToWorld(area.Max()));
    cell = {low.x, low.y, high.x - low.x, high.y - low.y};
  }
}

bool DetailPopup::OnCloseTap() {
  Ref<Button> explained = Button::Of(Context->Why());
  Close();
  if (Pointer::Fingers().empty() || Acting::Now().isBlind) return true;  // by a key
  Node* next = Pointer::ControlAt(Pointer::Position());
  if (!next) return true;
  if (auto* tab = next->Get<TabButton>(); tab && tab->Interactable()) tab->SetOn(true);
  // A cell counts as another of the kind when its button is a different node with the same name as
  // the one that led here.
  bool isAnother = explained && next != explained->node && next->Name() == explained->node->Name();
  auto* button = next->Get<Button>();
  if (button && (isAnother || (button->LeadsBack() && !button->IsScreenWide()))) button->Click();
  return true;
}

void DetailPopup::PlaceBox(float margin) {
  // Positions count from the screen's centre, and x is how far the box's centre may move sideways.
  // On a screen 1000 wide, a box of 400 with a margin of 100 gives 500 - 200 - 100 = 200.
  Vec2 half = Container->Size() / 2, edge = Screen::Size() / 2 - half;
  float x = std::max(0.f, edge.x - margin), y = cell.Top() + kGap + half.y;
  // When the box would reach into the top 100 units it goes below the cell, but no nearer than 52
  // to the bottom edge.
  if (y > edge.y - kTop) y = std::max(cell.y - kGap - half.y, kBottom - edge.y);
  Container->SetLocalPosition(Vec2{std::clamp(cell.Center().x, -x, x), y});
}

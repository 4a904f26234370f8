/*
 * Moves a ring of cells by a single number, the position, from which SetPosition derives the
 * place, size, visibility and mark of each cell. Taps, moves and drags all end in SetPosition,
 * either directly or through the one tween in tweener, which is stopped before another takes over.
 * While the ring moves, the position may leave the range of indexes; Wrap and DistanceTo bring it
 * back to real cells. Each MagicCircleItem refreshes its own lock and worn marks from the stored
 * record.
 */
#include "features/circles/EndlessScrollView.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/base/EventBus.h"
#include "engine/base/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Pointer.h"
#include "features/circles/Circles.h"
#include "foundation/GameEventDef.h"

COMPONENT_SOURCE(MagicCircleItem)
COMPONENT_SOURCE(EndlessScrollView)

namespace {

constexpr float kCenterScale = 1.3f, kMoveSeconds = 0.2f, kSettleSeconds = 0.4f;
// A flung ring glides on as far as it would in this time, unless the finger had come to rest.
constexpr float kGlideSeconds = 0.12f, kLongestGlide = 1, kRestSeconds = 0.1f;

// Exactly between two cells, the one nearer to 0 wins.
float NearestCell(float position) {
  // 2.5 gives ceil(2.0) = 2 and 2.6 gives ceil(2.1) = 3; working on the absolute value makes -2.5
  // give -2 in the same way.
  return std::copysign(std::ceil(std::abs(position) - 0.5f), position);
}

}  // namespace

void MagicCircleItem::OnStart() {
  Events.Register(GameEventDef::EVENT_MAGIC_CIRCLE_UPDATE, this, [this] { Refresh(); });
  Refresh();
}

void MagicCircleItem::Refresh() {
  auto circle = Circles::Stored();
  lockImage->SetActive(!circle->Owns(index));
  usedImage->SetActive(circle->WornIndex() == index);
}

void EndlessScrollView::OnCreate() {
  for (Node* cell : node->Children())
    cell->GetOrAdd<Button>()->OnClick([this, index = cell->Index()] { Choose(index); });
}

int32_t EndlessScrollView::Wrap(int32_t index) const {
  int32_t count = node->ChildCount();
  // The remainder of a negative number is negative in C++, hence the second step: with 6 cells, -1
  // becomes -1 + 6 = 5. There must be at least one cell.
  return (index % count + count) % count;
}

float EndlessScrollView::DistanceTo(int32_t index) const {
  // With 6 cells and position 5.5, index 0 gives remainder(-5.5, 6) = 0.5, so the cell lies half a
  // step to the right and not 5.5 to the left.
  return std::remainder(float(index) - position, float(node->ChildCount()));
}

void EndlessScrollView::Choose(int32_t index) {
  SetCenterIndex(index, true);
  if (OnCenterIndexChangeAction) OnCenterIndexChangeAction(index);
}

void EndlessScrollView::SetCenterIndex(int32_t index, bool animated) {
  centerIndex = index;
  // A tween left running would go on writing the position and undo the jump or fight the new move.
  tweener.Stop();
  if (animated)
    tweener = MoveTo(std::round(position + DistanceTo(index)), kMoveSeconds);
  else
    SetPosition(float(index));
}

Tween EndlessScrollView::MoveTo(float end, float seconds) {
  auto get = [this] { return position; };
  auto set = [this](float value) { SetPosition(value); };
  return Tween::To(this, get, set, end, seconds).Ease(Ease::OutCubic);
}

void EndlessScrollView::SetPosition(float value) {
  position = value;
  int32_t nearest = Wrap(int32_t(NearestCell(position)));
  for (Node* cell : node->Children()) {
    float distance = DistanceTo(cell->Index());
    // A cell stays on while any part of it can be inside the node. With a node 495 wide and the
    // default sizes the limit is 320, so a neighbour at 165 shows and the next at 330 doesn't.
    cell->SetActive(std::abs(distance) * ItemTotalWidth() < (node->Size().x + itemWidth) / 2);
    cell->SetAnchoredPosition({distance * ItemTotalWidth(), 0});
    cell->SetLocalScale(std::lerp(kCenterScale, 1.f, std::min(std::abs(distance), 1.f)));
    cell->Get<MagicCircleItem>()->SetSelected(cell->Index() == nearest);
  }
}

void EndlessScrollView::OnBeginDrag(PointerEvent&) {
  dragSpeed = 0;
  // Set one frame back, so that the first OnDrag has a time span to divide by.
  lastDragTime = Time::Real() - Time::RealDelta();
}

void EndlessScrollView::OnDrag(PointerEvent& event) {
  tweener.Stop();
  auto localX = [this](Vec2 point) { return node->ToLocal(Display::View().Inverse() * point).x; };
  // Old minus new, because the position must fall when the finger moves right and pulls the
  // earlier cells into the middle.
  float cells = (localX(event.position - event.delta) - localX(event.position)) / ItemTotalWidth();
  SetPosition(position + cells);
  float seconds = float(Time::Real() - std::exchange(lastDragTime, Time::Real()));
  // Averaging with the previous value smooths out uneven frames: from 0, two steps at 8 cells a
  // second give 4 and then 6.
  if (seconds > 0) dragSpeed = std::midpoint(dragSpeed, cells / seconds);
}

void EndlessScrollView::OnEndDrag(PointerEvent& event) {
  if (event.isCancelled || Time::Real() - lastDragTime > kRestSeconds) dragSpeed = 0;
  // At 5 cells a second the ring glides 0.6 of a cell; at 20 it would be 2.4, which is cut to 1.
  float glide = std::clamp(dragSpeed * kGlideSeconds, -kLongestGlide, kLongestGlide);
  float end = NearestCell(position + glide);
  tweener.Stop();
  tweener = MoveTo(end, kSettleSeconds).OnComplete([this, index = Wrap(int32_t(end))] {
    // Compared before SetCenterIndex overwrites centerIndex. That call also brings the position
    // back among the indexes after the ring has run past either end.
    bool isAnother = index != centerIndex;
    SetCenterIndex(index, false);
    if (isAnother && OnCenterIndexChangeAction) OnCenterIndexChangeAction(index);
  });
}

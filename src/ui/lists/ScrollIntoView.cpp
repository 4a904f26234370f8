/*
 * Compares a node's middle with the scroll view around it, either to centre the node or to tell
 * whether it is out of sight. Both functions finish the layout before they measure.
 */
#include "ui/lists/ScrollIntoView.h"

#include <algorithm>

#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"

void ScrollIntoView(const Node& node) {
  auto* scroll = node.GetInParents<ScrollView>();
  if (!scroll || !scroll->Content()) return;
  Layout::Finish();
  scroll->Stop();
  Node& content = *scroll->Content();
  Vec2 middle =
      content.ToLocal(node.ToWorld(node.LocalRect().Center())) - content.LocalRect().Min();
  for (int axis : {0, 1}) {
    float window = scroll->node->Size()[axis], way = content.Size()[axis] - window;
    // A middle at 900 in a content of 2000 with a window of 600 gives (900 - 300) / 1400, about
    // 0.43. Rows near an end are clamped to it.
    if (scroll->Moves(axis) && way > 0)
      scroll->SetPosition(axis, std::clamp((middle[axis] - window / 2) / way, 0.f, 1.f));
  }
}

bool IsScrolledAway(const Node& node) {
  auto* scroll = node.GetInParents<ScrollView>();
  if (!scroll) return false;
  Layout::Finish();
  Vec2 middle = scroll->node->ToLocal(node.ToWorld(node.LocalRect().Center()));
  return !scroll->node->LocalRect().Contains(middle);
}

#include "engine/ui/Layout.h"

#include <utility>
#include <vector>

#include "engine/base/Guard.h"
#include "engine/scene/Node.h"

namespace {

std::vector<Ref<Node>> queue;  // the topmost nodes of what must be laid out
int32_t pass = 1;              // a node marked with it is waiting
bool running = false;

}  // namespace

bool Layout::Pending(const Node* node) { return node->layoutPass == pass; }

void Layout::Invalidate(Node* node) {
  if (!node->activeInTree || running) return;
  Node* above = node->parent;
  if (Pending(node) && (!above || !above->group || Pending(above))) return;
  node->layoutPass = pass;
  // The change climbs to the group that places this node, and on while groups fit their content.
  while (node->parent && node->parent->group) {
    node = node->parent;
    if (Pending(node)) return;
    node->layoutPass = pass;
    if (!node->hints.fitWidth && !node->hints.fitHeight) break;
  }
  queue.push_back(node);
}

void Layout::ContentChanged(Node* node) {
  if (node->hints.fitWidth || node->hints.fitHeight) Invalidate(node);
}

void Layout::Finish() {
  if (queue.empty() || running) return;
  running = true;
  auto now = std::exchange(queue, {});
  for (auto& each : now) {
    if (!each || !each->activeInTree) continue;
    Guarded("layout", [&] {
      for (int axis = 0; axis < 2; ++axis) {
        Measure(each.Get(), axis);
        Arrange(each.Get(), axis);
      }
    });
  }
  now.clear();
  if (queue.empty()) queue = std::move(now);
  ++pass;
  running = false;
}

void Layout::Measure(Node* node, int axis) {
  for (Node* child : node->children)
    if (child->activeInTree && Pending(child)) Measure(child, axis);
  if (!(axis == 0 ? node->hints.fitWidth : node->hints.fitHeight)) return;
  float wanted = -1;
  // A picture behind a group follows the group.
  for (Component* each : node->components)
    if (each->active && each->hooks & ComponentClass::Measure &&
        (!node->group || node->group == each))
      wanted = std::max(wanted, each->OnMeasure(axis));
  if (wanted < 0) return;
  node->preferred[axis] = wanted;
  node->Place();
  float delta = wanted - node->size[axis];
  if (delta == 0) return;
  node->sizeDelta[axis] += delta;
  node->Moved();
}

void Layout::Arrange(Node* node, int axis) {
  node->Place();
  node->arranged[axis] = node->size[axis];
  if (node->group && node->group->active) node->group->ArrangeChildren(axis);
  for (Node* child : node->children) {
    if (!child->activeInTree || !child->hasRect) continue;
    child->Place();
    if (!Pending(child) && child->size[axis] == child->arranged[axis]) continue;
    child->layoutPass = pass;  // its height may follow from its new width
    Arrange(child, axis);
  }
}

void Layout::Put(Node* child, int axis, float start, float size) {
  child->anchorMin[axis] = child->anchorMax[axis] = axis == 0 ? 0 : 1;
  child->sizeDelta[axis] = size;
  float pivot = child->pivot[axis];
  child->anchoredPosition[axis] = axis == 0 ? start + size * pivot : -start - size * (1 - pivot);
  child->Moved();
}

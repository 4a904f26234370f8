/*
 * Hands out idle nodes, the last returned first, and makes a new one when none is left.
 */
#include "engine/scene/Pool.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/Node.h"

Pool::Pool(std::function<Node*()> make, size_t most, size_t first)
    : make(std::move(make)), most(most) {
  resting.reserve(std::min(first, most));
}

Node* Pool::Take() {
  Node* taken = nullptr;
  // Skips nodes that were destroyed with their scene.
  while (!taken && !resting.empty()) {
    taken = resting.back().Get();
    resting.pop_back();
  }
  if (!taken) taken = make();
  // `make` may return nullptr, which is passed on.
  if (taken) taken->SetActive(true);
  return taken;
}

void Pool::Return(Node* node) {
  if (!node || node->Retired()) return;
  // A resting node is inactive, so an active one needs no search.
  bool here =
      !node->ActiveSelf() && std::find(resting.begin(), resting.end(), node) != resting.end();
  if (here) return Log::Error("{} was returned to its pool twice", node->Name());
  // Nothing would take this node again, so it also disposes of what it holds.
  if (resting.size() >= most) return node->DisposeAndDestroy();
  node->SetActive(false);
  resting.push_back(node);
}

#pragma once

#include <functional>
#include <vector>

#include "engine/base/Object.h"

class Node;

// Nodes that are used again instead of being destroyed and made anew.
class Pool {
 public:
  // Reserves room for `first` idle nodes, and never keeps more than `most`.
  explicit Pool(std::function<Node*()> make, size_t most = 10000, size_t first = 10);

  Node* Take();             // active
  void Return(Node* node);  // deactivates it; a full pool destroys it

 private:
  std::function<Node*()> make;
  size_t most;
  std::vector<Ref<Node>> resting;
};

#pragma once

#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"

// Returns the only component of its class. It is made on first use, on a node of its own that stays
// through all scenes.
template <class T>
T& PersistentInstance(const char* nodeName) {
  static Ref<T> instance;
  if (!instance) {
    Node* node = Node::Make(nodeName);
    Scene::Keep(node);
    instance = node->Add<T>();
  }
  return *instance;
}

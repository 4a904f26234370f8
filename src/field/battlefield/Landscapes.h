#pragma once

#include <string>
#include <vector>

#include "engine/anim/Figures.h"
#include "engine/scene/Node.h"

// One landscape: layers that pass by the faster the nearer they are. Its child "edge" stands in
// front of the fighters, so it may be elsewhere in the tree.
class Landscape : public Component {
  COMPONENT(Landscape, Component, edge)
 public:
  void Show(const std::string& name);  // empty: nothing, which also frees its pictures
  // How far the hero is from where the landscape looks as it was painted.
  void SetDistance(float distance);
  void SetAlpha(float alpha);

 private:
  std::vector<Node*> Layers() const;
  Ref<Node> edge;
};

// What is behind the battlefield. The hero walks from one landscape to the next.
class Landscapes : public Component {
  COMPONENT(Landscapes, Component, here, there, hero)
 public:
  // Landscapes count from 1 and begin again after the last.
  Routine Travel(int32_t chapter);

 private:
  void Walk(float way);

  Ref<Landscape> here, there;
  Ref<Figure> hero;
  std::string shown;
  float walked = 0;  // of the way to the next landscape, from 0 to 1
};

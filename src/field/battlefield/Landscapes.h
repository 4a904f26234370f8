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
  // An empty name hides the landscape and frees its pictures.
  void Show(const std::string& name);
  // Shifts the layers sideways, each by its own share of the distance.
  void SetDistance(float distance);
  void SetAlpha(float alpha);

 private:
  std::vector<Node*> Layers() const;
  Ref<Node> edge;
};

// The scenery behind the battlefield. The hero walks from one landscape to the next.
class Landscapes : public Component {
  COMPONENT(Landscapes, Component, here, there, hero)
 public:
  // Walks on to the landscape that the player has reached, unless it is shown already.
  Routine Follow();
  bool IsHeroWalking() const { return walked < 1; }

 private:
  void ShowWalk(float way);

  Ref<Landscape> here, there;
  Ref<Figure> hero;
  std::string shown;
  float walked = 1;  // of the way to the next landscape, from 0 to 1
};

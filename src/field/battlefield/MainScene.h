#pragma once

#include "engine/anim/Figures.h"

// Starts the music of the main scene, indexes the equipment table, and lets a bird come and go.
class MainScene : public Component {
  COMPONENT(MainScene, Component, BirdSkeleton)
 public:
  void birdEnterScene();
  void birdExitScene();
  void birdRandomAction();

 protected:
  void OnStart() override;

 private:
  Routine LiveBird();

  Ref<Figure> BirdSkeleton;
  bool birdExited = false;
};

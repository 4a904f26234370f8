#pragma once

#include "engine/anim/Figures.h"

// Makes the game ready to be played once its main scene is there, and lets a bird come and go.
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

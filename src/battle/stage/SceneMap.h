#pragma once

#include "engine/map/WorldGraphics.h"

// Scrolls the sprite on its node endlessly to the left, with a copy on either side.
class SceneMap : public Component {
  COMPONENT(SceneMap, Component, speed, isEnable, isVisible)
 public:
  void SetVisible(bool visible);

  float speed = 0.1f;  // world units a second
  bool isEnable = false;

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  SpriteRenderer* MakeCopy(const char* name, float side);

  Ref<SpriteRenderer> band, bgs0, bgs2;  // the copies on the left and on the right
  float width = 0;
  bool isVisible = true;
};

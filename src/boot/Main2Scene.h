#pragma once

#include "engine/scene/Component.h"

// Applies the player's settings when the main scene begins, and takes the callbacks of the web
// platform to that scene.
class Main2Scene : public Component {
  COMPONENT(Main2Scene, Component)
 public:
  bool Invoke(std::string_view operation, std::string_view argument) override;

 protected:
  void OnCreate() override;
};

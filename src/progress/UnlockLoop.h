#pragma once

#include "engine/scene/Component.h"

// Opens features on the main screen, one after the other, while nothing covers it.
class UnlockLoop : public Component {
  COMPONENT(UnlockLoop, Component)
 protected:
  void OnStart() override;
};

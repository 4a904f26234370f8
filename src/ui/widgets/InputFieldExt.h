#pragma once

#include "engine/scene/Component.h"

// Beside a text input: who comes back to it goes on writing at the end.
class InputFieldExt : public Component {
  COMPONENT(InputFieldExt, Component)
 protected:
  void OnBind() override;
};

#pragma once

#include "engine/scene/Component.h"

// Stands on the button around a window that closes it. A finger that has opened the window keeps it
// open as long as it taps on there.
class Backdrop : public Component {
  COMPONENT(Backdrop, Component)
};

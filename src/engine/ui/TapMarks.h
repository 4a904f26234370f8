#pragma once

#include "engine/scene/Component.h"

// Stands on a screen that shows what the player has won. He may leave it as soon as he has seen it.
class ShowsResult : public Component {
  COMPONENT(ShowsResult, Component)
};

// Stands on a screen that shows a lost fight. A busy finger doesn't begin it again at once.
class ShowsDefeat : public Component {
  COMPONENT(ShowsDefeat, Component)
};

// Stands on a button that replaces what is on offer by something else. A finger that taps on gets
// time to see it.
class Shuffles : public Component {
  COMPONENT(Shuffles, Component)
};

// Stands on a screen that asks about what the player finds again and again. A finger that strikes
// on answers it only with its second tap.
class AsksAboutFind : public Component {
  COMPONENT(AsksAboutFind, Component)
};

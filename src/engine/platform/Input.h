#pragma once

#include <limits>
#include <string>
#include <vector>

#include "engine/base/Math.h"

// The keys that do something. Typed text arrives as text instead. A phone's Back is Escape.
enum class Key {
  None,
  Left,
  Right,
  Home,
  End,
  Backspace,
  Delete,
  Tab,
  Enter,
  A,
  C,
  P,
  V,
  X,
  Escape,
  Space
};

// What a person or a script does, in the order in which it happened.
struct InputEvent {
  enum class Kind {
    Down,
    Move,
    Up,      // a finger; the mouse is finger 0
    Cancel,  // a finger that the system has taken for itself, or whose end nobody saw
    Wheel,   // position, scroll
    KeyDown,
    KeyUp,        // key
    Text,         // text typed or committed by an input method
    Composition,  // text still being composed
    Resize,       // scroll holds the new size in pixels
    Focus,
    Blur,  // the application comes to the front or goes behind; fingers end there
    Quit,
  };
  Kind kind;
  int finger = 0;
  // When a finger did it, by the clock of Time::Real(). Without one: when the game handles it.
  double time = std::numeric_limits<double>::infinity();
  Vec2 position;  // screen units, y up, origin bottom left
  Vec2 scroll;
  Key key = Key::None;
  bool shift = false, control = false;
  bool alt = false;         // Alt or Super is held
  bool isRepeated = false;  // the key is being held
  std::string text;
};

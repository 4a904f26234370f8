/*
 * Sets up a screen with a canvas for interface tests, puts views written as markup on it and sends
 * finger input. The scene and the pointer are static, so the constructor clears both before it
 * builds the screen.
 */
#pragma once

#include <gmock/gmock.h>

#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Views.h"
#include "tests/Fixture.h"

// A screen with one view on it, and fingers.
struct UiTest : CleanTest {
  using Kind = InputEvent::Kind;
  Node* screen;

  UiTest() {
    Scene::Clear();
    Pointer::Reset();
    Screen::Resize(Screen::kDesign);
    screen = Node::Make("Screen");
    screen->Add<Canvas>();
  }

  template <class T = Node>
  T* Show(const std::string& view) {
    // Each call defines "Test" anew, while the nodes made by earlier calls stay on the screen.
    Views::Define("Test", "<View>" + view + "</View>");
    Node* made = Views::Make("Test", screen);
    if constexpr (std::is_same_v<T, Node>)
      return made;
    else
      return made->GetInChildren<T>();
  }
  // A 64th of a second is exact in binary, so sums of frames do not drift.
  void Frame(double seconds = 1 / 64.) {
    Scene::Frame(seconds);
    Pointer::EndFrame();
  }
  void Touch(Kind kind, Vec2 at, int finger = 0) {
    Pointer::Handle({.kind = kind, .finger = finger, .position = at});
  }
  void Tap(Vec2 at) {
    Touch(Kind::Down, at);
    Touch(Kind::Up, at);
  }
  // A point of a node, counted from its middle.
  static Vec2 On(const Node* node, Vec2 offset = {}) {
    // The offset is in the node's own units; the result is a position for Touch.
    return Display::View() * node->ToWorld(node->LocalRect().Center() + offset);
  }
};

#pragma once

#include <map>

#include "engine/platform/Input.h"
#include "engine/scene/Component.h"

struct PointerEvent {
  int finger = 0;
  Vec2 position;  // on the screen
  Vec2 delta;     // since the last event
  Vec2 pressed;   // where the finger went down
  Vec2 scroll;
  Ref<Node> hit;      // the topmost graphic's node
  Ref<Node> dragged;  // for drops: what is let go
};

// Turns fingers into events for the components below them.
class Pointer {
 public:
  static void Handle(const InputEvent& event);
  // A finger that moves less still taps.
  static constexpr float kDragDistance = 24;
  // Returns whether a touch there would be meant for something else: the second of a double tap, on
  // another control than the first, or one on a sheet that has opened under a busy finger. Such a
  // touch presses nothing, since the player hasn't seen yet what has opened or was uncovered.
  static bool IsStrayTap(Vec2 at);
  // The sheet has opened by itself where the player may be tapping, so it takes no touch until no
  // finger has touched the screen for half a second, or this time is over.
  static void AwaitRest(Node* sheet, double mostSeconds = 60);

  // The primary finger, anywhere on the screen.
  static bool Held();
  static bool WentDown();  // this frame
  static Vec2 Position();
  static bool OverUI();    // also after it has gone up in this frame
  static Ref<Node> Hit();  // the topmost node below it

  struct Finger {
    int id = 0;
    Vec2 position, last, start;
    double since = 0;  // real time
    bool began = false, ended = false, moved = false;
    bool onUI = false;  // went down on the UI
  };
  static const std::vector<Finger>& Fingers();

  // How far the wheel was turned in this frame, away from the user, with nothing of the UI below
  // it.
  static float Wheel();

  // Keys and typed text go to the selected component.
  static void Select(Component* component);
  static Component* Selected();

  static void EndFrame();
  static void Reset();

 private:
  struct Touch;
  static std::map<int, Touch> touches;
  using Handler = void (Component::*)(PointerEvent&);
  static Node* FindHandlerNode(Node* from, uint32_t hook);
  template <class Is>
  static Node* FindDragTarget(Node* from, Is is);
  static void SendEvent(const Ref<Node>& to, uint32_t hook, Handler handler, PointerEvent& event);
  static void TrackFinger(const InputEvent& finger);
  static void HandleDown(Touch& touch);
  static void HandleMove(Touch& touch);
  static void HandleUp(Touch& touch);
  static void EnterAndExit(Touch& touch, Node* now);
};

#pragma once

#include <map>
#include <optional>

#include "engine/platform/Input.h"
#include "engine/scene/Component.h"

struct PointerEvent {
  int finger = 0;
  double time = 0;  // when the finger did it, by the clock of Time::Real()
  Vec2 position;    // on the screen
  Vec2 delta;       // since the last event
  Vec2 pressed;     // where the finger went down
  Vec2 scroll;
  Ref<Node> hit;             // the topmost graphic's node
  Ref<Node> dragged;         // for drops: what is let go
  bool isCancelled = false;  // the player didn't lift the finger, so nothing is thrown
};

// Turns fingers into events for the components below them.
class Pointer {
 public:
  static void Handle(const InputEvent& event);
  // From here on a finger drags what can follow it.
  static constexpr float kDragDistance = 24;
  // In seconds. Leaves time for a slow finger, and for a device that draws few frames.
  static constexpr double kLongestTap = 1;
  // Returns the control that a tap there would click, if any.
  static Node* ControlAt(Vec2 at);
  // Returns whether a touch there would press nothing (see StrayTaps.h).
  static bool IsStrayTap(Vec2 at);
  // Taps there, if anywhere, for a key. The player doesn't aim with it, so it counts as a finger
  // that always touches the same place.
  static void TapByKey(std::optional<Vec2> at);

  // A finger that is down on this part of the screen presses nothing there.
  static void Forget(const Node& part);

  // Anywhere on the screen.
  static bool Held();      // by the finger that went down first
  static bool WentDown();  // any finger, this frame
  // Of the finger that has last gone down, moved or gone up.
  static Vec2 Position();
  static bool OverUI();    // false once it has been up for a frame
  static Ref<Node> Hit();  // the topmost node below it

  struct Finger {
    int id = 0;
    Vec2 position, last, start;
    float way = 0;                      // the farthest that it has been from there
    double since = 0;                   // real time
    bool began = false, ended = false;  // in this frame
    bool moved = false;                 // far enough to drag
    bool onUI = false;                  // went down on the UI
    // Had been still for longer than a tap when another finger came or went. It presses nothing,
    // and is no part of a gesture until it moves.
    bool isPalm = false;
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
  static Node* FindHandler(Node* from, uint32_t hook, Is is);
  static void SendEvent(const Ref<Node>& to, uint32_t hook, Handler handler, PointerEvent& event);
  static void TrackFinger(const InputEvent& finger);
  static void HandleDown(Touch& touch);
  static void HandleMove(Touch& touch);
  static void HandleUp(Touch& touch);
  static void BeginDrag(Touch& touch);
  static Touch* FindLeader(const Ref<Node>& dragged);
  static void Cancel(int finger);
  static void EnterAndExit(Touch& touch, Node* now);
};

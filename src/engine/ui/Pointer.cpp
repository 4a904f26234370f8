#include "engine/ui/Pointer.h"

#include <algorithm>

#include "engine/base/Acting.h"
#include "engine/base/Guard.h"
#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Control.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/StrayTaps.h"

// The nodes that one finger presses, drags and hovers over.
struct Pointer::Touch {
  PointerEvent event;
  Ref<Node> pressed, clicked, dragged;
  bool dragging = false;
  double began = 0;
  StrayTaps::Touch kind{};
  bool leads = false;            // a drag; not while the node follows another finger
  std::vector<Ref<Node>> under;  // entered and not yet left
};
std::map<int, Pointer::Touch> Pointer::touches;

namespace {

using Hook = ComponentClass::Hook;

std::vector<Pointer::Finger> fingers;
Ref<Component> selected;
Ref<Node> lastHit;
Vec2 lastPlace;
double lastTime = 0;
float wheel = 0;

constexpr int kKeyFinger = -1;

Vec2 PlaceOf(const PointerEvent& event) {
  return event.finger == kKeyFinger ? StrayTaps::kKeyPlace : event.position;
}

Pointer::Finger& FingerOf(int id) {
  for (auto& each : fingers)
    if (each.id == id) return each;
  return fingers.emplace_back(Pointer::Finger{.id = id});
}

const Pointer::Finger* Primary() { return fingers.empty() ? nullptr : &fingers.front(); }

// Returns whether a finger that goes up has pressed something, and not only rested or slid there.
// In a list it only means to scroll, even if all of that is in sight.
bool IsTap(const Pointer::Finger& finger, bool isInList) {
  constexpr double kLongestPress = 3;
  constexpr float kLongestRoll = 36, kLongestSlide = 150;
  return !finger.isPalm && Time::Real() - finger.since < kLongestPress &&
         finger.way < (isInList ? kLongestRoll : kLongestSlide);
}

bool IsAt(Vec2 place, const Node& node) {
  return node.Active() &&
         node.LocalRect().Contains(node.ToLocal(Display::View().Inverse() * place));
}

// A disabled control blocks clicks for all components of its node.
bool BlocksClicks(const Node& node) {
  auto* control = node.Get<Selectable>();
  return control && control->Active() && !control->Interactable();
}

}  // namespace

void Pointer::Handle(const InputEvent& input) {
  using Kind = InputEvent::Kind;
  switch (input.kind) {
    case Kind::Down:
    case Kind::Move:
    case Kind::Up: return TrackFinger(input);
    case Kind::Cancel: return Cancel(input.finger);
    case Kind::Blur:
      while (!touches.empty()) Cancel(touches.begin()->first);
      return;
    case Kind::Wheel:
      if (Graphic* hit = Display::Touched(input.position)) {
        PointerEvent event{.position = input.position, .scroll = input.scroll, .hit = hit->node};
        auto follows = [&](Component* each) { return each->CanFollow(input.scroll); };
        Node* target = FindHandler(hit->node, Hook::Wheel, follows);
        if (!target) target = FindHandlerNode(hit->node, Hook::Wheel);
        SendEvent(target, Hook::Wheel, &Component::OnWheel, event);
      } else {
        wheel += input.scroll.y;
      }
      return;
    case Kind::KeyDown:
    case Kind::KeyUp:
    case Kind::Text:
    case Kind::Composition:
      if (selected) {
        Acting acting(Acting::TapOn(selected));
        Guarded("input", [&] { selected->OnInput(input); });
      }
      return;
    default: return;
  }
}

void Pointer::TrackFinger(const InputEvent& input) {
  using Kind = InputEvent::Kind;
  if (input.kind == Kind::Down) Cancel(input.finger);  // nobody has seen its last touch end
  if (input.kind != Kind::Down && !touches.contains(input.finger)) return;

  Touch& touch = touches[input.finger];
  PointerEvent& event = touch.event;
  if (input.kind == Kind::Down)
    touch = {.event = {.finger = input.finger, .pressed = input.position}};
  event.delta = input.kind == Kind::Down ? Vec2() : input.position - event.position;
  event.position = input.position;
  event.time = lastTime = std::min(std::max(input.time, lastTime), Time::Real());

  Finger& finger = FingerOf(input.finger);
  if (input.kind == Kind::Down)
    finger = {.id = input.finger,
              .last = input.position,
              .start = input.position,
              .since = Time::Real(),
              .began = true};
  finger.position = lastPlace = input.position;
  finger.way = std::max(finger.way, (finger.position - finger.start).Length());
  finger.moved = finger.way >= kDragDistance;
  finger.isPalm &= !finger.moved;
  // A finger that only rolls stays on what it has pressed, also at its edge.
  Graphic* hit = Display::Touched(finger.moved ? finger.position : finger.start);
  lastHit = hit ? hit->node : nullptr;
  Ref<Node> before = std::exchange(event.hit, lastHit);
  if (!(event.hit == before)) EnterAndExit(touch, event.hit.Get());
  if (input.kind != Kind::Move)
    for (auto& each : fingers)
      each.isPalm |= each.id != finger.id && !each.moved && Time::Real() - each.since > kLongestTap;
  if (input.kind == Kind::Down) {
    finger.onUI = hit != nullptr;
    HandleDown(touch);
  } else if (input.kind == Kind::Move) {
    HandleMove(touch);
  } else {
    finger.ended = true;
    if (!IsTap(finger, bool(touch.dragged))) touch.clicked = nullptr;
    Touch last = std::move(touch);
    touches.erase(input.finger);
    HandleUp(last);
  }
}

Node* Pointer::FindHandlerNode(Node* from, uint32_t hook) {
  for (Node* each = from; each; each = each->parent)
    if (each->hooks & hook)
      for (Component* component : each->components)
        if (component->active && component->hooks & hook) return each;
  return nullptr;
}

// Returns the nearest node, from `from` upwards, with a handler that satisfies `is`.
template <class Is>
Node* Pointer::FindHandler(Node* from, uint32_t hook, Is is) {
  for (Node* each = from; (each = FindHandlerNode(each, hook)); each = each->parent)
    for (Component* component : each->components)
      if (component->active && component->hooks & hook && is(component)) return each;
  return nullptr;
}

void Pointer::SendEvent(const Ref<Node>& to, uint32_t hook, Handler handler, PointerEvent& event) {
  if (!to) return;
  auto& components = to->components;
  for (size_t i = 0; i < components.size();) {
    Component* each = components[i];
    if (each->active && each->hooks & hook) {
      Acting acting(Acting::TapOn(each));
      Guarded("touch", [&] { (each->*handler)(event); });
    }
    // The handler may have removed components.
    if (i < components.size() && components[i] == each) ++i;
  }
}

void Pointer::HandleDown(Touch& touch) {
  Node* hit = touch.event.hit.Get();
  if (selected && !(hit && hit->IsUnder(selected->node))) Select(nullptr);
  touch.dragged = FindHandlerNode(hit, Hook::Drag);
  bool isCaught = false;
  FindHandler(hit, Hook::Drag, [&](Component* each) {
    isCaught |= each->CatchesTouch();
    return false;
  });
  Node* control = isCaught ? nullptr : FindHandlerNode(hit, Hook::Click);
  auto kind = StrayTaps::Begin(PlaceOf(touch.event), touch.event.time, hit, control);
  touch.began = touch.event.time;
  touch.kind = isCaught ? StrayTaps::Touch::Ignored : kind;
  if (touch.kind != StrayTaps::Touch::Ignored) {
    touch.pressed = FindHandlerNode(hit, Hook::Down);
    // A grey button may wake up during the touch.
    if (control && !BlocksClicks(*control)) touch.clicked = control;
  }
  SendEvent(touch.pressed, Hook::Down, &Component::OnPointerDown, touch.event);
}

void Pointer::HandleMove(Touch& touch) {
  PointerEvent& event = touch.event;
  if (!touch.dragging) {
    Vec2 way = event.position - event.pressed;
    if (way.Length() < kDragDistance) return;
    auto follows = [&](Component* each) { return each->CanFollow(way); };
    Node* target = FindHandler(touch.dragged.Get(), Hook::Drag, follows);
    if (!target) return;
    touch.dragged = target;
    touch.dragging = true;
    // A drag takes the touch away from what was pressed.
    if (!(touch.pressed == touch.dragged)) {
      SendEvent(touch.pressed, Hook::Up, &Component::OnPointerUp, event);
      touch.pressed = nullptr;
    }
    event.delta = way;
    BeginDrag(touch);
  } else if (!touch.leads && !FindLeader(touch.dragged)) {
    BeginDrag(touch);
  }
  if (touch.leads) SendEvent(touch.dragged, Hook::Drag, &Component::OnDrag, event);
}

// Returns the touch that this node follows, if any.
Pointer::Touch* Pointer::FindLeader(const Ref<Node>& dragged) {
  for (auto& [finger, touch] : touches)
    if (touch.leads && touch.dragged == dragged) return &touch;
  return nullptr;
}

// A node follows one finger: the one that has begun to drag it last, and another only once that has
// left.
void Pointer::BeginDrag(Touch& touch) {
  if (Touch* leader = FindLeader(touch.dragged)) {
    leader->leads = false;
    SendEvent(leader->dragged, Hook::EndDrag, &Component::OnEndDrag, leader->event);
  }
  touch.leads = true;
  touch.event.dragged = touch.dragged;
  SendEvent(touch.dragged, Hook::BeginDrag, &Component::OnBeginDrag, touch.event);
}

void Pointer::HandleUp(Touch& touch) {
  PointerEvent& event = touch.event;
  Node* hit = event.hit.Get();
  // A finger that has left the button presses nothing. One that stays does, whatever has come over
  // the button.
  bool stays = (event.position - event.pressed).Length() < kDragDistance && touch.clicked &&
               IsAt(event.position, *touch.clicked);
  if (!stays && !(touch.clicked == FindHandlerNode(hit, Hook::Click))) touch.clicked = nullptr;
  if ((touch.clicked || !touch.dragging) && !event.isCancelled)
    StrayTaps::End(PlaceOf(event), touch.began, event.time, touch.clicked.Get(), touch.kind);
  SendEvent(touch.pressed, Hook::Up, &Component::OnPointerUp, event);
  if (touch.leads) {
    if (!event.isCancelled)
      SendEvent(FindHandlerNode(hit, Hook::Drop), Hook::Drop, &Component::OnDrop, event);
    SendEvent(touch.dragged, Hook::EndDrag, &Component::OnEndDrag, event);
  }
  if (touch.clicked && !BlocksClicks(*touch.clicked)) {
    bool isBlind = touch.kind == StrayTaps::Touch::Blind || Acting::Now().isBlind;
    Acting blind(Cause{.isBlind = isBlind});
    SendEvent(touch.clicked, Hook::Click, &Component::OnPointerClick, event);
  }
  EnterAndExit(touch, nullptr);
}

void Pointer::Forget(const Node& part) {
  for (auto& [finger, touch] : touches)
    if (touch.clicked && touch.clicked->IsUnder(&part)) touch.clicked = nullptr;
}

// Ends a touch as if it had never been one.
void Pointer::Cancel(int finger) {
  auto found = touches.extract(finger);
  if (!found) return;
  std::erase_if(fingers, [=](const Finger& each) { return each.id == finger; });
  Touch& touch = found.mapped();
  touch.clicked = nullptr;
  touch.event.isCancelled = true;
  HandleUp(touch);
}

void Pointer::EnterAndExit(Touch& touch, Node* now) {
  std::vector<Ref<Node>> under;
  for (Node* each = now; each; each = each->parent)
    if (each->hooks & (Hook::Enter | Hook::Exit)) under.push_back(each);
  auto before = std::exchange(touch.under, under);
  for (auto& each : before)
    if (std::find(under.begin(), under.end(), each) == under.end())
      SendEvent(each, Hook::Exit, &Component::OnPointerExit, touch.event);
  for (auto& each : under)
    if (std::find(before.begin(), before.end(), each) == before.end())
      SendEvent(each, Hook::Enter, &Component::OnPointerEnter, touch.event);
}

Node* Pointer::ControlAt(Vec2 at) {
  Graphic* hit = Display::Touched(at);
  return hit ? FindHandlerNode(hit->node, Hook::Click) : nullptr;
}

bool Pointer::IsStrayTap(Vec2 at) {
  Graphic* hit = Display::Touched(at);
  if (!hit) return false;
  Node* control = FindHandlerNode(hit->node, Hook::Click);
  return StrayTaps::Judge(at, Time::Real(), hit->node, control) == StrayTaps::Touch::Ignored;
}

void Pointer::TapByKey(std::optional<Vec2> at) {
  if (Held()) return;
  if (!at) {
    StrayTaps::Begin(StrayTaps::kKeyPlace, Time::Real(), nullptr, nullptr);
    return StrayTaps::End(StrayTaps::kKeyPlace, Time::Real(), Time::Real(), nullptr,
                          StrayTaps::Touch::Meant);
  }
  Acting byKey(Cause{.isBlind = true});
  for (auto kind : {InputEvent::Kind::Down, InputEvent::Kind::Up})
    Handle({.kind = kind, .finger = kKeyFinger, .position = *at});
}

bool Pointer::Held() { return Primary() && !Primary()->ended; }
bool Pointer::WentDown() { return std::ranges::any_of(fingers, &Finger::began); }
Vec2 Pointer::Position() { return lastPlace; }
bool Pointer::OverUI() { return Primary() && lastHit; }
Ref<Node> Pointer::Hit() { return lastHit; }
const std::vector<Pointer::Finger>& Pointer::Fingers() { return fingers; }
float Pointer::Wheel() { return wheel; }

void Pointer::Select(Component* component) {
  if (selected.Get() == component) return;
  Ref<Component> before = std::exchange(selected, component);
  if (before) Guarded("deselect", [&] { before->OnDeselect(); });
  if (component && selected == component) Guarded("select", [&] { component->OnSelect(); });
}
Component* Pointer::Selected() { return selected.Get(); }

void Pointer::EndFrame() {
  wheel = 0;
  std::erase_if(fingers, [](const Finger& each) { return each.ended; });
  for (auto& each : fingers) {
    each.last = each.position;
    each.began = false;
  }
}

void Pointer::Reset() {
  touches.clear();
  fingers.clear();
  selected = nullptr;
  lastHit = nullptr;
  lastTime = 0;
  StrayTaps::Reset();
}

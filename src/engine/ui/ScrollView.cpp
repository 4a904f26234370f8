#include "engine/ui/ScrollView.h"

#include "engine/base/Time.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Screen.h"

COMPONENT_SOURCE(ScrollView)

constexpr float kFriction = 2;  // of a glide, a second
constexpr float kSlowest = 10;  // units a second; slower is standing still
constexpr float kCaught = 150;  // units a second; a touch on slower content still clicks
constexpr float kSpring = 14;   // brings back what was pulled past an end, a second
constexpr float kGive = 0.4f;   // how far the content follows a finger past an end
constexpr float kWheelStep = 120;

// Wakes the scroll view when its content changes, and leaves out the rows that can't be seen.
class ScrollContent : public Component {
  COMPONENT(ScrollContent, Component, view)
 public:
  Ref<ScrollView> view;
  Vec2 position{0, 1};  // in the last frame, or where code has scrolled to since

  // Keeps about the same rows in sight when the window changes its size, also if that happened
  // while the list was hidden.
  void FollowScreen() {
    if (screen != Screen::Size()) view->SetPosition(position);
    screen = Screen::Size();
    position = view->Position();
  }

 protected:
  void OnMoved() override {
    if (view) view->SetFrames(true);
  }
  void OnDrawSubtree(Painter& painter) override { painter.SkipHidden(); }

 private:
  Vec2 screen = Screen::Size();  // in the last frame
};
COMPONENT_SOURCE(ScrollContent)

void ScrollView::OnBind() {
  if (content) content->GetOrAdd<ScrollContent>()->view = this;
}

void ScrollView::OnActivate() {
  dragging = false;
  speed = {};
}

ScrollView::Range ScrollView::RangeOf(int axis) const {
  Rect window = node->LocalRect(), inner = content->LocalRect();
  float scale = content->LocalScale()[axis];
  float at = Vec2(content->LocalPosition())[axis] + inner.Min()[axis] * scale - window.Min()[axis];
  float spare = inner.Size()[axis] * scale - window.Size()[axis];
  if (spare > 0.1f) return {at, -spare, 0};
  // Content that is smaller than the window is aligned by its pivot.
  float rest = -spare * content->Pivot()[axis];
  return {at, rest, rest};
}

Vec2 ScrollView::Position() const {
  Vec2 position{0, 1};
  for (int axis = 0; content && axis < 2; ++axis)
    if (Range range = RangeOf(axis); range.most > range.least)
      position[axis] = range.at / range.least;
  return position;
}

void ScrollView::SetPosition(Vec2 value) {
  SetPosition(0, value.x);
  SetPosition(1, value.y);
}

void ScrollView::SetPosition(int axis, float value) {
  if (!content) return;
  content->Get<ScrollContent>()->position[axis] = value;
  if (Range range = RangeOf(axis); range.most > range.least)
    Shift(axis, value * range.least - range.at);
}

void ScrollView::Shift(int axis, float distance) {
  Vec2 to = content->AnchoredPosition();
  to[axis] += distance;
  content->SetAnchoredPosition(to);
}

void ScrollView::OnFrame() {
  if (!content) return;
  content->Get<ScrollContent>()->FollowScreen();
  Vec2 moved = content->AnchoredPosition() - place;
  bool still = moved == Vec2() && content->Size() == size;
  place = content->AnchoredPosition();
  size = content->Size();
  if (!still) changed(Position());
  if (!Active()) return;

  float seconds = Time::RealDelta();
  if (dragging) {
    if (seconds > 0) speed = Lerp(moved / seconds, speed, std::exp(-40 * seconds));
    return;
  }
  for (int axis : {0, 1})
    if (Moves(axis) && Glide(axis, seconds)) still = false;
  if (still) SetFrames(false);
}

// Applies inertia and the spring at the ends. Returns false when the content is at rest.
bool ScrollView::Glide(int axis, float seconds) {
  Range range = RangeOf(axis);
  float beyond = range.Beyond(range.at), step;
  float& now = speed[axis];
  if (std::abs(beyond) < 0.1f) {
    if (now == 0) return false;
    float later = now * std::exp(-kFriction * seconds);
    step = (now - later) / kFriction;
    now = std::abs(later) < kSlowest ? 0 : later;
  } else {
    // A critically damped spring.
    float pull = now + kSpring * beyond, fade = std::exp(-kSpring * seconds);
    float later = (beyond + pull * seconds) * fade;
    now = (now - kSpring * pull * seconds) * fade;
    if (std::abs(later) < 0.5f && std::abs(now) < kSlowest) later = now = 0;
    step = later - beyond;
  }
  Shift(axis, step);
  return true;
}

// A nested scroll view leaves drags that can't move it to the outer one.
bool ScrollView::CanFollow(Vec2 way) const {
  int axis = std::abs(way.x) > std::abs(way.y) ? 0 : 1;
  if (!content || !Moves(axis)) return false;
  Range range = RangeOf(axis);
  return range.most > range.least;
}

bool ScrollView::CatchesTouch() {
  bool glides = speed.Length() > kCaught;
  Stop();
  return glides;
}

void ScrollView::OnBeginDrag(PointerEvent& event) {
  if (!content) return;
  dragging = true;
  speed = {};
  from = node->ToLocal(Display::View().Inverse() * event.position);
  grabbed = content->AnchoredPosition();
  for (int axis : {0, 1}) {
    Range range = RangeOf(axis);
    grabbed[axis] += range.Beyond(range.at) * (1 / kGive - 1);
  }
}

void ScrollView::OnDrag(PointerEvent& event) {
  if (!dragging || !content) return;
  Vec2 wanted = grabbed + node->ToLocal(Display::View().Inverse() * event.position) - from;
  for (int axis : {0, 1}) {
    if (!Moves(axis)) continue;
    Range range = RangeOf(axis);
    float step = wanted[axis] - content->AnchoredPosition()[axis];
    Shift(axis, step - range.Beyond(range.at + step) * (1 - kGive));
  }
}

void ScrollView::OnEndDrag(PointerEvent& event) {
  dragging = false;
  if (event.isCancelled) Stop();
}

void ScrollView::OnWheel(PointerEvent& event) {
  if (!content || dragging) return;
  Stop();
  Vec2 turn = event.scroll;
  if (!vertical) turn.x -= turn.y;  // most wheels turn only one way
  for (int axis : {0, 1}) {
    if (!Moves(axis)) continue;
    Range range = RangeOf(axis);
    Shift(axis, std::clamp(range.at - turn[axis] * kWheelStep, range.least, range.most) - range.at);
  }
}

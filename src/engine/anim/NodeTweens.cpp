/*
 * Builds tweens that move, turn, scale, colour or fill a target. Each hands the tween one callback
 * that reads the value to start from and one that writes the current value; plain properties get
 * theirs from one shared template. For a path or a shake, the tween runs a share from 0 to 1
 * instead, and the writing callback turns it into a position, using state that the reading
 * callback has set up.
 */
#include "engine/anim/Tween.h"
#include "engine/base/Random.h"
#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace {

// Getter and setter are template arguments, so that the tween's callbacks allocate nothing.
template <auto get, auto set, class T, class Value>
Tween Property(Ref<T> target, Value end, float seconds) {
  T* to = target.Get();
  return Tween::To(
      target, [to] { return std::invoke(get, to); }, [to](Value now) { std::invoke(set, to, now); },
      end, seconds);
}

struct Walk {
  TweenRoute route;
  int passed = -1;
};

}  // namespace

Tween Tween::Position(Ref<Node> node, Vec3 end, float seconds) {
  return Property<&Node::Position, &Node::SetPosition>(node, end, seconds);
}

Tween Tween::LocalPosition(Ref<Node> node, Vec3 end, float seconds) {
  return Property<&Node::LocalPosition, &Node::SetLocalPosition>(node, end, seconds);
}

Tween Tween::LocalX(Ref<Node> node, float end, float seconds) {
  constexpr auto set = [](Node* to, float x) {
    // The other coordinates are read anew at each write, so that LocalX and LocalY tweens can run
    // on one node at once.
    Vec3 at = to->LocalPosition();
    to->SetLocalPosition({x, at.y, at.z});
  };
  return Property<[](Node* from) { return from->LocalPosition().x; }, set>(node, end, seconds);
}

Tween Tween::LocalY(Ref<Node> node, float end, float seconds) {
  constexpr auto set = [](Node* to, float y) {
    Vec3 at = to->LocalPosition();
    to->SetLocalPosition({at.x, y, at.z});
  };
  return Property<[](Node* from) { return from->LocalPosition().y; }, set>(node, end, seconds);
}

Tween Tween::AnchoredPosition(Ref<Node> node, Vec2 end, float seconds) {
  return Property<&Node::AnchoredPosition, &Node::SetAnchoredPosition>(node, end, seconds);
}

Tween Tween::Scale(Ref<Node> node, Vec2 end, float seconds) {
  constexpr auto set = [](Node* to, Vec2 scale) { to->SetLocalScale(scale); };
  return Property<&Node::LocalScale, set>(node, end, seconds);
}

Tween Tween::Scale(Ref<Node> node, float end, float seconds) {
  return Scale(node, Vec2{end, end}, seconds);
}

Tween Tween::Rotation(Ref<Node> node, float end, float seconds) {
  auto read = [to = node.Get()](TweenValue& last) {
    float now = to->LocalRotation();
    // Replaces the end by the same angle within half a turn of the start, so that it turns the
    // short way: from 350 to 10 the remainder of -340 is 20, and the end becomes 370.
    last = now + std::remainder(last.As<float>() - now, 360.f);
    return TweenValue(now);
  };
  auto write = [to = node.Get()](const TweenValue& now) { to->SetLocalRotation(now.As<float>()); };
  return Start(node, read, write, end, seconds);
}

Tween Tween::Spin(Ref<Node> node, float end, float seconds) {
  return Property<&Node::LocalRotation, &Node::SetLocalRotation>(node, end, seconds);
}

Tween Tween::Color(Ref<Graphic> graphic, ::Color end, float seconds) {
  return Property<&Graphic::GetColor, &Graphic::SetColor>(graphic, end, seconds);
}

Tween Tween::Alpha(Ref<Graphic> graphic, float end, float seconds) {
  return Property<[](Graphic* from) { return from->GetColor().a; }, &Graphic::SetAlpha>(
      graphic, end, seconds);
}

Tween Tween::Alpha(Ref<CanvasGroup> group, float end, float seconds) {
  return Property<&CanvasGroup::Alpha, &CanvasGroup::SetAlpha>(group, end, seconds);
}

Tween Tween::Fill(Ref<Image> image, float end, float seconds) {
  return Property<&Image::FillAmount, &Image::SetFillAmount>(image, end, seconds);
}

Tween Tween::Path(Ref<Node> node, const std::vector<Vec3>& points, float seconds, bool curved,
                  std::function<void(int)> onPoint) {
  auto walk = std::make_shared<Walk>();
  // Point 0 is left for the node's own position, which the reading callback fills in; the given
  // points follow from 1.
  walk->route.Reset(points.size() + 1);
  for (size_t i = 0; i < points.size(); ++i) walk->route.Point(i + 1) = points[i];
  auto read = [=, to = node.Get()](TweenValue&) {
    walk->route.Point(0) = to->Position();
    walk->route.Lay(curved);
    return TweenValue(0.f);
  };
  auto write = [=, to = node.Get()](const TweenValue& share) {
    to->SetPosition(walk->route.At(share.As<float>()));
    int now = walk->route.PointAt(share.As<float>());
    // Makes the loop report the point again: with 3 passed and 1 reached, it goes back to 0 and
    // onPoint(1) follows. A frame that skips points still reports each in turn.
    if (now < walk->passed) walk->passed = now - 1;  // on the way back, or from the start again
    while (onPoint && walk->passed < now) onPoint(++walk->passed);
  };
  return Start(node, read, write, 1.f, seconds);
}

Tween Tween::Shake(Ref<Node> node, float seconds, Vec2 strength, int vibrato, float randomness,
                   bool fadeOut) {
  // Swings from side to side, and ends where it began.
  std::vector<Vec2> swings(size_t(std::max(2.f, float(vibrato) * seconds)) + 1);
  float angle = Random::Range(0.f, 360.f);
  for (size_t i = 1; i + 1 < swings.size(); ++i) {
    angle += 180 + Random::Range(-randomness, randomness);
    // With 6 entries, the swings 1 to 4 keep 5/6, 4/6, 3/6 and 2/6 of the strength.
    float fade = fadeOut ? 1 - float(i) / float(swings.size()) : 1;
    swings[i] = Vec2{std::cos(angle * kPi / 180), std::sin(angle * kPi / 180)} * strength * fade;
  }
  // Shared, because the two callbacks are separate: one stores the place, the other adds the
  // swings to it.
  auto start = std::make_shared<Vec3>();
  auto read = [=, to = node.Get()](TweenValue&) {
    *start = to->LocalPosition();
    return TweenValue(0.f);
  };
  auto write = [=, to = node.Get()](const TweenValue& share) {
    float at = std::clamp(share.As<float>(), 0.f, 1.f) * float(swings.size() - 1);
    // Keeps from + 1 within the list: with 6 entries a share of 1 gives at = 5, from = 4 and a
    // fraction of 1, which is the last entry.
    size_t from = std::min(size_t(at), swings.size() - 2);
    to->SetLocalPosition(*start + Lerp(swings[from], swings[from + 1], at - float(from)));
  };
  return Start(node, read, write, 1.f, seconds).Ease(Ease::Linear);
}

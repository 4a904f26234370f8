#include "engine/anim/Animator.h"

#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"

COMPONENT_SOURCE(Animators::Motion)
COMPONENT_SOURCE(Animator)

void Animators::Motion::OnBind() {
  if (!target) target = node;
  place = target->HasRect() ? target->AnchoredPosition() : Vec2(target->LocalPosition());
  size = target->LocalScale();
  turn = target->LocalRotation();
  length = spriteTime * float(sprites.size());
  for (auto* each : {&x, &y, &scale, &scaleX, &scaleY, &rotation, &alpha, &active})
    length = std::max(length, each->Length());
}

bool Animators::Motion::Show(float time) {
  if (!target) return false;
  bool goesOn = length > 0 && (loop || time < length);
  if (loop && length > 0) time = std::fmod(time, length);
  auto at = [&](const Curve& curve) { return curve.HasKeys() ? curve.At(time) : 1; };

  if (x.HasKeys() || y.HasKeys()) {
    bool rect = target->HasRect();
    Vec3 now = rect ? Vec3(target->AnchoredPosition()) : target->LocalPosition();
    if (x.HasKeys()) now.x = place.x + x.At(time);
    if (y.HasKeys()) now.y = place.y + y.At(time);
    rect ? target->SetAnchoredPosition(now) : target->SetLocalPosition(now);
  }
  if (scale.HasKeys() || scaleX.HasKeys() || scaleY.HasKeys())
    target->SetLocalScale(size * Vec2{at(scaleX), at(scaleY)} * at(scale));
  if (rotation.HasKeys()) target->SetLocalRotation(turn + rotation.At(time));
  if (alpha.HasKeys()) {
    if (auto* group = target->Get<CanvasGroup>())
      group->SetAlpha(alpha.At(time));
    else if (auto* graphic = target->Get<Graphic>())
      graphic->SetAlpha(alpha.At(time));
  }
  if (!sprites.empty()) {
    auto* image = target->Get<Image>();
    size_t frame = std::min(size_t(time / spriteTime), sprites.size() - 1);
    if (image) image->SetSprite(sprites[frame]);
  }
  if (active.HasKeys()) target->SetActive(active.StepAt(time) > 0);
  return goesOn;
}

void Animator::Play(std::string_view name, float offset) {
  std::string next(name), left = std::exchange(playing, {});
  if (!left.empty()) onExit(left);
  playing = next;
  time = offset;
  Show();
  onEnter(next);
}

void Animator::OnActivate() {
  StartStepping();
  playing.clear();
  moving = false;
  if (!state.empty()) Play(state);
}

void Animator::Advance(float seconds) {
  time += seconds * speed;
  if (moving) Show();
}

void Animator::Show() {
  moving = false;
  auto& all = node->Components();
  for (size_t i = 0; i < all.size(); ++i)
    if (auto* motion = dynamic_cast<Animators::Motion*>(all[i]);
        motion && motion->State() == playing)
      moving |= motion->Show(time);
}

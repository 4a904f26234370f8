/*
 * Applies facing, width and speed to the parts of a fighter's body, and holds its one shield. The
 * shield takes its speed and lifetime from the body's time scale, so `SetSpeed` has to come before
 * `PlayCircleIdle` to count for it.
 */
#include "battle/bodies/BattleEntityBinder.h"

#include <cmath>

#include "battle/bodies/BattleEffects.h"
#include "engine/base/Log.h"

COMPONENT_SOURCE(BattleEntityBinder)

void BattleEntityBinder::OnBind() { bodyWidth = skeletonBody->node->LocalScale().x; }

float BattleEntityBinder::GetAnimationDuration(std::string_view name) const {
  return BattleEffects::DurationOf(*skeletonBody, name);
}

void BattleEntityBinder::PlayCircleIdle(int32_t index, bool instantiate, bool autoDestroy) {
  Log::Debug("PlayCircleIdle {}", index);
  float speed = skeletonBody->State().TimeScale();
  // A shield that is kept also keeps its look: `index` matters only when a new one is made.
  if (instantiate || !shieldParticle) {
    RemoveShield();
    shieldParticle = BattleEffects::MakeShield(index, battleBody.Get());
    if (!shieldParticle) return;
    shieldParticle->SetLocalPosition({0, 0.8f * Screen::kWorldUnit, 0});
    shieldParticle->SetLocalScale(0.5f);
    if (auto* figure = shieldParticle->GetInChildren<Figure>()) figure->State().SetTimeScale(speed);
  }
  // One second at time scale 1, half a second at 2.
  if (autoDestroy) Tween::Sequence(this).Wait(1 / speed).OnComplete([this] { RemoveShield(); });
}

void BattleEntityBinder::RemoveShield() {
  if (shieldParticle) shieldParticle->Destroy();
  shieldParticle = nullptr;
}

// Meant for one call per body: a second would move the parts back to their old side while both
// skeletons stayed mirrored.
void BattleEntityBinder::Mirror() {
  skeletonBody->State().SetMirrored(true);
  symbolAttackSkeleton->State().SetMirrored(true);
  for (Node* part : {missile.Get(), hitHolder.Get(), healthBar->node, StunStatus->node}) {
    Vec3 place = part->LocalPosition();
    part->SetLocalPosition({-place.x, place.y, 0});
  }
  Vec2 scale = genieBody->LocalScale();
  genieBody->SetLocalScale({-scale.x, scale.y});
}

void BattleEntityBinder::SetWidthFactor(float factor) {
  Node* body = skeletonBody->node;
  // Starts from `bodyWidth`, not the present scale, so repeated calls don't multiply. With a width
  // of 1.2 a factor of -0.5 gives -0.6, or 0.6 if the body keeps its facing.
  body->SetLocalScale(
      {bodyWidth * (keepsFacing ? std::abs(factor) : factor), body->LocalScale().y});
}

void BattleEntityBinder::SetSpeed(float speed) {
  for (auto& each : {skeletonBody, symbolEffectSkeleton, symbolAttackSkeleton})
    each->State().SetTimeScale(speed);
  for (auto& each : genieSkeletons) each->State().SetTimeScale(speed);
}

#pragma once

#include "engine/anim/Figures.h"
#include "engine/anim/Particles.h"
#include "engine/anim/Tween.h"

// Plays the hero's attack animations, one swing after the other, and reports their hits.
class HeroSwings : public Component {
  COMPONENT(HeroSwings, Component, figure, flash)
 public:
  Signal<> onHit;

  // Queues a swing. When one is queued already, the hero speeds up briefly and then returns to
  // `pace`.
  void Strike(float pace);
  void DropQueuedSwings();
  bool Resting() const;
  // While this is on, every swing queues the next one.
  void SetEndless(bool value) { endless = value; }
  void SetSpeed(float value);

 protected:
  void OnStart() override;

 private:
  void OnAnimationStart(const SkeletonEvent& swing);
  void OnAnimationEnd(const SkeletonEvent& swing);
  Skeleton& State() const { return figure->State(); }

  Ref<Figure> figure;
  Ref<ParticleSystem> flash;
  bool endless = false;
  int count = 0;  // swings asked for since the hero rested
  Tween burst;
};

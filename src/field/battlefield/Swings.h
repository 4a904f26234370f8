#pragma once

#include "engine/anim/Figures.h"
#include "engine/anim/Particles.h"
#include "engine/anim/Tween.h"

// The hero's strikes: swings that follow each other until nobody asks for more.
class Swings : public Component {
  COMPONENT(Swings, Component, figure, flash)
 public:
  Signal<> onHit;

  // One more swing. When one is waiting already, all go faster for a moment and then at `pace`.
  void Strike(float pace);
  // What was to follow the present swing is forgotten.
  void Finish();
  bool Resting() const;
  // Each swing brings the next one.
  void SetEndless(bool value) { endless = value; }
  void SetSpeed(float value);

 protected:
  void OnStart() override;

 private:
  void Started(const SkeletonEvent& swing);
  void Completed(const SkeletonEvent& swing);
  Skeleton& State() const { return figure->State(); }

  Ref<Figure> figure;
  Ref<ParticleSystem> flash;
  bool endless = false;
  int count = 0;  // swings asked for since the hero rested
  Tween burst;
};

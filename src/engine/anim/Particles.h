#pragma once

#include "engine/anim/Animated.h"
#include "engine/anim/Curve.h"
#include "engine/anim/FreeDrawing.h"
#include "engine/ui/Graphic.h"

// Emits particles that fly, change and fade. Fields in pairs are a minimum and a maximum;
// lengths are canvas units. It plays when it becomes active, unless told otherwise.
class ParticleSystem : public Graphic, public Animated {
  COMPONENT(ParticleSystem, Graphic, sprite, duration, loop, autoPlay, burst, rate, life, speed,
            angle, area, gravity, size, turn, spin, sizeCurve, alphaCurve, endColor, additive,
            sortingOrder, simulationSpeed)
 public:
  ParticleSystem();

  void Play();  // from the start; existing particles stay
  void Stop();  // emits no more
  bool Playing() const { return playing; }
  // How long it emits; for a loop, the length of one round.
  float Duration() const { return duration; }
  size_t Count() const { return particles.size(); }

 protected:
  void OnBind() override;
  void OnActivate() override;
  void OnDeactivate() override;
  void Advance(float seconds) override;
  void Paint(Painter& painter) override;

 private:
  struct Particle {
    float age, life;
    Vec2 start, velocity;
    float size, turn, spin;
  };
  void Emit(float age);

  SpriteRef sprite;
  float duration = 1;
  bool loop = false, autoPlay = true;
  int32_t burst = 0;  // at the start of each round
  float rate = 10;    // a second
  Vec2 life{1, 1};    // seconds
  Vec2 speed{100, 100};
  Vec2 angle{0, 360};  // of the flight, in degrees from the right
  Vec2 area;           // around the node, where they start
  float gravity = 0;   // downwards
  Vec2 size{40, 40};   // of the longer side
  Vec2 turn, spin;     // degrees, and degrees a second
  // Over the life of each, from 0 to 1.
  Curve sizeCurve = Curve({{0, 1}}), alphaCurve = Curve({{0, 1}, {1, 0}});
  Color endColor;  // multiplies the colour at the end of a particle's life
  bool additive = false;
  int32_t sortingOrder = FreeDrawing::kSurrounding;
  float simulationSpeed = 1;

  bool playing = false;
  float left = 0;  // of this round
  float due = 0;   // part of the next particle
  std::vector<Particle> particles;
  std::vector<Vertex> vertices;
};

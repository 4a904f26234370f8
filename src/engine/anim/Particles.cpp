/*
 * Emits particles and draws them as one batch of quads. Playing starts a round; each step ages the
 * particles, emits new ones and drops those whose life is over. Painting works out each place from
 * the particle's age and the values drawn at its birth. Stepping runs only while the component is
 * active, and leaving that state clears the particles.
 */
#include "engine/anim/Particles.h"

#include "engine/base/Random.h"
#include "engine/scene/Node.h"
#include "engine/ui/Painter.h"

COMPONENT_SOURCE(ParticleSystem)

namespace {
float Any(Vec2 range) { return Random::Range(range.x, range.y); }
}  // namespace

ParticleSystem::ParticleSystem() : Animated(Kind::Particles) { SetTouchable(false); }

void ParticleSystem::OnBind() {
  // With a length of 0, a loop in Advance would start rounds forever without using up any time.
  duration = std::max(duration, 0.01f);
  if (additive) SetEffect(DrawEffect::Additive);
}

void ParticleSystem::OnActivate() {
  StartStepping();
  if (autoPlay) Play();
}

void ParticleSystem::OnDeactivate() {
  StopStepping();
  Stop();
  particles.clear();
}

void ParticleSystem::Play() {
  playing = true;
  left = duration;
  due = 0;
  for (int i = 0; i < burst; ++i) Emit(0);
}

void ParticleSystem::Stop() { playing = false; }

void ParticleSystem::Emit(float age) {
  float direction = Any(angle) * kPi / 180;
  Particle made{age, Any(life)};
  made.start = {Random::Range(-area.x, area.x) / 2, Random::Range(-area.y, area.y) / 2};
  made.velocity = Vec2{std::cos(direction), std::sin(direction)} * Any(speed);
  made.size = Any(size);
  made.turn = Any(turn);
  made.spin = Any(spin);
  particles.push_back(made);
}

void ParticleSystem::Advance(float seconds) {
  seconds *= simulationSpeed;
  if (seconds <= 0) return;
  for (Particle& each : particles) each.age += seconds;
  // Each particle is emitted at its exact time within the frame, so that long frames look the same.
  while (playing && seconds > 0) {
    float part = std::min(seconds, left);
    seconds -= part;
    left -= part;
    // The age is the time since the particle fell due: at a rate of 10, a last part of 0.25
    // seconds from due = 0 gives 2.5, so two particles aged 0.15 and 0.05, and 0.5 stays for
    // later.
    for (due += part * rate; due >= 1; --due) Emit(seconds + (due - 1) / rate);
    if (left > 0) break;
    playing = loop;
    left = duration;
    for (int i = 0; playing && i < burst; ++i) Emit(seconds);
  }
  if (particles.empty()) return;
  // After the emitting, since in a long frame a new particle may have outlived its life already.
  std::erase_if(particles, [](const Particle& each) { return each.age >= each.life; });
  node->Touch();
}

void ParticleSystem::Paint(Painter& painter) {
  if (particles.empty()) return;
  vertices.clear();
  // The longer side becomes 1: 200 by 100 gives 1 by 0.5, and a size of 40 then 40 by 20, before
  // sizeCurve.
  Vec2 shape = sprite ? sprite->size / std::max(sprite->size.x, sprite->size.y) : Vec2{1, 1};
  Rect uv = sprite ? sprite->uv : Rect{0, 0, 1, 1};
  for (const Particle& each : particles) {
    float t = each.age / each.life;
    Vec2 at = each.start + each.velocity * each.age;
    at.y -= gravity * each.age * each.age / 2;
    Affine place = Affine::Make(at, each.turn + each.spin * each.age,
                                shape * (each.size * sizeCurve.At(t) / 2));
    Color now = color * Lerp(Color(), endColor, t);
    now.a *= alphaCurve.At(t);
    uint32_t packed = now.Packed();
    auto corner = [&](float x, float y, float u, float v) {
      Vec2 to = place * Vec2{x, y};
      vertices.push_back({to.x, to.y, u, v, packed});
    };
    corner(-1, -1, uv.x, uv.Top());
    corner(-1, 1, uv.x, uv.y);
    corner(1, 1, uv.Right(), uv.y);
    corner(1, -1, uv.Right(), uv.Top());
  }
  FreeDrawing free(painter, *node, sortingOrder);
  painter.Quads(sprite ? sprite->texture.get() : nullptr, vertices.data(), vertices.size());
}

#pragma once

#include "engine/anim/Animated.h"
#include "engine/anim/Curve.h"
#include "engine/base/Signal.h"
#include "engine/ui/Graphic.h"

namespace Animators {

// What an animator on the same node does to one node in one of its states, over seconds:
//
//   <_Animator state="show"/>
//   <_Motion state="show" y="0,-80 0.2,0" alpha="0,0 0.2,1"/>
//   <_Motion state="shine" target="Ring" rotation="0,0 4,360,Linear" loop="true"/>
//
// Positions and turns are added to the node's own place, scales multiplied. What no motion names
// stays as it is.
class Motion : public Component {
  COMPONENT(Motion, Component, state, target, loop, x, y, scale, scaleX, scaleY, rotation, alpha,
            active, sprites, spriteTime)
 public:
  const std::string& State() const { return state; }
  // Applies the values at this time. Returns false when the motion has ended.
  bool Show(float time);

 protected:
  void OnBind() override;

 private:
  std::string state;
  Ref<Node> target;  // the node itself when there is none
  bool loop = false;
  Curve x, y, scale, scaleX, scaleY, rotation, alpha;
  Curve active;  // 1 or 0
  std::vector<SpriteRef> sprites;
  float spriteTime = 0.1f;  // for each

  float length = 0;
  Vec2 place, size;
  float turn = 0;
};

}  // namespace Animators

// Plays one of its states at a time. A trigger is the name of a state.
class Animator : public Component, public Animated {
  COMPONENT(Animator, Component, state, speed)
 public:
  Animator() : Animated(Kind::Animator) {}

  // From `offset` seconds after its beginning, also if it is playing.
  void Play(std::string_view name, float offset = 0);
  const std::string& Playing() const { return playing; }
  void SetSpeed(float value) { speed = value; }

  Signal<const std::string&> onEnter, onExit;

 protected:
  void OnActivate() override;
  void OnDeactivate() override { StopStepping(); }
  void Advance(float seconds) override;

 private:
  void Show();

  std::string state;  // starts afresh at each activation
  float speed = 1;
  std::string playing;
  float time = 0;
  bool moving = false;
};

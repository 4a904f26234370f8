#include "ui/support/AnimationCarriers.h"

#include "engine/anim/Animator.h"
#include "engine/base/Log.h"
#include "engine/scene/Node.h"

COMPONENT_SOURCE(AnimationCurveData)
COMPONENT_SOURCE(AnimationCurveBind)
COMPONENT_SOURCE(AnimatorBehaviour)

void AnimatorBehaviour::OnBind() {
  auto* animator = node->Get<Animator>();
  if (!animator) return Log::Error("{} has no animator to watch", node->Name());
  auto forwardTo = [self = Ref(this)](std::function<void()> AnimatorBehaviour::* member) {
    return [self, member](const std::string& name) {
      if (!self || !self->EnableCallBack || name != self->state) return;
      if (auto callback = self.Get()->*member) callback();
    };
  };
  animator->onEnter.Add(forwardTo(&AnimatorBehaviour::OnEnter));
  animator->onExit.Add(forwardTo(&AnimatorBehaviour::OnExit));
}

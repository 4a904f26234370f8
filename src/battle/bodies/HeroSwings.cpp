#include "battle/bodies/HeroSwings.h"

COMPONENT_SOURCE(HeroSwings)

namespace {

// The body swings on one track, and the light of the blade follows on the track above.
constexpr int kBody = 0, kLight = 1;
constexpr std::string_view kSwings[] = {"cs_01", "cs_02"}, kLights[] = {"jq_01", "jq_02"};
constexpr float kBurstSpeed = 2, kBurstSeconds = 0.5f;

}  // namespace

void HeroSwings::OnStart() {
  State().onStart.Add([this](auto& event) { OnAnimationStart(event); });
  State().onComplete.Add([this](auto& event) { OnAnimationEnd(event); });
  State().onEvent.Add([this](auto& event) {
    if (event.name.starts_with("hitsong")) onHit();
  });
}

bool HeroSwings::Resting() const { return !State().Playing(kBody).starts_with("cs_0"); }

void HeroSwings::Strike(float pace) {
  if (State().HasNext(kBody) && !Resting()) {
    burst.Stop();
    auto speed = [this] { return State().TimeScale(); };
    auto set = [this](float value) { State().SetTimeScale(value); };
    float top = std::max(kBurstSpeed, pace), rise = std::max(0.f, top - speed()) * 0.1f;
    burst = Tween::Sequence(this)
                .Then(Tween::To(this, speed, set, top, rise))
                .Then(Tween::To(this, speed, set, pace, kBurstSeconds));
    return;
  }
  if (Resting()) count = 0;
  if (count == 0) {
    State().Play(kBody, kSwings[0], false);
  } else {
    State().Queue(kBody, kSwings[count % 2], false);
  }
  ++count;
  if (flash) flash->Play();
}

void HeroSwings::DropQueuedSwings() { State().DropQueue(kBody); }

void HeroSwings::SetSpeed(float value) {
  burst.Stop();
  State().SetTimeScale(value);
}

void HeroSwings::OnAnimationStart(const SkeletonEvent& swing) {
  for (int i : {0, 1}) {
    if (swing.animation != kSwings[i]) continue;
    State().Play(kLight, kLights[i], false);
    if (endless && !State().HasNext(kBody)) State().Queue(kBody, kSwings[1 - i], false);
  }
}

void HeroSwings::OnAnimationEnd(const SkeletonEvent& swing) {
  if (swing.track == kLight) return State().Clear(kLight);
  if (!swing.animation.starts_with("cs_0") || State().HasNext(kBody)) return;
  // The first swing ends low, and the hero has to straighten up.
  bool low = swing.animation == kSwings[0];
  if (low) State().Play(kBody, "sd", false);
  State().Queue(kBody, "idle", true);
}

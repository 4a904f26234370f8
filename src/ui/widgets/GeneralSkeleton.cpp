#include "ui/widgets/GeneralSkeleton.h"

#include "engine/scene/Node.h"

void GeneralSkeleton::SetSkeletonName(std::string_view key) {
  if (skeletonName == key) return;
  skeletonName = key;
  SetFigure(key, true);
  if (!played.empty()) State().Play(playedTrack, played, repeated);
}

void GeneralSkeleton::PlayAnimation(int track, std::string_view name, bool loop) {
  playedTrack = track;
  played = name;
  repeated = loop;
  State().Play(track, name, loop);
}

void GeneralSkeleton::ClearAllEvents() {
  State().onComplete.Clear();
  State().onEvent.Clear();
}

void GeneralSkeleton::Replace(Signal<const SkeletonEvent&>& signal, Callback callback) {
  signal.Clear();
  signal.Add(std::move(callback));
}

void GeneralSkeleton::PlayHitEffect(std::function<void()> done) {
  // A hit that comes too soon starts from where the last one would have ended.
  pulse.Finish();
  flash.Finish();
  float size = node->LocalScale().x;
  Color before = GetColor();
  pulse = Tween::Sequence(node)
              .Then(Tween::Scale(node, 0.99f * size, 0.1f))
              .Then(Tween::Scale(node, 1.05f * size, 0.1f))
              .Then(Tween::Scale(node, size, 0.1f));
  flash = Tween::Sequence(node)
              .Then(Tween::Color(this, hitColor, 0.1f))
              .Then(Tween::Color(this, before, 0.1f))
              .OnComplete(std::move(done));
}

#pragma once

#include "engine/anim/Figures.h"
#include "engine/anim/Tween.h"

// A figure between the canvases that screens change and let take hits.
class GeneralSkeleton : public SkeletonAnimation {
  COMPONENT(GeneralSkeleton, SkeletonAnimation, hitColor)
 public:
  using Callback = std::function<void(const SkeletonEvent&)>;

  // The new figure goes on with the last animation.
  void SetSkeletonName(std::string_view key);
  void PlayAnimation(int track, std::string_view name, bool loop);
  void SetHitColor(Color value) { hitColor = value; }
  // There is one callback of each kind.
  void AddCompleteCallBack(Callback callback) { Replace(State().onComplete, std::move(callback)); }
  void AddEventCallBack(Callback callback) { Replace(State().onEvent, std::move(callback)); }
  void ClearAllEvents();

  // Gives way and flashes.
  void PlayHitEffect(std::function<void()> done = nullptr);

 private:
  static void Replace(Signal<const SkeletonEvent&>& signal, Callback callback);

  std::string skeletonName;
  int playedTrack = 0;
  std::string played = "idle";
  bool repeated = true;
  Color hitColor{1, 0, 0};
  Tween pulse, flash;
};

#pragma once

#include "engine/anim/Figures.h"
#include "engine/anim/Tween.h"

// A figure between the canvases, which screens replace, animate and let take hits.
class GeneralSkeleton : public SkeletonAnimation {
  COMPONENT(GeneralSkeleton, SkeletonAnimation, hitColor, layerName)
 public:
  using Callback = std::function<void(const SkeletonEvent&)>;

  const std::string& SkeletonName() const { return skeletonName; }
  // The new figure goes on with the last animation.
  void SetSkeletonName(std::string_view key);
  void PlayAnimation(int track, std::string_view name, bool loop);

  int OrderInLayer() const { return SortingOrder(); }
  void SetOrderInLayer(int order) { SetSortingOrder(order); }
  const std::string& LayerName() const { return layerName; }
  // "Default", "UI", "Foreground", "Background" or "MainUI".
  void SetLayerName(std::string name);
  float PlaySpeed() { return State().TimeScale(); }
  void SetPlaySpeed(float value) { State().SetTimeScale(value); }
  Color HitColor() const { return hitColor; }
  void SetHitColor(Color value) { hitColor = value; }

  // Each replaces the one callback of its kind. Other listeners, such as the sounds, stay.
  void AddCompleteCallBack(Callback callback);
  void AddEventCallBack(Callback callback);
  void RemoveCompleteCallBack() { State().onComplete.Remove(completeListener); }
  void RemoveEventCallBack() { State().onEvent.Remove(eventListener); }
  void ClearAllEvents();

  // Squashes the figure and flashes it in the hit colour.
  void PlayHitEffect(std::function<void()> done = nullptr);
  // Gives it its own size and colour back at once.
  void EndHitEffect();

 protected:
  void OnStart() override { SetLayerName(layerName); }
  void Dispose() override { ClearAllEvents(); }

 private:
  std::string skeletonName, layerName = "UI";
  int playedTrack = 0;
  std::string played = "idle";
  bool repeated = true;
  Color hitColor{1, 0, 0};
  int completeListener = 0, eventListener = 0;
  Tween pulse, flash;
};

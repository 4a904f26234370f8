/*
 * Swaps, animates and layers a skeleton figure, holds one callback of each kind and plays a hit
 * effect. The last track, animation and loop flag are remembered, so that SetSkeletonName can
 * start them again on the new figure. The hit effect is two tween sequences side by side, one for
 * the size and one for the colour.
 */
#include "ui/widgets/GeneralSkeleton.h"

#include "engine/base/Log.h"
#include "engine/scene/Node.h"

COMPONENT_SOURCE(GeneralSkeleton)

void GeneralSkeleton::SetSkeletonName(std::string_view key) {
  if (skeletonName == key) return;
  skeletonName = key;
  SetFigure(key, true);
  // Before the first PlayAnimation this starts "idle" on track 0, in a loop.
  if (!played.empty()) State().Play(playedTrack, played, repeated);
}

void GeneralSkeleton::PlayAnimation(int track, std::string_view name, bool loop) {
  playedTrack = track;
  played = name;
  repeated = loop;
  State().Play(track, name, loop);
}

void GeneralSkeleton::SetLayerName(std::string name) {
  static constexpr std::pair<const char*, RenderLayer> kLayers[] = {
      {"Default", RenderLayer::Default},       {"UI", RenderLayer::UI},
      {"Foreground", RenderLayer::Foreground}, {"Background", RenderLayer::Background},
      {"MainUI", RenderLayer::MainUI},
  };
  // An unknown name is stored as well, but the node keeps its present layer.
  layerName = std::move(name);
  for (auto [known, layer] : kLayers)
    if (layerName == known) return node->SetLayer(layer);
  Log::Error("{}: there is no render layer {}", node->Name(), layerName);
}

void GeneralSkeleton::AddCompleteCallBack(Callback callback) {
  // The old listener goes first, so an empty callback just removes it.
  RemoveCompleteCallBack();
  if (callback) completeListener = State().onComplete.Add(std::move(callback));
}

void GeneralSkeleton::AddEventCallBack(Callback callback) {
  RemoveEventCallBack();
  if (callback) eventListener = State().onEvent.Add(std::move(callback));
}

void GeneralSkeleton::ClearAllEvents() {
  RemoveCompleteCallBack();
  RemoveEventCallBack();
}

void GeneralSkeleton::PlayHitEffect(std::function<void()> done) {
  // Ends the last hit's effect first, so that its size and colour aren't taken for the figure's
  // own.
  EndHitEffect();
  float size = node->LocalScale().x;
  Color before = GetColor();
  // The sizes are relative to the present one: a scale of 2 goes to 1.98, then 2.1, then back to
  // 2.
  pulse = Tween::Sequence(node)
              .Then(Tween::Scale(node, 0.99f * size, 0.1f))
              .Then(Tween::Scale(node, 1.05f * size, 0.1f))
              .Then(Tween::Scale(node, size, 0.1f));
  // `done` belongs to the flash, which lasts 0.2 seconds, so it runs while the pulse still has 0.1
  // to go.
  flash = Tween::Sequence(node)
              .Then(Tween::Color(this, hitColor, 0.1f))
              .Then(Tween::Color(this, before, 0.1f))
              .OnComplete(std::move(done));
}

void GeneralSkeleton::EndHitEffect() {
  // Each sequence ends at the value read before it began, so finishing it restores the figure,
  // while stopping it halfway would leave it changed.
  pulse.Finish();
  flash.Finish();
}

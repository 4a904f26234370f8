/*
 * Puts sprites, views and skeleton figures on nodes by their keys. Sprites are set within the
 * call, while views and figures are queued with Assets::Later under the node or figure they are
 * meant for. View requests add up, but a new figure request first drops the older ones of its
 * target. The queued calls run after the caller has returned, so they hold copies of the key and
 * the other strings.
 */
#include "foundation/utils/Loading.h"

#include "engine/anim/Figures.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Views.h"

COMPONENT_SOURCE(AssetRelease)

namespace {

template <class Shown>
void ShowSprite(Shown* image, std::string_view key, bool setNativeSize) {
  // A sprite that is already shown is left alone, and its size as well, even with `setNativeSize`.
  if (!image || (image->Sprite() && image->Sprite()->name == key)) return;
  SpriteRef sprite = Assets::Sprite(key);
  // A missing sprite is set too, so the old picture doesn't stay; only the size is kept.
  image->SetSprite(sprite);
  if (sprite && setNativeSize) image->node->SetSize(sprite->size);
}

// Cancels the target's pending loads, so that an older one can't overwrite this one.
void ReplacePendingLoads(Figure* target, std::function<void()> call) {
  // Forget has to come before Later, or it would drop the new call as well.
  Assets::Forget(target);
  Assets::Later(target, std::move(call));
}

}  // namespace

void Utils::AutoRelease(Node* node, AssetHandle handle) {
  // All handles of a node gather in one component, however often this is called.
  node->GetOrAdd<AssetRelease>()->AddAssetHandle(std::move(handle));
}

void Utils::LoadSpriteAsync(Image* image, std::string_view key, bool setNativeSize) {
  ShowSprite(image, key, setNativeSize);
}

void Utils::LoadTexture(RawImage* image, std::string_view key, bool setNativeSize) {
  ShowSprite(image, key, setNativeSize);
}

void Utils::LoadChildPrefab(Node* parent, std::string_view key, OnNode callback) {
  // The callback is called without a check, so it must not be empty.
  Assets::Later(parent, [=, key = std::string(key)] { callback(Views::Make(key, parent)); });
}

void Utils::LoadPrefab(std::string_view key, OnNode callback) {
  LoadPrefab(key, Scene::Root(), false, std::move(callback));
}

void Utils::LoadPrefab(std::string_view key, Node* parent, bool worldPositionStays,
                       OnNode callback) {
  Assets::Later(parent, [=, key = std::string(key)] {
    // To keep its place in the world, the copy is made under the root and moved to the parent
    // afterwards.
    Node* made = Views::Make(key, worldPositionStays ? Scene::Root() : parent);
    if (!made) return;
    if (worldPositionStays) made->SetParent(parent, true);
    if (callback) callback(made);
  });
}

void Utils::LoadPrefab(std::string_view key, Node* parent, Vec3 position, OnNode callback) {
  // The position is set before the callback runs, so the callback can rely on it or change it.
  LoadPrefab(key, parent, false, [=](Node* made) {
    made->SetPosition(position);
    if (callback) callback(made);
  });
}

void Utils::LoadSkeleton(SkeletonGraphic* graphic, std::string_view key, std::string_view idle) {
  ReplacePendingLoads(graphic, [=, key = std::string(key), idle = std::string(idle)] {
    graphic->node->SetActive(true);
    // The figure comes before Play, since the idle animation belongs to the new figure.
    graphic->SetFigure(key);
    graphic->State().Play(0, idle, true);
  });
}

void Utils::LoadSkeleton(SkeletonAnimation* figure, std::string_view key, std::string_view idle,
                         std::function<void()> action) {
  ReplacePendingLoads(figure, [=, key = std::string(key), idle = std::string(idle)] {
    figure->SetFigure(key, true);
    figure->State().Play(0, idle, true);
    if (action) action();
  });
}

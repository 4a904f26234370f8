#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/scene/Component.h"

class Image;
class RawImage;
class SkeletonAnimation;
class SkeletonGraphic;

// Keeps assets loaded until its node goes.
class AssetRelease : public Component {
  COMPONENT(AssetRelease, Component)
 public:
  void AddAssetHandle(AssetHandle handle) { handles.push_back(std::move(handle)); }
  void Dispose() override { handles.clear(); }

 private:
  std::vector<AssetHandle> handles;
};

// Loads assets by key. An asset stays loaded while it is shown, and the newest request wins.
namespace Utils {

void AutoRelease(Node* node, AssetHandle handle);

// The sprite is set at once; its pixels are decoded on another thread.
void LoadSpriteAsync(Image* image, std::string_view key, bool setNativeSize = false);
void LoadTexture(RawImage* image, std::string_view key, bool setNativeSize = false);

using OnNode = std::function<void(Node*)>;

// Adds a copy of a view as a child. Copies arrive in the order of the requests, never within the
// call; Node::DestroyChildren also drops those that are on their way. The callback gets nullptr
// when there is no such view.
void LoadChildPrefab(Node* parent, std::string_view key, OnNode callback);
// The same for a view that stands by itself, or somewhere in the world. Without a view there is no
// callback.
void LoadPrefab(std::string_view key, OnNode callback = {});
void LoadPrefab(std::string_view key, Node* parent, bool worldPositionStays, OnNode callback = {});
void LoadPrefab(std::string_view key, Node* parent, Vec3 position, OnNode callback = {});

// Replaces the figure and loops its idle animation. A SkeletonAnimation keeps its event handlers.
void LoadSkeleton(SkeletonGraphic* graphic, std::string_view key, std::string_view idle);
void LoadSkeleton(SkeletonAnimation* figure, std::string_view key, std::string_view idle,
                  std::function<void()> action = {});

// Loads a sprite or figure at once and appends it. A missing one is appended as empty.
template <class T>
void AddObjectSync(std::vector<T>& to, std::string_view key) {
  Parse(key, to.emplace_back());
}

}  // namespace Utils

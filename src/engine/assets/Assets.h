#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Package.h"
#include "engine/base/Object.h"
#include "engine/base/Shared.h"
#include "engine/render/DrawList.h"

// A request for an asset, and its result. A picture stays loaded while this or its sprite is held.
struct AssetLoad {
  using Notice = std::function<void(const AssetLoad&)>;

  std::string key;
  bool done = false, found = false;
  SpriteRef sprite;   // of pictures
  std::string bytes;  // of everything else

  // Calls back when the load is done, at once if it is.
  void Then(Notice notice);
  std::vector<Notice> notices;
};
using AssetHandle = Ptr<AssetLoad>;

// The assets of the open package, by short key ("TipsUIView") or by full path
// ("Assets/ConfigSource/DragonConfig.json"). What can't be loaded is logged once and is empty.
namespace Assets {

// Throws std::runtime_error when there is no usable package. Pictures on the screen stay.
void Open(const std::string& folder, uint8_t bundleKey = kBundleKey);
void Open(Package opened);
const Package& Current();

// These load synchronously. A sprite's pixels are decoded when it is first drawn.
SpriteRef Sprite(std::string_view key);
std::string Read(std::string_view key);

// Done in a later Poll, once the asset has been delivered (Delivery.h), and for each owner in the
// order of its requests. A request is dropped if its owner has been destroyed or passed to Forget
// by then.
AssetHandle Load(std::string_view key);
AssetHandle Load(std::string_view key, Ref<Object> owner);
// Queues a call among the loads, for things that are built from an asset, such as views.
void Later(Ref<Object> owner, std::function<void()> call);
void Forget(Ref<Object> owner);

// Once a frame: serves the queued requests and collects decoded pixels. Beyond the budget it leaves
// the rest to the next frame; without one it does everything. With a budget it also collects only
// one page a frame, because sending one to the GPU takes milliseconds on some devices.
void Poll();
void SetBudget(float milliseconds);
bool Busy();  // requests are still queued, apart from those that wait for a delivery

// Where memory is short, a new picture takes the place of unused ones when all would take more
// bytes than this.
void SetPictureLimit(size_t bytes);
bool HasPictureLimit();

// Starts decoding, on other threads, the pages that this list needs. Until then the renderer leaves
// those pictures out, unless the caller waits for them.
void Prepare(const DrawList& list, bool wait = false);

// Frees the pixels of pictures that nobody holds. A figure holds the pages of all its outfits, so a
// page is also freed if, since the last call, only others of its bundle were drawn.
void Unload();
// Gives the memory that the allocator holds in reserve back to the system, on another thread.
void ReturnFreeMemory();

}  // namespace Assets

#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Package.h"
#include "engine/base/Object.h"
#include "engine/base/Shared.h"
#include "engine/render/DrawList.h"

// One load. Whoever keeps its handle keeps the asset loaded.
struct AssetLoad {
  using Notice = std::function<void(const AssetLoad&)>;

  std::string key;
  bool done = false, found = false;
  SpriteRef sprite;   // of pictures
  std::string bytes;  // of everything else

  // Calls back when the load is done, at once if it is.
  void Then(Notice notice);

  // For the queue.
  bool owned = false;
  Ref<Object> owner;
  std::vector<Notice> notices;
};
using AssetHandle = Ptr<AssetLoad>;

// The assets of the open package, by short key ("TipsUIView") or by full path
// ("Assets/ConfigSource/DragonConfig.json"). What can't be loaded is logged once and empty.
namespace Assets {

// Throws std::runtime_error when the package can't be used.
void Open(const std::string& folder, uint8_t bundleKey = kBundleKey);
const Package& Current();

// At once. The pixels of a sprite follow when it is drawn.
SpriteRef Sprite(std::string_view key);
std::string Read(std::string_view key);

// Done in a later Poll, in the order of the requests. An owner that has gone by then is not called
// back.
AssetHandle Load(std::string_view key);
AssetHandle Load(std::string_view key, Ref<Object> owner);
// Drops what this owner still waits for, as when a list is filled anew.
void Forget(Ref<Object> owner);

// Once a frame: does what was asked for and takes in decoded pixels.
void Poll();
// How long a Poll may take before it leaves the rest for the next one; 0 for as long as it needs.
void SetBudget(float milliseconds);

// Has the pixels decoded that this list lacks, in the background or before it returns.
void Prepare(const DrawList& list, bool wait = false);
// Frees the pixels of pictures that nobody holds.
void Unload();

}  // namespace Assets

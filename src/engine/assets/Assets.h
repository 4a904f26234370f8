#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Package.h"
#include "engine/base/Object.h"
#include "engine/base/Shared.h"
#include "engine/render/DrawList.h"

// One load. Pictures stay loaded for as long as somebody has the load or the sprite.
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

// At once. The pixels of a sprite follow when it is drawn.
SpriteRef Sprite(std::string_view key);
std::string Read(std::string_view key);

// Done in a later Poll, in the order of the requests. Nobody is called back when the owner has gone
// by then, or forgot what it waited for, as a list does that is filled anew.
AssetHandle Load(std::string_view key);
AssetHandle Load(std::string_view key, Ref<Object> owner);
// Calls in its turn among the loads, for what is made at once from an asset, such as views.
void Later(Ref<Object> owner, std::function<void()> call);
void Forget(Ref<Object> owner);

// Once a frame: does what was asked for and takes in decoded pixels. Beyond the budget it leaves
// the rest to the next frame; without one it does everything.
void Poll();
void SetBudget(float milliseconds);
bool Busy();  // some of what was asked for has not come yet

// Has the pixels decoded that this list lacks, on other threads. Until then the renderer leaves
// those pictures out, unless the caller waits for them.
void Prepare(const DrawList& list, bool wait = false);

// Frees the pixels of pictures that nobody holds.
void Unload();

}  // namespace Assets

#include "engine/assets/Assets.h"

#include <algorithm>
#include <chrono>
#include <deque>
#include <map>
#include <set>
#include <stdexcept>

#include "engine/assets/Delivery.h"
#include "engine/assets/PageReader.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/Memory.h"
#include "engine/base/Time.h"
#include "engine/base/Workers.h"
#include "engine/scene/Scene.h"

void AssetLoad::Then(Notice notice) {
  if (done)
    notice(*this);
  else
    notices.push_back(std::move(notice));
}

namespace Assets {
namespace {

using Clock = std::chrono::steady_clock;

constexpr double kRetrySeconds = 5;
constexpr std::chrono::seconds kPatience(10);
constexpr size_t kMostWaiting = 16 << 20;  // bytes
constexpr size_t kMostTaken = 4 << 20;     // in a frame, since the GPU gets small pages whole

// The pixels of an atlas or of one large picture.
struct Page {
  std::shared_ptr<Texture> texture;
  Outcome<PagePixels> pixels;  // while they are decoded
  double retryAt = 0;          // real time; 0 unless they couldn't be read
};

struct Request {
  std::function<void()> serve;
  bool owned;
  Ref<Object> owner;
  std::string key = {};  // of the asset, if it loads one
};

Package package;
std::map<const Manifest::Asset*, Page> pages;
std::deque<Request> requests;
std::deque<Request> late;  // waited for their asset in the last Poll
std::set<std::string, std::less<>> failed;
std::chrono::duration<float, std::milli> budget{0};
size_t pictureLimit = SIZE_MAX;
uint64_t frame = 1;  // counts those that were drawn
bool isFrameBegun = false;
uint64_t unloadedIn = 0;  // a frame
bool isMoving = false;    // pixels are on their way from a file to the GPU
Clock::time_point awaitsUntil;
// After the package, so that they end before it does.
Workers decoders(3), cleaner(1);

// Left to itself, the allocator raises these limits to the size of the largest picture, and then
// keeps that much for each thread.
const bool hasLimits = (LimitFreeMemory(2 << 20, 1 << 20), true);

size_t SizeOf(const Texture& texture) { return size_t(texture.width) * texture.height * 4; }

// A frame may take several lists, so those of the last one count as well.
bool IsInUse(const Texture& texture) { return texture.lastUse + 1 >= frame; }

// Giving megabytes back to the system takes milliseconds, so another thread does it.
void FreePixels(Texture& texture) {
  pixelSources.erase(&texture);
  if (texture.pixels.empty()) return;
  cleaner.Run([pixels = std::move(texture.pixels)]() mutable { pixels = std::vector<uint8_t>(); });
}

void Free(Texture& texture) {
  FreePixels(texture);
  texture.handle = nullptr;
}

template <class Call>
auto LogFailureOnce(std::string_view key, Call call) -> decltype(call()) {
  try {
    return call();
  } catch (const std::exception& error) {
    if (failed.emplace(key).second) Log::Error("Asset {}: {}", key, error.what());
    return {};
  }
}

SpriteRef SpriteOf(std::string_view key, const Manifest::Asset& asset) {
  const Manifest& contents = package.Contents();
  if (asset.kind != AssetKind::Sprite) throw std::runtime_error("is no picture");
  const Manifest::Sprite& from = contents.sprites[asset.sprite];
  const Manifest::Asset& page = contents.assets[from.page];
  auto& texture = pages[&page].texture;
  if (!texture) {
    texture = std::make_shared<Texture>();
    texture->width = int(contents.sprites[page.sprite].size.x);
    texture->height = int(contents.sprites[page.sprite].size.y);
    texture->hasMargins = from.uv != Rect{0, 0, 1, 1};  // unless it is a single large picture
  }
  auto sprite = std::make_shared<SpriteData>();
  sprite->name = key;
  sprite->texture = texture;
  sprite->uv = from.uv;
  sprite->size = from.size;
  std::copy(from.border, from.border + 4, sprite->border);
  sprite->pivot = from.pivot;
  return sprite;
}

void CompleteLoad(AssetLoad& load) {
  load.found = LogFailureOnce(load.key, [&] {
    const Manifest::Asset& asset = package.Get(load.key);
    if (asset.kind == AssetKind::Sprite)
      load.sprite = SpriteOf(load.key, asset);
    else
      load.bytes = package.Read(asset);
    return true;
  });
  load.done = true;
  for (auto& notice : std::exchange(load.notices, {}))
    Guarded(load.key.c_str(), [&] { notice(load); });
}

// A picture needn't have come: its pixels follow. An owner's later requests wait for the earlier
// ones.
bool MustWait(const Request& request) {
  auto isEarlier = [&](const Request& each) {
    return request.owned && each.owned && each.owner == request.owner;
  };
  if (std::ranges::any_of(late, isEarlier)) return true;
  const Manifest::Asset* asset = package.Find(request.key);
  return asset && asset->kind != AssetKind::Sprite && !IsThere(*asset);
}

void TakePixels(const Manifest::Asset& asset, Page& page) {
  Texture& texture = *page.texture;
  PagePixels taken =
      LogFailureOnce(package.Contents().Read(asset.path), [&] { return page.pixels.Take(); });
  texture.pixels = std::move(taken.bytes);
  if (taken.source) pixelSources[&texture] = std::move(taken.source);
  // A page that can't be read is transparent until the next attempt.
  page.retryAt = HasPixels(texture) ? 0 : Time::Real() + kRetrySeconds;
  if (!HasPixels(texture)) texture.pixels.resize(size_t(texture.width) * texture.height * 4);
  ++texture.version;
  isMoving = true;
  Scene::Touch();
}

// Pixels take far more memory than packed pages. So where memory is short, only few wait for the
// GPU, but for those that are no longer drawn.
bool MayDecode() {
  if (!HasPictureLimit()) return true;
  size_t waiting = 0;
  for (auto& [asset, page] : pages) {
    Texture& texture = *page.texture;
    bool isDecoded = !texture.handle && HasPixels(texture);
    if (page.pixels.IsExpected() || (isDecoded && IsInUse(texture))) waiting += SizeOf(texture);
  }
  return waiting < kMostWaiting;
}

// Frees what hasn't been drawn for the longest time, as far as another page needs its place.
void MakeRoomFor(const Page& next) {
  size_t total = SizeOf(*next.texture);
  std::vector<Texture*> unused;
  for (auto& [asset, page] : pages) {
    Texture& texture = *page.texture;
    bool isLoaded = texture.handle || HasPixels(texture);
    if (isLoaded || page.pixels.IsExpected()) total += SizeOf(texture);
    if (isLoaded && !IsInUse(texture)) unused.push_back(&texture);
  }
  std::ranges::sort(unused, {}, &Texture::lastUse);
  for (Texture* each : unused) {
    if (total <= pictureLimit) break;
    Free(*each);
    total -= SizeOf(*each);
  }
}

void MarkUsed(const DrawList& list, std::set<const Texture*>& missing) {
  for (const DrawCall& call : list.calls) {
    if (call.still) MarkUsed(call.still->list, missing);
    if (!call.texture || call.texture->target) continue;
    call.texture->lastUse = frame;
    if (!call.texture->handle && !HasPixels(*call.texture)) missing.insert(call.texture);
  }
}

// Returns the pages that are in use and unchanged in the other package.
std::map<const Manifest::Asset*, Page> PagesStillValidIn(const Package& other) {
  auto bundleOf = [](const Package& of, const Manifest::Asset& asset) {
    return of.Contents().Read(of.Contents().bundles[asset.bundle].file);
  };
  std::map<const Manifest::Asset*, Page> kept;
  for (auto& [asset, page] : pages) {
    if (page.pixels.IsExpected()) TakePixels(*asset, page);
    auto* same = other.Find(package.Contents().Read(asset->path));
    if (same && page.texture.use_count() > 1 && bundleOf(other, *same) == bundleOf(package, *asset))
      kept[same] = std::move(page);
  }
  return kept;
}

}  // namespace

void Open(const std::string& folder, uint8_t bundleKey) { Open(Package(folder, bundleKey)); }

void Open(Package opened) {
  requests.clear();
  late.clear();
  pages = PagesStillValidIn(opened);
  pixelSources.clear();  // what is still shown is decoded again
  failed.clear();
  package = std::move(opened);
}

const Package& Current() { return package; }

SpriteRef Sprite(std::string_view key) {
  return LogFailureOnce(key, [&] { return SpriteOf(key, package.Get(key)); });
}

std::string Read(std::string_view key) {
  return LogFailureOnce(key, [&] { return package.Read(package.Get(key)); });
}

AssetHandle Load(std::string_view key) {
  auto load = New<AssetLoad>(std::string(key));
  requests.push_back({[load] { CompleteLoad(*load); }, false, {}, load->key});
  return load;
}

AssetHandle Load(std::string_view key, Ref<Object> owner) {
  auto load = New<AssetLoad>(std::string(key));
  requests.push_back({[load] { CompleteLoad(*load); }, true, owner, load->key});
  return load;
}

void Later(Ref<Object> owner, std::function<void()> call) {
  requests.push_back({std::move(call), true, owner});
}

void Forget(Ref<Object> owner) {
  for (auto* queue : {&requests, &late})
    std::erase_if(*queue, [&](auto& each) { return each.owned && each.owner == owner; });
}

void Poll() {
  auto start = Clock::now();
  frame += std::exchange(isFrameBegun, false);
  for (; !late.empty(); late.pop_back()) requests.push_front(std::move(late.back()));
  for (size_t left = requests.size(); left && !requests.empty(); --left) {
    Request request = std::move(requests.front());
    requests.pop_front();
    if (request.owned && !request.owner) continue;
    if (MustWait(request)) {
      late.push_back(std::move(request));
      continue;
    }
    Guarded("load", request.serve);
    if (budget.count() > 0 && Clock::now() - start > budget) break;
  }
  if (!std::exchange(isMoving, false)) return;
  size_t taken = 0;
  for (auto& [asset, page] : pages) {
    isMoving |= page.pixels.IsExpected() || page.retryAt != 0 || HasPixels(*page.texture);
    if (page.pixels.IsExpected()) {
      if (taken >= kMostTaken || !page.pixels.IsReady()) continue;
      TakePixels(*asset, page);
      if (budget.count() > 0) taken += SizeOf(*page.texture);
    } else if (page.retryAt != 0 && Time::Real() >= page.retryAt) {
      page.pixels = ReadPageBeside(decoders, package, *asset);
    } else if (page.texture->handle) {
      FreePixels(*page.texture);  // the GPU has them now
    }
  }
}

bool IsThere(const Manifest::Asset& asset) {
  if (!IsDelivered) return true;
  const Manifest& contents = package.Contents();
  return IsDelivered(std::string(contents.Read(contents.bundles[asset.bundle].file)), asset.block,
                     asset.blockSize);
}

void SetBudget(float milliseconds) { budget = decltype(budget)(milliseconds); }

bool Busy() { return !requests.empty(); }

void SetPictureLimit(size_t bytes) { pictureLimit = bytes; }
bool HasPictureLimit() { return pictureLimit != SIZE_MAX; }

void Prepare(const DrawList& list, bool wait) {
  isFrameBegun = true;
  std::set<const Texture*> missing;
  MarkUsed(list, missing);
  if (missing.empty() && !wait) return;
  isMoving = true;
  for (auto& [asset, page] : pages) {
    if (!missing.contains(page.texture.get())) continue;
    if (page.pixels.IsExpected()) continue;
    if (IsThere(*asset) && (wait || MayDecode())) {
      MakeRoomFor(page);
      page.pixels = ReadPageBeside(decoders, package, *asset);
    } else {
      Scene::Touch();  // so that the next frame tries again
    }
  }
  for (auto& [asset, page] : pages)
    if (wait && page.pixels.IsExpected()) TakePixels(*asset, page);
}

void AwaitPictures() { awaitsUntil = Clock::now() + kPatience; }
void StopAwaitingPictures() { awaitsUntil = {}; }
bool AwaitsPictures() { return Clock::now() < awaitsUntil; }

void Unload() {
  // A screen that stands still isn't drawn again.
  auto isDrawn = [](const Page& page) {
    return IsInUse(*page.texture) || page.texture->lastUse >= unloadedIn;
  };
  std::set<uint32_t> drawnBundles;
  for (auto& [asset, page] : pages)
    if (isDrawn(page)) drawnBundles.insert(asset->bundle);
  for (auto& [asset, page] : pages) {
    bool isSpare = !isDrawn(page) && drawnBundles.contains(asset->bundle);
    if (isSpare || page.texture.use_count() == 1) Free(*page.texture);
  }
  std::erase_if(pages, [](auto& each) {
    return each.second.texture.use_count() == 1 && !each.second.pixels.IsExpected();
  });
  unloadedIn = frame;
}

void ReturnFreeMemory() { cleaner.Run(::ReturnFreeMemory); }

}  // namespace Assets

#include "engine/assets/Assets.h"

#include <chrono>
#include <deque>
#include <future>
#include <map>
#include <set>

#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"

void AssetLoad::Then(Notice notice) {
  if (done)
    notice(*this);
  else
    notices.push_back(std::move(notice));
}

namespace Assets {
namespace {

// The pixels of an atlas or of one large picture.
struct Page {
  std::shared_ptr<Texture> texture;
  std::future<std::vector<uint8_t>> pixels;  // while they are decoded
};

Package package;
std::map<const Manifest::Asset*, Page> pages;
std::deque<AssetHandle> queue;
std::set<std::string, std::less<>> failed;
float budget = 0;

void Fail(std::string_view key, const std::string& why) {
  if (failed.emplace(key).second) Log::Error("Asset {}: {}", key, why);
}

std::shared_ptr<Texture> TextureOf(const Manifest::Asset& page) {
  auto& texture = pages[&page].texture;
  if (!texture) {
    texture = std::make_shared<Texture>();
    const float* size = package.Contents().sprites[page.sprite].size;
    texture->width = size[0];
    texture->height = size[1];
  }
  return texture;
}

SpriteRef SpriteOf(std::string_view key, const Manifest::Asset& asset) {
  const Manifest::Sprite& from = package.Contents().sprites[asset.sprite];
  auto sprite = std::make_shared<SpriteData>();
  sprite->name = key;
  sprite->texture = TextureOf(package.Contents().assets[from.page]);
  sprite->uv = {from.uv[0], from.uv[1], from.uv[2], from.uv[3]};
  sprite->size = {from.size[0], from.size[1]};
  std::copy(from.border, from.border + 4, sprite->border);
  sprite->pivot = {from.pivot[0], from.pivot[1]};
  return sprite;
}

void Finish(AssetLoad& load) {
  try {
    const Manifest::Asset& asset = package.Get(load.key);
    if (asset.kind == AssetKind::Sprite)
      load.sprite = SpriteOf(load.key, asset);
    else
      load.bytes = package.Read(asset);
    load.found = true;
  } catch (const std::exception& error) {
    Fail(load.key, error.what());
  }
  load.done = true;
}

void TakePixels(const Manifest::Asset& asset, Page& page) {
  try {
    page.texture->pixels = page.pixels.get();
  } catch (const std::exception& error) {
    // Shown as nothing from now on instead of being tried again with every frame.
    page.texture->pixels.assign(size_t(page.texture->width) * page.texture->height * 4, 0);
    Fail(package.Contents().Read(asset.path), error.what());
  }
  ++page.texture->version;
  Scene::Touch();
}

}  // namespace

void Open(const std::string& folder, uint8_t bundleKey) {
  queue.clear();
  pages.clear();
  failed.clear();
  package = Package(folder, bundleKey);
}

const Package& Current() { return package; }

SpriteRef Sprite(std::string_view key) {
  AssetLoad load{std::string(key)};
  Finish(load);
  return load.sprite;
}

std::string Read(std::string_view key) {
  AssetLoad load{std::string(key)};
  Finish(load);
  return std::move(load.bytes);
}

AssetHandle Load(std::string_view key) {
  queue.push_back(New<AssetLoad>(std::string(key)));
  return queue.back();
}

AssetHandle Load(std::string_view key, Ref<Object> owner) {
  AssetHandle handle = Load(key);
  handle->owned = true;
  handle->owner = owner;
  return handle;
}

void Forget(Ref<Object> owner) {
  std::erase_if(queue,
                [&](const AssetHandle& each) { return each->owned && each->owner == owner; });
}

void Poll() {
  using Clock = std::chrono::steady_clock;
  auto start = Clock::now();
  for (size_t left = queue.size(); left && !queue.empty(); --left) {
    AssetHandle load = queue.front();
    queue.pop_front();
    if (load->owned && !load->owner) continue;
    Finish(*load);
    for (auto& notice : std::exchange(load->notices, {}))
      Guarded(load->key.c_str(), [&] { notice(*load); });
    if (budget > 0 &&
        std::chrono::duration<float, std::milli>(Clock::now() - start).count() > budget)
      break;
  }
  for (auto& [asset, page] : pages) {
    if (page.pixels.valid() &&
        page.pixels.wait_for(std::chrono::seconds(0)) == std::future_status::ready)
      TakePixels(*asset, page);
    else if (page.texture->handle)
      page.texture->pixels = {};  // the graphics side has them now
  }
}

void SetBudget(float milliseconds) { budget = milliseconds; }

void Prepare(const DrawList& list, bool wait) {
  for (const DrawCall& call : list.calls) {
    if (!call.texture || call.texture->handle || !call.texture->pixels.empty()) continue;
    for (auto& [asset, page] : pages)
      if (page.texture.get() == call.texture && !page.pixels.valid())
        page.pixels =
            std::async(std::launch::async, [asset = asset] { return package.ReadPage(*asset); });
  }
  if (!wait) return;
  for (auto& [asset, page] : pages)
    if (page.pixels.valid()) TakePixels(*asset, page);
}

void Unload() {
  std::erase_if(pages, [](auto& each) {
    return each.second.texture.use_count() == 1 && !each.second.pixels.valid();
  });
}

}  // namespace Assets

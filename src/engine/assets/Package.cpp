/*
 * Opens a package and reads assets out of it. The version file leads to the manifest, whose sorted
 * names lead to an asset. Its block is then read from the bundle, XORed with the key, and either
 * unpacked or handed to the page decoder. Each read opens the file anew, so that threads don't
 * share a file position.
 */
#include "engine/assets/Package.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <memory>
#include <stdexcept>

#include "engine/assets/Compress.h"
#include "engine/assets/PageDecoder.h"
#include "engine/base/Memory.h"

namespace {

// Fewer than `size` bytes when the file ends before.
std::string ReadFile(const std::string& path, size_t start = 0, size_t size = SIZE_MAX) {
  std::unique_ptr<FILE, int (*)(FILE*)> file(std::fopen(path.c_str(), "rb"), std::fclose);
  if (!file) throw std::runtime_error(path + " is missing");
  // A buffer would read on beyond the part, for which a web page may have to wait.
  std::setvbuf(file.get(), nullptr, _IONBF, 0);
  std::fseek(file.get(), 0, SEEK_END);
  // A failed ftell gives -1, which then counts as an empty file.
  size_t end = size_t(std::max(std::ftell(file.get()), 0L));
  start = std::min(start, end);
  // Limits the buffer to what the file has: 50 bytes from 100 on, in a file of 120, give 20. The
  // default size takes all the rest.
  std::string bytes(std::min(size, end - start), 0);
  std::fseek(file.get(), long(start), SEEK_SET);
  bytes.resize(std::fread(bytes.data(), 1, bytes.size(), file.get()));
  return bytes;
}

}  // namespace

Package::Package(const std::string& folder, uint8_t key) : folders{folder}, bundleKey(key) {
  // The text is used untrimmed, so a line break at its end would become part of the manifest's
  // file name.
  version = ReadFile(folder + "/version");
  std::string file = fmt::format("{}/{}.manifest", folder, version), bytes = ReadFile(file);
  auto decoded = std::make_shared<Manifest>();
  if (!decoded->Decode(bytes))
    throw std::runtime_error(fmt::format("{} is damaged; it has {} bytes", file, bytes.size()));
  manifest = std::move(decoded);
}

Package::Package(std::vector<std::string> folders, std::string version, SharedManifest manifest)
    : folders(std::move(folders)), version(std::move(version)), manifest(std::move(manifest)) {}

const Manifest::Asset* Package::Find(std::string_view name) const {
  auto found = std::lower_bound(manifest->names.begin(), manifest->names.end(), name,
                                [&](const Manifest::Name& each, std::string_view n) {
                                  return manifest->Read(each.text) < n;
                                });
  // The search gives the first name that isn't less than the wanted one, which may be a different
  // name, so it is compared once more.
  if (found == manifest->names.end() || manifest->Read(found->text) != name) return nullptr;
  return &manifest->assets[found->asset];
}

const Manifest::Asset& Package::Get(std::string_view name) const {
  if (const Manifest::Asset* found = Find(name)) return *found;
  throw std::runtime_error("there is none of this name");
}

std::vector<std::string_view> Package::Tagged(std::string_view tag) const {
  // With a slash on both sides, "kit" matches "Assets/art/kit/close.svg" but not a folder
  // "kitchen" or a file "kit.svg".
  std::string part = fmt::format("/{}/", tag);
  std::vector<std::string_view> keys;
  for (auto& asset : manifest->assets)
    if (manifest->Read(asset.path).find(part) != std::string_view::npos)
      keys.push_back(manifest->Read(asset.key));
  return keys;
}

std::string Package::PathOf(const Manifest::Bundle& bundle) const {
  std::string path;
  for (auto& folder : folders) {
    path = fmt::format("{}/{}", folder, manifest->Read(bundle.file));
    std::error_code ignored;
    // On an error file_size returns the largest value, which differs from the size of any valid
    // bundle, so the next folder is tried. If none has the whole file, the last path remains, and
    // reading or an error message uses that.
    if (std::filesystem::file_size(path, ignored) == bundle.size) break;
  }
  return path;
}

std::string Package::ReadPacked(const Manifest::Asset& asset) const {
  std::string packed =
      ReadFile(PathOf(manifest->bundles[asset.bundle]), asset.block, asset.blockSize);
  for (char& each : packed) each ^= bundleKey;
  return packed;
}

std::string Package::Read(const Manifest::Asset& asset) const {
  size_t end = size_t(asset.start) + asset.size;
  auto block = ReserveBytes<std::string>(asset.size);
  // Assets that share a block may need less than it unpacks to, so the limit is at least a usual
  // block: an asset of 1000 bytes at 30000 ends at 31000, but 32768 are allowed. A block that ends
  // before the asset does counts as damaged.
  if (!Decompress(ReadPacked(asset), block, std::max(end, Manifest::kBlock)) || block.size() < end)
    throw std::runtime_error(DescribeDamage(asset));
  // If the sizes are equal, the asset starts at 0 and fills the block, so no part needs to be cut
  // out.
  return asset.size == block.size() ? block : block.substr(asset.start, asset.size);
}

std::vector<uint8_t> Package::ReadPage(const Manifest::Asset& page) const {
  Vec2 size = manifest->sprites[page.sprite].size;
  try {
    return DecodePage({ReadPacked(page), page.size, int(size.x), int(size.y)});
  } catch (const std::runtime_error& error) {
    // Adds the bundle's path and the block's position to the decoder's message.
    throw std::runtime_error(fmt::format("{}: {}", DescribeDamage(page), error.what()));
  }
}

std::string Package::DescribeDamage(const Manifest::Asset& asset) const {
  return fmt::format("{} is damaged at byte {}", PathOf(manifest->bundles[asset.bundle]),
                     asset.block);
}

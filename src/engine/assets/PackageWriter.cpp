/*
 * Builds packages. A BundleWriter collects assets in an open block; closing it compresses the
 * bytes, appends them to the bundle's data and tells the waiting assets where they lie. Save
 * writes the bundle and moves its manifest out, so it comes last for each writer. SavePackage then
 * joins these manifests and removes what the new package doesn't need from the folder.
 */
#include "engine/assets/PackageWriter.h"

#include <fmt/core.h>

#include <cstring>
#include <filesystem>
#include <fstream>
#include <set>

#include "engine/assets/Compress.h"
#include "engine/base/Hash.h"

namespace fs = std::filesystem;

namespace {

// Writes atomically, because a running game may read the folder. A file that is named by its
// content's hash is not written again.
void WriteFile(const fs::path& path, std::string_view bytes, bool named = true) {
  if (named && fs::exists(path)) return;
  fs::path part = path.string() + ".part";
  // The stream is a temporary, so it is flushed and closed at the end of this line, before the
  // rename.
  std::ofstream(part, std::ios::binary).write(bytes.data(), bytes.size());
  fs::rename(part, path);
}

}  // namespace

// Keeps the first eight bytes of the digest, which give the 16 hex digits in the file names.
uint64_t ContentHash(std::string_view bytes) {
  auto digest = Hash::Sha256(bytes);
  uint64_t hash;
  std::memcpy(&hash, digest.data(), sizeof hash);
  return hash;
}

Manifest::Asset& BundleWriter::Add(AssetKind kind, std::string_view path, std::string_view key) {
  Manifest::Asset asset;
  asset.kind = kind;
  asset.path = manifest.Add(path);
  // The key shares the path's text where it can. "close" is found at 15 in
  // "Assets/art/kit/close.svg", so if the path starts at 100, the key is 5 letters from 115.
  // Searching from the end prefers the file's name to a folder's.
  size_t at = path.rfind(key);
  asset.key = at == path.npos
                  ? manifest.Add(key)
                  : Manifest::Text{uint32_t(asset.path.start + at), uint32_t(key.size())};
  // The reference holds only until the next asset is added, since the vector may then move.
  return manifest.assets.emplace_back(asset);
}

void BundleWriter::Add(AssetKind kind, std::string_view path, std::string_view key,
                       std::string_view bytes) {
  // A screen reads many views as it opens, and for each the whole block is decompressed.
  constexpr size_t kBlockOfViews = 4 << 10;
  size_t limit = kind == AssetKind::View ? kBlockOfViews : Manifest::kBlock;
  // With 30000 bytes in the block, 3000 more would exceed 32768, so they begin a new one. This
  // must come before the asset is listed, or it would be given the place of the old block.
  if (block.size() + bytes.size() > limit) CloseBlock();
  Manifest::Asset& asset = Add(kind, path, key);
  asset.start = block.size();
  asset.size = bytes.size();
  block += bytes;
}

uint32_t BundleWriter::AddPage(std::string_view path, int width, int height,
                               std::string_view bytes) {
  // Closing before and after gives the page a block of its own, which ReadPage hands to the
  // decoder whole.
  CloseBlock();
  Add(AssetKind::Page, path, "", bytes);
  CloseBlock();
  uint32_t page = manifest.assets.size() - 1;
  manifest.assets[page].sprite = manifest.sprites.size();
  manifest.sprites.push_back({page, {0, 0, 1, 1}, {float(width), float(height)}, {}});
  return page;
}

void BundleWriter::AddSprite(std::string_view path, std::string_view key,
                             const Manifest::Sprite& sprite) {
  // The count is taken before the push below, so it is the index of the new entry.
  Add(AssetKind::Sprite, path, key).sprite = manifest.sprites.size();
  manifest.sprites.push_back(sprite);
}

void BundleWriter::CloseBlock() {
  // No asset waits for a place, as when one page follows another.
  if (firstOfBlock == manifest.assets.size()) return;
  std::string packed = Compress(block);
  for (; firstOfBlock < manifest.assets.size(); ++firstOfBlock) {
    // The packed block isn't appended yet, so the data's size is where it will start.
    manifest.assets[firstOfBlock].block = data.size();
    manifest.assets[firstOfBlock].blockSize = packed.size();
  }
  data += packed;
  block.clear();
}

Manifest BundleWriter::Save(const std::string& folder, const std::string& name, uint8_t key) {
  CloseBlock();
  // Done before hashing, so that the hash is that of the bytes in the file.
  for (char& each : data) each ^= key;
  uint64_t hash = ContentHash(data);
  std::string file = fmt::format("{}-{:016x}.bundle", name, hash);
  WriteFile(fs::path(folder) / file, data);
  manifest.bundles = {{manifest.Add(file), data.size(), hash}};
  return std::move(manifest);
}

void SavePackage(const std::string& folder, const std::vector<Manifest>& bundles) {
  Manifest all;
  for (const Manifest& each : bundles) all.Add(each);
  all.Index();
  std::string bytes = all.Encode(), version = fmt::format("{:016x}", ContentHash(bytes));
  WriteFile(fs::path(folder) / (version + ".manifest"), bytes);
  // Written after the manifest that it names, so a reader never finds a version without one. The
  // name is fixed, so an existing file must be replaced.
  WriteFile(fs::path(folder) / "version", version, false);

  std::set<std::string_view> needed{"version"};
  for (auto& bundle : all.bundles) needed.insert(all.Read(bundle.file));
  // The entries are gathered first, because it is unspecified what a directory iterator shows of
  // files removed while it runs.
  for (auto& entry : std::vector<fs::path>(fs::directory_iterator(folder), {})) {
    std::string file = entry.filename();
    if (!needed.contains(file) && file != version + ".manifest") fs::remove(entry);
  }
}

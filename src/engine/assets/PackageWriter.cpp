#include "engine/assets/PackageWriter.h"

#include <fmt/core.h>
#include <openssl/sha.h>

#include <cstring>
#include <filesystem>
#include <fstream>
#include <set>
#include <stdexcept>

#include "engine/assets/Compress.h"

namespace fs = std::filesystem;

namespace {

constexpr size_t kBlock = 64 * 1024;

// Under another name first: whoever reads the folder meanwhile sees whole files only.
void WriteFile(const std::string& path, std::string_view bytes) {
  std::ofstream(path + ".part", std::ios::binary).write(bytes.data(), bytes.size());
  fs::rename(path + ".part", path);
}

}  // namespace

uint64_t ContentHash(std::string_view bytes) {
  uint8_t digest[SHA256_DIGEST_LENGTH];
  SHA256(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size(), digest);
  uint64_t hash;
  std::memcpy(&hash, digest, sizeof hash);
  return hash;
}

uint32_t BundleWriter::Add(AssetKind kind, std::string_view path, std::string_view key) {
  Manifest::Asset asset;
  asset.path = manifest.Add(path);
  asset.kind = kind;
  // A key is a part of its path and needs no text of its own.
  if (size_t at = path.rfind(key); at != path.npos)
    asset.key = {uint32_t(asset.path.start + at), uint32_t(key.size())};
  else
    asset.key = manifest.Add(key);
  manifest.assets.push_back(asset);
  return manifest.assets.size() - 1;
}

uint32_t BundleWriter::Add(AssetKind kind, std::string_view path, std::string_view key,
                           std::string_view bytes) {
  if (block.size() + bytes.size() > kBlock) CloseBlock();
  uint32_t added = Add(kind, path, key);
  manifest.assets[added].start = block.size();
  manifest.assets[added].size = bytes.size();
  block += bytes;
  return added;
}

uint32_t BundleWriter::AddPage(std::string_view path, int width, int height,
                               std::string_view pixels) {
  uint32_t added = Add(AssetKind::Page, path, "", pixels);
  manifest.assets[added].sprite = manifest.sprites.size();
  manifest.sprites.push_back(
      {added, {0, 0, 1, 1}, {float(width), float(height)}, {}, {0.5f, 0.5f}});
  return added;
}

uint32_t BundleWriter::AddSprite(std::string_view path, std::string_view key,
                                 const Manifest::Sprite& sprite) {
  uint32_t added = Add(AssetKind::Sprite, path, key);
  manifest.assets[added].sprite = manifest.sprites.size();
  manifest.sprites.push_back(sprite);
  return added;
}

void BundleWriter::CloseBlock() {
  std::string packed = Compress(block);
  for (; firstOfBlock < manifest.assets.size(); ++firstOfBlock) {
    manifest.assets[firstOfBlock].block = data.size();
    manifest.assets[firstOfBlock].blockSize = packed.size();
  }
  data += packed;
  block.clear();
}

Manifest BundleWriter::Save(const std::string& folder, const std::string& name, uint8_t key) {
  CloseBlock();
  for (char& each : data) each ^= key;
  uint64_t hash = ContentHash(data);
  std::string file = fmt::format("{}-{:016x}.bundle", name, hash);
  if (!fs::exists(folder + "/" + file)) WriteFile(folder + "/" + file, data);
  manifest.bundles = {{manifest.Add(file), data.size(), hash}};
  return std::move(manifest);
}

void SavePackage(const std::string& folder, const std::vector<Manifest>& bundles) {
  Manifest all;
  for (const Manifest& each : bundles) all.Add(each);
  if (auto twice = all.Index(); !twice.empty())
    throw std::runtime_error(fmt::format("two assets are called {}", twice));
  std::string bytes = all.Encode(), version = fmt::format("{:016x}", ContentHash(bytes));
  std::set<std::string> needed{"version", version + ".manifest"};
  for (auto& bundle : all.bundles) needed.emplace(all.Read(bundle.file));
  WriteFile(folder + "/" + version + ".manifest", bytes);
  WriteFile(folder + "/version", version);
  for (auto& file : std::vector<fs::directory_entry>(fs::directory_iterator(folder), {}))
    if (!needed.contains(file.path().filename().string())) fs::remove(file);
}

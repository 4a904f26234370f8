/*
 * Turns a manifest into bytes and back, and joins several into one. Encode writes the format tag,
 * then the compressed lists, each as a count and its raw entries, with the assets as differences.
 * Decode undoes this in a separate manifest, checks positions, indices and sizes, builds the index
 * of names, and only then replaces the old contents. Entries are copied as they lie in memory, so
 * the layout of the structs is part of the format.
 */
#include "engine/assets/Manifest.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include "engine/assets/Compress.h"

namespace {

// Raised with every change of the layout.
constexpr std::string_view kFormat = "VALE0002";

// Encode and Decode both walk the lists through this, so they can't disagree on the order. The
// names are left out, since Decode makes them anew.
template <class M, class Visitor>
void EachPart(M& manifest, Visitor visit) {
  visit(manifest.bundles);
  visit(manifest.assets);
  visit(manifest.sprites);
  visit(manifest.texts);
}

// Most bytes of an asset are those of the one before, so their differences compress far better.
constexpr size_t kAssetSize = sizeof(Manifest::Asset);

// Runs from the last byte to the front, so that each byte is reduced by a neighbour that is still
// unchanged. Where three assets have 10, 12 and 15 in the same byte, 10, 2 and 3 remain.
void SubtractPrevious(std::vector<Manifest::Asset>& assets) {
  char* bytes = reinterpret_cast<char*>(assets.data());
  for (size_t i = assets.size() * kAssetSize; i-- > kAssetSize;) bytes[i] -= bytes[i - kAssetSize];
}

// Runs forward, because each byte needs the restored one before it: 10, 2, 3 becomes 10, 12, 15
// again.
void AddPrevious(std::vector<Manifest::Asset>& assets) {
  char* bytes = reinterpret_cast<char*>(assets.data());
  for (size_t i = kAssetSize; i < assets.size() * kAssetSize; ++i)
    bytes[i] += bytes[i - kAssetSize];
}

// Takes a count and as many entries from the front of `bytes`.
template <class Part>
bool TakePart(std::string_view& bytes, Part& part) {
  uint32_t count;
  if (bytes.size() < sizeof count) return false;
  std::memcpy(&count, bytes.data(), sizeof count);
  bytes.remove_prefix(sizeof count);
  size_t size = count * sizeof part[0];
  if (bytes.size() < size) return false;
  part.resize(count);
  // An empty vector may return a null pointer, which memcpy must not be given.
  if (size > 0) std::memcpy(part.data(), bytes.data(), size);
  bytes.remove_prefix(size);
  return true;
}

bool IsValid(const Manifest& manifest, Manifest::Text text) {
  // Added in 64 bits: in 32, a start near the maximum plus a length would wrap round to a small
  // number and seem to fit.
  return uint64_t(text.start) + text.length <= manifest.texts.size();
}

bool IsValid(const Manifest& manifest, const Manifest::Bundle& bundle) {
  if (!IsValid(manifest, bundle.file) || bundle.size > Manifest::kLargestBundle) return false;
  auto file = manifest.Read(bundle.file);
  // The name is joined to a folder's path, so it may hold neither a slash nor a zero byte, which
  // would end the path early. The length 2 is needed to include that zero.
  return file.ends_with(".bundle") && file.find_first_of(std::string_view("/\0", 2)) == file.npos;
}

bool IsValid(const Manifest& manifest, const Manifest::Asset& asset) {
  if (!IsValid(manifest, asset.path) || !IsValid(manifest, asset.key)) return false;
  if (asset.kind > AssetKind::Data || asset.bundle >= manifest.bundles.size()) return false;
  if (uint64_t(asset.block) + asset.blockSize > manifest.bundles[asset.bundle].size) return false;
  bool isPicture = asset.kind == AssetKind::Sprite || asset.kind == AssetKind::Page;
  if (isPicture && asset.sprite >= manifest.sprites.size()) return false;

  uint64_t end = uint64_t(asset.start) + asset.size;
  if (asset.kind != AssetKind::Page) return end <= Manifest::kLargestAsset;
  Vec2 size = manifest.sprites[asset.sprite].size;
  // A side that is not a number fails both comparisons, so it doesn't reach the casts to size_t
  // below.
  auto fits = [](float side) { return side >= 1 && side <= Manifest::kLongestPageSide; };
  if (!fits(size.x) || !fits(size.y)) return false;
  // A page may unpack to no more than its raw pixels: 2 MiB for 1024 by 512. One of 16 by 16 has
  // only 1 KiB of pixels, but is allowed a usual block of 32 KiB.
  return end <= std::max(Manifest::kBlock, size_t(size.x) * size_t(size.y) * 4);
}

bool IsValid(const Manifest& manifest, const Manifest::Sprite& sprite) {
  return sprite.page < manifest.assets.size() &&
         manifest.assets[sprite.page].kind == AssetKind::Page;
}

bool IsValid(const Manifest& manifest) {
  auto areValid = [&](auto& part) {
    return std::ranges::all_of(part, [&](auto& each) { return IsValid(manifest, each); });
  };
  return areValid(manifest.bundles) && areValid(manifest.assets) && areValid(manifest.sprites);
}

}  // namespace

// Gives a position instead of a pointer, so it stays right when the pool grows and moves.
Manifest::Text Manifest::Add(std::string_view text) {
  Text added{uint32_t(texts.size()), uint32_t(text.size())};
  texts += text;
  return added;
}

void Manifest::Add(const Manifest& other) {
  // These sizes must be taken before anything is appended, because the other manifest's positions
  // and indices are moved by them. With 10 bundles here, its bundle 2 becomes bundle 12.
  uint32_t text = texts.size(), bundle = bundles.size(), asset = assets.size(),
           sprite = sprites.size();
  texts += other.texts;
  for (Bundle each : other.bundles) {
    each.file.start += text;
    bundles.push_back(each);
  }
  for (Asset each : other.assets) {
    each.path.start += text;
    each.key.start += text;
    each.bundle += bundle;
    each.sprite += sprite;
    assets.push_back(each);
  }
  for (Sprite each : other.sprites) {
    each.page += asset;
    sprites.push_back(each);
  }
}

void Manifest::Index() {
  names.clear();
  for (uint32_t i = 0; i < assets.size(); ++i) {
    names.push_back({assets[i].path, i});
    // Pages are written with an empty key. If those were listed, two pages would count as one name
    // for two assets.
    if (assets[i].key.length) names.push_back({assets[i].key, i});
  }
  std::sort(names.begin(), names.end(),
            [&](const Name& a, const Name& b) { return Read(a.text) < Read(b.text); });
  // Sorting has put equal names side by side, so comparing neighbours finds a double one.
  auto twice = std::adjacent_find(names.begin(), names.end(), [&](const Name& a, const Name& b) {
    return Read(a.text) == Read(b.text);
  });
  if (twice == names.end()) return;
  throw std::runtime_error(fmt::format("{} names both {} and {}", Read(twice->text),
                                       Read(assets[twice->asset].path),
                                       Read(assets[(twice + 1)->asset].path)));
}

std::string Manifest::Encode() const {
  std::string plain;
  // The differences are made in place, so they are made in a copy.
  Manifest stored = *this;
  SubtractPrevious(stored.assets);
  EachPart(stored, [&](auto& part) {
    uint32_t count = part.size();
    plain.append(reinterpret_cast<const char*>(&count), sizeof count);
    plain.append(reinterpret_cast<const char*>(part.data()), count * sizeof part[0]);
  });
  return std::string(kFormat) + Compress(plain);
}

bool Manifest::Decode(std::string_view bytes) {
  std::string plain;
  if (!bytes.starts_with(kFormat) || !Decompress(bytes.substr(kFormat.size()), plain, kLargest))
    return false;
  Manifest decoded;
  std::string_view rest = plain;
  bool isWhole = true;
  EachPart(decoded, [&](auto& part) { isWhole = isWhole && TakePart(rest, part); });
  AddPrevious(decoded.assets);
  // This must come before Index, which reads texts by the positions that are checked here.
  if (!isWhole || !IsValid(decoded)) return false;
  try {
    decoded.Index();
  } catch (const std::runtime_error&) {
    return false;
  }
  *this = std::move(decoded);
  return true;
}

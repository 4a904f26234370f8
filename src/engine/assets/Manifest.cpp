#include "engine/assets/Manifest.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include "engine/assets/Compress.h"

namespace {

// Raised with every change of the layout.
constexpr std::string_view kFormat = "VALE0001";

template <class M, class Visitor>
void EachPart(M& manifest, Visitor visit) {
  visit(manifest.bundles);
  visit(manifest.assets);
  visit(manifest.sprites);
  visit(manifest.names);
  visit(manifest.texts);
}

}  // namespace

Manifest::Text Manifest::Add(std::string_view text) {
  Text added{uint32_t(texts.size()), uint32_t(text.size())};
  texts += text;
  return added;
}

void Manifest::Add(const Manifest& other) {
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
    if (assets[i].key.length) names.push_back({assets[i].key, i});
  }
  std::sort(names.begin(), names.end(),
            [&](const Name& a, const Name& b) { return Read(a.text) < Read(b.text); });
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
  EachPart(*this, [&](auto& part) {
    uint32_t count = part.size();
    plain.append(reinterpret_cast<const char*>(&count), sizeof count);
    plain.append(reinterpret_cast<const char*>(part.data()), count * sizeof part[0]);
  });
  return std::string(kFormat) + Compress(plain);
}

bool Manifest::Decode(std::string_view bytes) {
  // The checksum in the compressed data vouches for everything inside.
  std::string plain;
  if (!bytes.starts_with(kFormat) || !Decompress(bytes.substr(kFormat.size()), plain)) return false;
  const char* from = plain.data();
  EachPart(*this, [&](auto& part) {
    uint32_t count;
    std::memcpy(&count, from, sizeof count);
    part.resize(count);
    std::memcpy(part.data(), from + sizeof count, count * sizeof part[0]);
    from += sizeof count + count * sizeof part[0];
  });
  return true;
}

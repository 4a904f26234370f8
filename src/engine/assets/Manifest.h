#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

enum class AssetKind : uint32_t { Sprite, Page, Skeleton, Font, Sound, Table, Text, View, Data };

// Everything in a package, as its manifest file lists it. Plain numbers and one pool of texts, so
// that thousands of assets are read in one go.
struct Manifest {
  struct Text {
    uint32_t start = 0, length = 0;  // in `texts`
  };
  struct Bundle {
    Text file;  // named after its content: a changed bundle is another file
    uint64_t size = 0, hash = 0;
  };
  struct Asset {
    Text path;  // "Assets/art/kit/close.svg"; its folders are the asset's tags
    Text key;   // "close": a part of the path
    AssetKind kind = AssetKind::Data;
    // Small assets share a block, since together they compress far better.
    uint32_t bundle = 0, block = 0, blockSize = 0;  // where the block lies
    uint32_t start = 0, size = 0;                   // where the asset lies in the unpacked block
    uint32_t sprite = 0;                            // of sprites and pages
  };
  struct Sprite {
    uint32_t page = 0;  // the asset with its pixels
    Rect uv{0, 0, 1, 1};
    Vec2 size;
    float border[4] = {};
    Vec2 pivot{0.5f, 0.5f};
  };
  struct Name {
    Text text;
    uint32_t asset = 0;
  };

  std::vector<Bundle> bundles;
  std::vector<Asset> assets;
  std::vector<Sprite> sprites;
  std::vector<Name> names;  // keys and paths, sorted by text
  std::string texts;

  std::string_view Read(Text text) const {
    return std::string_view(texts).substr(text.start, text.length);
  }
  Text Add(std::string_view text);
  // Appends what another one lists, without its names.
  void Add(const Manifest& other);
  // Makes the list of names. Throws when one stands for two assets.
  void Index();

  std::string Encode() const;
  bool Decode(std::string_view bytes);  // false when damaged
};

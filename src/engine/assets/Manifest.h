#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

enum class AssetKind : uint32_t { Sprite, Page, Skeleton, Font, Sound, Table, Text, View, Data };

// Everything in a package, as its manifest file lists it. Plain numbers and one pool of texts, so
// that thousands of assets are read in one go.
struct Manifest {
  // A manifest may come from the network, so what it can ask for is limited. In bytes:
  static constexpr size_t kLargest = 8 << 20;  // the manifest itself, unpacked
  static constexpr size_t kLargestBundle = 64 << 20, kLargestAsset = 32 << 20;
  // Larger blocks compress better, but reading one asset unpacks all of its block. An asset that is
  // larger than this has a block of its own.
  static constexpr size_t kBlock = 32 << 10;
  static constexpr int kLongestPageSide = 4096;  // in pixels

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
  std::vector<Name> names;  // keys and paths, sorted by text; made anew when it is decoded
  std::string texts;

  std::string_view Read(Text text) const {
    return std::string_view(texts).substr(text.start, text.length);
  }
  Text Add(std::string_view text);
  // Appends the entries of another manifest, except its index of names.
  void Add(const Manifest& other);
  // Makes the list of names. Throws when one stands for two assets.
  void Index();

  std::string Encode() const;
  // False when it is damaged, refers to something that it doesn't list, or exceeds the limits.
  // The manifest is then left as it was.
  bool Decode(std::string_view bytes);
};

// It is large, and several packages may read the same.
using SharedManifest = std::shared_ptr<const Manifest>;

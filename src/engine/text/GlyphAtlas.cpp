/*
 * Packs glyph coverage into the pages of an atlas, on shelves of equal height. Add reserves a
 * spot, copies the coverage and widens the page's changed area, and it raises the version with
 * each glyph. Reserve tries the shelves of a page, then room for a new shelf there, then the next
 * page, and at last a fresh page that a worker thread has prepared.
 */
#include "engine/text/GlyphAtlas.h"

#include "engine/base/Workers.h"

namespace {

constexpr int kEdge = 1;  // clear pixels around a page, since another may lie beside it on the GPU

// The first touch of fresh memory is slow, so another thread keeps the next page ready.
class BlankPages {
 public:
  static BlankPages& Instance() {
    static BlankPages pages;
    return pages;
  }
  std::vector<uint8_t> Take() {
    auto page = next.Take();
    next = worker.Run(Make);
    return page;
  }

 private:
  static std::vector<uint8_t> Make() {
    constexpr size_t kBytes = GlyphAtlas::kPageSize * GlyphAtlas::kPageSize * 4;
    // The vector writes zeros, and this is the slow first touch, done on the worker's thread.
    return std::vector<uint8_t>(kBytes);
  }

  // Declared before `next`, whose initializer already runs on it.
  Workers worker{1};
  Outcome<std::vector<uint8_t>> next = worker.Run(Make);
};

}  // namespace

// Orders the first page now, before a glyph needs it.
GlyphAtlas::GlyphAtlas() { BlankPages::Instance(); }

GlyphAtlas::Spot GlyphAtlas::Reserve(int width, int height) {
  constexpr int kEnd = kPageSize - kEdge;
  // What exceeds an empty page must stop here, or the call at the end would repeat forever.
  if (width > kEnd - kEdge || height > kEnd - kEdge) return {};
  // Equal heights share a shelf; rounding makes more of them equal.
  height = std::min((height + 7) / 8 * 8, kEnd - kEdge);
  // By now a height of 23 has become 24, and 25 has become 32.
  for (size_t i = 0; i < pages.size(); ++i) {
    PageShelves& page = pages[i];
    for (Shelf& shelf : page.shelves) {
      if (shelf.height != height || shelf.used + width > kEnd) continue;
      Spot spot{int(i), shelf.used, shelf.y};
      shelf.used += width;
      return spot;
    }
    if (page.used + height > kEnd) continue;
    page.shelves.push_back({page.used, height, kEdge + width});
    page.used += height;
    return {int(i), kEdge, page.shelves.back().y};
  }
  if (Full()) return {};
  auto texture = std::make_shared<Texture>();
  texture->width = texture->height = kPageSize;
  texture->hasMargins = true;
  texture->pixels = BlankPages::Instance().Take();
  pages.push_back({std::move(texture), {}, kEdge});
  return Reserve(width, height);
}

GlyphAtlas::Place GlyphAtlas::Add(int width, int height, const uint8_t* coverage, int stride) {
  // Two more each way leave a clear pixel around the glyph, so that smooth sampling doesn't pick
  // up its neighbours.
  const Spot spot = Reserve(width + 2, height + 2);
  if (spot.page < 0) return {};
  Texture& texture = *pages[spot.page].texture;
  for (int row = 0; row < height; ++row) {
    const uint8_t* from = coverage + ptrdiff_t(row) * stride;
    uint8_t* to = &texture.pixels[(size_t(spot.y + 1 + row) * kPageSize + spot.x + 1) * 4];
    // Coverage in all four channels is white with premultiplied alpha.
    for (int i = 0; i < width; ++i, to += 4) to[0] = to[1] = to[2] = to[3] = from[i];
  }

  const Rect area{float(spot.x), float(spot.y), float(width + 2), float(height + 2)};
  Rect& changed = texture.changed;
  if (changed.width > 0) {
    const float left = std::min(area.x, changed.x), top = std::min(area.y, changed.y);
    // The smallest area around both: 10 to 30 and 50 to 60 make 10 to 60.
    changed = {left, top, std::max(area.Right(), changed.Right()) - left,
               std::max(area.Top(), changed.Top()) - top};
  } else {
    changed = area;
  }
  ++texture.version;

  constexpr float texel = 1.f / kPageSize;
  // Covers the clear border too, to match the enlarged area in GlyphStrike::Make.
  return {spot.page, {area.x * texel, area.y * texel, area.width * texel, area.height * texel}};
}

#include "engine/text/GlyphAtlas.h"

GlyphAtlas::Place GlyphAtlas::Reserve(int width, int height) {
  if (width > kPageSize || height > kPageSize) return {};
  // Equal heights share a shelf; rounding makes more of them equal.
  height = std::min((height + 7) / 8 * 8, kPageSize);
  for (size_t i = 0; i < pages.size(); ++i) {
    PageShelves& page = pages[i];
    for (Shelf& shelf : page.shelves) {
      if (shelf.height != height || shelf.used + width > kPageSize) continue;
      Place place{int(i), shelf.used, shelf.y};
      shelf.used += width;
      return place;
    }
    if (page.used + height > kPageSize) continue;
    page.shelves.push_back({page.used, height, width});
    page.used += height;
    return {int(i), 0, page.shelves.back().y};
  }
  if (Full()) return {};
  auto texture = std::make_shared<Texture>();
  texture->width = texture->height = kPageSize;
  texture->pixels.resize(size_t(kPageSize) * kPageSize * 4);
  pages.push_back({std::move(texture), {{0, height, width}}, height});
  return {int(pages.size()) - 1, 0, 0};
}

GlyphAtlas::Place GlyphAtlas::Add(int width, int height, const uint8_t* coverage, int stride) {
  Place place = Reserve(width + 2, height + 2);
  if (place.page < 0) return place;
  Texture& texture = *pages[place.page].texture;
  for (int row = 0; row < height; ++row) {
    const uint8_t* from = coverage + ptrdiff_t(row) * stride;
    uint8_t* to = &texture.pixels[(size_t(place.y + 1 + row) * kPageSize + place.x + 1) * 4];
    for (int i = 0; i < width; ++i, to += 4) to[0] = to[1] = to[2] = to[3] = from[i];
  }
  Rect& changed = texture.changed;
  Vec2 low{float(place.x), float(place.y)}, high{low.x + width + 2, low.y + height + 2};
  if (changed.width > 0) {
    low = {std::min(low.x, changed.x), std::min(low.y, changed.y)};
    high = {std::max(high.x, changed.Right()), std::max(high.y, changed.Top())};
  }
  changed = {low.x, low.y, high.x - low.x, high.y - low.y};
  ++texture.version;
  return place;
}

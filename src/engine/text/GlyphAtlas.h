#pragma once

#include <memory>
#include <vector>

#include "engine/render/DrawList.h"

// Small pictures packed into shared textures.
class GlyphAtlas {
 public:
  static constexpr int kPageSize = 512;
  static constexpr size_t kMostPages = 64;

  struct Place {
    int page = -1;  // none: no room
    Rect uv;
  };

  // Begins to make the first page, which the game's first text needs.
  GlyphAtlas();

  // Puts in a picture given as coverage, row by row from the top. The place has a clear pixel more
  // on every side, so that edges stay smooth when the picture is turned.
  Place Add(int width, int height, const uint8_t* coverage, int stride);
  const std::shared_ptr<Texture>& Page(int page) const { return pages[page].texture; }
  size_t PageCount() const { return pages.size(); }
  bool Full() const { return pages.size() >= kMostPages; }
  // Drops all pages. A page that a text still shows stays alive through its shared pointer.
  void Clear() { pages.clear(); }

 private:
  struct Shelf {
    int y, height, used;
  };
  struct PageShelves {
    std::shared_ptr<Texture> texture;
    std::vector<Shelf> shelves;
    int used = 0;
  };
  struct Spot {
    int page = -1, x = 0, y = 0;
  };
  Spot Reserve(int width, int height);

  std::vector<PageShelves> pages;
};

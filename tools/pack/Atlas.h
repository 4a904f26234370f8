#pragma once

#include <map>
#include <vector>

#include "tools/pack/Picture.h"

struct Atlas {
  struct Place {
    size_t page;
    int x, y;
  };
  std::vector<Picture> pages;
  std::map<const Picture*, Place> places;
};

using PictureGroup = std::vector<const Picture*>;

// A picture as wide as the screen gets a page of its own, the others share pages with their group.
Atlas Arrange(const std::vector<PictureGroup>& groups, double zoom);

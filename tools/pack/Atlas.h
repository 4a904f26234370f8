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

// A picture as wide as the screen gets a page of its own, the others share pages.
Atlas Arrange(const std::vector<const Picture*>& pictures, double zoom);

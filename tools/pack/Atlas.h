#pragma once

#include <vector>

#include "tools/pack/Picture.h"

// Where each picture lies in the pages of an atlas.
struct Atlas {
  struct Place {
    int page = 0, x = 0, y = 0;
  };
  std::vector<Picture> pages;
  std::vector<Place> places;  // in the order of the pictures
};

// A picture as wide as the screen gets a page of its own, the others share pages.
Atlas Arrange(const std::vector<const Picture*>& pictures, double zoom);

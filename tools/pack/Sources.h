#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/assets/Manifest.h"

// One asset as it lies in the source folder.
struct Source {
  AssetKind kind;
  std::string path, key;  // as the package lists them
  std::string bytes;      // of sprites: the SVG, or for icons of a set the line that names them
  bool packageIcon = false;
};

// Everything under `assets`, by the name of the bundle in which it goes.
std::map<std::string, std::vector<Source>> CollectSources(const std::string& assets,
                                                          const std::string& fonts);

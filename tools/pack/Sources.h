#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "engine/assets/Manifest.h"

// One asset as it lies in the source folder.
struct Source {
  AssetKind kind;
  std::string path, key;  // as the package lists them
  std::string bytes;      // of pictures an SVG, or "set:icon" and a colour for one out of a package
  Manifest::Sprite sprite;  // its border
};

// All sources by the bundle in which they go. Assets that change together or are shown together
// share a bundle.
using Sources = std::map<std::string, std::vector<Source>>;

Sources CollectSources(const std::filesystem::path& assets, const std::filesystem::path& fonts);

// Throws when there is none.
std::string ReadFile(const std::filesystem::path& path);

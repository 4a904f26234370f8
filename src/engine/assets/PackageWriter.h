#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Package.h"

// Gathers one bundle with its part of the manifest.
class BundleWriter {
 public:
  // Returns the asset's number within the bundle.
  uint32_t Add(AssetKind kind, std::string_view path, std::string_view key, std::string_view bytes);
  // Bytes r, g, b, a with alpha multiplied in, rows from the top.
  uint32_t AddPage(std::string_view path, int width, int height, std::string_view pixels);
  uint32_t AddSprite(std::string_view path, std::string_view key, const Manifest::Sprite& sprite);

  // Writes "NAME-HASH.bundle"; a file of that name is already the same.
  Manifest Save(const std::string& folder, const std::string& name, uint8_t key = kBundleKey);

 private:
  uint32_t Add(AssetKind kind, std::string_view path, std::string_view key);
  void CloseBlock();

  Manifest manifest;
  std::string data, block;
  size_t firstOfBlock = 0;
};

// Writes the manifest of these bundles, then the version, and removes the files of older ones.
// Throws when two assets answer to one name.
void SavePackage(const std::string& folder, const std::vector<Manifest>& bundles);

uint64_t ContentHash(std::string_view bytes);

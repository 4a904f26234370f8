#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Package.h"

// Gathers one bundle with its part of the manifest.
class BundleWriter {
 public:
  void Add(AssetKind kind, std::string_view path, std::string_view key, std::string_view bytes);
  // Takes premultiplied RGBA pixels or a WebP file. Returns the page index for its sprites.
  uint32_t AddPage(std::string_view path, int width, int height, std::string_view bytes);
  void AddSprite(std::string_view path, std::string_view key, const Manifest::Sprite& sprite);

  // Writes "NAME-HASH.bundle" and returns its part of the manifest.
  Manifest Save(const std::string& folder, const std::string& name, uint8_t key = kBundleKey);

 private:
  Manifest::Asset& Add(AssetKind kind, std::string_view path, std::string_view key);
  void CloseBlock();

  Manifest manifest;
  std::string data, block;
  size_t firstOfBlock = 0;  // among the assets
};

// Makes these bundles the contents of the package in the folder, and removes those that it no
// longer needs. Throws when one name stands for two assets.
void SavePackage(const std::string& folder, const std::vector<Manifest>& bundles);

uint64_t ContentHash(std::string_view bytes);

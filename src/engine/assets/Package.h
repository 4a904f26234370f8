#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Manifest.h"

// Every byte of a bundle is stored XORed with this one.
constexpr uint8_t kBundleKey = 0x5A;

// A folder with three kinds of files: "version", which names the manifest; "VERSION.manifest",
// which lists everything; and the bundles. What is missing or damaged throws std::runtime_error
// with the file and the place.
class Package {
 public:
  Package() = default;
  Package(const std::string& folder, uint8_t bundleKey);
  // One whose files are spread over several folders, such as the application's and a folder of
  // updates. A bundle is read from the first that has it in its full size.
  Package(std::vector<std::string> folders, std::string version, SharedManifest manifest);

  const std::string& Version() const { return version; }
  const Manifest& Contents() const { return *manifest; }
  const SharedManifest& SharedContents() const { return manifest; }

  // By short key or by full path; `Find` gives nullptr when there is none.
  const Manifest::Asset* Find(std::string_view name) const;
  const Manifest::Asset& Get(std::string_view name) const;
  // The keys of all assets that lie in a folder of this name, such as "equipment".
  std::vector<std::string_view> Tagged(std::string_view tag) const;

  // These may run on any thread.
  std::string Read(const Manifest::Asset& asset) const;
  // Returns RGBA pixels with premultiplied alpha.
  std::vector<uint8_t> ReadPage(const Manifest::Asset& page) const;
  // Returns the compressed block in which the asset lies.
  std::string ReadPacked(const Manifest::Asset& asset) const;

 private:
  std::string DescribeDamage(const Manifest::Asset& asset) const;
  std::string PathOf(const Manifest::Bundle& bundle) const;

  std::vector<std::string> folders;
  std::string version;
  uint8_t bundleKey = kBundleKey;
  SharedManifest manifest = std::make_shared<Manifest>();
};

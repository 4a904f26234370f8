#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Package.h"

// The folder of downloaded files, which adds to the package that shipped with the application.
// Files are named after their content and checked against it, and "version" is written last, so
// that the package stays usable whenever the game is killed.
class PackageFolder {
 public:
  static constexpr const char* kPackageName = "WebPackage";

  struct File {
    std::string name;
    uint64_t size, hash;
  };

  PackageFolder() = default;
  PackageFolder(const std::string& saveFolder, std::string shippedVersion);

  // The version that was adopted last. It is the shipped one at first, and again after the
  // application has been replaced.
  std::string AdoptedVersion() const;
  const std::string& ShippedVersion() const { return shippedVersion; }

  // Null when it is missing or damaged.
  SharedManifest ReadManifest(const std::string& version) const;
  // The bundles that are neither shipped nor downloaded, or are damaged.
  std::vector<File> ListMissing(const Manifest& manifest);
  Package MakePackage(std::string version, SharedManifest manifest) const;

  // These return false when the folder can't be written.
  bool Store(const std::string& name, std::string_view bytes);
  // Makes this version the one of later starts, and removes the files that it doesn't need.
  bool Adopt(const std::string& version, const Manifest& manifest);

  static std::string ManifestName(const std::string& version) { return version + ".manifest"; }
  // Null unless the bytes are a valid manifest of this version.
  static SharedManifest DecodeManifest(const std::string& version, std::string_view bytes);

 private:
  std::string PathOf(const std::string& name) const;
  bool HasBundle(const File& file);

  std::string path, shippedVersion;
  std::set<std::string> verified;  // downloaded bundles whose content needn't be checked again
};

#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Manifest.h"

// The asset package as this device keeps it. Its files are named after what they hold, which is
// checked, and "version" changes last: whenever the game is killed, what is there stays whole.
class PackageFolder {
 public:
  struct File {
    std::string name;
    int64_t size;
    uint64_t hash;
  };

  explicit PackageFolder(std::string path) : path(std::move(path)) {}
  const std::string& Path() const { return path; }
  std::string Place(const std::string& file) const;

  // Takes over what the first screens need from the files that came with the application, if that
  // is new or something of it has been lost here.
  void Install(const std::string& shipped);

  // Empty when there is none.
  std::string Version() const;
  // Empty when it is missing or damaged.
  Manifest ReadManifest(const std::string& version) const;
  // What a package still lacks. Damaged files are removed.
  std::vector<File> Missing(const Manifest& manifest);
  bool IsComplete();

  bool IsSound(const File& file);

  // Makes this version the current one and removes what it doesn't need.
  bool Adopt(const std::string& version);

 private:
  std::string path;
  std::set<std::string> sound;  // checked since the start
};

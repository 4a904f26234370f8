#pragma once

#include <queue>
#include <string>
#include <vector>

#include "foundation/Singleton.h"

// The files of the asset package that ship inside the application. It may hold all of them, or
// only what the first screens need.
struct BuildinFileManifest {
  std::string folder;
  std::vector<std::string> BuildinFiles;  // in alphabetical order
};

namespace StreamingAssetsHelper {

// Lists the application's folder.
void Init(const std::string& folder);
const BuildinFileManifest& Files();
// Goes by the file's name alone: there is only one package.
bool FileExists(const std::string& packageName, const std::string& fileName);

}  // namespace StreamingAssetsHelper

// Answers the updater's question whether a file needs no download.
struct GameQueryServices {
  static bool QueryStreamingAssets(const std::string& packageName, const std::string& fileName) {
    return StreamingAssetsHelper::FileExists(packageName, fileName);
  }
};

// Holds the paths of the shipped files, for a platform that must fetch them before it can read
// them. This one reads them in place.
class PreLoadManager : public Singleton<PreLoadManager> {
 public:
  std::queue<std::string> preLoadAssets;

 private:
  friend class Singleton<PreLoadManager>;
  PreLoadManager();
};

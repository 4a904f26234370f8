/*
 * Keeps one list of the files in the shipped folder, for lookups by name and for the preload
 * queue. Init has to come before PreLoadManager is made, since its constructor copies the paths
 * just once.
 */
#include "boot/package/BuiltinFiles.h"

#include <algorithm>

#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace {

BuildinFileManifest builtinFiles;

}  // namespace

void StreamingAssetsHelper::Init(const std::string& folder) {
  builtinFiles = {folder, ::Files::List(folder)};
  for (auto& name : builtinFiles.BuildinFiles) Log::Debug("StreamingAssetsHelper.Init  {}", name);
}

const BuildinFileManifest& StreamingAssetsHelper::Files() { return builtinFiles; }

bool StreamingAssetsHelper::FileExists(const std::string&, const std::string& fileName) {
  // A binary search needs sorted names, so this relies on the order in which Init got them from
  // Files::List.
  bool exists = std::ranges::binary_search(builtinFiles.BuildinFiles, fileName);
  Log::Debug("{} FileExists == {}", fileName, exists ? "True" : "False");
  return exists;
}

PreLoadManager::PreLoadManager() {
  for (auto& name : builtinFiles.BuildinFiles) preLoadAssets.push(builtinFiles.folder + "/" + name);
}

#pragma once

#include <string>

#include "boot/package/PackageFolder.h"

// The asset package that the game plays with: the shipped one, or an update of it.
namespace GamePackage {

// Opens the shipped package and reads the build settings from it. Throws when it is unusable.
void Start(const std::string& shipped, const std::string& saveFolder);

// Updates need a resource server, and a save folder to be kept in.
bool CanUpdate();
PackageFolder& Downloads();

// Opens the version that was adopted last. When that is incomplete or can't show the first
// screens, the shipped one stays open.
void OpenAdopted();
// Returns false, and leaves the open package as it is, when this one can't show the first screens.
// What is on the screen stays.
bool TryOpen(const std::string& version, const SharedManifest& manifest);

}  // namespace GamePackage

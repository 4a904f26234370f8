#pragma once

#include <string>

#include "boot/PackageFolder.h"

// The asset package that the game plays with.
namespace GamePackage {

// Before the first scene. With a resource server the device keeps a package of its own in
// `folder`; without one the game reads what came with it.
void Start(const std::string& shipped, const std::string& folder);
PackageFolder& Kept();

// Reads the one in this folder from now on. What is on the screen stays.
void Open(const std::string& folder);

}  // namespace GamePackage

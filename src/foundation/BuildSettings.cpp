/*
 * Fills the global settings from the package and derives the version text from them.
 */
#include "foundation/BuildSettings.h"

#include "engine/assets/Assets.h"
#include "engine/json/Json.h"

namespace {

std::string buildVersion;

}  // namespace

void LoadBuildSettings() {
  // Starts from the defaults, so that a field missing from the text doesn't keep an earlier value.
  BuildSettings = {};
  Json::Read(Assets::Read("serverConfig"), BuildSettings);
  bool hasOwnText = Assets::Current().Find("version");
  buildVersion = hasOwnText ? Assets::Read("version") : "v" + BuildSettings.appVersion;
}

const std::string& VersionHelper::GetBuildVersion() { return buildVersion; }

#pragma once

#include "engine/base/Reflect.h"

struct GameConfig {
  int32_t id = 0;
  std::string name;
  std::string serverUrl;  // account service
  std::string appVersion;
  std::string resCDN;  // resource server
  std::string AppId;
  FIELDS(id, name, serverUrl, appVersion, resCDN, AppId)
};

// Set by whoever starts the game.
inline GameConfig BuildSettings;

namespace VersionHelper {

// As players read it.
inline std::string GetBuildVersion() { return "v" + BuildSettings.appVersion; }

}  // namespace VersionHelper

#pragma once

#include "engine/base/Reflect.h"

struct GameConfig {
  int32_t id = 0;
  std::string name;
  std::string serverUrl;  // of the account service, with a "/" at its end
  std::string appVersion;
  std::string resCDN;  // of the resource server, likewise; empty when there are no updates
  std::string AppId;
  std::string storeUrl;      // of the game's page in the store, sent along with shared pictures
  std::string translateUrl;  // of the service that translates chat messages
  // Written in the chat, these switch the log console on and off.
  std::string showLogCommand = "@showlog", stopLogCommand = "@stoplogs";
  FIELDS(id, name, serverUrl, appVersion, resCDN, AppId, storeUrl, translateUrl, showLogCommand,
         stopLogCommand)

  // Whether the account service runs inside the program. It asks for no passwords, because its
  // accounts protect nothing that the player of this device couldn't reach anyway.
  bool isServerBuiltIn = false;

  const std::string& ServerPath() const { return serverUrl; }
  const std::string& ResCDNPath() const { return resCDN; }
};

// The program's options may replace the addresses in it.
inline GameConfig BuildSettings;

// Reads the assets "serverConfig" and "version". The shipped package must be the open one: an
// update may not change where passwords are sent.
void LoadBuildSettings();

namespace VersionHelper {

// "v" and the application's version, unless the build brings a text of its own.
const std::string& GetBuildVersion();

}  // namespace VersionHelper

#pragma once

#include <string>

#include "boot/ZEPGameSDK.h"
#include "engine/base/Shared.h"
#include "records/Publisher.h"

// Starts the publisher's library, and keeps who has logged in there.
class ZEPController : public Component {
  COMPONENT(ZEPController, Component)
 public:
  // Lives on a node of its own through all scenes.
  static ZEPController& Instance();

  const std::string& CurrentLoginData() const { return currentLoginData; }
  // Rises with every login that the library reports, also when it is the same one again.
  int LoginCount() const { return loginCount; }
  const Ptr<ZEPSession>& CurrentSession() const { return currentSession; }
  void LogOut();

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  // The first login of a run goes on into the game by itself.
  Routine PlayOnce();
  void LoginByTorvinToken(const ZEPSession& session);
  void OnLogOutCompleted();

  Ptr<ZEPSession> currentSession;
  std::string currentLoginData;  // what the account service is told; empty without a login
  int loginCount = 0;
  int onLogin = 0, onLogout = 0;
};

#pragma once

#include <string>

#include "engine/base/Shared.h"
#include "features/account/ZEPGameSDK.h"
#include "records/services/Publisher.h"

// Starts the publisher's library, and keeps the session of the user who has logged in there.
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
  Routine PressPlayAfterFirstLogin();
  void LoginByTorvinToken(const ZEPSession& session);
  void OnLogOutCompleted();

  Ptr<ZEPSession> currentSession;
  std::string currentLoginData;  // the body for the account service; empty without a login
  int loginCount = 0;
  int onLogin = 0, onLogout = 0;
};

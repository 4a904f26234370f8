/*
 * Ties the publisher's library to the game's session. The library's signals lead to
 * LoginByTorvinToken and OnLogOutCompleted, which change the session and the login body together
 * and ask DataManager for a change of server when the user changes or logs out. When a bridge is
 * set, a routine also presses the login screen's button once, as soon as login data and a server
 * address are there.
 */
#include "boot/ZEPController.h"

#include "boot/LoginUI.h"
#include "data/DataManager.h"
#include "engine/json/Json.h"
#include "engine/scene/Scene.h"
#include "features/account/LoginManager.h"
#include "foundation/DeviceHelper.h"
#include "foundation/PersistentInstance.h"

COMPONENT_SOURCE(ZEPController)

ZEPController& ZEPController::Instance() {
  return PersistentInstance<ZEPController>("ZEPController");
}

void ZEPController::OnStart() {
  ZEPGameSDK::Init();
  ZEPGameSDK::SetAutoShowLoginDialog(true);
  ZEPGameSDK::SetKeepLoginSession(true);
  ZEPGameSDK::SetSDKButtonVisibility(true);
  // The ids are kept because OnDestroy needs them to remove these handlers, which capture this.
  onLogin = ZEPGameSDK::onLoginSuccess.Add(
      [this](const ZEPSession& session) { LoginByTorvinToken(session); });
  onLogout = ZEPGameSDK::onLogoutSuccess.Add([this] { OnLogOutCompleted(); });
  EventManager::LogEvent = [](const std::string& name, const EventManager::Parameters& parameters) {
    ZEPGameSDK::LogEvent(name, parameters);
  };
  // Without the library the player logs in by hand, and may choose a server before playing.
  if (ZEPGameSDK::Bridge) Start(PressPlayAfterFirstLogin());
}

void ZEPController::OnDestroy() {
  ZEPGameSDK::onLoginSuccess.Remove(onLogin);
  ZEPGameSDK::onLogoutSuccess.Remove(onLogout);
  EventManager::LogEvent = nullptr;
}

Routine ZEPController::PressPlayAfterFirstLogin() {
  co_await NextFrame();
  auto ready = [] {
    return LoginManager::Instance().UserLoginData && !DataManager::Instance().Http.HttpUrl.empty();
  };
  co_await ::Until(ready);
  // The login screen connects a new player by itself.
  if (LoginManager::Instance().UserLoginData->is_new == 1) co_return;
  // The scene may have changed during the wait, so the screen is looked up only now and may be
  // missing.
  if (Node* screen = Scene::Find("LoginUI")) screen->Get<LoginUI>()->ServerMessageBtnClick();
}

void ZEPController::LoginByTorvinToken(const ZEPSession& session) {
  currentLoginData = Json::Write(TorvinLoginData{.access_token = session.accessToken,
                                                 .device_id = DeviceHelper::GetIdfa(),
                                                 .email = session.email,
                                                 .login_type = session.loginType,
                                                 .user_id = session.userId,
                                                 .username = session.userName,
                                                 .verify_token = session.verifyToken});
  ++loginCount;
  // Has to be worked out before currentSession is replaced. A first login and a repeated login
  // with the same user id both give false, so only a switch from one user to another changes the
  // server.
  bool isAnother = currentSession && currentSession->userId != session.userId;
  currentSession = New<ZEPSession>(session);
  if (isAnother) DataManager::ChangeServer(&SessionFlags::IsSwitch);
}

// Clears the local state without telling the library. loginCount stays, so it goes on rising
// across logouts.
void ZEPController::LogOut() {
  currentSession = nullptr;
  currentLoginData.clear();
}

void ZEPController::OnLogOutCompleted() {
  LogOut();
  DataManager::ChangeServer(&SessionFlags::IsLogout);
}

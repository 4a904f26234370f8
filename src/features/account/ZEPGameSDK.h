#pragma once

#include <functional>
#include <string>
#include <variant>
#include <vector>

#include "data/EventManager.h"
#include "engine/base/Signal.h"
#include "engine/scene/Component.h"

struct ZEPSession;

// The bridge to the publisher's library for accounts and analytics. Without the library every call
// does nothing, and nobody ever logs in.
namespace ZEPGameSDK {

using Value = std::variant<bool, std::string>;
// Calls a static method of the library. The build that has one sets it.
extern std::function<Value(const std::string& method, const std::vector<Value>& arguments)> Bridge;

extern Signal<const ZEPSession&> onLoginSuccess;
extern Signal<> onLogoutSuccess;

void Init();
void SetAutoShowLoginDialog(bool autoShowLogin);
void SetKeepLoginSession(bool isKeepLoginSession);
void SetSDKButtonVisibility(bool isVisibility);
void SetRoleWithRoleName(const std::string& roleName, const std::string& roleID,
                         const std::string& serverName, const std::string& serverID);
void ShowLoginView();
void ShowAccountLinkView();
void ShowUserInfoView();
bool IsUserLoggedIn();
std::string GetUserInfo();
void Logout();
void SwitchAccount();
void LogEvent(const std::string& eventName);
void LogEvent(const std::string& eventName, const EventManager::Parameters& eventParameter);

}  // namespace ZEPGameSDK

// Takes the callbacks of the library, which calls them by name.
class ZEPGameSDKReceiver : public Component {
  COMPONENT(ZEPGameSDKReceiver, Component)
 public:
  bool Invoke(std::string_view operation, std::string_view argument) override;
};

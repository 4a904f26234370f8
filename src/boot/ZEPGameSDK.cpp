/*
 * Carries calls between the game and the publisher's library. The outgoing functions hand a method
 * name and arguments to Bridge through Call. Incoming messages arrive in
 * ZEPGameSDKReceiver::Invoke, on the node that Init makes, and a login or logout among them is
 * passed on through the two signals.
 */
#include "boot/ZEPGameSDK.h"

#include <map>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "records/Publisher.h"

namespace ZEPGameSDK {

std::function<Value(const std::string&, const std::vector<Value>&)> Bridge;
Signal<const ZEPSession&> onLoginSuccess;
Signal<> onLogoutSuccess;

namespace {

// Never fails towards the caller: when Bridge is empty, or answers with another type than Result,
// a default Result comes back. IsUserLoggedIn is then false and GetUserInfo an empty text.
template <class Result = std::string, class... Arguments>
Result Call(const char* method, const Arguments&... arguments) {
  if (!Bridge) return {};
  Value result = Bridge(method, {Value(arguments)...});
  auto* fitting = std::get_if<Result>(&result);
  return fitting ? *fitting : Result();
}

}  // namespace

void Init() {
  const char* name = "ZEPGameSDKReceiver";
  // Init may run again. The receiver is made only when no node has its name, while the library's
  // own Init is called each time.
  if (!Scene::Find(name)) {
    Node* receiver = Node::Make(name);
    receiver->Add<ZEPGameSDKReceiver>();
    Scene::Keep(receiver);
  }
  Call("Init");
  Log::Info("ZEP_VERSION 1.0.1");
}

void SetAutoShowLoginDialog(bool autoShowLogin) { Call("SetAutoShowLoginDialog", autoShowLogin); }
void SetKeepLoginSession(bool isKeepLoginSession) {
  Call("SetKeepLoginSession", isKeepLoginSession);
}
void SetSDKButtonVisibility(bool isVisibility) { Call("SetSDKButtonVisibility", isVisibility); }
void SetRoleWithRoleName(const std::string& roleName, const std::string& roleID,
                         const std::string& serverName, const std::string& serverID) {
  Call("SetRoleWithRoleName", roleName, roleID, serverName, serverID);
}
void ShowLoginView() { Call("ShowLoginView"); }
void ShowAccountLinkView() { Call("ShowAccountLinkView"); }
void ShowUserInfoView() { Call("ShowUserInfoView"); }
bool IsUserLoggedIn() { return Call<bool>("IsUserLoggedIn"); }
std::string GetUserInfo() { return Call("GetUserInfo"); }
void Logout() { Call("Logout"); }
void SwitchAccount() { Call("SwitchAccount"); }

void LogEvent(const std::string& eventName) { Call("LogEvent", eventName); }
void LogEvent(const std::string& eventName, const EventManager::Parameters& eventParameter) {
  std::string text;
  for (auto& [key, value] : eventParameter) {
    // The first pair opens the brace and later ones add a comma. The parameters level = 3 and mode
    // = hard become {"level": "3", "mode": "hard"}, with every value written as a text. Without
    // parameters text stays empty, and "{}" is sent below.
    text += text.empty() ? "{" : ", ";
    text += Json::Write(key) + ": " + Json::Write<std::string>(value);
  }
  Call("LogEvent", eventName, text.empty() ? "{}" : text + "}");
}

}  // namespace ZEPGameSDK

// The result tells whether the operation is known, not whether it worked. A login whose argument
// can't be read as a session raises no signal but still returns true, and an unknown operation
// returns false without a line in the log.
bool ZEPGameSDKReceiver::Invoke(std::string_view operation, std::string_view argument) {
  // The arguments of all other operations stay out of the log: they hold tokens or phone numbers.
  if (operation == "OnLogoutSuccess") {
    Log::Info("ZEPGameSDKReceiver:OnLogoutSuccess: {}", argument);
    ZEPGameSDK::onLogoutSuccess();
    return true;
  }
  // The second text is the name written to the log, which differs from the operation for the two
  // about phone numbers.
  static const std::map<std::string_view, std::string_view> loggedNames = {
      {"OnLoginSuccess", "OnLoginSuccess"},
      {"OnCloseLoginView", "OnCloseLoginView"},
      {"OnShareFacebookSuccess", "OnShareFacebookSuccess"},
      {"OnShareFacebookFail", "OnShareFacebookFail"},
      {"OnUpdatePhonenumber", "UpdatePhonenumber"},
      {"OnGetPhonenumber", "GetPhonenumber"},
      {"OnRatingSuccess", "OnRatingSuccess"},
      {"OnAccountLinkSuccess", "OnAccountLinkSuccess"}};
  auto known = loggedNames.find(operation);
  if (known == loggedNames.end()) return false;
  Log::Info("ZEPGameSDKReceiver: {}", known->second);
  ZEPSession session;
  if (operation == "OnLoginSuccess" && Json::Read(argument, session))
    ZEPGameSDK::onLoginSuccess(session);
  return true;
}

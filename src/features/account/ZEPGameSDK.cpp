/*
 * Carries calls between the game and the publisher's library. Outgoing calls all go through
 * CallLibrary, which packs the arguments into Values, hands them to Bridge and falls back to a
 * default result when no fitting answer comes. Incoming calls arrive by name at
 * ZEPGameSDKReceiver::Invoke, which turns a login or logout into a signal. Init makes the
 * receiver's node before it starts the library, so that the node is there when the first callback
 * comes.
 */
#include "features/account/ZEPGameSDK.h"

#include <map>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "records/services/Publisher.h"

COMPONENT_SOURCE(ZEPGameSDKReceiver)

namespace ZEPGameSDK {

std::function<Value(const std::string&, const std::vector<Value>&)> Bridge;
Signal<const ZEPSession&> onLoginSuccess;
Signal<> onLogoutSuccess;

namespace {

template <class Result = std::string, class... Arguments>
Result CallLibrary(const char* method, const Arguments&... arguments) {
  if (!Bridge) return {};
  Value result = Bridge(method, {Value(arguments)...});
  // An answer of the other type counts as none: text where a bool is asked for gives false, and a
  // bool where text is asked for gives an empty string.
  auto* fitting = std::get_if<Result>(&result);
  return fitting ? *fitting : Result();
}

}  // namespace

void Init() {
  const char* name = "ZEPGameSDKReceiver";
  // A repeated Init finds the node by its name and adds no second receiver, but still calls the
  // library's Init again.
  if (!Scene::Find(name)) {
    Node* receiver = Node::Make(name);
    receiver->Add<ZEPGameSDKReceiver>();
    Scene::Keep(receiver);
  }
  CallLibrary("Init");
  Log::Info("ZEP_VERSION 1.0.1");
}

void SetAutoShowLoginDialog(bool autoShowLogin) {
  CallLibrary("SetAutoShowLoginDialog", autoShowLogin);
}
void SetKeepLoginSession(bool isKeepLoginSession) {
  CallLibrary("SetKeepLoginSession", isKeepLoginSession);
}
void SetSDKButtonVisibility(bool isVisibility) {
  CallLibrary("SetSDKButtonVisibility", isVisibility);
}
void SetRoleWithRoleName(const std::string& roleName, const std::string& roleID,
                         const std::string& serverName, const std::string& serverID) {
  CallLibrary("SetRoleWithRoleName", roleName, roleID, serverName, serverID);
}
void ShowLoginView() { CallLibrary("ShowLoginView"); }
void ShowAccountLinkView() { CallLibrary("ShowAccountLinkView"); }
void ShowUserInfoView() { CallLibrary("ShowUserInfoView"); }
bool IsUserLoggedIn() { return CallLibrary<bool>("IsUserLoggedIn"); }
std::string GetUserInfo() { return CallLibrary("GetUserInfo"); }
void Logout() { CallLibrary("Logout"); }
void SwitchAccount() { CallLibrary("SwitchAccount"); }

void LogEvent(const std::string& eventName) { CallLibrary("LogEvent", eventName); }
void LogEvent(const std::string& eventName, const EventManager::Parameters& eventParameter) {
  std::string text;
  for (auto& [key, value] : eventParameter) {
    // The first pair opens the brace and each later one brings its own comma. Values are written
    // as strings, so level 5 and stage 2 give {"level": "5", "stage": "2"}.
    text += text.empty() ? "{" : ", ";
    text += Json::Write(key) + ": " + Json::Write<std::string>(value);
  }
  CallLibrary("LogEvent", eventName, text.empty() ? "{}" : text + "}");
}

}  // namespace ZEPGameSDK

bool ZEPGameSDKReceiver::Invoke(std::string_view operation, std::string_view argument) {
  // The arguments of all other operations stay out of the log: they hold tokens or phone numbers.
  if (operation == "OnLogoutSuccess") {
    Log::Info("ZEPGameSDKReceiver:OnLogoutSuccess: {}", argument);
    ZEPGameSDK::onLogoutSuccess();
    return true;
  }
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
  // An operation that isn't in the table is reported as not handled, so a new callback needs an
  // entry here first.
  if (known == loggedNames.end()) return false;
  Log::Info("ZEPGameSDKReceiver: {}", known->second);
  ZEPSession session;
  // A session that can't be read raises no signal, yet the operation still counts as handled.
  if (operation == "OnLoginSuccess" && Json::Read(argument, session))
    ZEPGameSDK::onLoginSuccess(session);
  return true;
}

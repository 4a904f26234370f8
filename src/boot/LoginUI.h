#pragma once

#include <functional>
#include <string>

#include "engine/base/EventBus.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Toggle.h"
#include "records/services/Account.h"

struct GamePlayerData;

namespace GameEventDef {

EVENT(EVENT_WX_SDK_INIT)

}  // namespace GameEventDef

// A state that isn't a number counts as 1, which is open.
int32_t ServerStateCode(const std::string& state);
// The picture for the state of a server; empty for one that has none.
std::string ServerStateIcon(const std::string& state);

// The login screen. It logs in through the publisher's library or with an account and a password,
// lets the player choose a server, and connects to it.
class LoginUI : public ElementHost {
  COMPONENT(LoginUI, ElementHost)
 public:
  using LoginAction = std::function<void(const Ptr<GamePlayerData>&)>;

  // Sets the callback for when the game server has sent the player's state.
  void onLoginClick(LoginAction continuation) { loginAction = std::move(continuation); }

  // Begins a fresh login.
  void OpenNativeUI();
  // Shows the server panel for the account that is logged in already.
  void OpenServerMessage();
  // Shows the form for account and password.
  void ShowLegacyLoginUI();
  void LoginByTorvinToken(const std::string& loginData);
  void ServerMessageBtnClick();

  // Takes the callbacks of the web platform.
  bool Invoke(std::string_view operation, std::string_view argument) override;

 protected:
  void OnCreate() override;

 private:
  static bool AsksForPassword();
  void ShowFormFor(const std::string& account);
  // Offers the account that was left before this one.
  void ShowOtherAccount();
  void ShowForm(bool isShown);
  // Nothing is sent before the player accepts the agreements.
  void AskForConsent(const std::function<void()>& onConsent = {});
  void loginBtnClick();
  void LoginTorvinBtnClick();
  void OtherAccountBtnClick();
  Routine WaitForPublisher();
  void SuggestLastAccount(const std::string& unknown);
  void OnLoginReply(const Ptr<UserLoginData>& data);
  Routine PreselectServer();
  Routine LoadServers();  // retries until the list has a server
  Routine OfferOtherAccount();
  void ShowServerPanel();
  void selectServerBtnClick();
  void AskWhetherServerIsBack();
  Routine ConnectToChosenServer();
  void ChooseServer(const ServereData& server);

  LoginAction loginAction;
  Ptr<UserLoginData> userLoginData;      // of this screen's own login
  std::string serverStatus, serverName;  // of the chosen server; empty when none was shown
  std::string keptPassword;              // of the remembered account
  std::string suggestedAccount;          // what the form showed by itself
  bool isLoginIn = false;
  RoutineHandle preselecting, connecting;

  Element<TextInput> accountInput{this, "AccountInput"}, passwordInput{this, "PasswordInput"};
  Element<Node> inputBox{this, "InputBox"}, serverPanel{this, "ServerMessage"};
  Element<Button> loginBtn{this, "LoginBtn"}, playBtn{this, "ServerMessageBtn"},
      selectServerBtn{this, "SelectServerBtn"}, otherAccountBtn{this, "OtherAccountBtn"},
      sixteenBtn{this, "SixteenBtn"}, announcementBtn{this, "AnnouncementBtn"};
  Element<Text> serverNameText{this, "ServerName"}, agreeText{this, "AgreeText"};
  Element<Image> serverIcon{this, "ServerIcon"};
  Element<Toggle> agreeCheckbox{this, "AgreeCheckbox"};
};

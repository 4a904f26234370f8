#pragma once

#include <functional>
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Toggle.h"
#include "records/Account.h"

struct GamePlayerData;

// A state that isn't a number counts as 1, which is open.
int32_t ServerStateCode(const std::string& state);
// The picture for the state of a server; empty for one that has none.
std::string ServerStateIcon(const std::string& state);

// From no login to a game server: by the publisher's library, or with an account and a password.
class LoginUI : public ElementHost {
  COMPONENT(LoginUI, ElementHost)
 public:
  using LoginAction = std::function<void(const Ptr<GamePlayerData>&)>;

  // Called once the player's state has come.
  void onLoginClick(LoginAction continuation) { loginAction = std::move(continuation); }

  void OpenNativeUI();       // to log in
  void OpenServerMessage();  // to choose a server with the login that is there
  void ShowLegacyLoginUI();  // the account form
  void LoginByTorvinToken(const std::string& loginData);
  void ServerMessageBtnClick();

  // What the host of the web build reports.
  bool Invoke(std::string_view operation, std::string_view argument) override;

 protected:
  void OnCreate() override;

 private:
  void loginBtnClick();
  void LoginTorvinBtnClick();
  Routine WaitForPublisher();
  void OnLoginReply(const Ptr<UserLoginData>& data);
  Routine FindServer();
  Routine LoadServers();  // until there is one
  void ShowServerPanel();
  void selectServerBtnClick();
  Routine Connect();
  void Choose(const ServereData& server);

  LoginAction loginAction;
  Ptr<UserLoginData> userLoginData;  // of this screen's own login
  std::string serverStatus;          // of the chosen server
  bool isLoginIn = false;
  RoutineHandle connecting;

  Element<TextInput> accountInput{this, "AccountInput"}, passwordInput{this, "PasswordInput"};
  Element<Node> inputBox{this, "InputBox"}, serverPanel{this, "ServerMessage"};
  Element<Button> loginBtn{this, "LoginBtn"}, playBtn{this, "ServerMessageBtn"},
      selectServerBtn{this, "SelectServerBtn"}, sixteenBtn{this, "SixteenBtn"},
      announcementBtn{this, "AnnouncementBtn"};
  Element<Text> serverNameText{this, "ServerName"}, agreeText{this, "AgreeText"};
  Element<Image> serverIcon{this, "ServerIcon"};
  Element<Toggle> agreeCheckbox{this, "AgreeCheckbox"};
};

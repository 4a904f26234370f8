#include "boot/LoginUI.h"

#include <fmt/format.h>

#include <algorithm>

#include "boot/SelectServerUIView.h"
#include "boot/ZEPController.h"
#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/Preferences.h"
#include "engine/base/Texts.h"
#include "engine/base/Utf8.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Answer.h"
#include "engine/ui/Pointer.h"
#include "features/account/LoginManager.h"
#include "features/account/ZEPGameSDK.h"
#include "features/settings/Notices.h"
#include "foundation/BuildSettings.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Trace.h"
#include "net/Receiving.h"
#include "net/RequestManager.h"
#include "records/Player.h"
#include "records/Settings.h"
#include "records/services/Publisher.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/common/NetLoadingUI.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(LoginUI)

namespace {

constexpr const char* kAgreed = "PrivacyAgreement";
constexpr const char* kAccount = "local_account";
const std::string kMaintenance = "3", kNoPurchases = "2";

Ptr<ServereData> FirstOf(const List<Ptr<ServereData>>& servers) {
  return servers.empty() ? nullptr : servers[0];
}

Ptr<ServereData> FindLastServer(const Ptr<UserLoginData>& login, const ServerMessageData& list) {
  if (login && !login->url.empty())
    return New<ServereData>(login->server_name, login->server_id, login->url,
                            std::to_string(login->port), login->server_status, "", "",
                            login->pay_status);
  if (list.last_login_server) return list.last_login_server;
  auto own = FirstOf(list.my_server_list);
  return own ? own : FirstOf(list.server_list);
}

// Returns none for an address that the last list doesn't have.
Ptr<ServereData> FindServer(const std::string& url, const std::string& port) {
  auto& servers = LoginManager::Instance().ServerMessageData->server_list;
  auto found = std::ranges::find_if(
      servers, [&](auto& each) { return each->url == url && each->port == port; });
  return found == servers.end() ? nullptr : *found;
}

// The built-in server's address changes with its port.
std::string AccountKey() {
  std::string key = kAccount;
  return BuildSettings.isServerBuiltIn ? key : key + " " + BuildSettings.serverUrl;
}

// The present account comes first, and "Other account" offers the second.
std::vector<std::string> AccountsAt(const std::string& key) {
  std::string lines = Preferences::GetText(key);
  auto accounts = Utf8::Split(lines, '\n');
  return {accounts.begin(), accounts.end()};
}

std::string RememberedAccount() {
  auto accounts = AccountsAt(AccountKey());
  // Older versions kept one account for all services.
  if (accounts.empty()) accounts = AccountsAt(kAccount);
  return accounts.empty() ? "" : accounts[0];
}

// Returns an empty text if no other one is known.
std::string AccountBefore() {
  auto accounts = AccountsAt(AccountKey());
  return accounts.size() > 1 ? accounts[1] : "";
}

void RememberAccount(const std::string& account, const std::string& password) {
  auto accounts = AccountsAt(AccountKey());
  if (account == AccountBefore()) {
    // Whoever takes each one that is offered comes past all of them.
    std::ranges::rotate(accounts, accounts.begin() + 1);
  } else {
    std::erase(accounts, account);
    accounts.insert(accounts.begin(), account);
  }
  Preferences::SetText(AccountKey(), fmt::format("{}", fmt::join(accounts, "\n")));
  if (!BuildSettings.isServerBuiltIn)
    Platform::KeepPassword(BuildSettings.serverUrl, account, password);
}

// Says it in words too, because the field may have the focus already.
void AskFor(TextInput* field, const char* textKey) {
  field->Focus();
  Toast::ShowToast(Texts::Get("Login", textKey));
}

}  // namespace

int32_t ServerStateCode(const std::string& state) {
  int32_t code = 1;
  return Utf8::ParseNumber(state, code) ? code : 1;
}

std::string ServerStateIcon(const std::string& state) {
  switch (ServerStateCode(state)) {
    case 1: return "loading_point_02";
    case 2: return "loading_point_03";
    case 3: return "loading_point_00";
    case 4: return "loading_point_01";
    default: return "";
  }
}

void LoginUI::OnCreate() {
  loginBtn->OnClick([this] { LoginTorvinBtnClick(); });
  playBtn->OnClick([this] { ServerMessageBtnClick(); });
  selectServerBtn->OnClick([this] { selectServerBtnClick(); });
  otherAccountBtn->OnClick([this] { OtherAccountBtnClick(); });
  accountInput->OnFocus([this](auto& account) { accountInput->Select(0, account.size()); });
  // The kept password isn't that of the name which the player types.
  accountInput->OnChange([this](const std::string&) {
    if (passwordInput->GetText() == keptPassword) passwordInput->SetText("");
  });
  accountInput->OnSubmit([this](const std::string&) {
    if (AsksForPassword() && passwordInput->GetText().empty()) return passwordInput->Focus();
    loginBtnClick();
  });
  passwordInput->OnSubmit([this](const std::string&) { loginBtnClick(); });

  announcementBtn->OnClick([] {
    Utils::ReportGameEvent("open_notice_window");
    UIManager::Instance().Open<AnnouncementUIContext>(NoticeMode::Notice);
  });
  sixteenBtn->OnClick(OpenScreen<SixteenTaboosUIContext>);

  agreeText->node->Get<Button>()->OnClick([this] {
    int link = agreeText->LinkIndexAt(Pointer::Position());
    if (link == 0) UIManager::Instance().Open<UserAgreementUIContext>();
    if (link == 1) UIManager::Instance().Open<PrivacyAgreementUIContext>();
  });
  bool hasPlayed = bool(SettingDataManager::Instance().SettingData);
  agreeCheckbox->SetOnSilently(Preferences::GetInt(kAgreed, hasPlayed) == 1);
  agreeCheckbox->OnChange([](bool agreed) { Preferences::SetInt(kAgreed, agreed); });
}

void LoginUI::OpenNativeUI() {
  Utils::ReportGameEvent("openLoginWindow");
  serverPanel->SetActive(false);
  if (ZEPGameSDK::Bridge) {
    Start(WaitForPublisher());
  } else if (DataManager::Instance().Flags.IsSwitch) {
    ShowOtherAccount();
  } else {
    ShowLegacyLoginUI();
  }
}

bool LoginUI::AsksForPassword() { return !BuildSettings.isServerBuiltIn; }

void LoginUI::ShowLegacyLoginUI() { ShowFormFor(RememberedAccount()); }

void LoginUI::ShowFormFor(const std::string& account) {
  bool isFirstLogin = account.empty();
  suggestedAccount =
      isFirstLogin && !AsksForPassword() ? Texts::Get("Login", "first_account") : account;
  accountInput->SetText(suggestedAccount);
  passwordInput->SetText("");
  passwordInput->node->SetActive(AsksForPassword());
  loginBtn->RemoveAllClicks();
  loginBtn->OnClick([this] { loginBtnClick(); });
  ShowForm(true);
  serverPanel->SetActive(false);
  if (isFirstLogin) return accountInput->Focus();
  // Whoever comes back from the game may want another account.
  bool logsInAgain = agreeCheckbox->IsOn() && !DataManager::Instance().Flags.InitServer &&
                     !LoginManager::Instance().UserLoginData;
  if (AsksForPassword()) {
    passwordInput->Focus();
    Platform::FindPassword(
        BuildSettings.serverUrl, account, WhileOpen([=, this](const std::string& password) {
          bool hasTyped = !passwordInput->GetText().empty() || accountInput->GetText() != account;
          if (password.empty() || hasTyped) return;
          keptPassword = password;
          passwordInput->SetText(password);
          bool choosesAnother = Pointer::Selected() == accountInput.Get();
          if (logsInAgain && !choosesAnother) loginBtnClick();
        }));
  } else if (logsInAgain) {
    ShowForm(false);
    loginBtnClick();
  }
}

void LoginUI::ShowForm(bool isShown) {
  inputBox->SetActive(isShown);
  loginBtn->node->SetActive(isShown);
}

void LoginUI::OtherAccountBtnClick() {
  preselecting.Stop();
  isLoginIn = false;
  if (ZEPGameSDK::Bridge) return ZEPGameSDK::SwitchAccount();
  ShowOtherAccount();
}

void LoginUI::ShowOtherAccount() {
  std::string before = AccountBefore();
  ShowFormFor(before.empty() ? RememberedAccount() : before);
  accountInput->Focus();
  if (AsksForPassword()) return;
  // Older versions kept only the present account, so the server may know others.
  std::string known = Preferences::GetText(AccountKey()), shown = accountInput->GetText();
  LoginManager::Instance().FindLastAccount(this, known, [=, this](const std::string& other) {
    if (other.empty() || accountInput->GetText() != shown) return;
    accountInput->SetText(suggestedAccount = other);
    accountInput->Select(0, other.size());
  });
}

void LoginUI::AskForConsent(const std::function<void()>& onConsent) {
  UIManager::Instance().Open<CommonAlertUIContext>(
      AlertArguments{.content = Texts::Get("Login", "agree_question"),
                     .confirm = Texts::Get("Login", "agree"),
                     .onConfirm = WhileOpen([=, this] {
                       agreeCheckbox->SetOn(true);
                       if (onConsent) onConsent();
                     })});
}

void LoginUI::LoginTorvinBtnClick() {
  if (!agreeCheckbox->IsOn()) return AskForConsent();
  if (!isLoginIn) ZEPGameSDK::ShowLoginView();
}

Routine LoginUI::WaitForPublisher() {
  loginBtn->node->SetActive(true);
  int triedLogin = 0;
  auto hasNewLogin = [&] {
    auto& publisher = ZEPController::Instance();
    return !isLoginIn && agreeCheckbox->IsOn() && !publisher.CurrentLoginData().empty() &&
           publisher.LoginCount() != triedLogin;
  };
  while (true) {
    co_await ::Until(hasNewLogin);
    if (userLoginData) co_return;
    triedLogin = ZEPController::Instance().LoginCount();
    LoginByTorvinToken(ZEPController::Instance().CurrentLoginData());
  }
}

void LoginUI::LoginByTorvinToken(const std::string& loginData) {
  isLoginIn = true;
  loginBtn->node->SetActive(false);
  NetLoadingUI::ShowLoading("Login");
  LoginManager::Instance().LoginTorvin(
      this, loginData, [this](const Ptr<UserLoginData>& data) { OnLoginReply(data); });
}

void LoginUI::loginBtnClick() {
  // A phone's keyboard adds a space to the word that it suggests.
  std::string account(Utf8::Trim(accountInput->GetText())), password = passwordInput->GetText();
  if (account.empty()) return AskFor(accountInput, "account_missing");
  if (AsksForPassword() && password.empty()) return AskFor(passwordInput, "password_missing");
  if (!agreeCheckbox->IsOn()) return AskForConsent([this] { loginBtnClick(); });
  if (std::exchange(isLoginIn, true)) return;
  NetLoadingUI::ShowLoading("Login");
  auto onReply = [=, this](const Ptr<UserLoginData>& data) {
    // Only a good login is remembered: a bad one may have the password in the account's field.
    if (data) {
      RememberAccount(account, password);
      keptPassword = password;
    }
    OnLoginReply(data);
  };
  LoginData form{.account = account, .password = password, .version = BuildSettings.appVersion};
  auto create = WhileOpen([=, this] {
    NetLoadingUI::ShowLoading("Login");
    LoginManager::Instance().CreateAccount(this, form, onReply);
  });
  auto refuse = WhileOpen([this] { OnLoginReply(nullptr); });
  auto askToCreate = [=, this] {
    // It wasn't the player who has chosen this name.
    if (account == suggestedAccount) return SuggestLastAccount(account);
    NetLoadingUI::HideLoading("Login");
    UIManager::Instance().Open<CommonAlertUIContext>(
        AlertArguments{.content = Localize("Login/create_account", Texts::Literal(account)),
                       .confirm = Texts::Get("Login", "create"),
                       .onConfirm = create,
                       .onCancel = refuse,
                       .onClose = refuse});
  };
  LoginManager::Instance().Login(this, form, onReply, askToCreate);
}

void LoginUI::SuggestLastAccount(const std::string& unknown) {
  LoginManager::Instance().FindLastAccount(this, unknown, [this](const std::string& account) {
    suggestedAccount = account;
    accountInput->SetText(account);
    OnLoginReply(nullptr);
  });
}

void LoginUI::OnLoginReply(const Ptr<UserLoginData>& data) {
  NetLoadingUI::HideLoading("Login");
  if (!data) {
    isLoginIn = false;
    // The publisher's library has a form of its own.
    if (ZEPGameSDK::Bridge) return loginBtn->node->SetActive(true);
    ShowForm(true);
    passwordInput->Select(0, passwordInput->GetText().size());
    (AsksForPassword() ? passwordInput : accountInput)->Focus();
    return;
  }
  userLoginData = data;
  OpenServerMessage();
}

void LoginUI::OpenServerMessage() { preselecting = Start(PreselectServer()); }

Routine LoginUI::PreselectServer() {
  ShowForm(false);
  serverPanel->SetActive(false);
  co_await LoadServers();
  Utils::ReportGameEvent("server_back_server_list");
  ChooseServer(*FindLastServer(userLoginData, *LoginManager::Instance().ServerMessageData));
  // A new player is connected at once, to the server that the account service has chosen, whatever
  // state that reports.
  if (userLoginData && userLoginData->is_new == 1) {
    serverStatus.clear();
    serverName.clear();
    ServerMessageBtnClick();
  }
  if (!connecting.Running()) ShowServerPanel();
}

void LoginUI::ShowServerPanel() {
  serverPanel->SetActive(true);
  isLoginIn = false;
  Utils::ReportGameEvent("openServerMainWindow");
}

Routine LoginUI::LoadServers() {
  constexpr double kLongestPause = 4;
  NetLoadingUI::ShowLoading("Login");
  RoutineHandle offer = Start(OfferOtherAccount());
  for (double pause = 0.5;; pause = std::min(pause * 2, kLongestPause)) {
    Answer<Ptr<ServerMessageData>> list;
    LoginManager::Instance().GetServerMessage(this, list);
    co_await list.Come();
    if (*list && !(*list)->server_list.empty()) break;
    co_await RealSeconds(pause);
  }
  offer.Stop();
  UIManager::Instance().Close<CommonAlertUIContext>();
  NetLoadingUI::HideLoading("Login");
}

Routine LoginUI::OfferOtherAccount() {
  constexpr double kPatience = 10;
  while (true) {
    co_await RealSeconds(kPatience);
    NetLoadingUI::HideLoading("Login");
    Answer<bool> waits;
    auto wait = [waits] { waits(true); };
    UIManager::Instance().Open<CommonAlertUIContext>(
        AlertArguments{.content = Texts::Get("Login", "no_servers"),
                       .cancel = Texts::Get("Login", "other_account"),
                       .onConfirm = wait,
                       .onCancel = [waits] { waits(false); },
                       .onClose = wait});
    co_await waits.Come();
    if (!*waits) co_return OtherAccountBtnClick();
    NetLoadingUI::ShowLoading("Login");
  }
}

void LoginUI::ChooseServer(const ServereData& server) {
  serverStatus = server.server_status;
  serverName = server.server_name;
  DataManager::SetShowPurchaseEntrance(server.pay_status != kNoPurchases);
  serverNameText->SetText(server.server_name);
  serverIcon->SetSprite(ServerStateIcon(serverStatus));

  // The connection's id and name come from the list: a login reply may lack them.
  auto known = FindServer(server.url, server.port);
  if (!known) known = LoginManager::Instance().ServerMessageData->server_list[0];
  DataManager::Instance().SetHttpUrl(server.port, server.url, known->server_id, known->server_name);
}

void LoginUI::selectServerBtnClick() {
  Utils::ReportGameEvent("openServerLisWindow");
  SelectServerUIView::Callback chosen = WhileOpen([this](const Ptr<ServereData>& server) {
    Utils::ReportGameEvent("selectServer");
    if (server) ChooseServer(*server);
  });
  UIManager::Instance().Open<SelectServerUIContext>(LoginManager::Instance().ServerMessageData,
                                                    chosen);
}

void LoginUI::ServerMessageBtnClick() {
  auto& login = LoginManager::Instance().UserLoginData;
  if (!login || connecting.Running()) return;
  EventManager::PushEventClickStart(serverNameText->GetText(),
                                    login->server_id + std::to_string(login->uid));
  if (serverStatus == kMaintenance) return AskWhetherServerIsBack();
  if (!agreeCheckbox->IsOn()) return AskForConsent([this] { ServerMessageBtnClick(); });
  connecting = Start(ConnectToChosenServer());
}

// The maintenance may have ended since the list was loaded.
void LoginUI::AskWhetherServerIsBack() {
  auto& manager = LoginManager::Instance();
  auto onList = [this, known = manager.ServerMessageData](const Ptr<ServerMessageData>& list) {
    NetLoadingUI::HideLoading("Login");
    if (!list || list->server_list.empty()) LoginManager::Instance().ServerMessageData = known;
    auto& chosen = DataManager::Instance().Http;
    if (auto server = FindServer(chosen.HttpUrl, std::to_string(chosen.HttpPort)))
      ChooseServer(*server);
    if (serverStatus != kMaintenance) return ServerMessageBtnClick();
    Toast::ShowToast(Texts::Get("Login", "server_maintenance"), 2);
  };
  NetLoadingUI::ShowLoading("Login");
  manager.GetServerMessage(this, onList);
}

Routine LoginUI::ConnectToChosenServer() {
  constexpr double kTimeout = 15;
  NetLoadingUI::ShowLoading("Connect");
  auto& data = DataManager::Instance();
  data.RegisterEvent();
  auto onConnected = WhileOpen([this] {
    connecting.Stop();
    if (!serverName.empty()) DataManager::SetServerName(serverName);
    loginAction(DataManager::Instance().ServerData);
  });
  RequestManager::Instance().ConnectToServer(data.Http.HttpUrl, data.Http.HttpPort,
                                             LoginManager::Instance().UserLoginData->access_token,
                                             onConnected);
  co_await RealSeconds(kTimeout);
  // The player's state takes longer on a slow line.
  while (TcpNetworkClient::IsReceiving()) co_await NextFrame();
  // A connection that failed before the timeout has shown its own notice.
  if (!RequestManager::Instance().IsBeginning()) co_return;
  RequestManager::Instance().DisConnectServer();
  NetLoadingUI::HideLoading("Connect");
  ShowServerPanel();
  Toast::ShowToast(Texts::Get("Login", "no_answer"));
}

bool LoginUI::Invoke(std::string_view operation, std::string_view argument) {
  if (operation == "SDKLoginCallback") {
    NetLoadingUI::ShowLoading("Login");
  } else if (operation == "SDKLoginFailureCallback") {
    NetLoadingUI::HideLoading("Login");
  } else if (operation == "LoginFailure") {
    Utils::ReportGameEvent("start_sdk_login_error");
    auto reply = Utils::ToJson<JsResponse<JsVoid>>(argument);
    Toast::ShowToast(
        Localize("Common/labelled", Localize("Login/login_failed"), reply ? reply->message : ""));
    isLoginIn = false;
    NetLoadingUI::HideLoading("Login");
  } else if (operation == "InitSdkFinish") {
    auto reply = Utils::ToJson<JsResponse<JsInitData>>(argument);
    if (reply && reply->resultCode == 1) {
      loginBtnClick();
      Events.Raise(GameEventDef::EVENT_WX_SDK_INIT);
    } else {
      NetLoadingUI::HideLoading("Login");
      Toast::ShowToast(Format("Platform login error-code:{0},msg: {1}",
                              reply ? reply->resultCode : 0, reply ? reply->message : ""));
    }
  } else {
    return operation == "SDKLogin";
  }
  return true;
}

#pragma once

#include <functional>
#include <string>

#include "engine/base/Object.h"
#include "foundation/Singleton.h"
#include "records/services/Account.h"

struct HttpRequest;

// The client of the account service, which keeps its last replies. A callback runs exactly once,
// with nullptr when the request has failed, unless its owner has been destroyed.
class LoginManager : public Singleton<LoginManager> {
 public:
  using Owner = Ref<Object>;
  using OnLogin = std::function<void(const Ptr<::UserLoginData>&)>;
  using OnServers = std::function<void(const Ptr<::ServerMessageData>&)>;
  using OnAnnouncements = std::function<void(const List<Ptr<AnnouncementData>>&)>;

  std::string https, app_id, appVersion;  // from the build settings
  Ptr<::UserLoginData> UserLoginData;
  Ptr<::ServerMessageData> ServerMessageData;
  List<Ptr<AnnouncementData>> AnnouncementDataList;

  // Takes the address, the application's id and its version from the build settings.
  void initConfig();

  // A refusal is also shown to the player. With `onUnknown`, it is called in place of the callback
  // when the built-in server doesn't know the account, which `CreateAccount` then makes.
  void Login(Owner owner, LoginData data, OnLogin callback, std::function<void()> onUnknown = {});
  void CreateAccount(Owner owner, LoginData data, OnLogin callback);
  // Asks the built-in server which account besides those, one a line, played last. The name is
  // empty when there is none.
  void FindLastAccount(Owner owner, const std::string& besides,
                       std::function<void(const std::string&)> callback);
  // `loginData` is a TorvinLoginData written as JSON.
  void LoginTorvin(Owner owner, const std::string& loginData, OnLogin callback);
  // Fetches the server list for the account of the last login.
  void GetServerMessage(Owner owner, OnServers callback);
  void GetAnnouncement(Owner owner, OnAnnouncements callback);

 private:
  friend class Singleton<LoginManager>;
  LoginManager() = default;
  void OnSingletonInit() override { initConfig(); }
  void SendLogin(Owner owner, const std::string& path, const std::string& body, OnLogin callback,
                 std::function<void()> onUnknown = {});
};

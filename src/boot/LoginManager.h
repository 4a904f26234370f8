#pragma once

#include <functional>
#include <string>

#include "engine/base/Object.h"
#include "foundation/Singleton.h"
#include "records/Account.h"

struct HttpRequest;

// Asks the account service, and keeps its last answers. The callbacks run exactly once unless the
// owner has gone, with nothing when there is no answer.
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

  // A refusal is also shown to the player.
  void Login(Owner owner, LoginData data, OnLogin callback);
  // With the finished text of a TorvinLoginData.
  void LoginTorvin(Owner owner, const std::string& loginData, OnLogin callback);
  // For the account of the last login.
  void GetServerMessage(Owner owner, OnServers callback);
  void GetAnnouncement(Owner owner, OnAnnouncements callback);

 private:
  friend class Singleton<LoginManager>;
  LoginManager() = default;
  void OnSingletonInit() override { initConfig(); }
  void Admit(Owner owner, const std::string& path, const std::string& body, OnLogin callback);
};

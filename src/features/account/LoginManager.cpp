#include "features/account/LoginManager.h"

#include "data/EventManager.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Texts.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/net/Http.h"
#include "foundation/BuildSettings.h"
#include "foundation/DeviceHelper.h"
#include "foundation/utils/Trace.h"
#include "net/Packets.h"
#include "ui/common/Toast.h"

namespace {

constexpr double kTimeout = 10;        // seconds without a byte
constexpr double kLongestAnswer = 15;  // seconds in all
constexpr uint64_t kLargestAnswer = 1 << 20;
constexpr float kReadingTime = 3;

// Calls `done` with the answer, or with nullptr when none came.
template <class Data>
void RequestJson(Ref<Object> owner, HttpRequest request,
                 std::function<void(const ResponsePacket<Data>* answer)> done) {
  request.timeout = kTimeout;
  request.limit = kLargestAnswer;
  request.isOverdue = [since = Time::Real()] { return Time::Real() - since > kLongestAnswer; };
  Net::Fetch(request, owner, [url = request.url, done](const HttpReply& reply) {
    // Of all replies only the server list is known to hold no secret.
    if (reply && std::is_same_v<Data, Ptr<ServerMessageData>>) Utils::Log(reply.text);
    ResponsePacket<Data> answer;
    std::vector<std::string> problems;
    if (reply && Json::Read(reply.text, answer, {.problems = &problems, .dropNullRecords = true})) {
      for (auto& each : problems) Utils::Log(each);
      return done(&answer);
    }
    // The reply's text stays out of the log: it may hold a token.
    Log::Warning("{}: {}", url, reply ? "no JSON" : reply.error);
    done(nullptr);
  });
}

HttpRequest MakePost(const std::string& url, const std::string& body) {
  return {.url = url, .body = body, .contentType = "text/plain"};
}

}  // namespace

void LoginManager::initConfig() {
  https = BuildSettings.ServerPath();
  app_id = BuildSettings.AppId;
  appVersion = BuildSettings.appVersion;
}

void LoginManager::Login(Owner owner, LoginData data, OnLogin callback,
                         std::function<void()> onUnknown) {
  initConfig();
  data.app_id = app_id;
  Log::Info("Login {}user/login", https);
  SendLogin(owner, "user/login", Json::Write(data), std::move(callback), std::move(onUnknown));
}

void LoginManager::CreateAccount(Owner owner, LoginData data, OnLogin callback) {
  data.app_id = app_id;
  SendLogin(owner, "user/create", Json::Write(data), std::move(callback));
}

void LoginManager::FindLastAccount(Owner owner, const std::string& besides,
                                   std::function<void(const std::string&)> callback) {
  RequestJson<std::string>(
      owner, MakePost(https + "user/last", Json::Write(LoginData{.account = besides})),
      [=](auto* answer) { callback(answer ? answer->Data : ""); });
}

void LoginManager::LoginTorvin(Owner owner, const std::string& loginData, OnLogin callback) {
  initConfig();
  std::string path = "user/login-torvin";
  auto report = [url = https + path, since = Time::Real()] {
    if (!EventManager::LogEvent) return;
    EventManager::LogEvent("ping_server",
                           {{"duration", float(Time::Real() - since)}, {"url", url}});
  };
  SendLogin(owner, path, loginData, [=](const Ptr<::UserLoginData>& data) {
    callback(data);
    report();
  });
}

void LoginManager::SendLogin(Owner owner, const std::string& path, const std::string& body,
                             OnLogin callback, std::function<void()> onUnknown) {
  RequestJson<Ptr<::UserLoginData>>(owner, MakePost(https + path, body), [=, this](auto* answer) {
    bool isUnknown = answer && !answer->Data && answer->ResultCode == kUnknownAccount;
    if (isUnknown && onUnknown && BuildSettings.isServerBuiltIn) return onUnknown();
    if (answer) UserLoginData = answer->Data;
    callback(answer ? answer->Data : nullptr);
    if (!answer) {
      Toast::ShowToast(Texts::Get("Login", "no_answer"), kReadingTime);
    } else if (!answer->Data) {
      bool isWordless = answer->Message.empty();
      Toast::ShowToast(isWordless ? Texts::Get("Common", "failed") : answer->Message, kReadingTime);
    }
  });
}

void LoginManager::GetServerMessage(Owner owner, OnServers callback) {
  if (!UserLoginData) return callback(nullptr);
  auto url = Format("{0}server/list?app_id={1}&uid={2}&platform={3}&version={4}", https, app_id,
                    UserLoginData->uid.number, Utils::GetPlatform(), appVersion);
  RequestJson<Ptr<::ServerMessageData>>(owner, {.url = url}, [=, this](auto* answer) {
    if (answer) ServerMessageData = answer->Data;
    callback(answer ? answer->Data : nullptr);
  });
}

void LoginManager::GetAnnouncement(Owner owner, OnAnnouncements callback) {
  initConfig();
  auto request = MakePost(https + "announcement/list", Json::Write(LoginData{.app_id = app_id}));
  RequestJson<List<Ptr<AnnouncementData>>>(owner, request, [=, this](auto* answer) {
    if (answer) AnnouncementDataList = answer->Data;
    callback(answer ? answer->Data : nullptr);
  });
}

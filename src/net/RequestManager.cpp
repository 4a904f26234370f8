/*
 * Keeps a session with the game server across several connections. ConnectToServer logs in, and
 * the GameInit event brings the player's state with the role and session ids, which a later
 * reconnect sends. OnFrame drives the rest: after a loss, `reconnecting` makes it try to resume,
 * and `ending` makes it repeat the notice. A lost connection is resumed only if `sessionId` is
 * set; otherwise the session ends.
 */
#include "net/RequestManager.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/base/EventBus.h"
#include "engine/base/Texts.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "engine/net/Net.h"
#include "foundation/DeviceHelper.h"
#include "foundation/GameEventDef.h"
#include "foundation/PersistentInstance.h"
#include "net/Hooks.h"
#include "net/Receiving.h"
#include "net/TcpNetworkClient.h"
#include "net/commands/Dragons.h"
#include "net/commands/Session.h"
#include "net/commands/Talents.h"
#include "records/Player.h"

COMPONENT_SOURCE(RequestManager)

namespace {

using TcpNetworkClient::Loss;

// In order: the pause between attempts to reconnect, the longest silence on an open line while
// resuming, and the least time between two queued requests.
constexpr double kReconnectSeconds = 1, kAnswerSeconds = 10, kDelayedSeconds = 0.2;
// A server may resume a session without a word. Then the answer to a heartbeat tells.
constexpr double kHeartbeatSeconds = 1;
// The player's state usually follows the first answer.
constexpr double kStateSeconds = 0.5;

bool IsDottedAddress(std::string_view host) {
  auto groups = Utf8::Split(host, '.');
  return groups.size() == 4 && std::all_of(groups.begin(), groups.end(), [](auto group) {
           return !group.empty() && group.size() <= 3 &&
                  group.find_first_not_of("0123456789") == group.npos;
         });
}

// Account, Password and ServerId stay empty. The token goes into AccessToken, not into the
// inherited Token.
LoginPacket MakeLoginPacket(const std::string& token) {
  using namespace DeviceHelper;
  auto packet = NewPacket<LoginPacket>("Login");
  packet.Idfa = GetIdfa();
  packet.IMEI = GetIMEI();
  packet.AndroidId = GetAndroidId();
  packet.AppVersionCode = GetAppVersionCode();
  packet.AppVersionName = GetAppVersionName();
  packet.SysVersionCode = GetSysVersionCode();
  packet.SysVersionName = GetSysVersionName();
  packet.Language = GetLanguage();
  packet.ScreenSize = GetScreenSize();
  packet.Campaign = GetCampaign();
  packet.PackageName = GetPackageName();
  packet.AdvertisingId = GetAdvertisingId();
  packet.NetType = GetNetType();
  packet.PhoneMnc = GetPhoneMnc();
  packet.Platform = GetPlatform();
  packet.DeviceIdentifier = GetDeviceIdentifier();
  packet.DeviceModel = GetDeviceModel();
  packet.DeviceName = GetDeviceName();
  packet.AccessToken = token;
  return packet;
}

// Every loss but NoNetwork and NoAnswer gets the text for a disconnect.
std::string DescribeLoss(Loss loss) {
  const char* entry = loss == Loss::NoNetwork  ? "no_network"
                      : loss == Loss::NoAnswer ? "server_no_answer"
                                               : "server_disconnect";
  return Texts::Get("Common", entry);
}

Routine PreloadViews() {
  auto views = Assets::Current().Tagged("views");
  // Copied, because an update may replace the package meanwhile.
  std::vector<std::string> keys(views.begin(), views.end());
  for (const std::string& key : keys) {
    if (!key.ends_with("UIView")) continue;
    // Waits for each asset before the next is requested, so only one is loading here at a time.
    for (AssetHandle load = Assets::Load(key); !load->done;) co_await NextFrame();
    co_await Seconds(0.1f);
  }
}

// The host only needs the game to wake up; nothing is sent.
Routine ReportOnline() {
  while (true) co_await Seconds(120);
}

}  // namespace

RequestManager& RequestManager::Instance() {
  return PersistentInstance<RequestManager>("RequestManager");
}

void RequestManager::ConnectToServer(const std::string& ip, int32_t port, const std::string& token,
                                     std::function<void()> callback) {
  url = fmt::format("{}://{}:{}", IsDottedAddress(ip) ? "ws" : "wss", ip, port);
  onConnected = std::move(callback);
  ending.reset();
  TcpNetworkClient::OnLoss = [this](Loss loss) {
    if (loss == Loss::Broken && sessionId.empty())
      Log::Warning("Server shutdown abnormally code={}", TcpNetworkClient::LastCloseCode());
    // Without a session id there is nothing to resume with, so a loss during the login ends the
    // session.
    if (loss == Loss::Dismissed || sessionId.empty()) return EndSession(DescribeLoss(loss));
    // Further losses while resuming don't begin the wait again, since FinishResuming and
    // DisConnectServer end it just once.
    if (!std::exchange(reconnecting, true)) NetHooks::BeginReconnectWait();
  };
  TcpNetworkClient::RegisterEventCallback<Ptr<GamePlayerData>>(
      "GameInit", [this](const Ptr<GamePlayerData>& player) { OnGameInit(player); });
  // The handlers above are set even if the line is already open; `callback` then waits for the
  // next GameInit.
  if (TcpNetworkClient::IsOpen()) return Log::Debug("Already connected to the server");
  // The token may have expired, so a refusal leads to a new login.
  auto onError = [this](int32_t code, const std::string& message) {
    EndSession(message, TcpNetworkClient::IsRefusal(code));
  };
  TcpNetworkClient::Connect(url, MakeLoginPacket(token), {.error = onError});
}

void RequestManager::PreloadViewAssets() { Start(PreloadViews()); }

void RequestManager::StartOnlineReport() {
  // The platform is tested first, so the flag is set only when the routine really starts.
  if (Utils::IsRunningOnWX() && !std::exchange(onlineReported, true)) Start(ReportOnline());
}

void RequestManager::OnGameInit(const Ptr<GamePlayerData>& player) {
  if (!player) return;
  NetHooks::InstallPlayer(player);
  roleId = player->RoleId;
  sessionId = player->SessionId;
  // A state that comes late on the former line says nothing about the new one.
  if (TcpNetworkClient::HasAnswered(0)) {
    TcpNetworkClient::ForgetFirstRequest();
    FinishResuming();
  }
  ForgetOpenQueries();
  // Cleared before the call, so it runs once per ConnectToServer, and the callback may set a new
  // one by connecting again.
  if (auto callback = std::exchange(onConnected, nullptr)) callback();
  Commands::GetDragonData();
  Commands::GetTalentData();
}

// Also clears `ending`, so EndSession must set it after this call.
void RequestManager::DisConnectServer() {
  ending.reset();
  roleId.clear();
  sessionId.clear();
  onConnected = nullptr;
  delayedQueue.clear();
  if (std::exchange(reconnecting, false)) NetHooks::EndReconnectWait();
  TcpNetworkClient::CloseConnection();
}

// Gives up a working line on purpose: resuming the session brings the whole state. While a resume
// is already under way, or without a session, nothing is done.
void RequestManager::AskForState() {
  if (IsReconnected()) TcpNetworkClient::LoseConnection(Loss::NoReply);
}

bool RequestManager::IsReconnected() const { return !reconnecting && !sessionId.empty(); }

void RequestManager::EndSession(const std::string& reason, bool logout) {
  // The first reason stays until a new connection or DisConnectServer clears it; later ones are
  // dropped.
  if (ending) return;
  DisConnectServer();
  ending = Ending{reason.empty() ? DescribeLoss(Loss::Dismissed) : reason, logout};
  ShowEnding();
}

// Repeated each frame, because a scene load destroys the notice and a wait overlay would cover it.
void RequestManager::ShowEnding() {
  NetHooks::EndAllWaits();
  NetHooks::ShowSessionEnd(ending->reason, ending->logout);
}

void RequestManager::OnFrame() {
  TcpNetworkClient::DoUpdate();
  if (ending) ShowEnding();
  if (reconnecting) TryToResume();
  // Comes after TryToResume, so a resume that finishes in this frame already lets a queued request
  // go.
  SendNextQueued();
}

void RequestManager::SendLater(std::function<void()> send) {
  delayedQueue.push_back({std::move(send)});
}

void RequestManager::EachCause(const std::function<void(Cause&)>& use) {
  for (auto& each : delayedQueue) use(each.cause);
  TcpNetworkClient::EachCause(use);
}

void RequestManager::SendNextQueued() {
  // Three requests queued together leave at least 0.2 s apart, say at 0, 0.2 and 0.4 s. During a
  // reconnect they stay in the queue.
  if (delayedQueue.empty() || reconnecting || Time::Real() - lastDelayed < kDelayedSeconds) return;
  lastDelayed = Time::Real();
  Queued next = std::move(delayedQueue.front());
  // Taken out before it is sent, because `send` may queue another request or end the session,
  // which clears the queue.
  delayedQueue.pop_front();
  Acting acting(next.cause);
  next.send();
}

void RequestManager::TryToResume() {
  // Moves along while connecting, so on an open line `waited` counts from the moment the
  // connection stood.
  if (TcpNetworkClient::IsConnecting()) lastAttempt = Time::Real();
  double waited = Time::Real() - lastAttempt;
  if (TcpNetworkClient::IsOpen()) {
    if (TcpNetworkClient::HasAnswered(kStateSeconds)) return FinishResuming();
    // The time of the last attempt isn't reset here, so the next attempt needn't wait another
    // second.
    if (waited >= kAnswerSeconds && !TcpNetworkClient::IsReceiving())
      return TcpNetworkClient::LoseConnection(Loss::NoAnswer);
    // True only in the frame that crosses the second: with frames of 0.02 s, 1.01 is due, as 0.99
    // came before, but 1.03 is not. So one heartbeat is sent per connection.
    bool isDue = waited >= kHeartbeatSeconds && waited - Time::RealDelta() < kHeartbeatSeconds;
    if (isDue) Commands::HeartBeat();
    return;
  }
  if (waited < kReconnectSeconds) return;
  // Set before the test of the network, so that an unreachable one is tested once a second and not
  // each frame.
  lastAttempt = Time::Real();
  if (!Net::Reachable(url)) return;

  auto packet = NewPacket<ReconnectPacket>("Login");
  packet.RoleId = roleId;
  packet.SessionId = sessionId;
  // A refused resume can't be repeated with the same session id, so the session ends, with the
  // general text in place of the server's message.
  auto onRefused = [this](int32_t, const std::string&) {
    EndSession(DescribeLoss(Loss::Dismissed));
  };
  TcpNetworkClient::Connect(url, packet, {.error = onRefused, .ownErrorsOnly = true});
}

void RequestManager::FinishResuming() {
  // Both OnGameInit and TryToResume may get here; whichever is first does the work. After a first
  // login nothing was being resumed, so nothing happens.
  if (!std::exchange(reconnecting, false)) return;
  NetHooks::EndReconnectWait();
  ForgetOpenQueries();
  TcpNetworkClient::EndLostRequests();
  NetHooks::OutdateAllPages();
  Events.Raise(GameEventDef::EVENT_NET_RECONNECT);
}

// Returns whether the operation was one of the two handled here. LeaveAccount gets true for a
// switch of account and false for a logout.
bool RequestManager::Invoke(std::string_view operation, std::string_view) {
  bool switchAccount = operation == "SDKSwitchAccountCallback";
  if (!switchAccount && operation != "SDKLogoutCallback") return false;
  Log::Info("{}", operation);
  NetHooks::LeaveAccount(switchAccount);
  return true;
}

void RequestManager::OnDestroy() {
  // The handler holds `this`, so it is removed before the connection is closed.
  TcpNetworkClient::OnLoss = nullptr;
  DisConnectServer();
}

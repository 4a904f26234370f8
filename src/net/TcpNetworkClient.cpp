#include "net/TcpNetworkClient.h"

#include <memory>
#include <unordered_map>

#include "engine/base/Guard.h"
#include "engine/base/Time.h"
#include "engine/net/Net.h"
#include "engine/net/WebSocket.h"
#include "foundation/Analytics.h"

namespace TcpNetworkClient {

std::function<void(Loss)> OnLoss;

namespace {

constexpr double kConnectSeconds = 10;
constexpr int32_t kNoCode = -1;
// Far more than the largest reply has, a map of the guild war. It bounds the memory that one frame
// can take.
constexpr size_t kMostItems = 100'000;

std::unique_ptr<WebSocket> socket;
double connectStartTime = 0;
int closeCode = 0;
std::string firstRequest;
Map<std::string, Handlers> requests;
std::unordered_map<std::string, std::vector<std::function<void(const std::string&)>>> pushes;

template <class Handler, class... Values>
void CallGuarded(const Handler& handler, const Values&... values) {
  if (handler) Guarded("network handler", [&] { handler(values...); });
}

void LogPacket(const char* what, const std::string& packet) {
  if (Log::Lowest <= LogLevel::Debug) Log::Debug("{}{}", what, MaskSecrets(packet));
}

void DispatchPush(const std::string& event, const std::string& frame) {
  auto found = pushes.find(event);
  if (found == pushes.end()) return Log::Warning("not registed EventCallback : {}", event);
  for (auto handlers = found->second; auto& handler : handlers) CallGuarded(handler, frame);
}

void ReceiveFrame(const std::string& frame) {
  LogPacket("Data packet read: ", frame);
  Response head;
  head.ResultCode = kNoCode;  // a frame without a code must not count as code 0
  if (!Json::Read(frame, head, {.exactCase = true})) return;
  if (head.ResultCode == 200 && head.UniqueRandomId.empty()) return DispatchPush(head.Event, frame);

  Handlers request;
  if (Handlers* found = requests.Find(head.UniqueRandomId)) {
    request = std::move(*found);
    requests.erase(head.UniqueRandomId);
  } else if (head.ResultCode == 200) {
    Log::Warning("not registed ResponseCallback");
  }
  CallGuarded(request.end);
  if (head.ResultCode == 200) {
    if (head.UniqueRandomId == firstRequest) LogPacket("Connection successful - ", frame);
    CallGuarded(request.token, head.Token);
    return CallGuarded(request.reply, frame);
  }
  if (!request.error && head.ResultCode != 0) Log::Warning("not registed ResponseErrorCallback");
  std::vector<OnError> errors{request.error};
  if (head.ResultCode == 0) {
    for (auto& [id, each] : requests)
      if (!each.ownErrorsOnly) errors.push_back(std::exchange(each.error, nullptr));
  }
  for (auto& error : errors) CallGuarded(error, head.ResultCode, head.Message);
}

}  // namespace

void LoseConnection(Loss loss) {
  socket = nullptr;
  ForgetFirstRequest();
  std::vector<std::function<void()>> ends;
  for (auto& [id, request] : requests) ends.push_back(std::exchange(request.end, nullptr));
  for (auto& end : ends) CallGuarded(end);
  CallGuarded(OnLoss, loss);
}

void Open(const std::string& url, const std::string& id, std::string first, Handlers handlers) {
  if (socket) return Log::Debug("{}", IsOpen() ? "Already connected" : "Connecting...");
  if (!Net::Reachable(url)) return LoseConnection(Loss::NoNetwork);
  requests[firstRequest = id] = std::move(handlers);
  connectStartTime = Time::Real();
  socket = std::make_unique<WebSocket>(
      url,
      WebSocket::Events{
          .opened =
              [url, first] {
                LogPacket("Send data packet - ", first);
                socket->Send(first);
                if (!EventManager::LogEvent) return;
                float duration = float(Time::Real() - connectStartTime);
                EventManager::LogEvent("ping_server", {{"duration", duration}, {"url", url}});
              },
          .received = ReceiveFrame,
          .failed = [](const std::string& error) { Log::Warning("Websocket.OnError {}", error); },
          .closed =
              [](int code, const std::string& reason) {
                Log::Debug("Websocket.OnClose StatusCode={}", code);
                closeCode = code;
                Log::Warning("Connection lost - {}", reason);
                LoseConnection(code == WebSocket::kNoCode ? Loss::Dismissed : Loss::Broken);
              }});
}

void ForgetFirstRequest() { requests.erase(firstRequest); }

void CloseConnection() {
  ForgetFirstRequest();
  pushes.clear();
  socket = nullptr;
}

int LastCloseCode() { return closeCode; }

bool IsOpen() { return socket && socket->GetState() == WebSocket::State::Open; }
bool IsConnecting() { return socket && socket->GetState() == WebSocket::State::Connecting; }

bool ReadFrame(const std::string& frame, const TypeInfo& type, void* packet) {
  std::vector<std::string> problems;
  Json::ReadInto(
      type, packet, frame,
      {.problems = &problems, .exactCase = true, .dropNullRecords = true, .mostItems = kMostItems});
  if (!problems.empty()) Log::Warning("An unreadable frame is dropped: {}", problems[0]);
  return problems.empty();
}

bool IsScalarNull(const std::string& frame) {
  // Only null empties a text. An absent member leaves it as it was, and stands for 0.
  ResponsePacket<std::string> packet;
  packet.Data = "absent";
  std::vector<std::string> ignored;
  Json::Read(frame, packet, {.problems = &ignored, .exactCase = true});
  return packet.Data.empty();
}

void SendText(const std::string& id, const std::string& packet, Handlers handlers) {
  if (!IsOpen()) {
    Log::Debug("连接失败,无法发送消息");
    return CallGuarded(handlers.end);
  }
  requests[id] = std::move(handlers);
  LogPacket("Send data packet - ", packet);
  socket->Send(packet);
}

void RegisterFrameCallback(const std::string& event, std::function<void(const std::string&)> use) {
  pushes[event].push_back(std::move(use));
}

void ClearCallback() {
  requests = {};
  pushes.clear();
}

void DoUpdate() {
  if (IsConnecting() && Time::Real() - connectStartTime >= kConnectSeconds)
    LoseConnection(Loss::NoAnswer);
}

}  // namespace TcpNetworkClient

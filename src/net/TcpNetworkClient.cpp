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

std::unique_ptr<WebSocket> socket;
double connectStartTime = 0;
std::string firstRequest;
Map<std::string, Handlers> requests;
std::unordered_map<std::string, std::vector<std::function<void(const std::string&)>>> pushes;

template <class Handler, class... Values>
void Call(const Handler& handler, const Values&... values) {
  if (handler) Guarded("network handler", [&] { handler(values...); });
}

void Quote(const char* what, const std::string& packet) {
  if (Log::Lowest <= LogLevel::Debug) Log::Debug("{}{}", what, Masked(packet));
}

void Lose(Loss loss) {
  socket = nullptr;
  requests.erase(firstRequest);  // the next connection begins with one of its own
  std::vector<std::function<void()>> ends;
  for (auto& [id, request] : requests) ends.push_back(std::exchange(request.end, nullptr));
  for (auto& end : ends) Call(end);
  Call(OnLoss, loss);
}

void Push(const std::string& event, const std::string& frame) {
  auto found = pushes.find(event);
  if (found == pushes.end()) return Log::Warning("Nobody waits for the push {}", event);
  for (auto handlers = found->second; auto& handler : handlers) Call(handler, frame);
}

void Receive(const std::string& frame) {
  Quote("Data packet read: ", frame);
  Response head;
  head.ResultCode = kNoCode;  // what lacks one mustn't fail every request
  if (!Json::Read(frame, head)) return;
  if (head.ResultCode == 200 && head.UniqueRandomId.empty()) return Push(head.Event, frame);

  Handlers request;
  if (Handlers* found = requests.Find(head.UniqueRandomId)) {
    request = std::move(*found);
    requests.erase(head.UniqueRandomId);
  } else {
    Log::Warning("Nobody waits for the answer {} {}", head.ResultCode, head.Message);
  }
  Call(request.end);
  if (head.ResultCode == 200) return Call(request.reply, frame);
  std::vector<OnError> errors{request.error};
  if (head.ResultCode == 0)  // concerns everybody
    for (auto& [id, each] : requests) errors.push_back(std::exchange(each.error, nullptr));
  for (auto& error : errors) Call(error, head.ResultCode, head.Message);
}

}  // namespace

void Open(const std::string& url, const std::string& id, std::string first, Handlers handlers) {
  if (socket) return Log::Info("There is a connection already");
  if (!Net::Reachable(url)) return Lose(Loss::NoNetwork);
  requests[firstRequest = id] = std::move(handlers);
  connectStartTime = Time::Real();
  socket = std::make_unique<WebSocket>(
      url, WebSocket::Events{
               .opened =
                   [url, first] {
                     Quote("Send data packet - ", first);
                     socket->Send(first);
                     if (!EventManager::LogEvent) return;
                     float duration = float(Time::Real() - connectStartTime);
                     EventManager::LogEvent("ping_server", {{"duration", duration}, {"url", url}});
                   },
               .received = Receive,
               .closed =
                   [](int code, const std::string& reason) {
                     Log::Warning("Connection lost, code {} {}", code, reason);
                     Lose(code == WebSocket::kNoCode ? Loss::Dismissed : Loss::Broken);
                   }});
}

void CloseConnection() {
  pushes.clear();
  socket = nullptr;
}

bool IsOpen() { return socket && socket->GetState() == WebSocket::State::Open; }
bool IsConnecting() { return socket && socket->GetState() == WebSocket::State::Connecting; }

void SendText(const std::string& id, const std::string& packet, Handlers handlers) {
  if (!IsOpen()) {
    Log::Info("Not connected, a packet is dropped");
    return Call(handlers.end);
  }
  requests[id] = std::move(handlers);
  Quote("Send data packet - ", packet);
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
  if (IsConnecting() && Time::Real() - connectStartTime >= kConnectSeconds) Lose(Loss::NoAnswer);
}

}  // namespace TcpNetworkClient

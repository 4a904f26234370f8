#include "net/TcpNetworkClient.h"

#include <algorithm>
#include <limits>
#include <memory>
#include <optional>
#include <unordered_map>

#include "engine/base/Acting.h"
#include "engine/base/Guard.h"
#include "engine/base/Time.h"
#include "engine/net/Net.h"
#include "engine/net/WebSocket.h"
#include "foundation/Analytics.h"
#include "foundation/Lasting.h"
#include "net/Asker.h"
#include "net/Hooks.h"
#include "net/Receiving.h"

namespace TcpNetworkClient {

std::function<void(Loss)> OnLoss;

namespace {

constexpr double kConnectSeconds = 10, kReplySeconds = 10;
// A query for which the player waits is asked again so often, because a single reply may get lost.
constexpr double kRepeatSeconds = 4;
// After so long a silence the server is asked for a sign of life, for which it has as long again.
constexpr double kSilenceSeconds = 5;
constexpr double kLateReplySeconds = 60;
// A server may push what a command has brought right behind its answer.
constexpr double kLatePushSeconds = 0.5;
// For the player's state, where it isn't seen to arrive.
constexpr double kLongestStateSeconds = 60;
constexpr int32_t kNoCode = -1;
// Far more than the largest reply has, a map of the guild war. It bounds the memory that one frame
// can take.
constexpr size_t kMostItems = 100'000;

struct Request {
  Handlers handlers;
  // Of its packets without an answer. A query that is sent again has several, and the first good
  // answer counts.
  std::vector<std::string> openIds;
  double sentAt = 0;
  std::string packet;   // a GameMainPacket, kept if it may be sent again
  bool isLost = false;  // with its connection
  bool hasEnded = false;
  double repeatedAt = sentAt;
  bool hasOutlivedConnection = false;
  int32_t failure = kNoReply;  // or the code of the last refusal
  std::string message = {};
  Cause cause = Acting::Now();
};

struct Answer {
  double time;
  Cause cause;
};

std::unique_ptr<WebSocket> socket, formerSocket;
double connectStartTime = 0, askedAt = 0, leftAt = 0;
bool hasOpened = false;
std::optional<double> answeredAt;  // when the server first said something sensible
int closeCode = 0;
std::string firstRequest;
Map<std::string, Request> requests;
std::vector<Answer> recentAnswers;  // to commands, behind which their pushes may still come
const Lasting lastingAnswers{recentAnswers};
std::unordered_map<std::string, std::vector<std::function<void(const std::string&)>>> pushes;

template <class Handler, class... Values>
void CallGuarded(const Handler& handler, const Values&... values) {
  if (handler) Guarded("network handler", [&] { handler(values...); });
}

void LogPacket(const char* what, const std::string& packet) {
  if (Log::Lowest <= LogLevel::Debug) Log::Debug("{}{}", what, MaskSecrets(packet));
}

// What the server pushes belongs to a command that waits for its answer or has just got it. Of
// several it is the one with the newest tap.
Cause CauseOfPush() {
  Cause latest;
  auto consider = [&](const Cause& cause) {
    if (latest.number <= cause.number) latest = cause;
  };
  for (auto& answer : recentAnswers) consider(answer.cause);
  for (auto& [id, request] : requests)
    if (!request.hasEnded && !request.handlers.isQuery) consider(request.cause);
  return latest;
}

void DispatchPush(const std::string& event, const std::string& frame) {
  auto found = pushes.find(event);
  if (found == pushes.end()) return Log::Warning("not registed EventCallback : {}", event);
  AskedBy poll(Asker::Poll);
  Acting acting(CauseOfPush());
  for (auto handlers = found->second; auto& handler : handlers) CallGuarded(handler, frame);
  NetHooks::FollowGains();
}

// The former line may get one of these just because the new one replaces it.
bool EndsSession(const std::string& push) {
  return push == "KickOnLine" || push == "BanPlayer" || push == "GameLoginDup";
}

// A server may refuse the new line as long as it knows the former.
bool IsFormerLineInTheWay() { return formerSocket && !answeredAt; }

// Returns the request whose handlers are to be called for an answer. There is none after a refusal,
// while another packet of the same request may still get a good answer.
Request TakeRequest(const Response& answer) {
  const std::string& id = answer.UniqueRandomId;
  auto found = std::ranges::find_if(
      requests, [&](auto& each) { return std::ranges::count(each.second.openIds, id) > 0; });
  if (found == requests.end()) {
    if (answer.ResultCode == 200) Log::Warning("not registed ResponseCallback");
    return {};
  }
  Request& request = found->second;
  std::erase(request.openIds, id);
  bool willBeSentAgain = request.isLost && !request.packet.empty();
  if (answer.ResultCode != 200 && (willBeSentAgain || !request.openIds.empty())) {
    request.failure = answer.ResultCode;
    request.message = answer.Message;
    return {};
  }
  Request taken = std::move(request);
  requests.erase(std::string(found->first));
  if (!taken.handlers.isQuery) recentAnswers.push_back({Time::Real(), taken.cause});
  return taken;
}

void ReceiveFrame(const std::string& frame, bool isFormerLine) {
  LogPacket("Data packet read: ", frame);
  Response head;
  head.ResultCode = kNoCode;  // a frame without a code must not count as code 0
  if (!Json::Read(frame, head, {.exactCase = true})) return;
  if (head.ResultCode == 200 && !isFormerLine && !answeredAt) answeredAt = Time::Real();
  if (head.ResultCode == 200 && head.UniqueRandomId.empty()) {
    // Once the new line has answered, its state is newer than what still comes on the former one.
    bool isOutdated = isFormerLine && (answeredAt || EndsSession(head.Event));
    if (!isOutdated) DispatchPush(head.Event, frame);
    return;
  }
  if (head.ResultCode != 200 && head.UniqueRandomId == firstRequest && IsFormerLineInTheWay())
    return LoseConnection(Loss::Broken);

  const Request taken = TakeRequest(head);
  const Handlers& request = taken.handlers;
  Acting acting(taken.cause);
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
      if (!each.handlers.ownErrorsOnly && !each.hasEnded) errors.push_back(each.handlers.error);
  }
  for (auto& error : errors) CallGuarded(error, head.ResultCode, head.Message);
}

// Only the reply of such a request is still welcome.
void FailWithoutReply(const std::vector<Request*>& given) {
  std::vector<std::function<void()>> calls;
  for (Request* request : given) {
    request->hasEnded = true;
    calls.push_back([end = std::exchange(request->handlers.end, nullptr),
                     error = std::exchange(request->handlers.error, nullptr),
                     failure = request->failure, message = request->message,
                     cause = request->cause] {
      Acting acting(cause);
      CallGuarded(end);
      CallGuarded(error, failure, message);
    });
  }
  for (auto& call : calls) call();
}

// Each packet has an id and a time of its own, because a server may refuse one that it has seen.
void SendAgain(Request& request) {
  GameMainPacket packet;
  Json::Read(request.packet, packet);
  StampPacket(packet, packet.Event);
  request.openIds.push_back(packet.UniqueRandomId);
  request.repeatedAt = Time::Real();
  socket->Send(Json::Write(packet));
}

void PostponeDeadlines() {
  for (auto& [id, request] : requests) {
    request.sentAt += Time::RealDelta();
    request.repeatedAt += Time::RealDelta();
  }
}

void RepeatQueries() {
  for (auto& [id, request] : requests) {
    if (request.packet.empty() || request.isLost || request.hasEnded) continue;
    if (Time::Real() - request.repeatedAt >= kRepeatSeconds) SendAgain(request);
  }
}

// Ends the queries without an answer. Returns whether anything else is overdue.
bool GiveUpOverdueRequests() {
  bool isUnsure = false;
  std::vector<Request*> overdue;
  for (auto& [id, request] : requests) {
    bool isDue = !request.hasEnded && !request.isLost && id != firstRequest;
    if (!isDue || Time::Real() - request.sentAt < kReplySeconds) continue;
    if (request.handlers.isQuery) {
      overdue.push_back(&request);
    } else {
      isUnsure = true;
    }
  }
  FailWithoutReply(overdue);
  return isUnsure;
}

void ForgetOldRequests() {
  std::vector<std::string> old;
  for (auto& [id, request] : requests)
    if (request.hasEnded && Time::Real() - request.sentAt >= kLateReplySeconds) old.push_back(id);
  for (auto& id : old) requests.erase(id);
  std::erase_if(recentAnswers,
                [](auto& each) { return Time::Real() - each.time >= kLatePushSeconds; });
}

bool IsSilent() {
  double now = Time::Real();
  if (now - socket->HeardAt() < kSilenceSeconds) {
    askedAt = 0;
  } else if (askedAt == 0) {
    askedAt = now;
    // A browser sends no pings.
    if (!socket->Ping()) SendData(NewPacket<HeartCheckPacket>("HeartCheck"), {.isQuery = true});
  }
  return askedAt > 0 && now - askedAt >= kSilenceSeconds;
}

}  // namespace

void LoseConnection(Loss loss) {
  formerSocket = std::exchange(socket, nullptr);
  if (loss != Loss::NoReply) formerSocket = nullptr;
  leftAt = Time::Real();
  answeredAt.reset();
  ForgetFirstRequest();
  for (auto& [id, request] : requests) request.isLost = true;
  CallGuarded(OnLoss, loss);
}

void EndLostRequests() {
  std::vector<Request*> lost;
  for (auto& [id, request] : requests) {
    if (request.hasEnded || !std::exchange(request.isLost, false)) continue;
    // Only once, because it may be the query itself that breaks the connection.
    if (request.packet.empty() || std::exchange(request.hasOutlivedConnection, true)) {
      lost.push_back(&request);
    } else {
      request.sentAt = Time::Real();
      if (!formerSocket) request.openIds.clear();
      SendAgain(request);
    }
  }
  FailWithoutReply(lost);
}

void Open(const std::string& url, const std::string& id, std::string first, Handlers handlers) {
  if (socket) return Log::Debug("{}", IsOpen() ? "Already connected" : "Connecting...");
  if (!Net::Reachable(url)) return LoseConnection(Loss::NoNetwork);
  connectStartTime = Time::Real();
  askedAt = 0;
  hasOpened = false;
  answeredAt.reset();
  handlers.isQuery = true;  // whoever connects decides how long to wait for it
  requests[firstRequest = id] = {std::move(handlers), {id}, connectStartTime};
  static int lines = 0;
  int line = ++lines;
  socket = std::make_unique<WebSocket>(
      url,
      WebSocket::Events{
          .opened =
              [url, first] {
                hasOpened = true;
                LogPacket("Send data packet - ", first);
                socket->Send(first);
                socket->ExpectLongMessage(kLongestStateSeconds);
                if (!EventManager::LogEvent) return;
                float duration = float(Time::Real() - connectStartTime);
                EventManager::LogEvent("ping_server", {{"duration", duration}, {"url", url}});
              },
          .received =
              [line](const std::string& frame) { ReceiveFrame(frame, line != lines || !socket); },
          .failed = [](const std::string& error) { Log::Warning("Websocket.OnError {}", error); },
          .closed =
              [line](int code, const std::string& reason) {
                if (line != lines || !socket) return;
                Log::Debug("Websocket.OnClose StatusCode={}", code);
                closeCode = code;
                Log::Warning("Connection lost - {}", reason);
                bool isFinal = code == WebSocket::kNoCode && !IsFormerLineInTheWay();
                Loss loss = hasOpened ? Loss::Broken : Loss::NoAnswer;
                LoseConnection(isFinal ? Loss::Dismissed : loss);
              }});
}

void ForgetFirstRequest() {
  requests.erase(firstRequest);
  if (socket) socket->ExpectLongMessage(0);
}

bool IsRefusal(int32_t code) { return code != 0 && code != kUnreadableReply && code != kNoReply; }

void CloseConnection() {
  ForgetFirstRequest();
  pushes.clear();
  socket = nullptr;
  formerSocket = nullptr;
  for (auto& [id, request] : std::exchange(requests, nullptr)) CallGuarded(request.handlers.end);
}

void EachCause(const std::function<void(Cause&)>& use) {
  for (auto& [id, request] : requests) use(request.cause);
}

int LastCloseCode() { return closeCode; }

bool IsOpen() { return socket && socket->GetState() == WebSocket::State::Open; }
bool HasAnswered(double secondsAgo) {
  return IsOpen() && answeredAt && Time::Real() - *answeredAt >= secondsAgo;
}
bool IsReplyDue() {
  return std::ranges::any_of(
      requests, [](auto& each) { return each.second.handlers.isAwaited && !each.second.hasEnded; });
}
bool IsReceiving() { return IsOpen() && socket->IsReceiving(); }
bool IsConnecting() { return socket && socket->GetState() == WebSocket::State::Connecting; }

bool ReadFrame(const std::string& frame, const TypeInfo& type, void* packet) {
  std::vector<std::string> problems;
  Kind data = type.fields().back().type->kind;
  if (data >= Kind::Int32 && data <= Kind::Double && IsScalarNull(frame))
    problems.push_back("a number can't be null");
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
  std::string kept = handlers.isQuery && handlers.isAwaited ? packet : "";
  requests[id] = {std::move(handlers), {id}, Time::Real(), std::move(kept), !IsOpen()};
  if (!IsOpen()) return Log::Debug("连接失败,无法发送消息");
  LogPacket("Send data packet - ", packet);
  socket->Send(packet);
}

void Drop(const std::string& id, Handlers handlers) {
  handlers.isQuery = true;
  requests[id] = {std::move(handlers), {}, -std::numeric_limits<double>::infinity()};
}

void RegisterFrameCallback(const std::string& event, std::function<void(const std::string&)> use) {
  pushes[event].push_back(std::move(use));
}

void ClearCallback() {
  requests = {};
  pushes.clear();
}

void DoUpdate() {
  double now = Time::Real();
  if (formerSocket && now - leftAt >= kLateReplySeconds) formerSocket = nullptr;
  ForgetOldRequests();
  if (IsConnecting() && now - connectStartTime >= kConnectSeconds)
    return LoseConnection(Loss::NoAnswer);
  if (!IsOpen()) return;
  if (IsSilent()) return LoseConnection(Loss::NoAnswer);
  if (socket->IsReceiving()) PostponeDeadlines();
  RepeatQueries();
  if (GiveUpOverdueRequests()) LoseConnection(Loss::NoReply);
}

}  // namespace TcpNetworkClient

#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <type_traits>

#include "engine/base/Signal.h"
#include "engine/json/Json.h"
#include "net/Packets.h"

struct Cause;

struct NetworkException : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// The one connection to the game server. A reply is matched to its request by the packet's id, and
// a push to its handlers by its name.
namespace TcpNetworkClient {

using OnError = std::function<void(int32_t code, const std::string& message)>;

// The code of a success whose data can't be read. The server has carried the command out.
constexpr int32_t kUnreadableReply = -2;
// The code of a request that is given up without an answer. The server may have carried it out, and
// its reply may still come.
constexpr int32_t kNoReply = -3;
// Returns whether the code says that the server hasn't carried the request out.
bool IsRefusal(int32_t code);

// The callbacks of a request. Each is optional.
struct Handlers {
  std::function<void(const std::string& frame)> reply = {};
  // A request without an answer fails when that is overdue or, after a lost connection, in
  // EndLostRequests.
  OnError error = {};
  std::function<void()> end = {};  // runs once, before the first of them
  // A failure with code 0 goes to every pending request, although their replies may still come.
  // With this set, `error` only gets a failure that carries the request's own id.
  bool ownErrorsOnly = false;
  // The request changes nothing on the server. After any other that gets no answer, nobody knows
  // what the server has done, and the session is resumed.
  bool isQuery = false;
  // The player waits for the reply, or a page that he sees. If it is a query, it is sent again
  // after some seconds, and once on the next connection.
  bool isAwaited = false;
  std::function<void(const std::string& token)> token = {};  // of a successful reply to a login
};

// Starts connecting, and sends `first` as soon as the connection is open.
void Open(const std::string& url, const std::string& id, std::string first, Handlers handlers);
template <class Packet>
void Connect(const std::string& url, const Packet& first, Handlers handlers) {
  Open(url, first.UniqueRandomId, Json::Write(first), std::move(handlers));
}
// Removes the handlers of the connection's first packet, which a server need not reply to.
void ForgetFirstRequest();
// Closes the connection and removes the push handlers. No callback runs.
void CloseConnection();
bool IsOpen();
bool IsConnecting();
// Whether the open connection has brought anything but a failure, so long ago.
bool HasAnswered(double secondsAgo);
// Whether a reply is still to come for which the player or a page waits.
bool IsReplyDue();
// The status with which the socket last closed.
int LastCloseCode();

// Why the connection ended, when the client didn't close it.
enum class Loss {
  Broken,
  Dismissed,  // the server closed it and wants no reconnect
  NoNetwork,
  NoAnswer,
  NoReply,  // to a request that may have changed the player's state
};
extern std::function<void(Loss)> OnLoss;
// For code that wants to pass network errors on. The connection itself reports through OnLoss.
inline Signal<const NetworkException&> exceptionEvent;
// Drops the connection as lost, and calls OnLoss. After NoReply it stays open for a while in the
// background, for replies that are merely late.
void LoseConnection(Loss loss);
// Call this once the connection is back.
void EndLostRequests();

// Returns false, with a warning in the log, if any value in the frame can't be read.
bool ReadFrame(const std::string& frame, const TypeInfo& type, void* packet);
// Reads the payload of a reply or push. Lists and maps of records in it hold no nulls.
template <class Data>
bool ReadData(const std::string& frame, Data& data) {
  ResponsePacket<Data> packet;
  if (!ReadFrame(frame, TypeOf<ResponsePacket<Data>>(), &packet)) return false;
  data = std::move(packet.Data);
  return true;
}
// For payloads that are a number or a flag, where null would otherwise read as 0.
bool IsScalarNull(const std::string& frame);

// Without an open connection the request is lost like those that were under way.
void SendText(const std::string& id, const std::string& packet, Handlers handlers);
template <class Packet>
void SendData(const Packet& packet, Handlers handlers = {}) {
  SendText(packet.UniqueRandomId, Json::Write(packet), std::move(handlers));
}

// For a request that is better not sent. It fails in the next frame.
void Drop(const std::string& id, Handlers handlers);

// Handlers of the same push run in the order of their registration.
void RegisterFrameCallback(const std::string& event, std::function<void(const std::string&)> use);
// A push whose payload can't be read is dropped.
template <class Data>
void RegisterEventCallback(const std::string& event, std::function<void(const Data&)> use) {
  RegisterFrameCallback(event, [use = std::move(use)](const std::string& frame) {
    if (std::is_arithmetic_v<Data> && IsScalarNull(frame)) return;
    if (Data data{}; ReadData(frame, data)) use(data);
  });
}
// Removes all pending requests and push handlers.
void ClearCallback();

// Passes what has led to each request under way. See RequestManager::EachCause.
void EachCause(const std::function<void(Cause&)>& use);

// Call each frame. Gives up a connect that takes too long, a line on which the server has fallen
// silent, and replies that are overdue.
void DoUpdate();

}  // namespace TcpNetworkClient

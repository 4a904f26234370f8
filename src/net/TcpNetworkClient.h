#pragma once

#include <functional>
#include <string>

#include "engine/json/Json.h"
#include "net/Packets.h"

// The one connection to the game server. A reply finds its request by the packet's id, a push its
// handlers by its name.
namespace TcpNetworkClient {

using OnError = std::function<void(int32_t code, const std::string& message)>;

// What a request waits for. Each runs at most once, and any may be absent.
struct Handlers {
  std::function<void(const std::string& frame)> reply = {};  // also when it comes late
  OnError error = {};
  std::function<void()> end = {};  // before either of them, or when the connection is lost
};

// Starts connecting, and sends `first` as soon as the connection is open.
void Open(const std::string& url, const std::string& id, std::string first, Handlers handlers);
template <class Packet>
void Connect(const std::string& url, const Packet& first, Handlers handlers) {
  Open(url, first.UniqueRandomId, Json::Write(first), std::move(handlers));
}
// Without a word to anybody. Push handlers are forgotten.
void CloseConnection();
bool IsOpen();
bool IsConnecting();

// Why there is no connection although nobody closed it.
enum class Loss {
  Broken,
  Dismissed,  // the server doesn't want to be called again
  NoNetwork,
  NoAnswer,
};
extern std::function<void(Loss)> OnLoss;

// What a reply or a push brings.
template <class Data>
Data DataOf(const std::string& frame) {
  ResponsePacket<Data> packet;
  Json::Read(frame, packet);
  return packet.Data;
}

// Dropped unless the connection is open.
void SendText(const std::string& id, const std::string& packet, Handlers handlers);
template <class Packet>
void SendData(const Packet& packet, Handlers handlers = {}) {
  SendText(packet.UniqueRandomId, Json::Write(packet), std::move(handlers));
}

// Handlers of the same push run in the order in which they came.
void RegisterFrameCallback(const std::string& event, std::function<void(const std::string&)> use);
template <class Data>
void RegisterEventCallback(const std::string& event, std::function<void(const Data&)> use) {
  RegisterFrameCallback(
      event, [use = std::move(use)](const std::string& frame) { use(DataOf<Data>(frame)); });
}
// Forgets all requests and push handlers.
void ClearCallback();

// Each frame.
void DoUpdate();

}  // namespace TcpNetworkClient

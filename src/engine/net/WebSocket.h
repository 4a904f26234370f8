#pragma once

#include <functional>
#include <memory>
#include <string>

// A connection that starts opening when it is made. Destroying it closes it; none of its events
// arrives after that.
class WebSocket {
 public:
  enum class State { Connecting, Open, Closing, Closed };
  struct Events {
    std::function<void()> opened = {};
    std::function<void(const std::string& bytes)> received = {};
    std::function<void(const std::string& error)> failed = {};  // `closed` follows
    std::function<void(int code, const std::string& reason)> closed = {};
  };
  // Close codes that are only reported locally: the peer gave no code, or the connection broke.
  static constexpr int kNoCode = 1005, kBroken = 1006;

  WebSocket(std::string url, Events events, size_t messageLimit = 16 << 20);
  ~WebSocket();

  State GetState() const;
  // When the peer was last heard, in Time::Real: a piece of a message, or its answer to a ping.
  double HeardAt() const;
  // Whether a message has begun to arrive and isn't complete.
  bool IsReceiving() const;
  // A browser tells nothing of a message before it is complete. There one counts as arriving for so
  // long from now on.
  void ExpectLongMessage(double seconds);
  void Send(std::string bytes);  // one binary message; dropped unless open
  // Asks for a sign of life. Returns false where the platform can't.
  bool Ping();
  void Close(int code = 1000, const std::string& reason = {});

 private:
  struct Link;
  std::shared_ptr<Link> link;
};

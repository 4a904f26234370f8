#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/Object.h"

namespace Sandbox {

class Player;

// A client's WebSocket connection. It is destroyed when either side closes it.
class Line : public Object {
 public:
  // Once logged in.
  Player* player = nullptr;
  std::string sessionId;

  virtual void Send(std::string text) = 0;
  virtual void Close() = 0;  // with a close frame, after which the client doesn't reconnect
  virtual void Cut() = 0;    // without one, like a lost network
};

struct Answer {
  int status = 200;
  std::string text = {};
  std::string file = {};  // sent in place of the text
  bool cut = false;       // closes the connection without a response
};

// An HTTP request. Its connection stays open until `answer` is called.
struct Visit {
  std::string path, query, body;
  bool opensLine;  // a WebSocket handshake: answered with status 200, it becomes a Line
  std::function<void(Answer)> answer;
};

// Takes connections from this machine, HTTP and WebSocket alike, on a port of the system's choice.
class Listener {
 public:
  struct Events {
    std::function<void(const Visit&)> visited;
    std::function<void(Line&, const std::string& text)> received;
  };

  explicit Listener(Events events);
  ~Listener();
  int Port() const;
  void Poll();

 private:
  struct Impl;
  std::unique_ptr<Impl> impl;
};

}  // namespace Sandbox

#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/Object.h"

namespace Sandbox {

class Player;

// A client's connection on the game protocol; gone when either side has ended it.
class Line : public Object {
 public:
  Player* player = nullptr;  // once logged in

  virtual void Send(std::string text) = 0;
  virtual void Close() = 0;  // for good: the client doesn't try again
  virtual void Cut() = 0;    // as a lost network does
};

struct Answer {
  int status = 200;
  std::string text = {};
  std::string file = {};  // sent in place of the text
  bool cut = false;       // hang up without a word
};

// An HTTP request. One that is never answered hangs.
struct Visit {
  std::string path, query, body;
  bool opensLine;  // answered with status 200, it becomes a Line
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

#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

// A page can't take connections, so the server that runs in it is reached by calls.
namespace Net {

// Calls that wait until the other side polls, as if a network lay between.
class CallQueue {
 public:
  void Add(std::function<void()> call) { calls.push_back(std::move(call)); }
  void Run();  // what is added meanwhile waits for the next time

 private:
  std::vector<std::function<void()>> calls;
};

// One end of a WebSocket within the page. What is given to it arrives when its side polls.
class LineEnd : public std::enable_shared_from_this<LineEnd> {
 public:
  std::function<void(const std::string&)> received;
  std::function<void(int code)> closed;  // at most once, and nothing arrives after it

  explicit LineEnd(CallQueue& queue) : queue(queue) {}
  void Give(std::string bytes);
  void Close(int code);

 private:
  CallQueue& queue;
};

struct LocalReply {
  int status = 200;
  std::string text = {};
  bool isCut = false;
  std::shared_ptr<LineEnd> line = {};  // the server's end of an accepted WebSocket
};

struct LocalRequest {
  std::string target, body;
  std::shared_ptr<LineEnd> line;  // the client's end, when it asks for a WebSocket
  std::function<void(LocalReply)> answer;
};

// While it exists, requests to its port of 127.0.0.1 reach `serve`.
class Shortcut {
 public:
  static constexpr int kPort = 65536;  // above those of TCP

  explicit Shortcut(std::function<void(LocalRequest)> serve);
  Shortcut(const Shortcut&) = delete;
  ~Shortcut();

  // Returns false when the address isn't that of a server in this page.
  static bool Send(const std::string& url, LocalRequest request);

  static inline CallQueue toServer, toClient;
};

}  // namespace Net

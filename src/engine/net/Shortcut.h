#pragma once

#include <functional>
#include <string>

namespace Net {

// While it exists, this process reaches a port of 127.0.0.1 by socket pairs in place of TCP. Nobody
// else can reach them, and even on the loopback TCP holds bytes back by real time, so the frame in
// which they arrive would depend on the machine's load. What is written into a pair can be read at
// once.
class Shortcut {
 public:
  // `accept` takes over the descriptor of each new connection's other end. Without a port the
  // shortcut gets a number above those of TCP.
  explicit Shortcut(std::function<void(int descriptor)> accept, int port = 0);
  Shortcut(const Shortcut&) = delete;
  ~Shortcut();
  int Port() const { return port; }

  // Returns the descriptor of a new connection, or -1 when the address has no shortcut.
  static int Connect(const std::string& host, const std::string& port);

 private:
  std::function<void(int)> accept;
  int port;
};

}  // namespace Net

#pragma once

#include <functional>

namespace Net {

// While it exists, this process reaches the port of 127.0.0.1 by socket pairs in place of TCP. Even
// on the loopback TCP holds bytes back by real time, so the frame in which they arrive would depend
// on the machine's load. What is written into a pair can be read at once.
class Shortcut {
 public:
  // `accept` takes over the descriptor of each new connection's other end.
  Shortcut(int port, std::function<void(int descriptor)> accept);
  Shortcut(const Shortcut&) = delete;
  ~Shortcut();

  // Returns the descriptor of a new connection, or -1 when the port has no shortcut.
  static int Connect(int port);

 private:
  int port;
  std::function<void(int)> accept;
};

}  // namespace Net

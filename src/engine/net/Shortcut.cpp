#include "engine/net/Shortcut.h"

#include <sys/socket.h>

#include <cerrno>
#include <map>
#include <system_error>

namespace Net {
namespace {
std::map<int, Shortcut*> shortcuts;  // by port
}

Shortcut::Shortcut(int port, std::function<void(int)> accept)
    : port(port), accept(std::move(accept)) {
  shortcuts[port] = this;
}

Shortcut::~Shortcut() { shortcuts.erase(port); }

int Shortcut::Connect(int port) {
  auto found = shortcuts.find(port);
  if (found == shortcuts.end()) return -1;
  int ends[2];
  if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0)
    throw std::system_error(errno, std::generic_category());
  found->second->accept(ends[1]);
  return ends[0];
}

}  // namespace Net

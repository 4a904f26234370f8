/*
 * Keeps a registry from port numbers to living Shortcut objects; Connect looks up a loopback
 * address there and joins both sides by a socket pair.
 */
#include "engine/net/Shortcut.h"

#include <sys/socket.h>

#include <cerrno>
#include <map>
#include <system_error>
#include <utility>

#include "engine/base/Utf8.h"

namespace Net {
namespace {
constexpr int kLastTcpPort = 65535;
std::map<int, Shortcut*> shortcuts;  // by port
}  // namespace

Shortcut::Shortcut(std::function<void(int)> accept, int port)
    : accept(std::move(accept)), port(port) {
  // Without a port the lowest free number from 65536 up is taken; if 65536 is in use, 65537.
  if (port == 0)
    for (this->port = kLastTcpPort + 1; shortcuts.contains(this->port);) ++this->port;
  shortcuts[this->port] = this;
}

Shortcut::~Shortcut() { shortcuts.erase(port); }

int Shortcut::Connect(const std::string& host, const std::string& port) {
  int number = 0;
  if (!host.starts_with("127.") || !Utf8::ParseNumber(port, number)) return -1;
  auto found = shortcuts.find(number);
  if (found == shortcuts.end()) return -1;
  int ends[2];
  if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0)
    throw std::system_error(errno, std::generic_category());
  // The callee owns ends[1] from here on, the caller of Connect ends[0].
  found->second->accept(ends[1]);
  return ends[0];
}

}  // namespace Net

/*
 * Carries requests and WebSocket messages between the client and a server in the same page. Each
 * call goes into the queue of the side it is meant for and runs when that side calls Run. One
 * server at a time is kept in `server`.
 */
#include "engine/net/web/Shortcut.h"

#include <fmt/format.h>

#include <utility>

#include "engine/base/Guard.h"

namespace Net {
namespace {
std::function<void(LocalRequest)> server;
}

void CallQueue::Run() {
  for (auto& call : std::exchange(calls, {})) Guarded("network", call);
}

void LineEnd::Give(std::string bytes) {
  queue.Add([self = shared_from_this(), bytes = std::move(bytes)] {
    if (auto receive = self->received) receive(bytes);
  });
}

void LineEnd::Close(int code) {
  queue.Add([self = shared_from_this(), code] {
    self->received = nullptr;
    if (auto close = std::exchange(self->closed, nullptr)) close(code);
  });
}

Shortcut::Shortcut(std::function<void(LocalRequest)> serve) { server = std::move(serve); }
Shortcut::~Shortcut() { server = nullptr; }

bool Shortcut::Send(const std::string& url, LocalRequest request) {
  static const std::string host = fmt::format("://127.0.0.1:{}", kPort);
  size_t start = url.find(host);
  if (!server || start == url.npos) return false;
  request.target = url.substr(start + host.size());
  if (!request.target.starts_with('/')) request.target = "/" + request.target;
  // The server may be gone by the time the queue runs; the request is then answered as cut.
  toServer.Add([request = std::move(request)] {
    if (server)
      server(request);
    else
      request.answer({.isCut = true});
  });
  return true;
}

}  // namespace Net

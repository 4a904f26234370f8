/*
 * Runs a WebSocket over the browser's own, or over a pair of LineEnds when Shortcut finds the
 * server in this page. Both ways lead to the same steps of a Link: Begin, Receive and End. They
 * are queued in Shortcut::toClient, so no event runs inside the constructor, and the queue has to
 * be run for anything to arrive. The queued calls and `sockets` share the Link, which can thus
 * outlive its WebSocket until the connection has ended.
 */
#include "engine/net/WebSocket.h"

#include <emscripten.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <utility>

#include "engine/base/Guard.h"
#include "engine/base/Time.h"
#include "engine/net/web/Shortcut.h"

extern "C" {
void WebOpenSocket(int id, const char* url);
void WebSendToSocket(int id, const char* bytes, size_t size);
void WebCloseSocket(int id, int code, const char* reason);
}

using Net::LineEnd;
using Net::Shortcut;

namespace {

// What happens to a connection that the browser made.
struct SocketEvents {
  std::function<void()> opened;
  std::function<void(const std::string&)> received;
  std::function<void(int code, const std::string& reason)> closed;
};
std::map<int, SocketEvents> sockets;

constexpr int kTooLong = 1009;  // the close code for messages above the limit

// Takes the callback by value: it may destroy its WebSocket, whose destructor clears `events`, and
// the copy still lives until the call returns.
template <class Callback, class... Args>
void Call(Callback callback, const Args&... args) {
  if (callback) Guarded("network callback", [&] { callback(args...); });
}

}  // namespace

struct WebSocket::Link : std::enable_shared_from_this<Link> {
  const size_t limit;
  Events events;
  State state = State::Connecting;
  double heardAt = Time::Real(), expectsUntil = 0;
  int socket = 0;                   // the browser's, or
  std::shared_ptr<LineEnd> server;  // the end of the server in this page

  Link(Events events, size_t limit) : limit(limit), events(std::move(events)) {}

  void Open(const std::string& url) {
    auto self = shared_from_this();
    auto receive = [self](auto& bytes) { self->Receive(bytes); };
    auto end = std::make_shared<LineEnd>(Shortcut::toClient);
    end->received = receive;
    end->closed = [self](int code) { self->End(code, ""); };
    auto answer = [self](Net::LocalReply reply) {
      Shortcut::toClient.Add([self, line = reply.line] {
        self->server = line;
        line ? self->Begin() : self->End(kBroken, "refused");
      });
    };
    if (Shortcut::Send(url, {.line = end, .answer = answer})) return;

    static int last = 0;
    socket = ++last;
    sockets[socket] = {[self] { self->Begin(); }, receive,
                       [self](int code, auto& reason) { self->End(code, reason); }};
    WebOpenSocket(socket, url.c_str());
  }

  void Begin() {
    if (state != State::Connecting) {  // it was closed meanwhile
      // Close can't reach a local server before its end is known, so that case is settled here:
      // the server's end is closed and the connection reported as broken.
      if (server) server->Close(kBroken);
      return End(kBroken, "closed");
    }
    state = State::Open;
    heardAt = Time::Real();
    Call(events.opened);
  }

  void Receive(const std::string& bytes) {
    heardAt = Time::Real();
    if (bytes.size() > limit) return Close(kTooLong, "");
    Call(events.received, bytes);
  }

  void End(int code, const std::string& reason) {
    // The first call wins, so `closed` is reported at most once.
    if (std::exchange(state, State::Closed) == State::Closed) return;
    server = nullptr;
    if (code == kBroken) Call(events.failed, reason);
    Call(events.closed, code, reason);
  }

  void Send(std::string bytes) {
    if (state != State::Open) return;
    if (server)
      server->Give(std::move(bytes));
    else
      WebSendToSocket(socket, bytes.data(), bytes.size());
  }

  void Close(int code, const std::string& reason) {
    // Relies on the order of State: max keeps Closing or Closed from going back, so a second Close
    // sends nothing.
    auto before = std::exchange(state, std::max(state, State::Closing));
    if (before == State::Open || (before == State::Connecting && socket)) SayGoodbye(code, reason);
  }

  void SayGoodbye(int code, const std::string& reason) {
    // The browser reports the end through WebSocketClosed; a local connection gets no such report
    // and queues its own.
    if (socket) return WebCloseSocket(socket, code, reason.c_str());
    server->Close(code);
    Shortcut::toClient.Add([self = shared_from_this(), code, reason] { self->End(code, reason); });
  }
};

WebSocket::WebSocket(std::string url, Events events, size_t messageLimit)
    : link(std::make_shared<Link>(std::move(events), messageLimit)) {
  link->Open(url);
}

WebSocket::~WebSocket() {
  // Cleared first, so that closing and calls still queued report nothing.
  link->events = {};
  link->Close(1000, {});
}

WebSocket::State WebSocket::GetState() const { return link->state; }
// While a long message is expected, the peer counts as heard right now, so a caller that measures
// silence sees none.
double WebSocket::HeardAt() const { return IsReceiving() ? Time::Real() : link->heardAt; }
bool WebSocket::IsReceiving() const { return Time::Real() < link->expectsUntil; }
void WebSocket::ExpectLongMessage(double seconds) { link->expectsUntil = Time::Real() + seconds; }
bool WebSocket::Ping() { return false; }  // browsers have no call for it
void WebSocket::Send(std::string bytes) { link->Send(std::move(bytes)); }
void WebSocket::Close(int code, const std::string& reason) { link->Close(code, reason); }

// Called by the page between frames.
extern "C" {

EMSCRIPTEN_KEEPALIVE void WebSocketOpened(int id) {
  Shortcut::toClient.Add([id] { sockets[id].opened(); });
}

// Frees the bytes.
EMSCRIPTEN_KEEPALIVE void WebSocketReceived(int id, char* bytes, size_t size) {
  // The string is made when the call is queued, before the bytes are freed.
  Shortcut::toClient.Add(
      [id, message = std::string(bytes, size)] { sockets[id].received(message); });
  std::free(bytes);
}

EMSCRIPTEN_KEEPALIVE void WebSocketClosed(int id, int code, const char* reason) {
  // Extracting the entry lets go of its hold on the Link once `closed` returns.
  Shortcut::toClient.Add(
      [id, code, text = std::string(reason)] { sockets.extract(id).mapped().closed(code, text); });
}
}

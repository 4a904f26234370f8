/*
 * Runs the client side of a WebSocket connection. The WebSocket is a handle to a Link, which its
 * coroutine, its handlers and a watch keep alive, so it can outlast the handle. Run connects,
 * reads messages until an error, which is also how an orderly close arrives, and reports the end.
 * Outgoing messages wait in a queue that Write empties one at a time.
 */
#include "engine/net/WebSocket.h"

#include <algorithm>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>

#include "engine/base/Time.h"
#include "engine/net/Stream.h"

namespace beast = boost::beast;
namespace websocket = beast::websocket;
using boost::asio::use_awaitable;

namespace {
constexpr double kCloseSeconds = 5;  // timeout of the closing handshake
}

struct WebSocket::Link : std::enable_shared_from_this<Link> {
  websocket::stream<Net::Stream> socket;
  Events events;
  State state = State::Connecting;
  std::deque<std::string> outgoing;
  websocket::close_reason farewell;
  double heardAt = Time::Real();
  bool isPinging = false, isReceiving = false;

  explicit Link(Events events) : events(std::move(events)) {}

  // It begins only with the next poll, by which time the socket may have been destroyed.
  boost::asio::awaitable<void> Run([[maybe_unused]] std::shared_ptr<Link> self,
                                   std::string address) {
    int code = kBroken;
    std::string reason;
    try {
      Net::Url url(address);
      co_await socket.next_layer().Connect(url);
      co_await socket.async_handshake(url.authority, url.target, use_awaitable);
      // False when Close was called meanwhile; the opening is then not reported.
      if (state == State::Connecting) {
        state = State::Open;
        heardAt = Time::Real();
        Net::Call(events.opened);
      }
      while (true) {
        beast::flat_buffer buffer;
        // Reads in pieces, so that heardAt and isReceiving show progress within a long message.
        do {
          co_await socket.async_read_some(buffer, 0, use_awaitable);
          heardAt = Time::Real();
          isReceiving = !socket.is_message_done();
        } while (isReceiving);
        Net::Call(events.received, beast::buffers_to_string(buffer.data()));
      }
    } catch (const boost::system::system_error& error) {
      reason = error.code().message();
      // The closing handshake arrives as this error. Others leave the code at kBroken, so that
      // failed is called before closed.
      if (error.code() == websocket::error::closed) {
        code = socket.reason().code ? int(socket.reason().code) : kNoCode;
        reason = socket.reason().reason.c_str();
      }
    } catch (const std::exception& error) {
      reason = error.what();
    }
    state = State::Closed;
    socket.next_layer().Close();
    if (code == kBroken) Net::Call(events.failed, reason);
    Net::Call(events.closed, code, reason);
  }

  void Write() {
    // The buffer only points at the message, which therefore stays in the queue until written;
    // push_back on a deque doesn't move it.
    socket.async_write(boost::asio::buffer(outgoing.front()),
                       [self = shared_from_this()](Net::error_code error, size_t) {
                         self->outgoing.pop_front();
                         if (error) return;  // the pending read reports the error
                         if (!self->outgoing.empty())
                           self->Write();
                         else if (self->state == State::Closing)
                           self->SayGoodbye();
                       });
  }

  void SayGoodbye() {
    socket.async_close(farewell, [self = shared_from_this()](Net::error_code) {});
  }

  void Close(int code, const std::string& reason) {
    // Relies on the order of the states: max leaves Closed as it is. A second Close changes
    // nothing and returns below.
    auto before = std::exchange(state, std::max(state, State::Closing));
    if (before == State::Connecting) socket.next_layer().Close();
    if (before != State::Open) return;
    farewell = {websocket::close_code(code), reason};
    // With messages still queued, the handler in Write does this after the last one.
    if (outgoing.empty()) SayGoodbye();
    // The time counts from Close, queued messages included. Closing the socket makes the read in
    // Run fail, which sets Closed and ends this watch.
    Net::Watch([self = shared_from_this(), since = Time::Real()] {
      if (Time::Real() - since > kCloseSeconds) self->socket.next_layer().Close();
      return self->state == State::Closing;
    });
  }
};

WebSocket::WebSocket(std::string url, Events events, size_t messageLimit)
    : link(std::make_shared<Link>(std::move(events))) {
  link->socket.binary(true);
  link->socket.read_message_max(messageLimit);
  // Captures a plain pointer, because the Link's own socket keeps the callback and a shared one
  // would keep the Link alive forever.
  link->socket.control_callback(
      [link = link.get()](websocket::frame_type, auto) { link->heardAt = Time::Real(); });
  Net::Start(link->Run(link, std::move(url)));
}

WebSocket::~WebSocket() {
  // No callback starts after this, while the Link lives on to close the connection. Net::Call runs
  // a copy, so an event may destroy the WebSocket.
  link->events = {};
  link->Close(1000, {});
}

WebSocket::State WebSocket::GetState() const { return link->state; }
double WebSocket::HeardAt() const { return link->heardAt; }
bool WebSocket::IsReceiving() const { return link->isReceiving; }
void WebSocket::ExpectLongMessage(double) {}  // its pieces are noticed

void WebSocket::Send(std::string bytes) {
  if (link->state != State::Open) return;
  link->outgoing.push_back(std::move(bytes));
  // More than one means that a write is under way, whose handler takes the next.
  if (link->outgoing.size() == 1) link->Write();
}

bool WebSocket::Ping() {
  // One ping at a time; the flag falls when the ping has been sent, not when the pong comes.
  if (link->state == State::Open && !std::exchange(link->isPinging, true))
    link->socket.async_ping({}, [link = link](Net::error_code) { link->isPinging = false; });
  return true;
}

void WebSocket::Close(int code, const std::string& reason) { link->Close(code, reason); }

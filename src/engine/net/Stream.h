#pragma once

// For this folder's sources only: including it compiles Asio, which is slow.

#include <functional>
#include <optional>
#include <string>
#include <utility>
// After <utility>, which Asio needs and doesn't include.
#include <boost/asio/awaitable.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/bind_handler.hpp>
#include <boost/beast/core/role.hpp>

#include "engine/base/Guard.h"

namespace Net {

namespace asio = boost::asio;
using asio::ip::tcp;
using boost::system::error_code;

struct Url {
  bool secure;
  std::string authority, host, port, target;

  explicit Url(const std::string& text);  // throws std::invalid_argument
};

// A TCP connection with TLS or without, in one type, so that each protocol compiles once.
class Stream {
 public:
  using executor_type = tcp::socket::executor_type;

  Stream();
  asio::awaitable<void> Connect(const Url& url);
  void Close();

  executor_type get_executor() { return socket.get_executor(); }
  tcp::socket& next_layer() { return socket; }
  template <class Buffers, class Handler>
  void async_read_some(const Buffers& buffers, Handler&& handler) {
    if (tls)
      tls->async_read_some(buffers, std::forward<Handler>(handler));
    else
      socket.async_read_some(buffers, std::forward<Handler>(handler));
  }
  template <class Buffers, class Handler>
  void async_write_some(const Buffers& buffers, Handler&& handler) {
    if (tls)
      tls->async_write_some(buffers, std::forward<Handler>(handler));
    else
      socket.async_write_some(buffers, std::forward<Handler>(handler));
  }
  // Called after a WebSocket's closing handshake. Closes the socket without waiting for the peer.
  template <class Handler>
  friend void async_teardown(boost::beast::role_type, Stream& stream, Handler&& handler) {
    stream.Close();
    asio::post(stream.get_executor(),
               boost::beast::bind_front_handler(std::forward<Handler>(handler), error_code()));
  }

 private:
  tcp::resolver resolver;
  tcp::socket socket;
  std::optional<asio::ssl::stream<tcp::socket&>> tls;
  bool closed = false;
};

// Runs `work` from the next Poll on.
void Start(asio::awaitable<void> work);
// Calls `check` at the end of each Poll until it returns false.
void Watch(std::function<bool()> check);

// Calls the callback if there is one, and logs what it throws.
template <class Callback, class... Args>
void Call(Callback callback, const Args&... args) {
  if (callback) Guarded("network callback", [&] { callback(args...); });
}

}  // namespace Net

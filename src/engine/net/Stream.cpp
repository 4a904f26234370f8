/*
 * Drives the network from the frame loop and opens its connections. Start puts coroutines on one
 * io_context and Watch collects checks; Poll runs ready steps of the former, then asks the latter.
 * Url splits an address, and Stream::Connect uses its parts to reach the host through a Shortcut
 * or TCP, with TLS on top when the scheme asks for it.
 */
#include "engine/net/Stream.h"

#include <ifaddrs.h>
#include <net/if.h>

#include <algorithm>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/connect.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <stdexcept>
#include <vector>

#include "engine/net/Net.h"
#include "engine/net/Shortcut.h"

namespace Net {
namespace {

using asio::use_awaitable;

// Never destroyed, because a pending DNS lookup would delay the exit.
asio::io_context& Io() {
  static auto& io = *new asio::io_context;
  return io;
}

asio::ssl::context& Tls() {
  static auto& context = *[] {
    auto* made = new asio::ssl::context(asio::ssl::context::tls_client);
    made->set_default_verify_paths();
    made->set_verify_mode(asio::ssl::verify_peer);
    return made;
  }();
  return context;
}

std::vector<std::function<bool()>> watches;

// Keeps a fast download from holding up the frame.
constexpr int kStepsPerPoll = 200;

bool AnyInterfaceUp() {
  ifaddrs* all = nullptr;
  // When the interfaces can't be listed, the network counts as up, so that a connection is still
  // tried.
  if (getifaddrs(&all)) return true;
  bool up = false;
  for (auto* each = all; each; each = each->ifa_next) {
    bool hasAddress = each->ifa_addr && (each->ifa_addr->sa_family == AF_INET ||
                                         each->ifa_addr->sa_family == AF_INET6);
    up |= hasAddress && (each->ifa_flags & IFF_UP) && !(each->ifa_flags & IFF_LOOPBACK);
  }
  freeifaddrs(all);
  return up;
}

}  // namespace

std::function<bool(const std::string&)> Reachable = [](const std::string& url) {
  std::string host = Url(url).host;
  return host == "localhost" || host == "::1" || host.starts_with("127.") || AnyInterfaceUp();
};

void Start(asio::awaitable<void> work) { asio::co_spawn(Io(), std::move(work), asio::detached); }

void Watch(std::function<bool()> check) { watches.push_back(std::move(check)); }

void Poll() {
  // An io_context that ran out of work counts as stopped, and poll_one would do nothing without
  // this.
  Io().restart();
  for (int step = 0; step < kStepsPerPoll && Io().poll_one(); ++step) {
  }
  // The list is taken out first because a check may call Watch, which would otherwise change the
  // vector during the loop. What it adds is first asked in the next Poll.
  for (auto& check : std::exchange(watches, {})) {
    if (check()) watches.push_back(std::move(check));
  }
}

Url::Url(const std::string& text) {
  size_t start = text.find("://");
  std::string scheme = text.substr(0, start);
  secure = scheme == "https" || scheme == "wss";
  if (start == text.npos || (!secure && scheme != "http" && scheme != "ws")) {
    throw std::invalid_argument("not an address: " + text);
  }
  start += 3;
  size_t end = std::min(text.find_first_of("/?", start), text.size());
  host = authority = text.substr(start, end - start);
  port = secure ? "443" : "80";
  size_t colon = host.rfind(':');
  // A colon inside brackets belongs to an IPv6 address: [::1] keeps the default port, while
  // [::1]:8443 gets 8443.
  if (colon != host.npos && host.back() != ']') {
    port = host.substr(colon + 1);
    host.resize(colon);
  }
  if (host.starts_with('[')) host = host.substr(1, host.size() - 2);

  // A request target must begin with a slash, so ?q=a b becomes /?q=a%20b.
  if (end == text.size() || text[end] == '?') target = "/";
  for (unsigned char each : text.substr(end)) {
    if (each > ' ' && each < 127)
      target += char(each);
    else
      target += fmt::format("%{:02X}", each);
  }
}

Stream::Stream() : resolver(Io()), socket(Io()) {}

asio::awaitable<void> Stream::Connect(const Url& url) {
  // Close may come before this coroutine starts or during the lookup; unchecked, a connection
  // would then be opened after it.
  auto stopIfClosed = [this] {
    if (closed) throw boost::system::system_error(asio::error::operation_aborted);
  };
  stopIfClosed();
  if (int shortcut = Shortcut::Connect(url.host, url.port); shortcut >= 0) {
    // The socket owns the descriptor from now on and closes it.
    socket.assign(tcp::v4(), shortcut);
  } else {
    // An IP address needs no lookup. Host names are resolved on a thread of the resolver's own.
    error_code isName;
    auto found = resolver.resolve(url.host, url.port, tcp::resolver::numeric_host, isName);
    if (isName) found = co_await resolver.async_resolve(url.host, url.port, use_awaitable);
    stopIfClosed();
    co_await asio::async_connect(socket, found, use_awaitable);
    socket.set_option(tcp::no_delay(true));
  }
  if (!url.secure) co_return;

  tls.emplace(socket, Tls());
  SSL_set_tlsext_host_name(tls->native_handle(), url.host.c_str());
  // The context checks the certificate's chain; this also requires that it was issued for the
  // host.
  tls->set_verify_callback(asio::ssl::host_name_verification(url.host));
  co_await tls->async_handshake(asio::ssl::stream_base::client, use_awaitable);
}

// Operations under way end with an error, which is how a coroutine waiting on them gets out.
void Stream::Close() {
  closed = true;
  resolver.cancel();
  error_code ignored;
  socket.close(ignored);
}

}  // namespace Net

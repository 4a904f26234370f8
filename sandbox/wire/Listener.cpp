#include "sandbox/wire/Listener.h"

#include <netinet/tcp.h>
#include <sys/socket.h>

#include <algorithm>
#include <chrono>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <utility>

#define BOOST_BEAST_FILE_BUFFER_SIZE 65536
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>

#include "engine/base/Guard.h"
#include "engine/net/Shortcut.h"
#include "sandbox/wire/Tcp.h"

namespace Sandbox {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using asio::use_awaitable;
using asio::ip::tcp;
using boost::system::error_code;
using Request = http::request<http::string_body>;

// Other programs might exhaust the descriptors that saving needs.
constexpr int kMostStrangers = 200;
constexpr std::chrono::seconds kRequestTime(10), kLongestSilence(60), kPauseAfterError(1);
constexpr size_t kLongestMessage = 1 << 20;

class SocketLine : public Line, public std::enable_shared_from_this<SocketLine> {
 public:
  websocket::stream<tcp::socket> socket;

  explicit SocketLine(tcp::socket from) : socket(std::move(from)) {
    socket.text(true);
    socket.read_message_max(kLongestMessage);
  }

  void Send(std::string text) override {
    outgoing.push_back(std::move(text));
    if (outgoing.size() == 1) WriteNext();
  }
  void Close() override {
    closing = true;
    if (outgoing.empty()) SendCloseFrame();
  }
  void Cut() override {
    error_code ignored;
    socket.next_layer().close(ignored);
  }
  void End() { Retire(); }

 private:
  void WriteNext() {
    socket.async_write(asio::buffer(outgoing.front()),
                       [self = shared_from_this()](error_code error, size_t) {
                         self->outgoing.pop_front();
                         if (error) return;
                         if (!self->outgoing.empty())
                           self->WriteNext();
                         else if (self->closing)
                           self->SendCloseFrame();
                       });
  }
  void SendCloseFrame() {
    socket.async_close(websocket::close_code::none, [self = shared_from_this()](error_code) {});
  }

  std::deque<std::string> outgoing;
  bool closing = false;
};

// What makes each listener take TCP connections, by its port.
std::map<int, std::function<void()>>& Openers() {
  static std::map<int, std::function<void()>> openers;
  return openers;
}

// Hands an answer to the coroutine that serves the request. Cancelling the timer wakes it.
struct PendingAnswer {
  std::optional<Answer> answer;
  asio::steady_timer timer;
};

// Any page in the player's browser can reach this port. Browsers name the page in "Origin"; the
// game sends none, and the server has no pages of its own.
bool ComesFromWebPage(const Request& request) { return request.count(http::field::origin) > 0; }

// On the loopback a segment may be larger than the client's receive window. The kernel then holds
// a burst of replies back until a timer runs out, while a game without a window hurries on by many
// frames. Small segments always fit, so replies take the same time in every run.
void LimitSegmentSize(tcp::acceptor& acceptor) {
  const int bytes = 8192;
  setsockopt(acceptor.native_handle(), IPPROTO_TCP, TCP_MAXSEG, &bytes, sizeof bytes);
}

template <class Body>
asio::awaitable<void> Respond(tcp::socket& socket, http::response<Body>& response) {
  response.keep_alive(false);
  response.prepare_payload();
  co_await http::async_write(socket, response, use_awaitable);
  socket.shutdown(tcp::socket::shutdown_send);
}

asio::awaitable<void> Respond(tcp::socket& socket, const Answer& answer) {
  if (answer.cut) co_return;
  error_code missing;
  if (!answer.file.empty()) {
    http::response<http::file_body> response;
    response.body().open(answer.file.c_str(), beast::file_mode::scan, missing);
    if (!missing) {
      co_await Respond(socket, response);
      co_return;
    }
  }
  http::response<http::string_body> response(http::status(missing ? 404 : answer.status), 11);
  response.body() = answer.text;
  co_await Respond(socket, response);
}

}  // namespace

struct Listener::Impl {
  enum class Client { Self, Stranger };

  Events events;
  int strangers = 0;
  asio::io_context io;
  std::optional<tcp::acceptor> acceptor;
  std::optional<Net::Shortcut> shortcut;

  explicit Impl(Events events) : events(std::move(events)) { OpenShortcut(0); }
  ~Impl() { Openers().erase(shortcut->Port()); }

  void OpenShortcut(int port) {
    auto serve = [this](int descriptor) {
      Start(Serve(tcp::socket(io, tcp::v4(), descriptor), Client::Self));
    };
    if (shortcut) Openers().erase(shortcut->Port());
    shortcut.reset();
    shortcut.emplace(serve, port);
    Openers()[shortcut->Port()] = [this] { Listen(); };
  }

  void Listen() {
    acceptor.emplace(io, tcp::endpoint(asio::ip::address_v4::loopback(), 0));
    LimitSegmentSize(*acceptor);
    Start(AcceptConnections());
    OpenShortcut(acceptor->local_endpoint().port());
  }

  void Start(asio::awaitable<void> work) { asio::co_spawn(io, std::move(work), asio::detached); }

  asio::awaitable<void> AcceptConnections() {
    while (true) {
      error_code error, ignored;
      tcp::socket socket =
          co_await acceptor->async_accept(asio::redirect_error(use_awaitable, error));
      if (error) {
        asio::steady_timer pause(io, kPauseAfterError);
        co_await pause.async_wait(asio::redirect_error(use_awaitable, ignored));
      } else if (strangers < kMostStrangers) {
        socket.set_option(tcp::no_delay(true), ignored);
        Start(ServeStranger(std::move(socket)));
      }
    }
  }

  asio::awaitable<void> ServeStranger(tcp::socket socket) {
    struct Counted {
      int& count;
      ~Counted() { --count; }
    } counted{++strangers};
    co_await Serve(std::move(socket), Client::Stranger);
  }

  asio::awaitable<void> Serve(tcp::socket socket, Client client) try {
    beast::flat_buffer buffer;
    Request request;
    beast::tcp_stream stream(std::move(socket));
    if (client == Client::Stranger) stream.expires_after(kRequestTime);
    co_await http::async_read(stream, buffer, request, use_awaitable);
    socket = stream.release_socket();

    if (ComesFromWebPage(request)) {
      Answer forbidden{.status = 403};
      co_await Respond(socket, forbidden);
      co_return;
    }

    std::string target(request.target());
    size_t query = std::min(target.find('?'), target.size());
    auto pending = std::make_shared<PendingAnswer>(
        std::nullopt, asio::steady_timer(io, asio::steady_timer::time_point::max()));
    Visit visit{.path = target.substr(1, query - 1),
                .query = target.substr(query),
                .body = request.body(),
                .opensLine = websocket::is_upgrade(request),
                .answer = [pending](Answer answer) {
                  pending->answer = std::move(answer);
                  pending->timer.cancel();
                }};
    Guarded("sandbox", [&] { events.visited(visit); });
    error_code cancelled;
    if (!pending->answer)
      co_await pending->timer.async_wait(asio::redirect_error(use_awaitable, cancelled));

    if (visit.opensLine && pending->answer->status == 200 && !pending->answer->cut) {
      auto line = std::make_shared<SocketLine>(std::move(socket));
      if (client == Client::Stranger)
        line->socket.set_option(
            websocket::stream_base::timeout{kRequestTime, kLongestSilence, true});
      co_await ReadMessages(line, request);
    } else {
      co_await Respond(socket, *pending->answer);
    }
  } catch (const boost::system::system_error&) {
    // The client has gone.
  }

  asio::awaitable<void> ReadMessages(std::shared_ptr<SocketLine> line, const Request& request) {
    error_code error;
    co_await line->socket.async_accept(request, asio::redirect_error(use_awaitable, error));
    while (!error) {
      beast::flat_buffer buffer;
      co_await line->socket.async_read(buffer, asio::redirect_error(use_awaitable, error));
      if (error) break;
      Guarded("sandbox", [&] { events.received(*line, beast::buffers_to_string(buffer.data())); });
    }
    line->End();
  }
};

Listener::Listener(Events events) : impl(std::make_unique<Impl>(std::move(events))) {}

Listener::~Listener() = default;

void ListenOnTcp(int port) {
  auto open = Openers().at(port);  // a copy, because it takes itself out of the map
  open();
}

int Listener::Port() const { return impl->shortcut->Port(); }

void Listener::Poll() {
  impl->io.restart();
  impl->io.poll();
}

}  // namespace Sandbox

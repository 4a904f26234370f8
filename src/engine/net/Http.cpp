/*
 * Carries out HTTP requests as coroutines. Fetch makes a Transfer shared by Run, which sends the
 * request and receives the reply, and a watch that asks Check at the end of each Poll. Whichever
 * ends the transfer first does so through Finish, and the flag it sets there turns the other's
 * call into nothing. The reply is gathered as text or written through a PartialFile.
 */
#include "engine/net/Http.h"

#include <boost/asio/redirect_error.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http.hpp>
#include <filesystem>
#include <fstream>

#include "engine/base/Time.h"
#include "engine/net/Stream.h"

namespace Net {
namespace {

namespace beast = boost::beast;
namespace http = beast::http;
using asio::use_awaitable;

struct Transfer {
  HttpRequest request;
  Ref<Object> owner;
  std::function<void(const HttpReply&)> done;
  Stream stream = {};
  bool over = false;
  // Set anew with each piece of the body, so connecting, sending and waiting for the header share
  // one timeout.
  double heard = Time::Real();

  bool Wanted() const { return !owner.Expired(); }

  void Finish(const HttpReply& reply) {
    if (std::exchange(over, true)) return;
    // Makes a pending operation of Run fail; Run then comes here again with that error and stops
    // at the line above.
    stream.Close();
    if (Wanted()) Call(done, reply);
  }

  // Returns false once the transfer is over, which ends the watch. A destroyed owner ends it
  // without a call of done.
  bool Check() {
    if (!Wanted()) Finish({});
    bool isOverdue = request.isOverdue && !over && request.isOverdue();
    if (isOverdue || Time::Real() - heard > request.timeout) Finish({.error = "timed out"});
    return !over;
  }
};

// A file that appears under its name only when it is complete.
class PartialFile {
 public:
  explicit PartialFile(const std::string& path)
      : path(path), partial(path + ".part"), file(partial, std::ios::binary) {}
  // After Complete nothing is left under this name; after a failure this deletes the incomplete
  // file.
  ~PartialFile() {
    std::error_code ignored;
    std::filesystem::remove(partial, ignored);
  }
  void Write(std::string_view bytes) {
    if (!file.write(bytes.data(), bytes.size()))
      throw std::runtime_error("cannot write " + partial);
  }
  void Complete() {
    // Closing flushes the buffered bytes, so a write error shows before the rename.
    file.close();
    if (!file) throw std::runtime_error("cannot write " + partial);
    std::filesystem::rename(partial, path);
  }

 private:
  std::string path, partial;
  // Declared after partial, which must exist when the constructor opens it.
  std::ofstream file;
};

asio::awaitable<void> Send(Transfer& transfer) {
  Url url(transfer.request.url);
  co_await transfer.stream.Connect(url);

  http::request<http::string_body> message(http::verb::get, url.target, 11);
  message.set(http::field::host, url.authority);
  message.set(http::field::connection, "close");
  if (!transfer.request.contentType.empty()) {
    message.method(http::verb::post);
    message.set(http::field::content_type, transfer.request.contentType);
    message.body() = std::move(transfer.request.body);
    message.prepare_payload();
  }
  co_await http::async_write(transfer.stream, message, use_awaitable);
}

asio::awaitable<std::string> Receive(Transfer& transfer) {
  constexpr size_t kPieceSize = 64 << 10;
  beast::flat_buffer buffer;
  buffer.reserve(kPieceSize);  // an empty one would read pieces of 512 bytes
  http::response_parser<http::buffer_body> parser;
  parser.body_limit(transfer.request.limit);
  co_await http::async_read_header(transfer.stream, buffer, parser, use_awaitable);
  // Comes before the file is created, so an error status leaves no trace on the disk. 204 passes,
  // 304 throws.
  if (int status = parser.get().result_int(); status / 100 != 2) {
    throw std::runtime_error(fmt::format("HTTP status {}", status));
  }

  std::string text;
  std::optional<PartialFile> file;
  if (!transfer.request.file.empty()) file.emplace(transfer.request.file);
  std::vector<char> piece(kPieceSize);
  int64_t received = 0;
  while (!parser.is_done()) {
    auto& body = parser.get().body();
    body.data = piece.data();
    body.size = piece.size();
    error_code error;
    co_await http::async_read_some(transfer.stream, buffer, parser,
                                   asio::redirect_error(use_awaitable, error));
    // need_buffer only says that the piece is full; the next round offers it afresh.
    if (error && error != http::error::need_buffer) throw boost::system::system_error(error);
    // body.size is now the space left over: 65000 of 65536 means 536 new bytes.
    std::string_view bytes(piece.data(), piece.size() - body.size);
    if (file)
      file->Write(bytes);
    else
      text += bytes;
    received += bytes.size();
    transfer.heard = Time::Real();
    if (transfer.Wanted()) Call(transfer.request.progress, received);
  }
  if (file) file->Complete();
  co_return text;
}

asio::awaitable<void> Run(std::shared_ptr<Transfer> transfer) {
  HttpReply reply;
  try {
    co_await Send(*transfer);
    reply.text = co_await Receive(*transfer);
  } catch (const std::exception& error) {
    reply.error = error.what();
  }
  transfer->Finish(reply);
}

}  // namespace

void Fetch(HttpRequest request, Ref<Object> owner, std::function<void(const HttpReply&)> done) {
  auto transfer = std::make_shared<Transfer>(std::move(request), owner, std::move(done));
  Watch([transfer] { return transfer->Check(); });
  Start(Run(transfer));
}

}  // namespace Net

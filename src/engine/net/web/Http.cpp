/*
 * Makes HTTP requests through the browser, or straight to a server in this page when Shortcut
 * takes the address. Fetch numbers each request and keeps it in `transfers`; progress and replies
 * come back under that number. They wait in Shortcut::toClient until Poll runs them, so without
 * Poll no reply arrives and nothing times out.
 */
#include "engine/net/Http.h"

#include <emscripten.h>
#include <fmt/format.h>

#include <map>

#include "engine/base/Files.h"
#include "engine/base/Guard.h"
#include "engine/base/Time.h"
#include "engine/net/Net.h"
#include "engine/net/web/Shortcut.h"

extern "C" {
void WebFetch(int id, const char* url, const char* body, size_t size, const char* type);
void WebStopFetch(int id);
bool WebIsOnline();
}

namespace Net {
namespace {

struct Transfer {
  HttpRequest request;
  Ref<Object> owner;
  std::function<void(const HttpReply&)> done;
  double heard = Time::Real();
};
std::map<int, Transfer> transfers;

// Takes the transfer out before calling `done`, so that the callback may start other requests and
// a later reply for the same id finds nothing. If the owner is gone, the reply is dropped.
void Finish(int id, const HttpReply& reply) {
  auto transfer = transfers.extract(id);
  if (transfer.empty()) return;
  WebStopFetch(id);
  auto& [request, owner, done, heard] = transfer.mapped();
  if (!owner.Expired() && done) Guarded("network callback", [&] { done(reply); });
}

bool IsOverdue(const Transfer& transfer) {
  const HttpRequest& request = transfer.request;
  // The timeout measures silence, not the whole duration: with 10 seconds and progress last heard
  // at 100, the transfer is overdue after 110.
  return transfer.owner.Expired() || (request.isOverdue && request.isOverdue()) ||
         Time::Real() - transfer.heard > request.timeout;
}

void FinishOverdue() {
  // Gathered first, since Finish erases from the map and its callbacks may add to it.
  std::vector<int> overdue;
  for (auto& [id, transfer] : transfers)
    if (IsOverdue(transfer)) overdue.push_back(id);
  for (int id : overdue) Finish(id, {.error = "timed out"});
}

void Receive(int id, int status, std::string bytes) {
  auto found = transfers.find(id);
  if (found == transfers.end()) return;
  const HttpRequest& request = found->second.request;
  // A status from 200 to 299 is a success. Bytes saved to a file aren't repeated in the reply's
  // text.
  HttpReply reply;
  if (status == 0)
    reply.error = "no connection";
  else if (status / 100 != 2)
    reply.error = fmt::format("HTTP status {}", status);
  else if (bytes.size() > request.limit)
    reply.error = "too long";
  else if (request.file.empty())
    reply.text = std::move(bytes);
  else if (!Files::Write(request.file, bytes))
    reply.error = "cannot write " + request.file;
  Finish(id, reply);
}

}  // namespace

std::function<bool(const std::string&)> Reachable = [](const std::string& url) {
  return url.find("://127.") != url.npos || WebIsOnline();
};

void Poll() {
  // Replies that already wait go first, so that a long frame doesn't turn them into timeouts.
  Shortcut::toClient.Run();
  FinishOverdue();
}

void Fetch(HttpRequest request, Ref<Object> owner, std::function<void(const HttpReply&)> done) {
  static int id = 0;
  ++id;
  auto answer = [id = id](LocalReply reply) {
    Shortcut::toClient.Add([id, reply = std::move(reply)] {
      Receive(id, reply.isCut ? 0 : reply.status, reply.text);
    });
  };
  bool isLocal = Shortcut::Send(request.url, {.body = request.body, .answer = answer});
  if (!isLocal)
    WebFetch(id, request.url.c_str(), request.body.data(), request.body.size(),
             request.contentType.c_str());
  transfers[id] = {std::move(request), owner, std::move(done)};
}

}  // namespace Net

// Called by the page between frames.
extern "C" {

EMSCRIPTEN_KEEPALIVE void WebFetchProgress(int id, double received) {
  Net::Shortcut::toClient.Add([id, received] {
    auto found = Net::transfers.find(id);
    if (found == Net::transfers.end() || found->second.owner.Expired()) return;
    const HttpRequest& request = found->second.request;
    if (received > double(request.limit)) return Net::Finish(id, {.error = "too long"});
    found->second.heard = Time::Real();
    // A copy, so the function outlives its call even if the transfer is removed meanwhile.
    auto progress = request.progress;
    if (progress) progress(int64_t(received));
  });
}

// A status of 0 means that there was no connection. Frees the bytes.
EMSCRIPTEN_KEEPALIVE void WebFetchDone(int id, int status, char* bytes, size_t size) {
  std::string reply(bytes, size);
  free(bytes);
  Net::Shortcut::toClient.Add(
      [id, status, reply = std::move(reply)] { Net::Receive(id, status, reply); });
}
}

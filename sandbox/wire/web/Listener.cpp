#include "sandbox/wire/Listener.h"

#include <algorithm>

#include "engine/base/Files.h"
#include "engine/base/Guard.h"
#include "engine/net/WebSocket.h"
#include "engine/net/web/Shortcut.h"

namespace Sandbox {
namespace {

using Net::LineEnd;
using Net::Shortcut;

class PageLine : public Line {
 public:
  explicit PageLine(std::shared_ptr<LineEnd> client) : client(std::move(client)) {}

  void Send(std::string text) override {
    if (client) client->Give(std::move(text));
  }
  void Close() override { End(WebSocket::kNoCode); }
  void Cut() override { End(WebSocket::kBroken); }

  // The caller may go on to use the line, so it retires only with the next poll.
  void End(int code) {
    if (!client) return;
    std::exchange(client, nullptr)->Close(code);
    own->Close(code);
  }

  std::shared_ptr<LineEnd> client, own = std::make_shared<LineEnd>(Shortcut::toServer);
  using Object::Retire;
};

std::shared_ptr<LineEnd> OpenLine(std::shared_ptr<LineEnd> client, Listener::Events& events) {
  auto line = std::make_shared<PageLine>(std::move(client));
  line->own->received = [line, &events](auto& text) { events.received(*line, text); };
  line->own->closed = [line](int) {
    line->client = nullptr;
    line->Retire();
  };
  return line->own;
}

Net::LocalReply MakeReply(const Answer& answer) {
  Net::LocalReply reply{answer.status, answer.text, answer.cut};
  if (answer.file.empty()) return reply;
  auto content = Files::Read(answer.file);
  if (content)
    reply.text = std::move(*content);
  else
    reply.status = 404;
  return reply;
}

}  // namespace

struct Listener::Impl {
  Events events;
  Shortcut shortcut{[this](const Net::LocalRequest& request) { Serve(request); }};

  void Serve(const Net::LocalRequest& request) {
    size_t query = std::min(request.target.find('?'), request.target.size());
    Visit visit{.path = request.target.substr(1, query - 1),
                .query = request.target.substr(query),
                .body = request.body,
                .opensLine = request.line != nullptr,
                .answer = [this, request](Answer answer) {
                  auto reply = MakeReply(answer);
                  if (request.line && reply.status == 200 && !reply.isCut)
                    reply.line = OpenLine(request.line, events);
                  request.answer(reply);
                }};
    events.visited(visit);
  }
};

Listener::Listener(Events events) : impl(new Impl{std::move(events)}) {}
Listener::~Listener() = default;

int Listener::Port() const { return Shortcut::kPort; }
void Listener::Poll() { Shortcut::toServer.Run(); }

}  // namespace Sandbox

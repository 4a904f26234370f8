/*
 * Carries out two sorts of fault on a connection. An immediate one strikes the logged-in line as
 * soon as `Fault` reads the order; the others wait in `faults` until `ServeWithFaults` or
 * `SendPush` takes the next one for its moment and name. The two share `heldPushes`: while it is
 * set for a line, `SendPush` collects that line's frames instead of sending them.
 */
#include <utility>

#include "engine/base/Log.h"
#include "net/Packets.h"
#include "sandbox/Player.h"
#include "sandbox/Reply.h"
#include "sandbox/Server.h"

// The part of the server that carries out the faults of a game connection.

namespace Sandbox {
namespace {

std::string MakePushFrame(const std::string& event, const std::string& payload) {
  BasePacket push;
  push.Event = event;
  return Reply(push, event, [&] { return payload; });
}

std::string MakeCodeZeroFrame() {
  return Reply({}, "every request", []() -> std::string { throw Refusal("Server is busy", 0); });
}

}  // namespace

void Server::Fault(const std::string& order) {
  if (auto kind = Faults::FindImmediate(order); kind != Faults::Kind::None) {
    if (!loggedIn || !loggedIn->line) return Log::Error("sandbox: nobody is online for {}", order);
    ApplySessionFault(*loggedIn->line, kind);
  } else if (!faults.AddOrder(order)) {
    Log::Error("sandbox: no such fault: {}", order);
  }
}

void Server::ServeWithFaults(Line& line, const std::string& name,
                             const std::function<void(Faults::Kind)>& serve) {
  auto fault = faults.TakeNext(Faults::Moment::Request, name);
  switch (fault.kind) {
    case Faults::Kind::None:
    case Faults::Kind::Refuse:
    // These kinds are handed on, so `serve` itself has to carry them out.
    case Faults::Kind::Lose: return serve(fault.kind);
    // Captures a copy of `serve`, because the caller's function object may be gone when the delay
    // ends.
    case Faults::Kind::Delay: return After(fault.seconds, [serve] { serve(Faults::Kind::None); });
    case Faults::Kind::Drop: return;
    case Faults::Kind::Disconnect: return line.Cut();
    // The client gets this frame first and then whatever serving the request sends.
    case Faults::Kind::CodeZero: line.Send(MakeCodeZeroFrame()); return serve(Faults::Kind::None);
    case Faults::Kind::Reorder: {
      heldPushes.emplace(&line, std::vector<std::string>());
      serve(Faults::Kind::None);
      // Empties `heldPushes` before sending, so later pushes go straight out again. The held
      // frames keep their order but follow whatever `serve` sent directly.
      auto frames = std::exchange(heldPushes, std::nullopt)->second;
      for (auto& frame : frames) line.Send(frame);
      return;
    }
    case Faults::Kind::Reinit:
      ApplySessionFault(line, fault.kind);
      return serve(Faults::Kind::None);
    // The session fault takes the place of serving the request.
    default: return ApplySessionFault(line, fault.kind);
  }
}

void Server::SendPush(Line& line, const std::string& event, const std::string& payload) {
  hasUnsavedNews = true;
  auto spoiled =
      Faults::SpoilPayload(faults.TakeNext(Faults::Moment::Payload, event).kind, payload);
  if (heldPushes && heldPushes->first == &line)
    heldPushes->second.push_back(MakePushFrame(event, spoiled));
  else
    line.Send(MakePushFrame(event, spoiled));
  // Goes through `line.Send` directly, so it overtakes a push that was just held. Kind `None` is a
  // no-op there.
  ApplySessionFault(line, faults.TakeNext(Faults::Moment::AfterPush, event).kind);
}

// The connection stays open after a kick or ban, so that it shows whether the client closes it.
void Server::ApplySessionFault(Line& line, Faults::Kind kind) {
  switch (kind) {
    case Faults::Kind::Reinit:
      if (line.player) line.Send(MakePushFrame("GameInit", line.player->WholeState()));
      return;
    case Faults::Kind::Kick: return line.Send(MakePushFrame("KickOnLine", "null"));
    case Faults::Kind::Ban: return line.Send(MakePushFrame("BanPlayer", "null"));
    case Faults::Kind::Duplicate: return line.Send(MakePushFrame("GameLoginDup", "null"));
    default: return;
  }
}

}  // namespace Sandbox

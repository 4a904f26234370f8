/*
 * Does the server's work from Poll: the listener hands over HTTP visits and packets, the faults in
 * force may change what happens to each, and a registered Service or Command makes the data that
 * Reply wraps. Whatever has to follow a reply or wait is queued with After and runs once the
 * listener has been polled. A login ties a line and a player to each other, and commands on that
 * line then act for this player. Saving comes last, so it includes what the same poll has changed.
 */
#include "sandbox/Server.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Files.h"
#include "engine/base/Guard.h"
#include "engine/base/Saves.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "net/Packets.h"
#include "records/Player.h"
#include "sandbox/Accounts.h"
#include "sandbox/Handler.h"
#include "sandbox/Rows.h"
#include "sandbox/Sentence.h"
#include "sandbox/world/Activities.h"
#include "sandbox/world/Calendar.h"

namespace Sandbox {
namespace {

// Between two saves that a frame has to wait for.
constexpr double kSaveSeconds = 2;

// Has the fields of every packet that a client sends after its login.
struct Packet : GameMainPacket {
  std::string RoomId, Content;
  FIELDS_OF(GameMainPacket, RoomId, Content)
};

struct LastPoll {
  int64_t Time = 0;  // Unix milliseconds
  FIELDS(Time)
};

}  // namespace

Server::Server(const std::string& saveFile, std::string packageFolder)
    : store(saveFile),
      packageFolder(std::move(packageFolder)),
      listener(std::make_unique<Listener>(Listener::Events{
          .visited = [this](const Visit& visit) { Serve(visit); },
          .received = [this](Line& line, const std::string& text) { Serve(line, text); }})),
      savedAt(Time::Real()) {
  FollowOpening(*this);
}

Server::~Server() { Save(); }

void Server::Save() { SaveWith(&Store::SaveAll); }

// Session ids stay out of the file; the accounts keep their hashes.
void Server::SaveWith(void (Store::*save)()) {
  // The ids are swapped for empty strings while the store writes, then moved back. This covers all
  // players in the map, since any of their records may be written.
  std::map<Player*, std::string> sessionIds;
  for (auto& [id, player] : players) sessionIds[player.get()].swap(player->data.SessionId);
  (store.*save)();
  for (auto& [player, sessionId] : sessionIds) player->data.SessionId = std::move(sessionId);
}

int Server::Port() const { return listener->Port(); }
std::string Server::Address() const { return fmt::format("http://127.0.0.1:{}/", Port()); }

void Server::Poll() {
  // The checks below run once for each new second of the calendar. Comparing for a difference also
  // notices a clock that was set back.
  bool isNewSecond = std::exchange(polledAt, Time::UnixSeconds()) != Time::UnixSeconds();
  for (Player* player : visitors) {
    // Visitors stay in the list after they disconnect. They get their new day at the next login.
    if (!isNewSecond || !player->line) continue;
    Guarded("sandbox", [&] { NewDay::RunIfDue(*player); });
    Guarded("sandbox", [&] { ScheduledActivity::PushScheduleIfChanged(*player); });
  }
  listener->Poll();
  // Comes after the listener, so that an After(0) asked for by a request runs in the same poll,
  // behind the reply.
  RunDueActions();
  // A game that is killed then has lost nothing that it had shown.
  bool isUrgent = hasUnsavedNews && Saves::WritesInBackground();
  // Without urgent news, at least two seconds lie between saves. News counts as urgent only when
  // the writing happens in the background, where no frame waits for it.
  if (!isUrgent && Time::Real() - savedAt < kSaveSeconds) return;
  SaveWith(&Store::Save);
  savedAt = Time::Real();
  hasUnsavedNews = false;
}

// A multimap keeps equal keys in the order of insertion, so actions due in the same millisecond
// run in the order they were asked for.
void Server::After(double seconds, std::function<void()> action) {
  delayed.emplace(Time::UnixMilliseconds() + int64_t(seconds * 1000), std::move(action));
}

void Server::RunDueActions() {
  int64_t now = Time::UnixMilliseconds();
  // Positive only if the clock has gone back since the last poll. From 10000 to 4000 it is 6000,
  // and an action due at 12000 moves to 6000, still 2000 ahead.
  int64_t setBack = std::exchange(Unsaved<LastPoll>("LastPoll").Time, now) - now;
  // What waits would otherwise wait until the clock has caught up.
  if (setBack > 0)
    for (auto& [time, action] : std::exchange(delayed, {}))
      delayed.emplace(time - setBack, std::move(action));
  // The due actions are taken out before any runs, because they may call After themselves. What
  // they add waits for the next poll, so an action that keeps asking for After(0) can't hold this
  // loop forever.
  std::vector<std::function<void()>> due;
  while (!delayed.empty() && delayed.begin()->first <= Time::UnixMilliseconds())
    due.push_back(std::move(delayed.extract(delayed.begin()).mapped()));
  for (auto& action : due) Guarded("sandbox", action);
}

Player& Server::LoggedInPlayer() {
  if (!loggedIn) throw std::runtime_error("nobody has logged in");
  return *loggedIn;
}

// Lines, visitors and loggedIn point to players. The unique_ptr keeps a player at the same address
// however the map grows.
Player& Server::FindPlayer(const std::string& id) {
  auto& player = players[id];
  if (!player) player = std::make_unique<Player>(*this, id);
  return *player;
}

void Server::Serve(const Visit& visit) {
  // Holds a copy of the visit, because a delayed one is served after this call has returned.
  auto serve = [this, visit] {
    if (visit.opensLine) return visit.answer({});
    if (visit.path.starts_with("package/")) {
      // The 8 characters of "package/" are cut off, so package/a/b asks for a/b in the folder. An
      // empty result becomes a 404.
      auto file = Files::Inside(packageFolder, visit.path.substr(8));
      return visit.answer({.status = file.empty() ? 404 : 200, .file = file});
    }
    auto* run = Service::Find(visit.path);
    if (!run) {
      Log::Error("sandbox: no service {}", visit.path);
      return visit.answer({.status = 404});
    }
    auto spoil = faults.TakeNext(Faults::Moment::ServicePayload, visit.path).kind;
    auto makeData = [&] { return Faults::SpoilPayload(spoil, run->makeData(*this, visit)); };
    bool isBare = run->form == Service::Form::Bare;
    // Enveloped data is made inside Reply, so an exception from the handler turns into an error
    // reply.
    visit.answer({.text = isBare ? makeData() : Reply({}, visit.path, makeData)});
  };
  // Taken once for each visit: a delayed visit is served later without asking for another fault.
  // Drop leaves the visit without an answer.
  auto fault = faults.TakeNext(Faults::Moment::Visit, visit.opensLine ? "connect" : visit.path);
  switch (fault.kind) {
    case Faults::Kind::Refuse: return visit.answer({.status = 500});
    case Faults::Kind::Delay: return After(fault.seconds, serve);
    case Faults::Kind::Drop: return;
    case Faults::Kind::Disconnect: return visit.answer({.cut = true});
    default: return serve();
  }
}

void Server::Serve(Line& line, const std::string& text) {
  Packet packet;
  if (!Json::Read(text, packet) || packet.Event.empty()) {
    return Log::Error("sandbox: {} bytes that are no packet", text.size());
  }
  // Packets such as "Chat" carry no Cmd and go by their event.
  std::string name = packet.Cmd.empty() ? packet.Event : packet.Cmd;
  std::vector<std::string> arguments{packet.RoomId, packet.Content};
  // Chat text may hold commas, so it stays whole, while Param is split into arguments.
  if (packet.Event != "Chat") {
    auto texts = Utf8::Split(packet.Param, ',');
    arguments.assign(texts.begin(), texts.end());
  }
  if (repeats.IsExcessive(name + packet.Param + packet.Content))
    Log::Error("sandbox: {} comes without end", name);
  if (OnCommand) OnCommand(name, packet.Event == "Chat" ? packet.Content : packet.Param);
  // May run later, so it copies what it needs and holds the line by a Ref, which is empty once the
  // connection has gone.
  ServeWithFaults(line, name, [=, this, to = Ref<Line>(&line)](Faults::Kind fault) {
    if (!to) return;
    auto reply = Reply(packet, name, [&] {
      if (fault == Faults::Kind::Refuse) throw Refusal("Refused by order");
      // A login gets the raw packet, since it reads fields that Packet doesn't have to know.
      auto data = name == "Login" ? LogIn(*to, text) : RunCommand(*to, name, arguments);
      return Faults::SpoilPayload(faults.TakeNext(Faults::Moment::Payload, name).kind, data);
    });
    // Set even when the reply is to be lost, because the command has run and may have changed the
    // records.
    hasUnsavedNews = true;
    if (to && fault != Faults::Kind::Lose) to->Send(reply);
  });
}

std::string Server::RunCommand(Line& line, const std::string& name,
                               const std::vector<std::string>& arguments) {
  Log::Debug("sandbox: {} {}", name, fmt::join(arguments, ","));
  if (!line.player) throw Refusal("Not logged in", 401);
  // Arguments are checked against the client's rows before any handler runs. A name without rows
  // passes this check and fails at Find.
  if (auto problem = CheckCommand(name, arguments); !problem.empty())
    throw std::invalid_argument(problem);
  auto* run = Command::Find(name);
  if (!run) throw std::invalid_argument("unknown command");
  return (*run)(*line.player, arguments);
}

// The try block spans the whole function: a refused login closes its line, but only after Reply
// has turned the rethrown refusal into an answer. Other exceptions leave the line open.
std::string Server::LogIn(Line& line, const std::string& packet) try {
  Player& player = Sandbox::LogIn(*this, packet);
  // A client that resumes its session may still wait for replies on the line that it had before.
  if (player.line && player.line->sessionId != player.data.SessionId) {
    // Goes out on the earlier line, which player.line still holds until it is replaced below.
    player.PushText("GameLoginDup", "null");
    player.line->Close();
  }
  player.data.ServerName = Localized(kName);  // the language may have changed
  Arrival::RunAll(player);
  player.line = &line;
  line.player = loggedIn = &player;
  // A returning player must not be listed twice, or Poll would check them twice a second.
  if (std::ranges::find(visitors, &player) == visitors.end()) visitors.push_back(&player);
  line.sessionId = player.data.SessionId;
  // These follow the reply.
  After(0, [&player] {
    player.PushAll();
    ScheduledActivity::PushSchedule(player);
  });
  return Json::Write(AccountData{player.id, player.data.SessionId});
} catch (const Refusal&) {
  // Holds a Ref, since the client may have hung up before the action runs.
  After(0, [line = Ref<Line>(&line)] {
    if (line) line->Close();
  });
  throw;
}

}  // namespace Sandbox

/*
 * Turns commands into packets and deals with their replies, refusals and losses. Each CommandRow
 * registers itself when it is built. Its Send writes the arguments into one text and creates a
 * SentCommand, which the network handlers share until the request is over. Queries that are mere
 * polls first pass MayRepeat, which spaces them out while the server is silent, and a reply lifts
 * that limit. NetHooks follows waits and commands by the packet's id.
 */
#include "net/Command.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <unordered_map>

#include "engine/base/Cell.h"
#include "engine/base/Guard.h"
#include "engine/base/Texts.h"
#include "engine/base/Time.h"
#include "foundation/Lasting.h"
#include "net/Hooks.h"
#include "net/RequestManager.h"
#include "records/growth/DragonValley.h"

namespace {

// A static inside the function exists as soon as the first row registers, even if rows are globals
// that are built before those of this file.
std::vector<const CommandRow*>& Rows() {
  static std::vector<const CommandRow*> rows;
  return rows;
}

// Returns null when the command depends on the open valley and neither of the two is open. Send
// then drops the request.
const char* CmdOf(const CommandRow& row) {
  const char* cmd = row.options.cmd ? row.options.cmd : row.method;
  if (!row.options.cmdV2) return cmd;
  int32_t entry = NetHooks::GetOpenValley();
  if (entry == kFirstValley.entry) return cmd;
  return entry == kSecondValley.entry ? row.options.cmdV2 : nullptr;
}

std::string ArgumentText(const TypeInfo& type, const void* value) {
  switch (type.kind) {
    case Kind::Bool: return *static_cast<const bool*>(value) ? "True" : "False";
    case Kind::Int32:
    case Kind::Enum: return std::to_string(*static_cast<const int32_t*>(value));
    case Kind::Int64: return std::to_string(*static_cast<const int64_t*>(value));
    case Kind::String: return *static_cast<const std::string*>(value);
    case Kind::Record: {
      // Every record is read as a Cell, so a command can't take another kind. Semicolons keep its
      // parts in one argument: (3;4;0).
      auto& cell = *static_cast<const Cell*>(value);
      return fmt::format("({};{};{})", cell.x, cell.y, cell.z);
    }
    default: throw std::logic_error("commands take no such argument");
  }
}

// Expects one pointer for each parameter, in the same order. Lists are flattened: a list of 7 and
// 8 followed by 3 gives "7,8,3", and an empty list adds nothing.
std::string ParamOf(const CommandRow& row, const void* const* arguments) {
  std::vector<std::string> texts;
  for (const TypeInfo* type : row.parameters) {
    const void* value = *arguments++;
    if (type->kind == Kind::List) {
      for (size_t i = 0; i < type->size(value); ++i) {
        texts.push_back(ArgumentText(type->element(), type->at(value, i)));
      }
    } else {
      texts.push_back(ArgumentText(*type, value));
    }
  }
  if (*row.options.fixed) texts.push_back(row.options.fixed);

  // A comma within a text would shift the arguments after it.
  for (size_t i = 0; i + 1 < texts.size(); ++i) {
    for (size_t at; (at = texts[i].find(',')) != std::string::npos;) texts[i].replace(at, 1, "，");
  }
  return fmt::format("{}", fmt::join(texts, ","));
}

// Polls that wait for their answer, by command and arguments.
struct OpenQuery {
  int failures = 0;
  // Both are seconds of Time::Real(), and -1 means not asked yet.
  double askedAt = -1, notBefore = 0;
};
std::unordered_map<std::string, OpenQuery> openQueries;
const Lasting lastingQueries{openQueries};

// Returns false if several of the same query have got no answer lately.
bool MayRepeat(const std::string& query) {
  constexpr int kFreeTries = 2, kMostDoublings = 6;
  constexpr double kMomentSeconds = 1;
  double now = Time::Real();
  auto& open = openQueries[query];
  if (now < open.notBefore) return false;
  // Several rows of a page may ask about the same player.
  if (open.askedAt >= 0 && now - open.askedAt < kMomentSeconds) return true;
  open.askedAt = now;
  open.failures = std::min(open.failures + 1, kMostDoublings);
  // The first two tries are free. The third sets a pause of 8 seconds, the next ones 16 and 32,
  // and from the sixth on it stays at 64.
  if (open.failures > kFreeTries) open.notBefore = now + (1 << open.failures);
  return true;
}

// A command under way.
struct SentCommand {
  // A reference, so the row must live until the reply has come.
  const CommandRow& row;
  const std::string id;
  const std::function<bool(const std::string& frame)> onReply;
  const TcpNetworkClient::OnError onError;
  const std::function<std::string()> describeLoss;
  const std::string query;  // for openQueries
  // A command without overlay counts as a poll even after a tap. The members below use this one,
  // so it has to be declared before them.
  const Asker asker = row.options.overlay ? AskedBy::Current() : Asker::Poll;
  // What changes something on the server is no mere poll, whoever sends it.
  const bool isPolledQuery = asker == Asker::Poll && row.options.isQuery;
  const bool isAwaited = asker != Asker::Poll && !row.options.isQuery && !row.options.isSeen;
  // Copied now, because the AskedBy of the sender is gone when the reply comes.
  const std::function<void()> askAgain = AskedBy::AskAgain();
  bool isGivenUp = false;

  void Receive(const std::string& frame) {
    // Any reply ends the pauses, even one that comes late or can't be read.
    openQueries.erase(query);
    // Such an answer has nothing new for the sender, whose callback never runs.
    if (isGivenUp && NetHooks::ReplacesLateAnswer(id))
      return RequestManager::Instance().AskForState();
    // What the callbacks send counts as sent by a page, so a reply to a tap doesn't bring up the
    // wait overlay again. A poll stays a poll.
    AskedBy page(std::max(asker, Asker::Page), askAgain);
    // Only a callback that returns false marks the reply as unreadable.
    bool isRead = true;
    Guarded(row.method, [&] {
      isRead = onReply(frame);
      if (!isRead)
        Fail(TcpNetworkClient::kUnreadableReply, Texts::Get("Common", "server_unreadable"));
    });
    if (isRead) NetHooks::EndCommand(id);
    // What a late reply has changed may have been in the last state already.
    if (!row.options.isQuery && (!isRead || isGivenUp)) RequestManager::Instance().AskForState();
  }

  // Separates refusals, after which the command is over, from cases where nobody knows whether the
  // server has carried it out. For those, a command that changes something is reported as lost
  // instead of showing a message.
  void Fail(int32_t code, std::string message) {
    Log::Warning("{} was refused with code {}: {}", row.method, code, message);
    AskedBy page(std::max(asker, Asker::Page), askAgain);
    // Remembered for Receive, as the reply may still arrive after this.
    isGivenUp = code == TcpNetworkClient::kNoReply;
    bool isOutcomeUnknown = isGivenUp || code == TcpNetworkClient::kUnreadableReply;
    if (!isOutcomeUnknown) {
      NetHooks::EndCommand(id);
      if (message.empty()) message = Texts::Get("Common", "failed");
    } else if (!row.options.isQuery) {
      NetHooks::LoseCommand(id, describeLoss);
      message.clear();
    } else if (isGivenUp) {
      // Nothing needs to be said about a page that asks again.
      message = askAgain ? "" : Texts::Get("Common", "server_no_answer");
    }
    if (isPolledQuery) message.clear();  // nobody waits for it
    // The sender's own callback takes the place of the general refusal, and it runs even if the
    // message is empty.
    if (onError) {
      onError(code, message);
    } else if (asker != Asker::Poll) {
      NetHooks::ShowRefusal(message);
    }
    // A page that loads anew is a poll. If that fails, it must not load at once again.
    if (asker == Asker::Poll && askAgain) return askAgain();
    if (!isPolledQuery) NetHooks::OutdateAllPages();
  }
};

}  // namespace

// Afterwards each poll has its free tries again.
void ForgetOpenQueries() { openQueries.clear(); }

CommandRow::CommandRow(const char* method, const CommandOptions& options,
                       std::initializer_list<const TypeInfo*> parameters)
    : method(method), options(options), parameters(parameters) {
  // The list keeps the address, so a row must stay where it was built.
  Rows().push_back(this);
}

const std::vector<const CommandRow*>& CommandRow::All() { return Rows(); }

std::shared_ptr<void>& CommandRow::EffectOf(const void* command) {
  static std::unordered_map<const void*, std::shared_ptr<void>> effects;
  // Creates an empty entry on first use. The reference stays valid when more commands are added.
  return effects[command];
}

void CommandRow::Send(const void* const* arguments,
                      std::function<bool(const std::string& frame)> onReply,
                      TcpNetworkClient::OnError onError,
                      std::function<std::string()> describeLoss) const {
  if (AskedBy::Current() == Asker::Nobody) return;
  const char* cmd = CmdOf(*this);
  auto packet = NewPacket<GameMainPacket>(options.event);
  if (cmd) packet.Cmd = cmd;
  packet.Param = ParamOf(*this, arguments);
  // The query key joins command and arguments, so polls about different players are paused
  // separately.
  auto sent = std::make_shared<SentCommand>(*this, packet.UniqueRandomId, std::move(onReply),
                                            std::move(onError), std::move(describeLoss),
                                            packet.Cmd + ' ' + packet.Param);
  TcpNetworkClient::Handlers handlers{
      .reply = [sent](const std::string& frame) { sent->Receive(frame); },
      .error = [sent](int32_t code, const std::string& message) { sent->Fail(code, message); },
      .end = [id = packet.UniqueRandomId] { NetHooks::EndWait(id); },
      .ownErrorsOnly = options.ownErrorsOnly || !sent->onError,
      .isQuery = options.isQuery,
      .isAwaited = sent->asker != Asker::Poll};
  // MayRepeat counts a try, so it is asked last and only for polls that would otherwise be sent.
  if (!cmd || (sent->isPolledQuery && !MayRepeat(sent->query)))
    return TcpNetworkClient::Drop(packet.UniqueRandomId, handlers);

  if (sent->asker == Asker::Player) NetHooks::BeginWait(packet.UniqueRandomId);
  // Holds copies, since it may run long after Send has returned. The command begins only when it
  // is really sent, while the wait above starts at once.
  auto send = [packet, handlers, isAwaited = sent->isAwaited] {
    if (isAwaited) NetHooks::BeginCommand(packet.UniqueRandomId);
    TcpNetworkClient::SendData(packet, handlers);
  };
  auto& session = RequestManager::Instance();
  // All but polls wait for a connection that is away.
  if (options.queued || (session.IsResuming() && !sent->isPolledQuery))
    return session.SendLater(send);
  send();
}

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
#include "net/IgnoreRefusal.h"
#include "net/RequestManager.h"
#include "records/growth/DragonValley.h"

namespace {

std::vector<const CommandRow*>& Rows() {
  static std::vector<const CommandRow*> rows;
  return rows;
}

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
    case Kind::Int32: return std::to_string(*static_cast<const int32_t*>(value));
    case Kind::Int64: return std::to_string(*static_cast<const int64_t*>(value));
    case Kind::String: return *static_cast<const std::string*>(value);
    case Kind::Record: {
      auto& cell = *static_cast<const Cell*>(value);
      return fmt::format("({};{};{})", cell.x, cell.y, cell.z);
    }
    default: throw std::logic_error("commands take no such argument");
  }
}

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

// Queries in the background that wait for their answer, by command and arguments.
struct OpenQuery {
  int failures = 0;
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
  if (open.failures > kFreeTries) open.notBefore = now + (1 << open.failures);
  return true;
}

}  // namespace

void ForgetOpenQueries() { openQueries.clear(); }

CommandRow::CommandRow(const char* method, const CommandOptions& options,
                       std::initializer_list<const TypeInfo*> parameters)
    : method(method), options(options), parameters(parameters) {
  Rows().push_back(this);
}

const std::vector<const CommandRow*>& CommandRow::All() { return Rows(); }

std::shared_ptr<void>& CommandRow::EffectOf(const void* command) {
  static std::unordered_map<const void*, std::shared_ptr<void>> effects;
  return effects[command];
}

void CommandRow::Send(const void* const* arguments,
                      std::function<bool(const std::string& frame)> onReply,
                      TcpNetworkClient::OnError onError) const {
  const char* cmd = CmdOf(*this);
  auto packet = NewPacket<GameMainPacket>(options.event);
  if (cmd) packet.Cmd = cmd;
  packet.Param = ParamOf(*this, arguments);
  bool isQuiet = !options.overlay || InBackground::Active();
  bool isPoll = isQuiet && options.isQuery;
  bool isPlayerWaiting = !isQuiet && !onError.target<RefusalIgnored>();
  // What a page asks for again by itself fails in silence.
  bool isRepeatedByPage = InBackground::Active() && InBackground::OnFailure();
  bool ownErrorsOnly = options.ownErrorsOnly || !onError;
  // Whether the request has been given up, and the state been asked for.
  auto isLate = std::make_shared<bool>(false);
  auto fail = [=, this, onFailure = InBackground::OnFailure()](int32_t code, std::string message) {
    Log::Warning("{} was refused with code {}: {}", method, code, message);
    InBackground quietly(isQuiet);
    if (code == TcpNetworkClient::kNoReply) {
      *isLate = true;
      if (!onFailure)
        message = Texts::Get("Common", options.isQuery ? "server_no_answer" : "answer_lost");
    }
    if (isPoll || isRepeatedByPage) message.clear();
    if (onError) {
      onError(code, message);
    } else if (!isQuiet) {
      NetHooks::ShowRefusal(message);
    }
    // What fails in the background isn't repeated at once.
    if (!isPoll && !isRepeatedByPage) return NetHooks::OutdatePages();
    if (onFailure) onFailure();
  };
  std::string query = isPoll ? packet.Cmd + ' ' + packet.Param : "";
  auto reply = [=, this, onFailure = InBackground::OnFailure()](const std::string& frame) {
    openQueries.erase(query);
    InBackground quietly(isQuiet, onFailure);
    bool isRead = true;
    Guarded(method, [&] {
      isRead = onReply(frame);
      if (!isRead)
        fail(TcpNetworkClient::kUnreadableReply, Texts::Get("Common", "server_unreadable"));
    });
    // What a late reply has changed may have been in the last state already.
    if (!options.isQuery && (!isRead || *isLate)) RequestManager::Instance().AskForState();
  };
  auto end = [id = packet.UniqueRandomId] { NetHooks::EndWait(id); };
  TcpNetworkClient::Handlers handlers{.reply = reply,
                                      .error = fail,
                                      .end = end,
                                      .ownErrorsOnly = ownErrorsOnly,
                                      .isQuery = options.isQuery,
                                      .isRepeated = options.isQuery && isPlayerWaiting};
  auto& session = RequestManager::Instance();
  if (!cmd || (isPoll && !MayRepeat(query)))
    return TcpNetworkClient::Drop(packet.UniqueRandomId, handlers);

  if (isPlayerWaiting) NetHooks::BeginWait(packet.UniqueRandomId);
  auto send = [packet, handlers] { TcpNetworkClient::SendData(packet, handlers); };
  // All but polls wait for a connection that is away.
  if (options.queued || (session.IsResuming() && !isPoll)) {
    session.SendLater(send);
  } else {
    send();
  }
}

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
  double notBefore = 0;
};
std::unordered_map<std::string, OpenQuery> openQueries;
const Lasting lastingQueries{openQueries};

// Returns false if several of the same query have got no answer lately.
bool MayRepeat(const std::string& query) {
  constexpr int kFreeTries = 2, kMostDoublings = 6;
  double now = Time::Real();
  auto& open = openQueries[query];
  if (now < open.notBefore) return false;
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
  if (!cmd) return;
  auto packet = NewPacket<GameMainPacket>(options.event);
  packet.Cmd = cmd;
  packet.Param = ParamOf(*this, arguments);
  bool isQuiet = !options.overlay || InBackground::Active();
  std::string query = isQuiet && options.isQuery ? packet.Cmd + ' ' + packet.Param : "";
  if (!query.empty() && !MayRepeat(query)) return;
  if (!isQuiet) NetHooks::BeginWait(packet.UniqueRandomId);
  bool ownErrorsOnly = options.ownErrorsOnly || !onError;
  if (!onError) {
    onError = [this, isQuiet](int32_t code, const std::string& message) {
      Log::Warning("{} was refused with code {}: {}", method, code, message);
      if (!isQuiet && !message.empty()) NetHooks::ShowRefusal(message);
    };
  }
  // A query that fails in the background isn't repeated at once.
  if (!options.isQuery || !isQuiet) {
    onError = [onError](int32_t code, const std::string& message) {
      onError(code, message);
      NetHooks::OutdatePages();
    };
  }
  auto reply = [this, query, onReply, onError](const std::string& frame) {
    openQueries.erase(query);
    Guarded(method, [&] {
      if (onReply(frame)) return;
      onError(TcpNetworkClient::kUnreadableReply, Texts::Get("Common", "server_unreadable"));
      if (!options.isQuery) RequestManager::Instance().AskForState();
    });
  };
  auto send = [this, packet, reply, onError, ownErrorsOnly] {
    auto end = [id = packet.UniqueRandomId] { NetHooks::EndWait(id); };
    TcpNetworkClient::SendData(packet, {reply, onError, end, ownErrorsOnly, options.isQuery});
  };
  // What the player asks for while the connection is away is sent when it is back.
  auto& session = RequestManager::Instance();
  if (options.queued || (session.IsResuming() && !isQuiet)) {
    session.SendLater(send);
  } else {
    send();
  }
}

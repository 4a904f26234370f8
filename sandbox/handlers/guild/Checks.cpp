/*
 * Checks what a player enters for a guild and throws Refusal at the first rule broken, without
 * changing anything. Callers run these checks before they pay or write. The name check includes
 * the general text check.
 */
#include "sandbox/handlers/guild/Checks.h"

#include "engine/base/Language.h"
#include "engine/base/Utf8.h"
#include "sandbox/Reply.h"
#include "sandbox/world/Guilds.h"

namespace Sandbox {

void CheckGuildName(Server& server, const std::string& name) {
  CheckGuildText(name, GuildLimits::kName);
  if (name.find_first_of(" \n") != name.npos) throw Refusal("A name is a single word");
  for (auto& guild : SavedGuilds(server))
    if (Language::Lower(guild->Name) == Language::Lower(name)) throw Refusal("This name is taken");
}

void CheckGuildText(const std::string& text, size_t longest) {
  if (Utf8::Trim(text).empty()) throw Refusal("The text is empty");
  // The length is that of the untrimmed text, so spaces around it use up the limit too.
  if (Utf8::Length16(text) > longest) throw Refusal("The text is too long");
}

void CheckGuildFlag(int32_t logo) {
  if (logo < 0 || logo >= GuildLimits::kFlags) throw Refusal("No such flag");
}

void CheckJoinSettings(int32_t minLevel, int32_t isAutoJoin) {
  if (minLevel < 1 || minLevel > GuildLimits::HighestMinLevel()) throw Refusal("No such level");
  if (isAutoJoin != 0 && isAutoJoin != 1) throw Refusal("No such rule");
}

}  // namespace Sandbox

#pragma once

#include "records/growth/Runes.h"
#include "sandbox/world/Items.h"

namespace Sandbox {

// Creates the record when the player has none.
Symbol::SymbolData& RunesOf(Player& player);
// Refuses a rune that the player doesn't own.
Ptr<Symbol::SymbolDetail> RequireRune(Player& player, int32_t id);
// Unlocks the rune if need be, and sets all that follows from its star and level.
Ptr<Symbol::SymbolDetail> SetRune(Player& player, int32_t id, int32_t star, int32_t level);

Ptr<Symbol::Inscript> AddInscription(Player& player, int32_t kind);
// The same for several kinds, with a push.
void GrantInscriptions(Player& player, const Items& kinds);
// Frees the inscription that was in the socket.
void SetInscription(Player& player, Symbol::SymbolDetail& rune, int32_t socket,
                    Symbol::Inscript& inscription);

}  // namespace Sandbox

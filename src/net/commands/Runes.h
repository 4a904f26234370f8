/*
 * Declares the requests for symbols, their collections and inscripts. GetSymbol takes a count and
 * returns a list, while GetSymbolByAd returns a single update.
 */
#pragma once

#include "net/Command.h"

// RemoveInscript differs from its command name, UnsetupInscript, which belongs to a function that
// screens call instead.
struct AssertUpdate;

namespace Symbol {
struct Result;
struct SymbolCollection;
// Unlocking, upgrading, breaking through and resetting a symbol each answer with this record.
struct SymbolDetail;
}  // namespace Symbol

namespace Commands {

COMMAND(List<Ptr<AssertUpdate>>, GetSymbol, (int32_t count))
COMMAND(Ptr<AssertUpdate>, GetSymbolByAd, ())
COMMAND(Ptr<Symbol::SymbolDetail>, UnlockSymbol, (int32_t symbolId))
COMMAND(Ptr<Symbol::SymbolDetail>, UpgradeSymbol, (int32_t symbolId, int32_t count))
COMMAND(Ptr<Symbol::SymbolDetail>, BreakThroughSymbol, (int32_t symbolId))
COMMAND(Ptr<Symbol::SymbolDetail>, ResetSymbol, (int32_t symbolId))
COMMAND(void, SetupSymbol, (int32_t symbolId))
COMMAND(void, SetupInscript, (int32_t symbolId, std::string inscriptId, int32_t index))
// Screens call UnsetupInscript in data/replies/Runes.h.
COMMAND(void, RemoveInscript, (std::string inscriptId), .cmd = "UnsetupInscript")
COMMAND(Ptr<Symbol::Result>, MergeInscript, (int32_t inlayType))
COMMAND(Ptr<Symbol::SymbolCollection>, UpgradeSymbolCollection, (int32_t collectionId))

}  // namespace Commands

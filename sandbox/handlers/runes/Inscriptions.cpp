/*
 * Sets inscriptions into runes, takes them out and merges equal ones into the next kind. A set
 * inscription is linked from both sides: the rune lists its id by socket, and the inscription's
 * SymbolId names the rune, with 0 for a free one. Both sides must change together, and the hero's
 * power is updated after each such change.
 */
#include <algorithm>
#include <map>

#include "foundation/config/Runes.h"
#include "records/Lookup.h"
#include "records/growth/RuneRules.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/runes/OwnedRunes.h"
#include "sandbox/world/Hero.h"

namespace Sandbox {
namespace {

Command setupInscript("SetupInscript",
                      [](Player& player, int32_t runeId, std::string id, int32_t socket) {
                        auto rune = RequireRune(player, runeId);
                        const SymbolConfig& row = *Lookup<SymbolConfig>(runeId);
                        // SetInscription uses the socket as an index without a test, so this range
                        // must be checked first.
                        if (socket < 0 || socket >= row.InscriptNum)
                          throw Refusal("This rune has no such socket");
                        if (rune->Level < Symbol::OpeningLevelOf(socket))
                          throw Refusal("This socket isn't open yet");
                        auto inscription = RunesOf(player).GetInscriptById(id);
                        // An inscription that sits in a rune must be taken out before it can move
                        // to another.
                        if (!inscription || inscription->SymbolId)
                          throw Refusal("This inscription isn't free");
                        if (Lookup<InscriptConfig>(inscription->ConfigId)->InlayType != row.Type)
                          throw Refusal("This inscription doesn't fit");
                        SetInscription(player, *rune, socket, *inscription);
                        UpdatePower(player);
                        return true;
                      });

Command unsetupInscript("UnsetupInscript", [](Player& player, std::string id) {
  auto inscription = RunesOf(player).GetInscriptById(id);
  if (!inscription || !inscription->SymbolId) throw Refusal("This inscription isn't set");
  // The id is blanked, not erased, so the other sockets keep their places. The rune is found
  // through SymbolId, which may be cleared only afterwards.
  std::ranges::replace(RequireRune(player, inscription->SymbolId)->InscriptIds, id, std::string());
  inscription->SymbolId = 0;
  UpdatePower(player);
  return true;
});

// Merges all that can be merged, but not again what this merge has made.
Command mergeInscript("MergeInscript", [](Player& player, int32_t inlayType) {
  auto& runes = RunesOf(player);
  std::map<int32_t, std::vector<Ptr<Symbol::Inscript>>> waiting;  // by kind
  List<Ptr<Symbol::Inscript>> made = kEmpty;
  for (auto& inscription : runes.GetInscriptByType(inlayType, false)) {
    int32_t nextKind = Lookup<InscriptConfig>(inscription->ConfigId)->NextLevel;
    auto& equals = waiting[inscription->ConfigId];
    equals.push_back(inscription);
    // A kind without a next one just gathers here unmerged. With three per merge, seven equal
    // inscriptions make two and leave one.
    if (nextKind == 0 || equals.size() < Symbol::kInscriptionsPerMerge) continue;
    for (auto& used : equals) std::erase(runes.Inscripts.Edit(), used);
    equals.clear();
    made.push_back(AddInscription(player, nextKind));
  }
  // Nothing has been removed when this refuses, because each removal comes with a new inscription.
  if (made.empty()) throw Refusal("A merge takes three equal inscriptions");
  return Symbol::Result{made, runes.Inscripts};
});

}  // namespace
}  // namespace Sandbox

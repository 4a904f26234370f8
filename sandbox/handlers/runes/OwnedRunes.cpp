/*
 * Holds the operations on a player's runes and inscriptions that the rune commands share. SetRune
 * derives a rune's values from the tables by star and level, so callers change those two through
 * it and not by hand. The other functions create inscriptions and link them to sockets; costs and
 * most refusals are left to the callers.
 */
#include "sandbox/handlers/runes/OwnedRunes.h"

#include "engine/base/Random.h"
#include "foundation/config/Runes.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/RuneRules.h"
#include "sandbox/Handler.h"

namespace Sandbox {

Symbol::SymbolData& RunesOf(Player& player) {
  auto& runes = player.data.SymbolData;
  if (!runes) runes = New<Symbol::SymbolData>();
  return *runes;
}

Ptr<Symbol::SymbolDetail> RequireRune(Player& player, int32_t id) {
  auto rune = RunesOf(player).GetSymbolDetail(id);
  if (!rune) throw Refusal("This rune isn't unlocked");
  return rune;
}

Ptr<Symbol::SymbolDetail> SetRune(Player& player, int32_t id, int32_t star, int32_t level) {
  const SymbolConfig& row = *Lookup<SymbolConfig>(id);
  // Rows are counted from 0 and levels from 1, so the level must be at least 1.
  auto values = ConfigManager::Instance().GetConfigByIndex<SymbolUpgradeConfig>(level - 1);
  // The first star gives the initial value alone. With 5 at first and 0.5 per star, star 3 gives
  // 6.
  auto effect = [&](int32_t index) {
    return Utils::TryGetValue(row.BattleEffectInit, index) +
           Utils::TryGetValue(row.BattleEffectAdd, index) * float(star - 1);
  };
  auto nextLevel = Symbol::CostOfLevels(level, level + 1);

  auto& rune = RunesOf(player).AllSymbols[id];
  // A rune that exists is changed in place. UpgradeSymbol and ResetSymbol rely on this, as they
  // return the pointer that they fetched before calling SetRune.
  if (!rune) rune = New<Symbol::SymbolDetail>();
  rune->ConfigId = id;
  rune->FragmentId = row.FragmentId;
  // Inscriptions already set keep their sockets, and new sockets start with an empty id.
  rune->InscriptIds.Edit().resize(size_t(row.InscriptNum));
  rune->Star = star;
  rune->Level = level;
  rune->MaxLevel = Symbol::SymbolData::GetMaxLevel(star);
  rune->BattleEffectValue0 = effect(0);
  rune->BattleEffectValue1 = effect(1);
  rune->BaseAttack = values->BaseAttack;
  rune->BaseHp = values->BaseHp;
  rune->BaseDefense = values->BaseDefense;
  rune->UpgradeNeedGold = nextLevel.gold;
  rune->UpgradeNeedItem = nextLevel.dust;
  return rune;
}

Ptr<Symbol::Inscript> AddInscription(Player& player, int32_t kind) {
  auto inscription = New<Symbol::Inscript>(Random::Guid(), kind);
  RunesOf(player).Inscripts.push_back(inscription);
  return inscription;
}

void GrantInscriptions(Player& player, const Items& kinds) {
  List<Ptr<Symbol::Inscript>> added = kEmpty;
  // Each piece becomes an inscription with its own id: a count of 3 adds three, and all kinds
  // share one push.
  for (auto& kind : kinds)
    for (int64_t i = 0; i < kind.Count; ++i) added.push_back(AddInscription(player, kind.Id));
  player.Push("InscriptDataUpdate", added);
}

void SetInscription(Player& player, Symbol::SymbolDetail& rune, int32_t socket,
                    Symbol::Inscript& inscription) {
  // The old inscription must be found before the socket's id is overwritten, or it would still
  // count as set.
  if (auto before = RunesOf(player).GetInscriptInSocket(rune.ConfigId, socket))
    before->SymbolId = 0;
  rune.InscriptIds[size_t(socket)] = inscription.Id;
  inscription.SymbolId = rune.ConfigId;
}

}  // namespace Sandbox

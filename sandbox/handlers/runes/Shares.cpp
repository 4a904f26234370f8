#include <algorithm>

#include "engine/base/Random.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Runes.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/RuneRules.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/runes/OwnedRunes.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Unlocks.h"

// What runes add to the hero, and which ones the veteran and the rivals have.
namespace Sandbox {
namespace {

constexpr int32_t kRunesOfAType = 5, kFirstSuit = 10001;
enum RuneType { kEmber = 1, kTide, kGrove, kSky };

// Steps and grades count from 1, the plainest.
constexpr int32_t RuneId(int32_t type, int32_t step) {
  return 10000 + kRunesOfAType * (type - 1) + step;
}
constexpr int32_t InscriptionId(int32_t type, int32_t grade) { return 10000 + 100 * type + grade; }

// Suits always count; a rune and its inscriptions only while it is worn.
PowerShare runesPower([](Player& player, AttributeInfo& hero) {
  auto& runes = player.data.SymbolData;
  if (!runes) return;
  for (auto& [type, id] : runes->InBattleSymbolIds) {
    auto rune = runes->GetSymbolDetail(id);
    hero.Attack += rune->BaseAttack;
    hero.Hp += rune->BaseHp;
    hero.Defense += rune->BaseDefense;
  }
  for (auto& inscription : runes->Inscripts) {
    auto& row = Lookup<InscriptConfig>(inscription->ConfigId);
    if (runes->IsInBattle(inscription->SymbolId, row->InlayType))
      AddBonus(hero, row->BonusType, row->BaseAttribute);
  }
  for (auto& collection : runes->Collections) {
    auto& suit = *Lookup<SymbolSuitConfig>(collection->ConfigId);
    AddBonus(hero, suit.PermanentBonusType, Symbol::BonusOfSuit(suit, collection->Level));
  }
});

// Each socket that is open gets an inscription of that grade.
void WearRune(Player& player, int32_t type, int32_t step, int32_t star, int32_t level,
              int32_t grade) {
  auto rune = SetRune(player, RuneId(type, step), star, level);
  RunesOf(player).InBattleSymbolIds[type] = rune->ConfigId;
  for (int32_t socket = 0; socket < int32_t(rune->InscriptIds.size()); ++socket)
    if (level >= Symbol::OpeningLevelOf(socket))
      SetInscription(player, *rune, socket, *AddInscription(player, InscriptionId(type, grade)));
}

// The first suit is active and the second one ready. No rune of the last type is worn, and the
// best one of it can be unlocked.
Veteran veteransRunes([](Player& player) {
  for (int32_t type = 1; type <= Symbol::kTypeCount; ++type) {
    SetRune(player, RuneId(type, 1), type == kSky ? 1 : 2, 2 + type);
    SetRune(player, RuneId(type, 2), 1, 5 + type);
    for (int32_t grade : {1, 1, 1, 1, 2, 3, 4}) AddInscription(player, InscriptionId(type, grade));
  }
  SetRune(player, RuneId(kTide, 3), 1, 15);
  SetRune(player, RuneId(kSky, 4), 1, 12);
  WearRune(player, kEmber, 5, 4, 50, 4);
  WearRune(player, kTide, 4, 2, 26, 3);
  WearRune(player, kGrove, 4, 2, 21, 2);
  player.Add(Lookup<SymbolConfig>(RuneId(kSky, 5))->FragmentId, Symbol::FragmentsForNextStar(0));

  auto& runes = RunesOf(player);
  runes.UpdateCollection(New<Symbol::SymbolCollection>(kFirstSuit, 1));
  runes.GetSymbolTimes = 33;
});

// A rival wears one more rune for every few levels, and better ones later.
RivalShare rivalsRunes([](Player& rival) {
  int32_t levelsSinceUnlock = LevelsPastUnlock(rival, Feature::Runes);
  for (int32_t type = 1; type <= Symbol::kTypeCount; ++type) {
    int32_t practice = levelsSinceUnlock - 6 * (type - 1);
    if (practice < 0) return;
    int32_t step = std::min(1 + practice / 30 + Random::Range(0, 3), kRunesOfAType);
    int32_t star = std::min(1 + practice / 15, Symbol::SymbolData::GetMaxStar());
    int32_t level = std::min(1 + practice, Symbol::SymbolData::GetMaxLevel(star));
    WearRune(rival, type, step, star, level, 1 + star / 3);
  }
});

}  // namespace
}  // namespace Sandbox

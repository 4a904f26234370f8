/*
 * Answers questions about a player's runes, inscriptions and suits, and builds the texts that
 * describe a rune. An inscription and its rune refer to each other: the inscription holds the
 * rune's id, and the rune holds a list of inscription ids. The searches for unused inscriptions go
 * by the first link, the look-up of a socket by the second, so both sides must be kept in step.
 * The static functions work from the config tables alone and need no player.
 */
#include "records/growth/Runes.h"

#include <fmt/format.h>

#include <algorithm>
#include <unordered_map>

#include "foundation/config/Runes.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"

namespace Symbol {
namespace {

// An inscription whose row is missing counts as not free, whatever type is asked for.
bool IsFree(const Inscript& inscript, int32_t inlayType) {
  if (inscript.SymbolId) return false;
  auto& row = Lookup<InscriptConfig>(inscript.ConfigId);
  return row && row->InlayType == inlayType;
}

// Lists in the tables may be shorter than the number of values a text takes; the rest read as 0.
float ValueAt(const List<float>& values, size_t index) {
  return index < values.size() ? values[index] : 0;
}

}  // namespace

Ptr<SymbolDetail> SymbolData::GetSymbolDetail(int32_t symbolId) const {
  return AllSymbols.Get(symbolId);
}
bool SymbolData::IsSymbolUnlocked(int32_t symbolId) const { return AllSymbols.contains(symbolId); }
int32_t SymbolData::StarOf(int32_t symbolId) const {
  auto rune = GetSymbolDetail(symbolId);
  return rune ? rune->Star : 0;
}
bool SymbolData::IsInBattle(int32_t symbolId, int32_t slot) const {
  // Find gives a pointer, so a slot with no rune in it is told apart from one that holds an id.
  const int32_t* worn = InBattleSymbolIds.Find(slot);
  return worn && *worn == symbolId;
}

Ptr<Inscript> SymbolData::GetInscriptById(const std::string& id) const {
  return FirstWith(&Inscript::Id, id, Inscripts);
}

Ptr<Inscript> SymbolData::GetInscriptInSocket(int32_t symbolId, int32_t index) const {
  auto rune = GetSymbolDetail(symbolId);
  // The sockets' ids start at the list's second entry: socket 0 reads entry 1, socket 1 entry 2. A
  // rune that isn't owned reads as an empty socket.
  std::string id = rune ? TextAt(rune->InscriptIds, index + 1) : "";
  return id.empty() ? nullptr : GetInscriptById(id);
}

List<Ptr<Inscript>> SymbolData::GetInscriptByType(int32_t inlayType, bool overlap) const {
  List<Ptr<Inscript>> found = kEmpty;
  std::unordered_map<int32_t, Ptr<Inscript>> kinds;
  for (auto& each : Inscripts) {
    if (!IsFree(*each, inlayType)) continue;
    if (!overlap) {
      // Asking the map for a new kind adds a null entry, so the first inscription of a kind goes
      // to the last branch, which fills that entry through the reference. Later ones find it and
      // raise its count.
      found.push_back(each);
    } else if (auto& kind = kinds[each->ConfigId]) {
      ++kind->Count;
    } else {
      // Counts on a copy, so the player's own record keeps its count. Three free ones of a kind,
      // each with count 1, give one record with count 3 and the id of the first.
      kind = New<Inscript>(*each);
      found.push_back(kind);
    }
  }
  return found;
}
bool SymbolData::HasInscriptByType(int32_t inlayType) const {
  return std::any_of(Inscripts.begin(), Inscripts.end(),
                     [&](auto& each) { return IsFree(*each, inlayType); });
}

// Clears the link on the inscriptions' side; the rune's own list of ids isn't touched here.
void SymbolData::ResetSymbol(const List<std::string>& inscriptIds) {
  for (auto& each : Inscripts) {
    if (std::find(inscriptIds.begin(), inscriptIds.end(), each->Id) != inscriptIds.end()) {
      each->SymbolId = 0;
    }
  }
}

Ptr<SymbolCollection> SymbolData::GetCollectionById(int32_t id) const {
  return FirstWith(&SymbolCollection::ConfigId, id, Collections);
}
int32_t SymbolData::LevelOfSuit(int32_t id) const {
  auto suit = GetCollectionById(id);
  return suit ? suit->Level : 0;
}
int32_t SymbolData::CountAtStar(std::span<const int32_t> symbolIds, int32_t star) const {
  // The test for ownership matters at star 0, since StarOf gives 0 for a rune that isn't owned
  // too.
  return int32_t(std::ranges::count_if(
      symbolIds, [&](int32_t id) { return IsSymbolUnlocked(id) && StarOf(id) >= star; }));
}
void SymbolData::UpdateCollection(const Ptr<SymbolCollection>& collection) {
  // Replaces the record with the same id, so an update doesn't add a second one for the suit.
  auto known = std::ranges::find(Collections, collection->ConfigId, &SymbolCollection::ConfigId);
  if (known == Collections.end()) return Collections.push_back(collection);
  *known = collection;
}

std::string SymbolData::GetSymbolSkillDesc(int32_t symbolId, int32_t star, bool showAdd) {
  // The row is used without a test, so the id must be one from the table.
  auto& row = *Lookup<SymbolConfig>(symbolId);
  auto value = [&](size_t i) {
    // The initial value belongs to star 1: with 0.10 and a growth of 0.02, star 3 gives 0.14. Star
    // 0 is described like star 1.
    float growth = ValueAt(row.BattleEffectAdd, i);
    auto now = FloatExtensions::ToPercentage(ValueAt(row.BattleEffectInit, i) +
                                             growth * float(std::max(star - 1, 0)));
    return showAdd ? Localize("Runes/growth", now, FloatExtensions::ToPercentage(growth)) : now;
  };
  return Localize(fmt::format("SymbolConfig/{}_symbol_battle_effect_desc", row.Id), value(0),
                  value(1));
}

std::string SymbolData::GetSymbolDesc(int32_t symbolId, int32_t star) {
  auto trigger =
      fmt::format("SymbolConfig/{}_symbol_trigger_desc", Lookup<SymbolConfig>(symbolId)->Type);
  return Localize("Runes/star_desc", Utils::StarText(star), Localize(trigger),
                  GetSymbolSkillDesc(symbolId, star, false));
}

std::string SymbolData::GetBattleDescByLevel(int32_t level) {
  // Rows count from 0 and levels from 1. Level 0 shows the first level's row, and a level without
  // a row gives an empty text.
  auto row =
      ConfigManager::Instance().GetConfigByIndex<SymbolUpgradeConfig>(std::max(level - 1, 0));
  if (!row) return "";
  auto gain = [](const char* attribute, int64_t value) {
    return Utils::GainText(Localize(attribute), Utils::NumberToString(value));
  };
  return gain("CharacterAttributes/attack", row->BaseAttack) + "\n" +
         gain("CharacterAttributes/life", row->BaseHp) + "\n" +
         gain("CharacterAttributes/defense", row->BaseDefense);
}

int32_t SymbolData::GetMaxLevel(int32_t star) {
  auto row = ConfigManager::Instance().GetConfigByIndex<SymbolStarConfig>(star);
  // A star without a row still allows level 1.
  return row ? row->MaxLevel : 1;
}
int32_t SymbolData::GetMaxStar() {
  auto last = ConfigManager::Instance().GetLastConfig<SymbolStarConfig>();
  return last ? last->StageLevel : 0;
}

}  // namespace Symbol

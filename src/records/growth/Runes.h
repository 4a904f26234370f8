#pragma once

#include <span>

#include "engine/base/Reflect.h"

namespace Symbol {
struct Inscript;
struct SymbolCollection;
struct SymbolDetail;
}  // namespace Symbol

namespace Symbol {

struct SymbolData {
  Map<int32_t, Ptr<SymbolDetail>> AllSymbols;
  Map<int32_t, int32_t> InBattleSymbolIds;  // by slot
  List<Ptr<Inscript>> Inscripts;
  int32_t GetSymbolTimes = 0;  // draws
  List<Ptr<SymbolCollection>> Collections;
  int32_t AdGetTimes = 0;  // adverts watched today
  FIELDS(AllSymbols, InBattleSymbolIds, Inscripts, GetSymbolTimes, Collections, AdGetTimes)

  Ptr<SymbolDetail> GetSymbolDetail(int32_t symbolId) const;
  bool IsSymbolUnlocked(int32_t symbolId) const;
  int32_t StarOf(int32_t symbolId) const;  // 0 for a rune that isn't owned
  bool IsInBattle(int32_t symbolId, int32_t slot) const;
  Ptr<Inscript> GetInscriptById(const std::string& id) const;
  // Returns null for an empty socket.
  Ptr<Inscript> GetInscriptInSocket(int32_t symbolId, int32_t index) const;
  // Returns the unused inscriptions of an inlay type. With `overlap`, identical ones are merged
  // into one record with a count.
  List<Ptr<Inscript>> GetInscriptByType(int32_t inlayType, bool overlap) const;
  bool HasInscriptByType(int32_t inlayType) const;
  void ResetSymbol(const List<std::string>& inscriptIds);  // marks the inscriptions as unused
  Ptr<SymbolCollection> GetCollectionById(int32_t id) const;
  int32_t LevelOfSuit(int32_t id) const;
  // Counts the runes among these that are owned and have at least that star.
  int32_t CountAtStar(std::span<const int32_t> symbolIds, int32_t star) const;
  void UpdateCollection(const Ptr<SymbolCollection>& collection);

  // Describes a rune's skill at a star level. With `showAdd`, also what the next star adds.
  static std::string GetSymbolSkillDesc(int32_t symbolId, int32_t star, bool showAdd);
  static std::string GetSymbolDesc(int32_t symbolId, int32_t star);
  static std::string GetBattleDescByLevel(int32_t level);
  static int32_t GetMaxLevel(int32_t star);
  static int32_t GetMaxStar();
};

struct SymbolDetail {
  int32_t Star = 0, Level = 0;
  List<std::string> InscriptIds;  // set into the rune
  int32_t ConfigId = 0;
  int32_t FragmentId = 0;  // prop
  int32_t MaxLevel = 0;    // at this star
  float BattleEffectValue0 = 0, BattleEffectValue1 = 0;
  int64_t BaseHp = 0, BaseAttack = 0, BaseDefense = 0, UpgradeNeedItem = 0, UpgradeNeedGold = 0;
  FIELDS(Star, Level, InscriptIds, ConfigId, FragmentId, MaxLevel, BattleEffectValue0,
         BattleEffectValue1, BaseHp, BaseAttack, BaseDefense, UpgradeNeedItem, UpgradeNeedGold)
};

struct Inscript {
  std::string Id;
  int32_t ConfigId = 0;
  int32_t SymbolId = 0;  // the rune it is set into, 0 when free
  int32_t Count = 1;     // identical ones that the record stands for
  FIELDS(Id, ConfigId, SymbolId, Count)
  const std::string& RowId() const { return Id; }
};

struct SymbolCollection {
  int32_t ConfigId = 0, Level = 0;
  FIELDS(ConfigId, Level)
};

struct Result {
  List<Ptr<Inscript>> NewGet;
  List<Ptr<Inscript>> Data;  // all that the player now has
  FIELDS(NewGet, Data)
};

}  // namespace Symbol

#pragma once

#include "progress/redpoints/RedPointLogicBase.h"

// The codex of runes, and each rune's stars, level and inscriptions.
class RuneStoneLogic : public RedPointLogicBase {
 public:
  RuneStoneLogic();
  static std::string GetCodexGroupUpKey(int32_t suitId);
  static std::string GetRuneStoneEquipKey(int32_t symbolId);
  static std::string GetRuneStoneEquipStarKey(int32_t symbolId);
  static std::string GetRuneStoneEquipLevelUpKey(int32_t symbolId);
  static std::string GetRuneStoneEquipInscriptKey(int32_t symbolId, int32_t index);

 private:
  // A count that walks a whole table, and so runs at most once in its interval.
  struct Pass {
    void (*count)();
    double interval;
    bool isDirty = false;
    double stamp = 0;
  };

  void Init() override;
  void InitEvents() override;
  void DoUpdate() override;
  void Reset() override;
  void MarkAllDirty() { codex.isDirty = levelUp.isDirty = inscript.isDirty = true; }
  static void CountCodex();
  static void CountLevelUps();
  static void CountInscriptions();

  Pass codex{CountCodex, 1}, levelUp{CountLevelUps, 1.2}, inscript{CountInscriptions, 1.4};
};

#pragma once

#include "progress/redpoints/RedPointLogicBase.h"

// The dragon in battle can grow or be paired, and dragons can be caught.
class DragonValleyLogic : public RedPointLogicBase {
  void Init() override {}
  void InitEvents() override;
  static void CountAll();
  static void CountUpgrade();
  static void CountBond();
};

// Talents can be summoned, fielded or upgraded.
class GenieIslandLogic : public RedPointLogicBase {
 public:
  GenieIslandLogic();
  // The dot of the button that summons ten at once.
  static std::string GetTenDrawKey();
  // Counts the collections and the talents that can be upgraded.
  static void checkCollectionUpdate();

 private:
  void Init() override {}
  void InitEvents() override;
  static void CountAll();
};

// The goddesses' world tours, and who can be collected or dated.
class TerritorySeaLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
  static void CountTours();
  static void CountGoddesses();
};

class TreasureMinecavesLogic : public RedPointLogicBase {
 public:
  TreasureMinecavesLogic();
  static std::string GetMinecavesMapUnlockKey(int32_t id);
  static std::string GetMinecavesCollectionActivateKey(int32_t id);

 private:
  void Init() override;
  void InitEvents() override;
  void DoUpdate() override { UpdateSubLogic(); }
  void CountItems();
};

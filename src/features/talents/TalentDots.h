#pragma once

#include "progress/redpoints/RedPointLogicBase.h"

// Talents can be summoned, fielded or upgraded.
class GenieIslandLogic : public RedPointLogicBase {
 public:
  GenieIslandLogic();
  // The dot of the button that summons ten at once.
  static std::string GetTenDrawKey();
  // Counts the collections and the talents that can be upgraded.
  static void checkCollectionUpdate();

 private:
  void Init() override { CountAll(); }
  void InitEvents() override;
  static void CountAll();
};

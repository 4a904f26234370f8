#pragma once

#include "progress/redpoints/RedPointLogicBase.h"

// Looks that can be unlocked or upgraded. It polls, and asks for the player's looks until it has
// them.
class AppearanceLogic : public RedPointLogicBase {
  void Init() override {}
  void InitEvents() override {}
  void DoUpdate() override;
  void Reset() override;
  void Ask();
  static void Count();

  bool isInit = false;
  double startTime = 0;
};

// Monster cards that can be unlocked or raised.
class MonsterManualLogic : public RedPointLogicBase {
 public:
  // For the manual, whose cards rise without an event of their own.
  static void Count();

 private:
  void Init() override { Count(); }
  void InitEvents() override;
};

class RoleTalentLogic : public RedPointLogicBase {
 public:
  // Returns whether a gifted talent of the highest open tier can be upgraded.
  static bool GetIsShowRedpoint();

 private:
  void Init() override;
  void InitEvents() override;
};

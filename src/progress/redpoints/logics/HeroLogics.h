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

class RoleTalentLogic : public RedPointLogicBase {
 public:
  // Returns whether a gifted talent of the highest open tier can be upgraded.
  static bool GetIsShowRedpoint();

 private:
  void Init() override;
  void InitEvents() override;
};

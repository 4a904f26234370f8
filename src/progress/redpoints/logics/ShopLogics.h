#pragma once

#include "progress/redpoints/RedPointLogicBase.h"

// The shop's free packs, and the daily rewards of the privilege cards.
class ShopLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
  static void CountWeeklyCards();
};

// The rewards that a first pack gives on the days after its purchase. No event tells of a new day,
// so this logic polls.
class FirstRechargeLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override {}
  void DoUpdate() override;

  double startTime = 0;
};

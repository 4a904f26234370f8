#pragma once

#include "progress/redpoints/RedPointLogicBase.h"

// Monster cards that can be unlocked or raised.
class MonsterManualLogic : public RedPointLogicBase {
 public:
  // For the manual, whose cards rise without an event of their own.
  static void Count();

 private:
  void Init() override { Count(); }
  void InitEvents() override;
};

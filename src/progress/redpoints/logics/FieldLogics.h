#pragma once

#include "progress/redpoints/RedPointLogicBase.h"

// The forge can be upgraded, or its upgrade can be sped up.
class RingRedPointLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
};

// The tasks of the rank, the breakthrough itself and the daily salary.
class BreakthroughLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
};

class CallDevilLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
};

// The special boss is there and can be fought.
class CallSpecialBossLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
  void DoUpdate() override;
  void Reset() override;
  static bool IsBossWaiting();

  bool isCalling = false;
};

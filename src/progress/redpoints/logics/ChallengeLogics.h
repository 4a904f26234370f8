#pragma once

#include "progress/redpoints/RedPointLogicBase.h"

// The bay's screen tells how many sailors are idle.
EVENT(Territory_Bay_Free_Event, int32_t)

// Sailors are idle, or another one can be hired.
class TerritoryBayLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
  void LoadBay();
  static void CountHire();
};

class UnionBossLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
  void Reset() override;
  void AskForGift();
  Routine AskAtNextChange(int64_t seconds);
  static void ClearCounts();

  RoutineHandle waiting;
};

// The monster king's lair has a free sweep left, or its next stage is open.
class MonsterKingHomeLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
};

class WorldBossLogic : public RedPointLogicBase {
 public:
  WorldBossLogic();
  // `index` is the position of the box's row in its table.
  static std::string GetRewardBoxKey(int32_t index);

 private:
  void Init() override;
  void InitEvents() override;
  static void CountBoxes();
  static void CountTickets();
  static void CountFights();
};

// The challenge menu: both arenas, the secret realm and the tower.
class FubenLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
  static void CountTickets();
  static void CountRealmFights();
};

#pragma once

#include "progress/redpoints/RedPointLogicBase.h"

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

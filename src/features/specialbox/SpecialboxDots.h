#pragma once

#include "progress/redpoints/RedPointLogicBase.h"

// The special boxes, their bowl and the tasks of each day.
class SpecialboxLogic : public RedPointLogicBase {
 public:
  SpecialboxLogic();
  static std::string GetSpecialboxTaskByDay(int32_t day);
  static std::string GetSpecialboxTaskById(int32_t day, int32_t id);
  // Call this when the player has chosen how many boxes to open at once.
  static void CountKeys();

 private:
  void Init() override;
  void InitEvents() override;
  static void CountVideos();
  static void CountBowl();
};

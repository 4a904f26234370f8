#pragma once

#include "progress/redpoints/RedPointLogicBase.h"

// `status` is the server's reply to "Get7thStatus".
bool IsCheckInDue(const List<std::string>& status);

class SevenDayCheckInLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
};

// The bonus that can be claimed at two times of the day.
class LimitedBonusLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
};

// The stages and the free gift of the pillars climb.
class PollarisClimbLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
  void AskForGift();
};

// The special boxes, their bowl and the tasks of each day.
class SpecialboxLogic : public RedPointLogicBase {
 public:
  SpecialboxLogic();
  static std::string GetSpecialboxTaskByDay(int32_t day);
  static std::string GetSpecialboxTaskById(int32_t day, int32_t id);

 private:
  void Init() override;
  void InitEvents() override;
  static void CountVideos();
  static void CountKeys();
  static void CountBowl();
};

#pragma once

#include "engine/base/Reflect.h"
#include "foundation/config/Enums.h"

struct AdventureLevelActivityRankListData;
struct SevenDayActivityTaskItemData;

struct EventInfoData {
  FIELDS()
};

struct SevenDayActivityData {
  std::string RoleId;
  int64_t RemainingTime = 0;
  List<Ptr<SevenDayActivityTaskItemData>> Task;
  int32_t TargetProgress = 0;
  Map<int32_t, bool> TargetReward;               // taken, by target id
  Map<int32_t, int32_t> Exchanges, GiftPackBuy;  // counts by id
  FIELDS(RoleId, RemainingTime, Task, TargetProgress, TargetReward, Exchanges, GiftPackBuy)
};

struct SevenDayActivityTaskItemData {
  int32_t Id = 0, StartCounter = 0;
  bool IsGetReward = false;
  FIELDS(Id, StartCounter, IsGetReward)
};

struct DailyBenefitdata {
  Map<std::string, int32_t> Status;
  int32_t ActivityId = 0;
  FIELDS(Status, ActivityId)
};

struct AdventureLevelActivityRankData {
  int32_t SelfRankIndex = 0;
  int64_t RemainingTime = 0;
  List<Ptr<AdventureLevelActivityRankListData>> RankList;
  List<Ptr<SevenDayActivityTaskItemData>> Task;
  FIELDS(SelfRankIndex, RemainingTime, RankList, Task)
};

struct AdventureLevelActivityRankListData {
  std::string RoleId;
  int32_t AdventureLevelId = 0;  // what is ranked
  int32_t RankIndex = 0, Level = 0, BuildingDeviceLevel = 0, Stage = 0;
  std::string PlayerName;
  int64_t BattleValue = 0;
  int32_t DragonId = 0, Avatar = 0, Outward = 0, AvatarFrame = 0, Arms = 0, Bubble = 0, Title = 0,
          RoleType = 0;
  FIELDS(RoleId, AdventureLevelId, RankIndex, Level, BuildingDeviceLevel, Stage, PlayerName,
         BattleValue, DragonId, Avatar, Outward, AvatarFrame, Arms, Bubble, Title, RoleType)
};

struct ActivityData {
  int32_t Id = 0;
  int64_t StartTime = 0, EndTime = 0;
  int64_t StartCountdown = 0;  // seconds, 0 or less once it runs
  int64_t EndCountdown = 0;    // seconds, 0 or less once it is over
  int32_t LimitLevel = 0;      // of the player
  bool Status = false;
  FIELDS(Id, StartTime, EndTime, StartCountdown, EndCountdown, LimitLevel, Status)
};

struct CycleActivityForPlayer {
  int32_t Type = 0;                 // below 1 for none
  Map<int32_t, bool> RewardStatus;  // taken, by stage
  int32_t CurRound = 0;
  int32_t CurValue = 0;    // in this round
  int64_t RemainTime = 0;  // seconds
  int32_t MaxRound = 0;
  int32_t CounterStart = 0;  // the quest counter when the round began
  FIELDS(Type, RewardStatus, CurRound, CurValue, RemainTime, MaxRound, CounterStart)

  int64_t endTime = 0;  // seconds, counted down by the window
};

struct SpecialboxData {
  std::string RoleId;
  int64_t StartTime = 0, Overtime = 0;  // Unix seconds
  List<int32_t> TaskedList;             // claimed
  int32_t UnlockTaskDay = 0;
  bool TreasureBowl = false;  // bought
  int32_t TreasureNum = 0;    // saved for the bowl
  bool TreasureReceive = false;
  int32_t Num = 0;              // opened so far
  int32_t AdCount = 0;          // opened by adverts
  List<int32_t> NewTaskedList;  // claimed since
  // The player's counts when the event began, from which its tasks count. A server may leave them
  // out.
  Map<TaskTypeEnum, int32_t> StartCounters;
  FIELDS(RoleId, StartTime, Overtime, TaskedList, UnlockTaskDay, TreasureBowl, TreasureNum,
         TreasureReceive, Num, AdCount, NewTaskedList, StartCounters)
};

struct CarouselUpdateData {
  bool TreasureBowl = false;
  int32_t TreasureNum = 0;
  List<int32_t> NewTaskedList;
  FIELDS(TreasureBowl, TreasureNum, NewTaskedList)
};

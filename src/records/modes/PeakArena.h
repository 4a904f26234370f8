#pragma once

#include "engine/base/Reflect.h"

struct TopBattlePeakData;
struct TopBattlePeakListData;
struct TopBattlePeakLogData;
struct UnionDailyShop;

struct TopBattleData {
  Ptr<TopBattlePeakData> topBattlePeakData;  // none until it is asked for
  List<Ptr<UnionDailyShop>> dailyShop;
  FIELDS(topBattlePeakData, dailyShop)
};

struct TopBattlePeakData {
  ::List<Ptr<TopBattlePeakListData>> Top3;
  ::List<Ptr<TopBattlePeakListData>> List;  // open to a challenge; may include the player
  int32_t MyRanking = 0;                    // 1 is best, 0 is none
  int32_t HistoryRanking = 0;               // the best so far
  int32_t RefreshNum = 0;                   // used
  int32_t RefreshTime = 0;                  // seconds to the next ticket
  int32_t PeakTicketTimes = 0;              // bought
  ::List<Ptr<TopBattlePeakLogData>> Log;
  Map<int32_t, bool> RankingRewards;  // taken, by row
  FIELDS(Top3, List, MyRanking, HistoryRanking, RefreshNum, RefreshTime, PeakTicketTimes, Log,
         RankingRewards)
  int64_t countedUntil = 0;  // the Unix time at which RefreshTime held
};

struct TopBattlePeakListData {
  int64_t BattleValue = 0;
  int32_t BuildingDeviceLevel = 0, Stage = 0;
  std::string PlayerName;
  int32_t Index = 0;    // rank, 1 is best
  int32_t RobotId = 0;  // 0 for a real player
  std::string RoleId, ServerId, ServerName;
  int32_t Outward = 0, RoleType = 0, Arms = 0, Title = 0;
  FIELDS(BattleValue, BuildingDeviceLevel, Stage, PlayerName, Index, RobotId, RoleId, ServerId,
         ServerName, Outward, RoleType, Arms, Title)
};

struct TopBattlePeakLogData {
  bool Challenge = false;  // the player attacked
  bool Win = false;        // by the player
  int32_t MyRanking = 0;
  int32_t RobotId = 0;  // 0 for a real player
  int32_t EnemyLevel = 0, EnemyRanking = 0;
  std::string EnemyName;
  int32_t EnemyRoleType = 0;  // the opponent's character type
  std::string EnemyRoleId, EnemyServerId, EnemyArms;
  int32_t CreatTime = 0;
  FIELDS(Challenge, Win, MyRanking, RobotId, EnemyLevel, EnemyRanking, EnemyName, EnemyRoleType,
         EnemyRoleId, EnemyServerId, EnemyArms, CreatTime)
};

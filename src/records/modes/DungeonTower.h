#pragma once

#include "engine/base/Reflect.h"

struct DungeonBonusAttributeData;
struct DungeonRankingUser;

struct DungeonInfoData {
  std::string RoleId;
  int32_t MaxLevelId = 0;                            // the level after the best one cleared
  int32_t CurrentLevelId = 0;                        // fought next
  int32_t AdditionNum = 0, AdditionSelectedNum = 0;  // buffs to choose, granted and used
  List<Ptr<DungeonBonusAttributeData>> Additions;    // owned, oldest first
  List<Ptr<DungeonBonusAttributeData>> Temp;
  float Countdown = 0;  // seconds, then the record is out of date
  FIELDS(RoleId, MaxLevelId, CurrentLevelId, AdditionNum, AdditionSelectedNum, Additions, Temp,
         Countdown)
};

struct DungeonBonusAttributeData {
  int32_t ConfigId = 0, Quality = 0;
  int32_t Level = 0;  // from 1
  int32_t AType = 0;
  float Value = 0;  // per level
  FIELDS(ConfigId, Quality, Level, AType, Value)
};

struct DungeonRankingData {
  ::List<Ptr<DungeonRankingUser>> Top3;  // best first
  ::List<Ptr<DungeonRankingUser>> List;
  int32_t MyRanking = 0;  // below 1 when unranked
  FIELDS(Top3, List, MyRanking)
};

struct DungeonRankingUser {
  std::string RoleId;
  int32_t MaxLevelId = 0;
  std::string Name;
  int32_t DragonId = 0, Ranking = 0, RoleType = 0, Avatar = 0, Outward = 0, AvatarFrame = 0,
          Arms = 0, Bubble = 0, Title = 0, Stage = 0;
  FIELDS(RoleId, MaxLevelId, Name, DragonId, Ranking, RoleType, Avatar, Outward, AvatarFrame, Arms,
         Bubble, Title, Stage)
};

#pragma once

#include "engine/base/Reflect.h"

namespace GeneralRank {
struct GeneralRankUser;
}  // namespace GeneralRank

struct GenieDungeonRankListData {
  std::string Date, ServerId;
  int64_t Value = 0;  // what is ranked
  int32_t Status = 0, Level = 0;
  std::string RoleId, PlayerName;
  int64_t BattleValue = 0;
  int32_t RoleType = 0, Stage = 0, BuildingDeviceLevel = 0, DragonId = 0, Avatar = 0, Outward = 0,
          Arms = 0, AvatarFrame = 0, Bubble = 0, Title = 0;
  int32_t RobotId = 0;  // 0 for a real player
  FIELDS(Date, ServerId, Value, Status, Level, RoleId, PlayerName, BattleValue, RoleType, Stage,
         BuildingDeviceLevel, DragonId, Avatar, Outward, Arms, AvatarFrame, Bubble, Title, RobotId)
};

struct GenieDungeonRankData {
  int32_t MyRank = 0;
  int64_t MyValue = 0;
  ::List<Ptr<GenieDungeonRankListData>> List;
  FIELDS(MyRank, MyValue, List)
};

namespace GeneralRank {

struct GeneralRankData {
  ::List<Ptr<GeneralRankUser>> List;
  int32_t MyRank = 0;
  int64_t MyValue = 0;
  FIELDS(List, MyRank, MyValue)

  int32_t _type = 0;  // the ranking asked for
};

struct GeneralRankUser {
  std::string Date, ServerId;
  int64_t Value = 0;
  std::string RoleId;
  int32_t Status = 0, Type = 0, Level = 0, BuildingDeviceLevel = 0, Stage = 0;
  std::string PlayerName;
  int64_t BattleValue = 0;
  int32_t DragonId = 0, Avatar = 0, Outward = 0, AvatarFrame = 0, Bubble = 0, Title = 0, Arms = 0;
  FIELDS(Date, ServerId, Value, RoleId, Status, Type, Level, BuildingDeviceLevel, Stage, PlayerName,
         BattleValue, DragonId, Avatar, Outward, AvatarFrame, Bubble, Title, Arms)
};

}  // namespace GeneralRank

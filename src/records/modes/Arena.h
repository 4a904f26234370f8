#pragma once

#include "engine/base/Reflect.h"

struct BattleData;
struct PvPPlayer;

struct PvPRankData {
  std::string RoleId, PlayerName;
  int64_t BattleValue = 0;
  int32_t RoleType = 0, Stage = 0, BuildingDeviceLevel = 0, DragonId = 0, Avatar = 0, Outward = 0,
          AvatarFrame = 0, Arms = 0, Bubble = 0, Title = 0, RankIndex = 0, RankPoint = 0;
  FIELDS(RoleId, PlayerName, BattleValue, RoleType, Stage, BuildingDeviceLevel, DragonId, Avatar,
         Outward, AvatarFrame, Arms, Bubble, Title, RankIndex, RankPoint)
  const std::string& RowId() const { return RoleId; }
};

struct PvPBattleData {
  Ptr<::BattleData> BattleData;
  int32_t SelfRankInit = 0;  // points before the fight
  int32_t SelfRankAdd = 0;   // above 0 after a won ranked fight
  int32_t TargetRankInit = 0, TargetRankAdd = 0;
  // These describe the opponent.
  int32_t Avatar = 0, Outward = 0, AvatarFrame = 0, Arms = 0, Bubble = 0, Title = 0;
  Ptr<PvPPlayer> self, target;  // filled before the fight is shown
  FIELDS(BattleData, SelfRankInit, SelfRankAdd, TargetRankInit, TargetRankAdd, Avatar, Outward,
         AvatarFrame, Arms, Bubble, Title, self, target)

  // A replay whose left side may be another player. Only the client knows.
  bool isOfOthers = false;

  // Turns the fight and its rank points to the opponent's view.
  void Invert();
};

struct PvPPlayer {
  std::string name;
  int32_t initRankPoint = 0, addRankPoint = 0, RoleType = 0, Stage = 0, BuildingDeviceLevel = 0,
          Avatar = 0, Outward = 0, AvatarFrame = 0, Arms = 0, Bubble = 0, Title = 0;
  FIELDS(name, initRankPoint, addRankPoint, RoleType, Stage, BuildingDeviceLevel, Avatar, Outward,
         AvatarFrame, Arms, Bubble, Title)
};

struct PvPRankLog {
  int32_t Index = 0;  // the argument of a revenge
  bool Revenge = false;
  int64_t Time = 0;
  int32_t Result = 0;  // points won or lost
  std::string AttackerRoleId, PlayerName, BattleValue;
  int32_t RoleType = 0, Stage = 0, BuildingDeviceLevel = 0, Avatar = 0, Outward = 0,
          AvatarFrame = 0, Arms = 0, Bubble = 0, Title = 0;
  FIELDS(Index, Revenge, Time, Result, AttackerRoleId, PlayerName, BattleValue, RoleType, Stage,
         BuildingDeviceLevel, Avatar, Outward, AvatarFrame, Arms, Bubble, Title)
  int64_t RowId() const { return Time; }
};

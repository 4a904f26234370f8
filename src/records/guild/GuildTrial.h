/*
 * Declares the box count of a trial boss and the records around the trial: its current state with
 * inspiration and damage ranking, the log with its rewards, and the personal rewards for reaching
 * a damage target. UnionChallengeData is the root of the state and points to the inspiring
 * players, the ranking rows and the rewards. The other records stand on their own.
 */
#pragma once

#include "engine/base/Reflect.h"

struct DamageRankData;
struct UnionChallengeLevelConfig;
struct UnionInspire;
struct UnionLogs;
// Only declared here; its definition is in Guild.h, which code that reads the Id or Count of a
// reward must include as well.
struct UnionRewards;

// The boxes that a trial boss has given up by the time that it has this much health left. Client
// and server both count in single precision, and must agree.
int32_t TrialBoxesAt(const UnionChallengeLevelConfig& boss, int64_t hp);

struct UnionChallengeData {
  int32_t ChallengeTimes = 0, InspireTimes = 0, ConfigId = 0;
  int64_t MonsterHp = 0;
  List<Ptr<UnionRewards>> Rewards;
  // A single reward beside the list above; the pointer has no initial target, so check it before
  // use.
  Ptr<UnionRewards> HarmReward;
  int32_t BuffLayer = 0, BuffMaxLayer = 0;  // of inspiring
  float Buff = 0;
  int32_t BuffLastTime = 0;
  int64_t CurHp = 0, MaxHp = 0;
  int32_t CurBox = 0, MaxBox = 0;
  List<Ptr<UnionInspire>> InspireList;
  int64_t ChallengeRemainTime = 0, RewardRemainTime = 0;
  List<Ptr<DamageRankData>> DamageRank;
  FIELDS(ChallengeTimes, InspireTimes, ConfigId, MonsterHp, Rewards, HarmReward, BuffLayer,
         BuffMaxLayer, Buff, BuffLastTime, CurHp, MaxHp, CurBox, MaxBox, InspireList,
         ChallengeRemainTime, RewardRemainTime, DamageRank)
};

struct UnionInspire {
  std::string Name;
  int64_t Time = 0;
  FIELDS(Name, Time)
};

struct DamageRankData {
  std::string RoleId, Name;
  int64_t Damage = 0;
  int32_t RankIndex = 0, RoleType = 0, Stage = 0, BuildingDeviceLevel = 0, Avatar = 0, Outward = 0,
          AvatarFrame = 0, Arms = 0, Bubble = 0, Title = 0;
  FIELDS(RoleId, Name, Damage, RankIndex, RoleType, Stage, BuildingDeviceLevel, Avatar, Outward,
         AvatarFrame, Arms, Bubble, Title)
};

struct UnionChallengeRewordData {
  List<Ptr<UnionLogs>> Log;
  List<Ptr<UnionRewards>> Rewards;
  FIELDS(Log, Rewards)
};

struct UnionLogs {
  std::string Name;
  int32_t ConfigId = 0;
  bool IsKill = false, IsDamage = false;
  int64_t Damage = 0;
  int32_t BoxCount = 0;
  FIELDS(Name, ConfigId, IsKill, IsDamage, Damage, BoxCount)
};

// TargetDamage serves as the row's id, so the rows of one list need distinct targets.
struct UnionChallengePersonlRewordData {
  List<Ptr<UnionRewards>> Rewards;
  int64_t Damage = 0, TargetDamage = 0;
  bool IsGetReward = false;
  FIELDS(Rewards, Damage, TargetDamage, IsGetReward)
  int64_t RowId() const { return TargetDamage; }
};

/*
 * Holds the plain records of a guild's boss fight: the state of the boss, the outcome of a battle,
 * and the rankings with their log. The ranking record gathers rows for players and guilds and
 * keeps the player's own entry and the own guild's entry beside them. The types have no logic;
 * each lists its members in FIELDS, so a new member has to be added there too.
 */
#pragma once

#include "engine/base/Reflect.h"
#include "records/guild/Guild.h"

struct UnionBossDamageData;
struct UnionBossDamageResult;
struct UnionBossLogData;
struct UnionBossPersonalDamageData;
struct UnionBossPersonalRank;
struct UnionBossUnionRank;

struct UnionBossData {
  int32_t BossId = 0, ChallengeTimes = 0;
  int64_t CurHp = 0, MaxHp = 0, RemainTime = 0, BossEndTime = 0, StartTime = 0, NextOpenTime = 0,
          BossNextTime = 0;
  /* Unsigned, unlike the health values above. Comparing or subtracting the two kinds directly
     converts the signed side, so a negative value would turn into a huge one. */
  uint64_t TotalDamage = 0;
  FIELDS(BossId, ChallengeTimes, CurHp, MaxHp, RemainTime, BossEndTime, StartTime, NextOpenTime,
         BossNextTime, TotalDamage)
};

struct UnionBossBattleData {
  /* Two ids, since the boss at the end of a battle need not be the one at its start. */
  int32_t StartBossId = 0, EndBossId = 0;
  int64_t StartHp = 0;
  uint64_t UnionTotalDamage = 0;
  int64_t CurTotalDamage = 0, BossTotalDamage = 0;
  List<Ptr<UnionRewards>> Rewards;
  List<Ptr<UnionBossDamageResult>> RoundDamages;
  FIELDS(StartBossId, EndBossId, StartHp, UnionTotalDamage, CurTotalDamage, BossTotalDamage,
         Rewards, RoundDamages)
};

struct UnionBossDamageResult {
  int64_t LeftDamage = 0, RightDamage = 0;
  FIELDS(LeftDamage, RightDamage)
};

struct UnionBossRankData {
  List<Ptr<UnionBossPersonalRank>> PersonalRank;
  List<Ptr<UnionBossUnionRank>> UnionRank;
  List<Ptr<UnionBossLogData>> Logs;
  Ptr<UnionBossDamageData> SelfUnionData;
  Ptr<UnionBossPersonalDamageData> SelfData;
  FIELDS(PersonalRank, UnionRank, Logs, SelfUnionData, SelfData)
};

/* Inheriting needs the full definition of UnionMembersData, so the include of Guild.h can't become
   a forward declaration. FIELDS_OF names the base along with the two added members. */
struct UnionBossPersonalRank : UnionMembersData {
  uint64_t Damage = 0;
  int32_t Rank = 0;
  FIELDS_OF(UnionMembersData, Damage, Rank)
};

struct UnionBossUnionRank {
  std::string UnionId, Name;
  int32_t Logo = 0, BossId = 0;
  uint64_t Damage = 0;
  int64_t UpdateTime = 0;
  int32_t Rank = 0;
  std::string ServerName;
  FIELDS(UnionId, Name, Logo, BossId, Damage, UpdateTime, Rank, ServerName)
};

struct UnionBossLogData {
  std::string Name, RoleId;
  uint64_t TotalDamage = 0;
  int32_t ChallengeTimes = 0;
  FIELDS(Name, RoleId, TotalDamage, ChallengeTimes)
};

struct UnionBossDamageData {
  std::string ServerId, UnionId;
  int32_t BossId = 0;
  uint64_t Damage = 0;
  int64_t UpdateTime = 0;
  int32_t Rank = 0;
  FIELDS(ServerId, UnionId, BossId, Damage, UpdateTime, Rank)
};

struct UnionBossPersonalDamageData {
  std::string ServerId, RoleId;
  uint64_t Damage = 0;
  int64_t UpdateTime = 0;
  int32_t Rank = 0;
  FIELDS(ServerId, RoleId, Damage, UpdateTime, Rank)
};

/*
 * Holds the records that the guild war's screens outside the map work with: rankings and their
 * rewards, predictions, battle and conquest history, and point achievements. Ranking replies pair
 * the own entry with a list of rows of the same type, so one row type serves both. Achievement
 * replies pair a current total with steps that carry their own threshold and claim state. The
 * types hold data only, and several relate lists by index, so such lists must be reordered or
 * filtered together.
 */
#pragma once

#include "engine/base/Cell.h"
#include "engine/base/Reflect.h"
#include "records/Identity.h"

struct BattleHistoryData;
struct ConquestHistoryData;
struct DKAchievementDataList;
struct DKPlayerRankingRewards;
struct DKPredictionData;
struct DKRankingRewardData;
struct DKUnionRankingRewards;
struct GuildTopupData;
struct UnionAWInforData;

namespace DezariDozeror::DTO {
// Defined in GuildWarMap.h, which code that looks into AllyInfo or OpponentInfo has to include.
struct TilePlayerStatus;
}  // namespace DezariDozeror::DTO

// Rows are identified by UnionId alone; ServerId takes no part, so two servers' guilds with equal
// ids would count as one row.
struct DKUnionRankInfo {
  std::string UnionId, UnionName, ServerId, ServerName;
  int32_t Point = 0, Rank = 0, RankIndex = 0;
  int64_t BattleValue = 0;
  int32_t Logo = 0;
  FIELDS(UnionId, UnionName, ServerId, ServerName, Point, Rank, RankIndex, BattleValue, Logo)
  const std::string& RowId() const { return UnionId; }
};

struct DKPlayerRankInfo {
  std::string RoleId, RoleName, ServerId, ServerName, UnionId;
  // 64 bits wide, while a guild's Point has 32, so moving a value from here to there can narrow
  // it.
  int64_t Point = 0;
  int32_t Rank = 0, RankIndex = 0;
  FIELDS(RoleId, RoleName, ServerId, ServerName, UnionId, Point, Rank, RankIndex)
  const std::string& RowId() const { return RoleId; }
};

// Keeps the two rankings apart; each half brings its own standing and its own reward tiers.
struct RankingReward {
  Ptr<DKPlayerRankingRewards> PlayerRewards;
  Ptr<DKUnionRankingRewards> AllianceRewards;
  FIELDS(PlayerRewards, AllianceRewards)
};

struct DKPlayerRankingRewards {
  Ptr<DKPlayerRankInfo> PlayerRanking;
  List<Ptr<DKRankingRewardData>> Rewards;
  FIELDS(PlayerRanking, Rewards)
};

struct DKUnionRankingRewards {
  Ptr<DKUnionRankInfo> UnionRanking;
  List<Ptr<DKRankingRewardData>> Rewards;
  FIELDS(UnionRanking, Rewards)
};

struct DKRankingRewardData {
  int32_t Id = 0, Type = 0, RoleType = 0, RankId = 0;
  List<int32_t> Props, PropsCount;
  int32_t MinRank = 0, MaxRank = 0;
  FIELDS(Id, Type, RoleType, RankId, Props, PropsCount, MinRank, MaxRank)
};

struct MeritDataCollection {
  List<Ptr<UnionAWInforData>> UnionRank;
  FIELDS(UnionRank)
};

struct TeamBattleDataCollection {
  // The key is the group and the value holds that group's guilds, so one guild's row is found only
  // by way of its group.
  Map<std::string, List<Ptr<UnionAWInforData>>> UnionRanking;  // by group
  FIELDS(UnionRanking)
};

struct DKPredictionDataCollection {
  // The index is the slot, so blank entries must stay: dropping the first of two, blank and "g2",
  // would move "g2" from slot 1 to slot 0.
  List<std::string> MyPrediction;  // guild ids by slot, empty where unset
  List<Ptr<DKPredictionData>> AllPredictions;
  FIELDS(MyPrediction, AllPredictions)
};

struct DKPredictionData {
  std::string UnionId, UnionName, ServerId;
  int32_t NumOfPredict = 0;  // players who chose this guild
  int32_t Logo = 0;          // flag
  FIELDS(UnionId, UnionName, ServerId, NumOfPredict, Logo)
  const std::string& RowId() const { return UnionId; }
};

struct DKPredictionRewardData {
  Identity Id;
  List<int32_t> PropsId;
  List<int32_t> PropsCount;  // parallel to PropsId
  // A number despite its name: testing it for truth would also accept 2, a reward already claimed.
  int32_t CanReceive = 0;    // 2 when claimed
  FIELDS(Id, PropsId, PropsCount, CanReceive)
};

struct BattleHistoryCollection {
  List<Ptr<BattleHistoryData>> FightingHistory;
  List<Ptr<ConquestHistoryData>> ConquestHistory;
  FIELDS(FightingHistory, ConquestHistory)
};

struct BattleHistoryData {
  Cell Position;
  int32_t Point = 0;  // won
  // Either side may lack a record, so check each pointer before reading names or energy from it.
  Ptr<DezariDozeror::DTO::TilePlayerStatus> AllyInfo, OpponentInfo;
  int32_t Result = 0;
  bool IsMatchWin = false;
  FIELDS(Position, Point, AllyInfo, OpponentInfo, Result, IsMatchWin)
};

struct ConquestHistoryData {
  int32_t Status = 0;           // 2 when the fortress was lost
  std::string OpponentUnionId;  // may be empty
  Cell Position;
  int64_t Timestamp = 0;  // Unix seconds
  FIELDS(Status, OpponentUnionId, Position, Timestamp)
};

struct DezariDozerorRankData {
  Ptr<DKPlayerRankInfo> YourRank;  // may be none
  List<Ptr<DKPlayerRankInfo>> PlayerRank;
  FIELDS(YourRank, PlayerRank)
};

struct DKGuildRankData {
  Ptr<DKUnionRankInfo> YourRank;  // may be none
  List<Ptr<DKUnionRankInfo>> UnionRank;
  FIELDS(YourRank, UnionRank)
};

struct DKAchievementData {
  int64_t CurrentPoint = 0;
  List<Ptr<DKAchievementDataList>> Achievement;
  FIELDS(CurrentPoint, Achievement)
};

struct DKAchievementDataList {
  Identity Id;
  int64_t RequirePoint = 0;
  // Compare with 1 to offer the claim; both 1 and 2 are nonzero.
  int32_t CanReceive = 0;    // 0 not earned, 1 ready, 2 claimed
  List<int32_t> Props;       // item ids
  List<int32_t> PropsCount;  // parallel to Props
  FIELDS(Id, RequirePoint, CanReceive, Props, PropsCount)
};

struct GuildTopupDataCollection {
  int32_t CurrentNum = 0;  // points of the guild
  List<Ptr<GuildTopupData>> Achievement;
  List<std::string> ListPlayerIds;               // who contributed
  // Entry 2 lists the players who claimed Achievement[2]. Sorting or filtering Achievement alone
  // would attach the claims to the wrong steps.
  List<List<std::string>> ListClaimedPlayerIds;  // who claimed, parallel to Achievement
  int32_t PlayerCount = 0;
  FIELDS(CurrentNum, Achievement, ListPlayerIds, ListClaimedPlayerIds, PlayerCount)
};

// Has the members of DKAchievementDataList, but RequirePoint is 32 bits wide here, like the
// CurrentNum it is measured against.
struct GuildTopupData {
  Identity Id;
  int32_t RequirePoint = 0;
  int32_t CanReceive = 0;    // 0 not earned, 1 ready, 2 claimed
  List<int32_t> Props;       // item ids
  List<int32_t> PropsCount;  // parallel to Props
  FIELDS(Id, RequirePoint, CanReceive, Props, PropsCount)
};

/*
 * Holds the data of the alliance war: its phases, sign-up, rankings and rewards, the treasure map,
 * and the lanes with their battle reports. The structs have no logic beyond the row ids of a few;
 * they nest through Ptr and List, with larger records such as MatchReport made of smaller ones.
 * Rewards are kept as two lists, item ids and counts, which have to be read by the same index.
 */
#pragma once

#include "engine/base/Reflect.h"

// Declared early because records further up point to them before their definitions.
struct LaneElementData;
struct UnionAWRewardData;

// Phases of the alliance war.
ENUM(AllianceWarPhaseType, Register = 1, Matching, Preparation, Adjustment, TreasureCollectPrepare,
     TreasureCollect, Waiting, Combat, Reward)

struct UnionAWPreparationPhaseData {
  int64_t PhaseRemainTime = 0, TotalTime = 0;
  FIELDS(PhaseRemainTime, TotalTime)
};

struct UnionAWPhaseData {
  // Empty braces give 0, which is no phase, as the phases run from Register at 1 to Reward at 9. A
  // record that wasn't filled in therefore matches none of them.
  AllianceWarPhaseType currentPhase = {};
  int64_t totalTime = 0, timeRemain = 0;  // seconds
  bool isRegistered = false, isEndWeek = false, isEndSeason = false;
  FIELDS(currentPhase, totalTime, timeRemain, isRegistered, isEndWeek, isEndSeason)
};

struct UnionAWSignUpPhaseData {
  // Comes before the members, since UnionInfo below needs the type to be declared.
  struct UnionAWInfor {
    int32_t NumMember = 0;
    bool IsSignUp = false;
    FIELDS(NumMember, IsSignUp)
  };
  int64_t StartTime = 0, EndTime = 0;  // Unix seconds
  int32_t CurrentWeek = 0;
  int64_t CountdownTimeSignUp = 0;  // seconds
  // Can be null like any Ptr, so test it before reading the member count or the sign-up flag.
  Ptr<UnionAWSignUpPhaseData::UnionAWInfor> UnionInfo;
  int32_t PhaseRatio = 0;  // percent
  Ptr<UnionAWRewardData> PossibleRewards;
  int32_t MembersForServerWar = 0;  // needed to take part
  FIELDS(StartTime, EndTime, CurrentWeek, CountdownTimeSignUp, UnionInfo, PhaseRatio,
         PossibleRewards, MembersForServerWar)
};

struct UnionAWAllianceSeasonData {
  int64_t TimeRemain = 0;
  int32_t SeasonId = 0;
  std::string SeasonName;
  int32_t CurrentRank = 0;  // medal
  std::string CurrentRankLabel;
  int32_t CurrentPoint = 0, CurrentRankIndex = 0, PointToNextRank = 0, TotalMatchCount = 0,
          TotalMatchVictory = 0;
  FIELDS(TimeRemain, SeasonId, SeasonName, CurrentRank, CurrentRankLabel, CurrentPoint,
         CurrentRankIndex, PointToNextRank, TotalMatchCount, TotalMatchVictory)
};

struct UnionAWServerJoin {
  std::string ServerId, ServerName;
  FIELDS(ServerId, ServerName)
};

struct UnionAWOpponentInfor {
  std::string UnionId;  // empty without an opponent
  std::string UnionName, serverId, serverName;
  FIELDS(UnionId, UnionName, serverId, serverName)
};

// The union's id is also the row id, so two entries of a list should not share it.
struct UnionAWInforData {
  std::string UnionId, UnionName, ServerId, ServerName;
  int32_t Point = 0, Rank = 0, RankIndex = 0;
  int32_t Logo = 0;  // flag
  int64_t BattleValue = 0;
  int32_t Damage = 0;
  FIELDS(UnionId, UnionName, ServerId, ServerName, Point, Rank, RankIndex, Logo, BattleValue,
         Damage)
  const std::string& RowId() const { return UnionId; }
};

struct UnionAWAllianceRankingData {
  // The own entry stands apart from the list, so it can be given when the list doesn't contain it.
  Ptr<UnionAWInforData> YourRank;
  List<Ptr<UnionAWInforData>> UnionRank;
  FIELDS(YourRank, UnionRank)
};

// Here the row id is the player's role id; UnionId and ServerId tell where the player belongs.
struct UnionAWPlayerRankingData {
  std::string RoleId, RoleName, ServerId, UnionId;
  int32_t Point = 0, Rank = 0, RankIndex = 0, DragonId = 0, Avatar = 0, Outward = 0,
          AvatarFrame = 0, RoleType = 0, Arms = 0, Title = 0, Stage = 0, NumEnemyDefeat = 0,
          Bubble = 0;
  std::string PlayerName;
  FIELDS(RoleId, RoleName, ServerId, UnionId, Point, Rank, RankIndex, DragonId, Avatar, Outward,
         AvatarFrame, RoleType, Arms, Title, Stage, NumEnemyDefeat, Bubble, PlayerName)
  const std::string& RowId() const { return RoleId; }
};

struct UnionAWAllPlayerRankingData {
  // The same layout as the ranking of alliances, with the own entry beside the list.
  Ptr<UnionAWPlayerRankingData> YourRank;
  List<Ptr<UnionAWPlayerRankingData>> PlayerRank;
  FIELDS(YourRank, PlayerRank)
};

struct UnionAWRewardData {
  // MinRank and MaxRank bound the places that the reward is for.
  int32_t Id = 0, Type = 0, MinRank = 0, MaxRank = 0, RankId = 0;
  List<int32_t> Props;       // item ids
  List<int32_t> PropsCount;  // parallel to Props
  FIELDS(Id, Type, MinRank, MaxRank, RankId, Props, PropsCount)
};

struct UnionAWRankingRewardData {
  // The ranking entry and the rewards are separate: find the fitting reward by comparing the
  // entry's rank with the bounds in each reward.
  Ptr<UnionAWInforData> UnionRanking;
  List<Ptr<UnionAWRewardData>> Rewards;
  FIELDS(UnionRanking, Rewards)
};

struct UnionAWPlayerRankingRewardData {
  Ptr<UnionAWPlayerRankingData> PlayerRanking;
  List<Ptr<UnionAWRewardData>> Rewards;
  FIELDS(PlayerRanking, Rewards)
};

struct UnionAWRewardWinLose {
  // Read both lists by one index: Props 5 and 8 with PropsCount 10 and 1 mean ten of item 5 and
  // one of item 8. A change to one list needs the same change to the other.
  List<int32_t> Props, PropsCount;
  bool isWin = false;
  FIELDS(Props, PropsCount, isWin)
};

struct UnionAWDailySummary {
  bool IsWin = false;
  int32_t MatchPoint = 0, PersonalPoint = 0, LanePoint = 0, TotalBattlePoint = 0,
          NumEnemyDefeat = 0;
  List<Ptr<UnionAWPlayerRankingData>> TopPlayers;
  // Parallel lists again, an item id and its count at the same index.
  List<int32_t> Props, PropsCount;
  FIELDS(IsWin, MatchPoint, PersonalPoint, LanePoint, TotalBattlePoint, NumEnemyDefeat, TopPlayers,
         Props, PropsCount)
};

struct UnionAWWeekSeasonSumary {
  int32_t Rank = 0, Point = 0, RankIndex = 0;
  // Parallel lists, as in the daily summary.
  List<int32_t> Props, PropsCount;
  FIELDS(Rank, Point, RankIndex, Props, PropsCount)
};

struct UnionAWBravestPlayer {
  std::string MatchName, RoleId, RoleName;
  int32_t Point = 0, Avatar = 0;
  FIELDS(MatchName, RoleId, RoleName, Point, Avatar)
};

struct TreasureCollectPlayerInfor {
  std::string TreasureMapId, UnionId, RoleId, RoleName;
  int32_t RoleType = 0, Avatar = 0, AvatarFrame = 0;
  // A position on the map that TreasureMapId names, so compare positions only between records with
  // the same map id.
  float PosX = 0, PosY = 0;
  int64_t BattleValue = 0;
  FIELDS(TreasureMapId, UnionId, RoleId, RoleName, RoleType, Avatar, AvatarFrame, PosX, PosY,
         BattleValue)
};

struct TreasureInfor {
  std::string Id, Type;
  int32_t BuffType = 0;
  std::string TreasureMapId;
  float PosX = 0, PosY = 0;
  // Numbers by a text key, kept apart from WinnerUnionId, which names the winner directly.
  Map<std::string, int32_t> CollectData;
  std::string WinnerUnionId;
  // Two spans, one for the treasure itself and one for collecting it; don't mix their ends.
  int64_t StartTime = 0, EndTime = 0, StartCollectTime = 0, EndCollectTime = 0, EndCountdown = 0;
  // Parallel lists of item ids and counts.
  List<int32_t> Props, PropsCount;
  // Players near a treasure use the same record as the players in MapInfor.
  List<Ptr<TreasureCollectPlayerInfor>> PlayerPositions;
  FIELDS(Id, Type, BuffType, TreasureMapId, PosX, PosY, CollectData, WinnerUnionId, StartTime,
         EndTime, StartCollectTime, EndCollectTime, EndCountdown, Props, PropsCount,
         PlayerPositions)
};

struct MapInfor {
  List<Ptr<TreasureCollectPlayerInfor>> Players;
  List<Ptr<TreasureInfor>> Treasures;
  FIELDS(Players, Treasures)
};

// Sizes the list of names below. LanesData, MatchReport and CurrentBattle have one member for each
// lane, so another lane means a change in all of them.
constexpr int32_t kLaneCount = 3;
// In the order top, mid, bot that the structs below also follow. Raising the count without adding
// a name would leave a null pointer at the end.
constexpr const char* kLaneNames[kLaneCount] = {"top", "mid", "bot"};

struct LanesData {
  List<Ptr<LaneElementData>> TopLane, MidLane, BotLane;  // in fighting order; none is an empty lane
  FIELDS(TopLane, MidLane, BotLane)
};

struct LaneElementData {
  std::string RoleId;
  // The default of 0 is no place in a lane, since places start at 1.
  int32_t Position = 0;  // from 1
  FIELDS(RoleId, Position)
};

struct BattleReport {
  std::string MatchId;
  std::string BattleId;                          // key of the replay
  // The fighter at an index belongs to the union at the same index of UnionIds, so swapping the
  // two sides means swapping both lists. To find the winner's union, look up WinnerId here and use
  // its index there.
  List<std::string> RoleIds;                     // the two fighters
  List<std::string> UnionIds;                    // parallel to RoleIds
  std::string WinnerId;                          // role id
  int64_t startAt = 0;                           // Unix seconds
  int32_t LiveCount = 0, OpponentLiveCount = 0;  // still standing in the lane
  FIELDS(MatchId, BattleId, RoleIds, UnionIds, WinnerId, startAt, LiveCount, OpponentLiveCount)
};

struct MatchReport {
  // One list of reports for each lane, where the last entry is the latest battle.
  List<Ptr<BattleReport>> top, mid, bot;  // oldest first
  FIELDS(top, mid, bot)
};

struct CurrentBattle {
  // A single report for each lane, unlike the lists of MatchReport. Each is a Ptr of its own and
  // can be null while the others are set.
  Ptr<BattleReport> top, mid, bot;
  FIELDS(top, mid, bot)
};

#pragma once

#include <concepts>

#include "engine/base/Cell.h"
#include "engine/base/Reflect.h"

struct Config;
struct Energyball;
struct UnionData;
struct WeaknessState;

namespace DezariDozeror::DTO {
struct DKGroup;
struct DezariDozerorArea;
struct MemberDataForPlayer;
struct RangeTimestamp;
struct RoundInfo;
struct RoundTimeInfo;
struct ServerTileDefinition;
struct TileBuff;
struct TileDynamicData;
struct TileFighting;
}  // namespace DezariDozeror::DTO

namespace DezariDozeror::DTO {

struct PlayerInfo {
  std::string RoleId;  // contains "npc" for defenders of the map, "bot" for robots
  std::string UnionId, ServerId;
  FIELDS(RoleId, UnionId, ServerId)

  bool IsNpc() const { return RoleId.find("npc") != std::string::npos; }
};

struct PlayerStatus : PlayerInfo {
  Cell From;                          // where the player stands or the march began
  Cell To;                            // equal to From when not marching
  int64_t Timestamp = 0;              // start of the march
  bool ShowUser = false;              // draw the whole figure, not just the avatar
  int32_t Duration = 0;               // seconds at normal speed
  List<int64_t> AccelerateTimestamp;  // each halves the time that was left
  bool IsEliminated = false;          // out of the round
  FIELDS_OF(PlayerInfo, From, To, Timestamp, ShowUser, Duration, AccelerateTimestamp, IsEliminated)

  bool IsMoving() const { return From != To && !IsEliminated; }
  // The seconds until the march ends, now or at a Unix time.
  int32_t RemainingTime() const;
  int32_t RemainingTime(int64_t now) const;
  // The share of the way, from 0 to 1, that lies behind the player at a Unix time.
  float Progress(double now) const;
};

struct TilePlayerStatus : PlayerInfo {
  int32_t CurrentEnergy = 0, MaxEnergy = 0;
  int32_t FinalEnergy = 0;  // after the fight
  FIELDS_OF(PlayerInfo, CurrentEnergy, MaxEnergy, FinalEnergy)
};

struct ConsecutiveWinPlayer : PlayerInfo {
  int32_t ConsecutiveWin = 0;
  FIELDS_OF(PlayerInfo, ConsecutiveWin)
};

// Records of one kind are equal when they are about the same player. The holder of the win streak
// equals that player's record of any kind.
template <std::derived_from<PlayerInfo> A, std::derived_from<PlayerInfo> B>
bool operator==(const A& a, const B& b) {
  constexpr bool kComparable = std::same_as<A, B> || std::same_as<A, ConsecutiveWinPlayer> ||
                               std::same_as<B, ConsecutiveWinPlayer>;
  return kComparable && a.RoleId == b.RoleId;
}

struct MapStatus {
  List<Ptr<TileDynamicData>> Tiles;  // buildings whose state can change
  List<Ptr<PlayerStatus>> Players;   // the others of the group
  Ptr<PlayerStatus> You;
  Ptr<::DezariDozeror::DTO::ConsecutiveWinPlayer> ConsecutiveWinPlayer;  // holder of the win streak
  int32_t CurrentEnergy = 0, MaxEnergy = 0;
  List<int32_t> BuffIds;
  int64_t EndProtectTimestamp = 0;    // end of the bases' protection
  int64_t StartProtectTimestamp = 0;  // start of the next one
  int64_t StartAttackCenterTimestamp = 0;
  int64_t EndTimestamp = 0;  // end of the battle stage
  bool CanAttackCenter = false;
  int32_t AccelerateCost = 0;
  bool CanAccelerate = false, AutoMove = false;
  bool OnlyNpc = false;  // automatic marching attacks no players
  Cell AutoMoveTile;
  bool LastTake = false, LastLost = false;  // the last fight took or lost a building
  Ptr<PlayerInfo> LastOpponent;
  bool IsFighting = false;
  int32_t WeakenedLevel = 0;  // 0 when not weakened
  FIELDS(Tiles, Players, You, ConsecutiveWinPlayer, CurrentEnergy, MaxEnergy, BuffIds,
         EndProtectTimestamp, StartProtectTimestamp, StartAttackCenterTimestamp, EndTimestamp,
         CanAttackCenter, AccelerateCost, CanAccelerate, AutoMove, OnlyNpc, AutoMoveTile, LastTake,
         LastLost, LastOpponent, IsFighting, WeakenedLevel)
};

struct TileDynamicData {
  Cell Position;                             // the building's top cell
  int32_t CurrentEnergy = 0, MaxEnergy = 0;  // hit points
  std::string UnionId;                       // empty without an owner
  List<Ptr<PlayerInfo>> Defenders;
  int32_t BuffId = 0;
  bool IsBattle = false;
  FIELDS(Position, CurrentEnergy, MaxEnergy, UnionId, Defenders, BuffId, IsBattle)
};

struct TileStatus {
  bool CanMove = false;
  int32_t Point = 0;
  int32_t MoveDuration = 0;  // seconds
  int32_t BuffId = 0;
  List<Ptr<TilePlayerStatus>> Attackers, Defenders;  // waiting there
  List<Ptr<TileFighting>> FightingPlayers;
  List<Ptr<TilePlayerStatus>> NPCs;
  bool AutoMove = false;
  bool OnlyNPC = false;  // automatic marching attacks no players
  std::string UnionId;   // owner
  FIELDS(CanMove, Point, MoveDuration, BuffId, Attackers, Defenders, FightingPlayers, NPCs,
         AutoMove, OnlyNPC, UnionId)

  // Both count those who wait and those who fight.
  int32_t NumberOfDefenders() const;
  int32_t NumberOfAttackers() const;
  // First those who wait, then the fights' attackers, then their opponents from other guilds than
  // the owner. Returns none for an index outside.
  Ptr<TilePlayerStatus> GetAttackerInfo(int32_t index) const;
};

struct TileFighting {
  Ptr<TilePlayerStatus> Attacker;
  Ptr<TilePlayerStatus> Defender;  // may belong to another attacking guild
  int64_t Timestamp = 0;           // its start
  int32_t Duration = 0;            // seconds
  FIELDS(Attacker, Defender, Timestamp, Duration)

  // Fights are equal when the same two take part on the same sides.
  bool operator==(const TileFighting& other) const;
};

struct DKBuffs {
  List<Ptr<TileBuff>> TileBuffs;
  int64_t ActiveTimestamp = 0;  // they act from here
  int64_t ResetTimestamp = 0;   // to here
  FIELDS(TileBuffs, ActiveTimestamp, ResetTimestamp)
};

struct TileBuff {
  Cell Position;
  int32_t BuffId = 0;
  FIELDS(Position, BuffId)
  const Cell& RowId() const { return Position; }
};

struct ScheduleDetails {
  Ptr<RangeTimestamp> RegisterTime;    // sign-up
  Ptr<RangeTimestamp> DistributeTime;  // after the last round
  List<Ptr<RoundInfo>> Rounds;
  List<Ptr<DezariDozerorArea>> Areas;  // by rank band
  FIELDS(RegisterTime, DistributeTime, Rounds, Areas)

  // Returns whether the Unix time lies between the start of the sign-up and the end of the rewards.
  bool IsInEvent(int64_t time) const;
};

struct RangeTimestamp {
  int64_t StartTimestamp = 0, EndTimestamp = 0;
  FIELDS(StartTimestamp, EndTimestamp)

  bool IsInRange(int64_t time) const { return StartTimestamp < time && time < EndTimestamp; }
};

struct RoundInfo {
  int32_t Round = 0;
  Ptr<::DezariDozeror::DTO::RoundTimeInfo> RoundTimeInfo;
  Ptr<RangeTimestamp> BattleTimestamp;  // an end above 0: the own guild is out
  std::string Area;
  FIELDS(Round, RoundTimeInfo, BattleTimestamp, Area)
};

struct RoundTimeInfo {
  Ptr<RangeTimestamp> StageGrouping, StageBattle, StageStatistic;
  FIELDS(StageGrouping, StageBattle, StageStatistic)

  bool IsGrouping(int64_t time) const { return StageGrouping && StageGrouping->IsInRange(time); }
  bool IsBattling(int64_t time) const { return StageBattle && StageBattle->IsInRange(time); }
  bool IsStatistic(int64_t time) const { return StageStatistic && StageStatistic->IsInRange(time); }
};

struct DezariDozerorArea {
  int32_t Type = 0, MinRank = 0, MaxRank = 0, Point = 0;
  FIELDS(Type, MinRank, MaxRank, Point)
};

struct GroupIdsResponse {
  List<Ptr<DKGroup>> Groups;
  std::string Me;  // the own guild's group
  FIELDS(Groups, Me)
};

struct DKGroup {
  std::string GroupId, Area;
  FIELDS(GroupId, Area)
  const std::string& RowId() const { return GroupId; }
};

struct PointDetail {
  int32_t Round = 0, RankIndex = 0, DragonPoint = 0, RankPoint = 0;
  FIELDS(Round, RankIndex, DragonPoint, RankPoint)
};

struct DKUnionInfo {
  std::string ServerId, ServerName, UnionId, Name;
  int32_t Logo = 0;
  std::string Announcement, Slogan;
  int32_t Level = 0;
  int64_t TotalExp = 0, BattleValue = 0;
  int32_t MinLevel = 0;
  bool IsAutoJoin = false;
  int32_t RankIndex = 0, Change = 0;
  List<Ptr<MemberDataForPlayer>> Members;
  int32_t MaxMemberCount = 0;
  FIELDS(ServerId, ServerName, UnionId, Name, Logo, Announcement, Slogan, Level, TotalExp,
         BattleValue, MinLevel, IsAutoJoin, RankIndex, Change, Members, MaxMemberCount)

  // The card as the guild's own screens take it.
  Ptr<UnionData> ToUnionData() const;
};

struct MemberDataForPlayer {
  std::string RoleId;
  int32_t Job = 0;
  int64_t Donate = 0, JoinTime = 0;
  std::string RoleName;
  int32_t Stage = 0;
  int64_t BattleValue = 0, LastOnlineTime = 0, TodayDonate = 0, TotalDonate = 0;
  int32_t Avatar = 0, AvatarFrame = 0, Bubble = 0, Title = 0, RoleType = 0;
  FIELDS(RoleId, Job, Donate, JoinTime, RoleName, Stage, BattleValue, LastOnlineTime, TodayDonate,
         TotalDonate, Avatar, AvatarFrame, Bubble, Title, RoleType)
};

struct ServerTilemapDefinition {
  List<Ptr<ServerTileDefinition>> tiles;
  FIELDS(tiles)
};

struct ServerTileDefinition {
  Cell position;
  int32_t type = 0;  // 0 guild base, 1 to 4 objectives, 5 path
  std::string name;
  List<std::string> tileNames;  // art by layer: 0 the terrain, 2 anything impassable
  int32_t unionIndex = 0;       // number of a guild base
  FIELDS(position, type, name, tileNames, unionIndex)
};

struct ObjectiveDescriptionData {
  std::string dragonName, unionId, unionName;
  int32_t currentEnergy = 0, maxEnergy = 0;
  FIELDS(dragonName, unionId, unionName, currentEnergy, maxEnergy)
};

}  // namespace DezariDozeror::DTO

struct HealingRoomInfo {
  int64_t CombatPower = 0;
  int32_t CurrentEnergy = 0;
  int32_t FightEnergy = 0;       // cap
  Ptr<::Energyball> Energyball;  // reserve
  Ptr<WeaknessState> WeakenedState;
  int32_t RecoveryRate = 0;
  Ptr<::Config> Config;
  FIELDS(CombatPower, CurrentEnergy, FightEnergy, Energyball, WeakenedState, RecoveryRate, Config)
};

struct Energyball {
  int32_t CurrentEnergy = 0, MaxStorage = 0, RecoveryRate = 0;
  FIELDS(CurrentEnergy, MaxStorage, RecoveryRate)
};

struct WeaknessState {
  int32_t Level = 0;      // 0 when not weakened, up to 5
  std::string StartTime;  // date and time with offset
  int32_t Duration = 0;
  float MinEnergyIncrease = 0;
  FIELDS(Level, StartTime, Duration, MinEnergyIncrease)
};

struct Config {
  int32_t BaseRecoveryRate = 0, MaxEnergy = 0;
  int32_t MinEnergyRequired = 0;  // to act on the map
  int32_t WeakenedMinEnergy = 0;  // the same while weakened
  int32_t WeakenedDuration = 0;
  std::string LastResetTime;
  FIELDS(BaseRecoveryRate, MaxEnergy, MinEnergyRequired, WeakenedMinEnergy, WeakenedDuration,
         LastResetTime)
};

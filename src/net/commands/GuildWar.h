/*
 * Declares the guild war requests: the map and movement, energy, schedule, rankings, predictions,
 * shop, treasure maps and achievements. Many functions bear another name than the command they
 * send, which .cmd then gives, so search for both when tracing a request. The three guild rankings
 * share the command DKGetUnionRanking and differ in the .fixed text, whose first word is all, day
 * or group. Cell is included in full because positions are passed by value.
 */
#pragma once

#include "engine/base/Cell.h"
#include "net/Command.h"

struct AssertUpdate;
struct BattleHistoryCollection;
struct DKAchievementData;
// Reply of the guild ranking whose fixed text begins with all. The day and group variants of the
// same command are read into other types, so the text and the reply type must be changed together.
struct DKGuildRankData;
struct DKPlayerRankInfo;
struct DKPredictionDataCollection;
struct DKPredictionRewardData;
// Despite the general name, this is the reply of the player ranking, GetDKPlayerRank.
struct DezariDozerorRankData;
struct EventInfoData;
struct GuildTopupDataCollection;
// Reply of GetDKHealingRoom, which is sent as DKGetEnergy.
struct HealingRoomInfo;
struct MeritDataCollection;
// Reply of GetDKMiningResource, which is sent as DKGetDragonScaleTile.
struct MiningResourceDataCollection;
struct RankingReward;
struct TeamBattleDataCollection;
// Both the history query and DKSendTreasureMap answer with this collection; receiving or using
// maps returns nothing.
struct TreasureMapDataCollection;
struct UnionDailyShop;

namespace DezariDozeror::DTO {
// These types live in a namespace of their own, so the entries below must spell it out; the types
// above are global.
struct DKBuffs;
struct DKUnionInfo;
struct GroupIdsResponse;
struct MapStatus;
struct PlayerInfo;
struct PointDetail;
struct ScheduleDetails;
struct TileStatus;
}  // namespace DezariDozeror::DTO

namespace Commands {

// The map.
QUERY(Ptr<DezariDozeror::DTO::GroupIdsResponse>, DKGetGroups, ())
QUERY(List<std::string>, DKGetJoinedUnions, ())
QUERY(List<std::string>, DKGetJoinedServers, ())
QUERY(List<std::string>, DKGetGroupUnion, (std::string unionId))
QUERY(Ptr<DezariDozeror::DTO::MapStatus>, DKGetMapStatus, (std::string groupId))
QUERY(Ptr<DezariDozeror::DTO::TileStatus>, DKGetTileStatus, (Cell position))
COMMAND(bool, DKMove, (Cell position))
COMMAND(void, DKAccelerate, ())
COMMAND(bool, DKAttack, (std::string roleId))
COMMAND(bool, DKAuto, (Cell position, bool autoMove, bool onlyNpc))
QUERY(List<Ptr<DezariDozeror::DTO::PlayerInfo>>, DKGetJoinedPlayers, ())
QUERY(Ptr<DezariDozeror::DTO::DKBuffs>, DKGetBuffs, ())
QUERY(Ptr<DezariDozeror::DTO::DKUnionInfo>, DKGetUnionInfo, (std::string unionId))

// Energy.
QUERY(Ptr<HealingRoomInfo>, GetDKHealingRoom, (std::string roleId), .cmd = "DKGetEnergy")
COMMAND(void, DKUseEnergy, (int64_t value), .cmd = "DKUpdateEnergy")
COMMAND(void, DKResetEnergy, (int64_t battleValue))
COMMAND(void, DKUseDragonFruit, (int32_t count))
COMMAND(void, DKChangeDragonEgg, (), .cmd = "DKExchangeEggShell")
QUERY(Ptr<BattleHistoryCollection>, GetDKBattleHistory, (), .cmd = "DKGetCombatHistory")
QUERY(Ptr<MiningResourceDataCollection>, GetDKMiningResource, (), .cmd = "DKGetDragonScaleTile")
COMMAND(void, DKGetScalePoint, ())

// Schedule and rewards.
QUERY(Ptr<EventInfoData>, GetDezariDozerorInfoData, (), .cmd = "DKGetEventInfo")
QUERY(Ptr<DezariDozeror::DTO::ScheduleDetails>, DKGetScheduleDetails, ())
QUERY(Ptr<RankingReward>, GetDezariDozerorRankingRewardData, (), .cmd = "DKRankingReward")

// Rankings.
QUERY(Ptr<DKGuildRankData>, GetAllDKUnionRank, (), .cmd = "DKGetUnionRanking", .fixed = "all,50,1")
QUERY(Ptr<MeritDataCollection>, GetMeritDKUnionRank, (), .cmd = "DKGetUnionRanking",
      .fixed = "day,50,1")
QUERY(Ptr<TeamBattleDataCollection>, GetTeamDKUnionRank, (), .cmd = "DKGetUnionRanking",
      .fixed = "group,50,1")
QUERY(Ptr<DezariDozerorRankData>, GetDKPlayerRank, (), .cmd = "DKGetPlayerRanking", .fixed = "50,1")
QUERY(List<Ptr<DezariDozeror::DTO::PointDetail>>, DKGetUnionPointDetail, (std::string unionId))
QUERY(Ptr<DKPlayerRankInfo>, DKGetLeader, (std::string unionId))

// Predictions.
QUERY(Ptr<DKPredictionDataCollection>, DKGetPredictions, ())
QUERY(List<Ptr<DKPredictionRewardData>>, DKGetPredictionRewards, ())
COMMAND(void, DKSetPrediction, (List<std::string> unionIds))
COMMAND(void, DKReceivePredictionReward, (int64_t id))

// Shop.
QUERY(List<Ptr<UnionDailyShop>>, DKGetShopData, ())
COMMAND(List<Ptr<AssertUpdate>>, DKBuyShopItem, (int32_t configId, int32_t count))

// Treasure maps.
QUERY(Ptr<TreasureMapDataCollection>, GetDKTreasureMapHistory, (), .cmd = "DKGetTreasureMap")
COMMAND(Ptr<TreasureMapDataCollection>, DKSendTreasureMap, (std::string type))
COMMAND(void, DKReceiveTreasureMap, (std::string type))
COMMAND(void, DKUseAllTreasureMap, ())
COMMAND(void, DKUseTreasureMap, (int32_t index))

// Achievements.
QUERY(Ptr<DKAchievementData>, DKGetAchievementInfo, ())
COMMAND(void, DKGetAchievementReward, (int64_t id))
QUERY(Ptr<GuildTopupDataCollection>, DKGetAchievementCharged, ())
COMMAND(void, DKGetAchievementChargedReward, (int64_t id))
COMMAND(void, DKGetHonorReward, ())

}  // namespace Commands

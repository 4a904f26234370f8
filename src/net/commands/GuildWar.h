#pragma once

#include "engine/base/Cell.h"
#include "net/Command.h"

struct AssertUpdate;
struct BattleHistoryCollection;
struct DKAchievementData;
struct DKGuildRankData;
struct DKPlayerRankInfo;
struct DKPredictionDataCollection;
struct DKPredictionRewardData;
struct DezariDozerorRankData;
struct EventInfoData;
struct GuildTopupDataCollection;
struct HealingRoomInfo;
struct MeritDataCollection;
struct MiningResourceDataCollection;
struct RankingReward;
struct TeamBattleDataCollection;
struct TreasureMapDataCollection;
struct UnionDailyShop;

namespace DezariDozeror::DTO {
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
COMMAND(Ptr<DezariDozeror::DTO::GroupIdsResponse>, DKGetGroups, ())
COMMAND(List<std::string>, DKGetJoinedUnions, ())
COMMAND(List<std::string>, DKGetJoinedServers, ())
COMMAND(List<std::string>, DKGetGroupUnion, (std::string unionId))
COMMAND(Ptr<DezariDozeror::DTO::MapStatus>, DKGetMapStatus, (std::string groupId))
COMMAND(Ptr<DezariDozeror::DTO::TileStatus>, DKGetTileStatus, (Cell position))
COMMAND(bool, DKMove, (Cell position))
COMMAND(void, DKAccelerate, ())
COMMAND(bool, DKAttack, (std::string roleId))
COMMAND(bool, DKAuto, (Cell position, bool autoMove, bool onlyNpc))
COMMAND(List<Ptr<DezariDozeror::DTO::PlayerInfo>>, DKGetJoinedPlayers, ())
COMMAND(Ptr<DezariDozeror::DTO::DKBuffs>, DKGetBuffs, ())
COMMAND(Ptr<DezariDozeror::DTO::DKUnionInfo>, DKGetUnionInfo, (std::string unionId))

// Energy.
COMMAND(Ptr<HealingRoomInfo>, GetDKHealingRoom, (std::string roleId), .cmd = "DKGetEnergy")
COMMAND(void, DKUseEnergy, (int64_t value), .cmd = "DKUpdateEnergy")
COMMAND(void, DKResetEnergy, (int64_t battleValue))
COMMAND(void, DKUseDragonFruit, (int32_t count))
COMMAND(void, DKChangeDragonEgg, (), .cmd = "DKExchangeEggShell")
COMMAND(Ptr<BattleHistoryCollection>, GetDKBattleHistory, (), .cmd = "DKGetCombatHistory")
COMMAND(Ptr<MiningResourceDataCollection>, GetDKMiningResource, (), .cmd = "DKGetDragonScaleTile")
COMMAND(void, DKGetScalePoint, ())

// Schedule and rewards.
COMMAND(Ptr<EventInfoData>, GetDezariDozerorInfoData, (), .cmd = "DKGetEventInfo")
COMMAND(Ptr<DezariDozeror::DTO::ScheduleDetails>, DKGetScheduleDetails, ())
COMMAND(Ptr<RankingReward>, GetDezariDozerorRankingRewardData, (), .cmd = "DKRankingReward")

// Rankings.
COMMAND(Ptr<DKGuildRankData>, GetAllDKUnionRank, (), .cmd = "DKGetUnionRanking",
        .fixed = "all,50,1")
COMMAND(Ptr<MeritDataCollection>, GetMeritDKUnionRank, (), .cmd = "DKGetUnionRanking",
        .fixed = "day,50,1")
COMMAND(Ptr<TeamBattleDataCollection>, GetTeamDKUnionRank, (), .cmd = "DKGetUnionRanking",
        .fixed = "group,50,1")
COMMAND(Ptr<DezariDozerorRankData>, GetDKPlayerRank, (), .cmd = "DKGetPlayerRanking",
        .fixed = "50,1")
COMMAND(List<Ptr<DezariDozeror::DTO::PointDetail>>, DKGetUnionPointDetail, (std::string unionId))
COMMAND(Ptr<DKPlayerRankInfo>, DKGetLeader, (std::string unionId))

// Predictions.
COMMAND(Ptr<DKPredictionDataCollection>, DKGetPredictions, ())
COMMAND(List<Ptr<DKPredictionRewardData>>, DKGetPredictionRewards, ())
COMMAND(void, DKSetPrediction, (List<std::string> unionIds))
COMMAND(void, DKReceivePredictionReward, (int32_t id))

// Shop.
COMMAND(List<Ptr<UnionDailyShop>>, DKGetShopData, ())
COMMAND(List<Ptr<AssertUpdate>>, DKBuyShopItem, (int32_t configId, int32_t count))

// Treasure maps.
COMMAND(Ptr<TreasureMapDataCollection>, GetDKTreasureMapHistory, (), .cmd = "DKGetTreasureMap")
COMMAND(Ptr<TreasureMapDataCollection>, DKSendTreasureMap, (std::string type))
COMMAND(void, DKReceiveTreasureMap, (std::string type))
COMMAND(void, DKUseAllTreasureMap, ())
COMMAND(void, DKUseTreasureMap, (int32_t index))

// Achievements.
COMMAND(Ptr<DKAchievementData>, DKGetAchievementInfo, ())
COMMAND(void, DKGetAchievementReward, (int32_t id))
COMMAND(Ptr<GuildTopupDataCollection>, DKGetAchievementCharged, ())
COMMAND(void, DKGetAchievementChargedReward, (int64_t id))
COMMAND(void, DKGetHonorReward, ())

}  // namespace Commands

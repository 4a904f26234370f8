#pragma once

#include "net/Command.h"

struct AssertUpdate;
struct CurrentBattle;
struct LanesData;
struct MapInfor;
struct MatchReport;
struct PvPBattleData;
struct TreasureCollectPlayerInfor;
struct UnionAWAllPlayerRankingData;
struct UnionAWAllianceRankingData;
struct UnionAWAllianceSeasonData;
struct UnionAWBravestPlayer;
struct UnionAWDailySummary;
struct UnionAWInforData;
struct UnionAWOpponentInfor;
struct UnionAWPhaseData;
struct UnionAWPlayerRankingRewardData;
struct UnionAWRankingRewardData;
struct UnionAWRewardWinLose;
struct UnionAWServerJoin;
struct UnionAWSignUpPhaseData;
struct UnionAWWeekSeasonSumary;
struct UnionDailyShop;

namespace Commands {

using TreasureBuffs = Map<std::string, int32_t>;

// Phases, lanes and battles.
COMMAND(Ptr<UnionAWPhaseData>, ServerWarGetCurrentPhase, ())
COMMAND(Ptr<LanesData>, ServerWarGetLane, (std::string unionId))
COMMAND(Ptr<LanesData>, ServerWarSwapLane, (std::string lane, std::string otherLane))
COMMAND(Ptr<LanesData>, ServerWarSetLane, (std::string roleId, std::string lane, int32_t position))
COMMAND(Ptr<UnionAWOpponentInfor>, ServerWarGetOpponentId, ())
COMMAND(Ptr<UnionAWSignUpPhaseData>, ServerWarGetCurrentSeasonInfo, ())
COMMAND(Ptr<UnionAWAllianceSeasonData>, ServerWarGetUnionSeasonInfo, ())
COMMAND(List<Ptr<UnionAWInforData>>, ServerWarGetPairedGroup, ())
COMMAND(Ptr<CurrentBattle>, ServerWarGetCurrentBattle, ())
COMMAND(Ptr<MatchReport>, ServerWarGetWarReport, ())
COMMAND(Ptr<PvPBattleData>, ServerWarGetBattleDetail, (std::string battleId))

// Rankings and rewards, of a "week" or a "season".
COMMAND(Ptr<UnionAWAllianceRankingData>, ServerWarGetUnionRanking, (std::string period),
        .fixed = "100,1")
COMMAND(Ptr<UnionAWAllPlayerRankingData>, ServerWarGetPlayerRankingOfWeek, (),
        .cmd = "ServerWarGetPlayerRanking", .fixed = "week,100,1,1")
COMMAND(Ptr<UnionAWAllPlayerRankingData>, ServerWarGetPlayerRankingOfSeason, (),
        .cmd = "ServerWarGetPlayerRanking", .fixed = "season,100,1")
COMMAND(Ptr<UnionAWRankingRewardData>, ServerWarGetUnionRankingRewards, (std::string period))
COMMAND(Ptr<UnionAWPlayerRankingRewardData>, ServerWarGetPlayerRankingRewards, (std::string period))
COMMAND(List<Ptr<UnionAWRewardWinLose>>, ServerWarGetRewardWinLose, ())
COMMAND(List<Ptr<UnionAWServerJoin>>, ServerWarGetListServerJoin, ())
COMMAND(Ptr<UnionAWDailySummary>, GetDailyMatchResult, ())
COMMAND(Ptr<UnionAWWeekSeasonSumary>, GetCurrentRankReward, (std::string period))
COMMAND(List<Ptr<UnionAWBravestPlayer>>, GetBravestPlayer, ())

// Shop.
COMMAND(List<Ptr<UnionDailyShop>>, GetBattleCurrencyShopData, ())
COMMAND(List<Ptr<AssertUpdate>>, BuyBattleCurrencyShopItem, (int32_t configId, int32_t count))

// Treasure collection.
COMMAND(Ptr<TreasureCollectPlayerInfor>, TreasureCollectJoinEvent, ())
COMMAND(Ptr<MapInfor>, TreasureCollectGetMapInfo, (std::string treasureMapId))
COMMAND(Ptr<TreasureCollectPlayerInfor>, TreasureCollectChangePos,
        (std::string mapId, int32_t x, int32_t y))
COMMAND(TreasureBuffs, TreasureCollectGetBuffInfo, ())
COMMAND(Ptr<MapInfor>, TreasureCollectGetReward, (std::string treasureId))

}  // namespace Commands

/*
 * Declares the calls to the game server for the war between guilds: phases, lanes and battles,
 * then rankings and rewards, the shop, and the treasure collection. Reads are a QUERY and changes
 * a COMMAND, a line to keep, because the network client may send a query again but gives up the
 * connection when any other request stays unanswered for ten seconds. The records are only
 * declared, and AllianceWar.cpp includes their headers.
 */
#pragma once

#include "net/Command.h"

struct AssertUpdate;
struct CurrentBattle;
// Reading the lanes and both ways of changing them answer with this record, so a caller can take
// the new lanes from the reply to a change.
struct LanesData;
struct MapInfor;
struct MatchReport;
struct PvPBattleData;
// Joining and moving answer with this record, whereas reading a map and taking a reward answer
// with MapInfor.
struct TreasureCollectPlayerInfor;
// Two queries share the command "ServerWarGetPlayerRanking" and differ in their fixed arguments:
// "week,100,1,1" has four values, "season,100,1" only three. Swapping the first word therefore
// doesn't turn one into the other.
struct UnionAWAllPlayerRankingData;
// Here one function serves both periods: the caller passes "week" or "season", and only "100,1" is
// fixed.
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
QUERY(Ptr<UnionAWPhaseData>, ServerWarGetCurrentPhase, ())
QUERY(Ptr<LanesData>, ServerWarGetLane, (std::string unionId))
COMMAND(Ptr<LanesData>, ServerWarSwapLane, (std::string lane, std::string otherLane))
COMMAND(Ptr<LanesData>, ServerWarSetLane, (std::string roleId, std::string lane, int32_t position))
QUERY(Ptr<UnionAWOpponentInfor>, ServerWarGetOpponentId, ())
QUERY(Ptr<UnionAWSignUpPhaseData>, ServerWarGetCurrentSeasonInfo, ())
QUERY(Ptr<UnionAWAllianceSeasonData>, ServerWarGetUnionSeasonInfo, ())
QUERY(List<Ptr<UnionAWInforData>>, ServerWarGetPairedGroup, ())
QUERY(Ptr<CurrentBattle>, ServerWarGetCurrentBattle, ())
QUERY(Ptr<MatchReport>, ServerWarGetWarReport, ())
QUERY(Ptr<PvPBattleData>, ServerWarGetBattleDetail, (std::string battleId))

// Rankings and rewards, of a "week" or a "season".
QUERY(Ptr<UnionAWAllianceRankingData>, ServerWarGetUnionRanking, (std::string period),
      .fixed = "100,1")
QUERY(Ptr<UnionAWAllPlayerRankingData>, ServerWarGetPlayerRankingOfWeek, (),
      .cmd = "ServerWarGetPlayerRanking", .fixed = "week,100,1,1")
QUERY(Ptr<UnionAWAllPlayerRankingData>, ServerWarGetPlayerRankingOfSeason, (),
      .cmd = "ServerWarGetPlayerRanking", .fixed = "season,100,1")
QUERY(Ptr<UnionAWRankingRewardData>, ServerWarGetUnionRankingRewards, (std::string period))
QUERY(Ptr<UnionAWPlayerRankingRewardData>, ServerWarGetPlayerRankingRewards, (std::string period))
QUERY(List<Ptr<UnionAWRewardWinLose>>, ServerWarGetRewardWinLose, ())
QUERY(List<Ptr<UnionAWServerJoin>>, ServerWarGetListServerJoin, ())
QUERY(Ptr<UnionAWDailySummary>, GetDailyMatchResult, ())
QUERY(Ptr<UnionAWWeekSeasonSumary>, GetCurrentRankReward, (std::string period))
QUERY(List<Ptr<UnionAWBravestPlayer>>, GetBravestPlayer, ())

// Shop.
QUERY(List<Ptr<UnionDailyShop>>, GetBattleCurrencyShopData, ())
COMMAND(List<Ptr<AssertUpdate>>, BuyBattleCurrencyShopItem, (int32_t configId, int32_t count))

// Treasure collection.
COMMAND(Ptr<TreasureCollectPlayerInfor>, TreasureCollectJoinEvent, ())
QUERY(Ptr<MapInfor>, TreasureCollectGetMapInfo, (std::string treasureMapId))
COMMAND(Ptr<TreasureCollectPlayerInfor>, TreasureCollectChangePos,
        (std::string mapId, int32_t x, int32_t y))
QUERY(TreasureBuffs, TreasureCollectGetBuffInfo, ())
COMMAND(Ptr<MapInfor>, TreasureCollectGetReward, (std::string treasureId))

}  // namespace Commands

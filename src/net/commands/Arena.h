/*
 * Declares the calls to the game server for the ranked arena, the peak arena and the world boss. A
 * name that starts with Get doesn't tell the kind: GetPvPBattleList is a QUERY, but
 * GetPvPBattleData is a COMMAND. Arena.cpp includes the headers of the records declared here.
 */
#pragma once

#include "net/Command.h"

struct AssertUpdate;
struct BattleData;
struct DragonExploringRankListData;
// The ranked, revenge and free battles and the peak challenge all answer with this record, while
// StartWorldBoss answers with BattleData.
struct PvPBattleData;
struct PvPRankData;
struct PvPRankLog;
struct TopBattlePeakData;
// RefreshPeakList returns only a list of these, not the TopBattlePeakData that GetPeak reads.
struct TopBattlePeakListData;
struct UnionData;

namespace WorldBoss {
struct WorldBossData;
struct WorldBossSweepData;
}  // namespace WorldBoss

namespace Commands {

// Ranked arena.
QUERY(List<Ptr<PvPRankData>>, GetPvPRankList, ())
QUERY(List<Ptr<PvPRankData>>, GetPvPBattleList, ())
COMMAND(List<Ptr<PvPRankData>>, RefreshPvPBattleList, ())
COMMAND(Ptr<PvPBattleData>, GetPvPBattleData, (std::string roleId))
QUERY(List<Ptr<PvPRankLog>>, GetPvPRankLog, ())
COMMAND(Ptr<PvPBattleData>, GetRevengeBattleData, (int32_t index))
COMMAND(Ptr<PvPBattleData>, GetPvPBattleDataFree, (std::string roleId))

// Peak arena.
QUERY(Ptr<TopBattlePeakData>, GetPeak, ())
COMMAND(List<Ptr<TopBattlePeakListData>>, RefreshPeakList, ())
COMMAND(Ptr<PvPBattleData>, PeakChallenge, (int32_t rank, std::string roleId, std::string robotId))
COMMAND(List<Ptr<AssertUpdate>>, QuickWin, (int32_t count))
COMMAND(void, BuyPeakTicket, (int32_t count))
QUERY(List<Ptr<DragonExploringRankListData>>, GetPeakRank, ())
COMMAND(void, ReceiveRankingRewards, ())
QUERY(Ptr<UnionData>, GetPeakShopData, ())
COMMAND(List<Ptr<AssertUpdate>>, BuyPeakShopItem, (int32_t configId, int32_t count))

// World boss.
QUERY(Ptr<WorldBoss::WorldBossData>, GetWorldBoss, ())
COMMAND(Ptr<BattleData>, StartWorldBoss, ())
COMMAND(Ptr<WorldBoss::WorldBossSweepData>, QuickStartWorldBoss, ())
COMMAND(List<Ptr<AssertUpdate>>, GetWorldBossDamageRewards, (int32_t id))
COMMAND(void, BuyWorldBossTimes, (int32_t count))
COMMAND(List<Ptr<AssertUpdate>>, GetCarouselRewards, (int32_t count))

}  // namespace Commands

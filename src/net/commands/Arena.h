#pragma once

#include "net/Command.h"

struct AssertUpdate;
struct BattleData;
struct DragonExploringRankListData;
struct PvPBattleData;
struct PvPRankData;
struct PvPRankLog;
struct TopBattlePeakData;
struct TopBattlePeakListData;
struct UnionData;

namespace WorldBoss {
struct WorldBossData;
struct WorldBossSweepData;
}  // namespace WorldBoss

namespace Commands {

// Ranked arena.
COMMAND(List<Ptr<PvPRankData>>, GetPvPRankList, ())
COMMAND(List<Ptr<PvPRankData>>, GetPvPBattleList, ())
COMMAND(List<Ptr<PvPRankData>>, RefreshPvPBattleList, ())
COMMAND(Ptr<PvPBattleData>, GetPvPBattleData, (std::string roleId))
COMMAND(List<Ptr<PvPRankLog>>, GetPvPRankLog, ())
COMMAND(Ptr<PvPBattleData>, GetRevengeBattleData, (int32_t index))
COMMAND(Ptr<PvPBattleData>, GetPvPBattleDataFree, (std::string roleId))

// Peak arena.
COMMAND(Ptr<TopBattlePeakData>, GetPeak, ())
COMMAND(Ptr<TopBattlePeakData>, GetPeakQuietly, (), .cmd = "GetPeak", .overlay = false)
COMMAND(List<Ptr<TopBattlePeakListData>>, RefreshPeakList, ())
COMMAND(Ptr<PvPBattleData>, PeakChallenge, (int32_t rank, std::string roleId, std::string robotId))
COMMAND(List<Ptr<AssertUpdate>>, QuickWin, (int32_t count))
COMMAND(void, BuyPeakTicket, (int32_t count))
COMMAND(List<Ptr<DragonExploringRankListData>>, GetPeakRank, ())
COMMAND(void, ReceiveRankingRewards, ())
COMMAND(Ptr<UnionData>, GetPeakShopData, ())
COMMAND(List<Ptr<AssertUpdate>>, BuyPeakShopItem, (int32_t configId, int32_t count))

// World boss.
COMMAND(Ptr<WorldBoss::WorldBossData>, GetWorldBoss, ())
COMMAND(Ptr<BattleData>, StartWorldBoss, ())
COMMAND(Ptr<WorldBoss::WorldBossSweepData>, QuickStartWorldBoss, ())
COMMAND(List<Ptr<AssertUpdate>>, GetWorldBossDamageRewards, (int32_t id))
COMMAND(void, BuyWorldBossTimes, (int32_t count))
COMMAND(List<Ptr<AssertUpdate>>, GetCarouselRewards, (int32_t count))

}  // namespace Commands

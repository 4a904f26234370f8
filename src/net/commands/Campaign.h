#pragma once

#include "net/Command.h"

struct AdventureLevelInfo;
struct AssertUpdate;
struct BattleData;
struct DungeonBonusAttributeData;
struct DungeonInfoData;
struct DungeonRankingData;
struct GenieDungeonRankData;
struct MysteriousCityRankDataResult;

namespace LostCity {
struct MysteriousCityData;
}  // namespace LostCity

namespace Commands {

// The campaign.
QUERY(Ptr<AdventureLevelInfo>, GetAdventureLevelInfo, ())
COMMAND(Ptr<BattleData>, StartAdventureBattle, ())
COMMAND(List<Ptr<AssertUpdate>>, ReceiveAdventureReward, (int32_t configId))

// Challenge dungeons.
COMMAND(Ptr<BattleData>, StartResDungeonChallenge, (int32_t levelId))
COMMAND(List<Ptr<AssertUpdate>>, SweepResDungeon, (int32_t levelId))
COMMAND(Ptr<BattleData>, StartDamageDungeon, ())
QUERY(Ptr<GenieDungeonRankData>, GetDamageDungeonRandDataList, ())

// The dungeon tower. The lost city uses its buffs, too.
QUERY(Ptr<DungeonInfoData>, GetDungeonTowerData, ())
QUERY(Ptr<DungeonRankingData>, DungeonTowerRanking, ())
COMMAND(Ptr<BattleData>, ChallengeDungeonTower, (int32_t levelId),
        .cmd = "ChallengeDungeonTowerBattleOnly")
COMMAND(void, ChallengeDungeonTowerBattleWin, ())
COMMAND(Ptr<DungeonInfoData>, QuickChallengeDungeonTower, ())
COMMAND(List<Ptr<DungeonBonusAttributeData>>, BuildAdditions, ())
COMMAND(Ptr<DungeonBonusAttributeData>, SaveAddition, (int32_t buffID))
COMMAND(Ptr<DungeonBonusAttributeData>, ReplaceAddition, (int32_t offeredId, int32_t heldId))
COMMAND(int32_t, GiveUpAddition, ())  // the picks still open
// Uses all picks, by five preferred kinds of buff. An empty one stands for any kind.
COMMAND(List<Ptr<DungeonBonusAttributeData>>, AutoSelectAddition, (List<std::string> bonuses))

// The lost city.
QUERY(Ptr<LostCity::MysteriousCityData>, GetMysteriousCityData, ())
QUERY(Ptr<MysteriousCityRankDataResult>, GetMysteriousCityRank, ())

}  // namespace Commands

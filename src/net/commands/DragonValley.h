/*
 * Declares the requests of the dragon valley: exploring, its slots and income, the lucky tree and
 * the ranking. Most entries name a second command in cmdV2, as a rule the first name with V2
 * added. The ranking query gives GetRandDataList for both, while GetTreeItems and GetRewardByType
 * give no second name.
 */
#pragma once

#include "net/Command.h"

// These types stay incomplete here, because the replies hold them only through Ptr;
// DragonValley.cpp includes the records.
struct AssertUpdate;
struct DragonExploringData;
struct DragonExploringIncome;
struct DragonExploringLuckyTree;
struct DragonExploringRankData;
struct DragonExploringRewardData;
struct DragonExploringStatus;

namespace Commands {

QUERY(Ptr<DragonExploringData>, GetDragonExploring, (), .cmdV2 = "GetDragonExploringV2")
COMMAND(List<Ptr<AssertUpdate>>, GetTreeRewards, (int32_t count), .cmdV2 = "GetTreeRewardsV2")
COMMAND(void, ClaimExploringTasks, (), .cmd = "GetDragonExploringTaskReward",
        .cmdV2 = "GetDragonExploringTaskRewardV2")
COMMAND(void, UnlockDragonSlot, (int32_t id, int32_t pos), .cmdV2 = "UnlockDragonSlotV2")
COMMAND(void, DispatchDragon, (int32_t id, int32_t pos, int64_t dragonId),
        .cmdV2 = "DispatchDragonV2")
COMMAND(int32_t, QuickReceiveIncome, (), .cmdV2 = "QuickReceiveIncomeV2")
COMMAND(int32_t, ReceiveIncome, (), .cmdV2 = "ReceiveIncomeV2")
QUERY(Ptr<DragonExploringRankData>, GetDragonRandDataList, (int32_t type), .cmd = "GetRandDataList",
      .cmdV2 = "GetRandDataList")
QUERY(List<Ptr<DragonExploringStatus>>, GetDragonExploringStatus, (),
      .cmdV2 = "GetDragonExploringStatusV2")
QUERY(Ptr<DragonExploringIncome>, GetDragonExploringIncome, (),
      .cmdV2 = "GetDragonExploringIncomeV2")
QUERY(Ptr<DragonExploringLuckyTree>, GetTreeItems, ())
QUERY(List<Ptr<DragonExploringRewardData>>, GetRewardByType, (int32_t type))

}  // namespace Commands

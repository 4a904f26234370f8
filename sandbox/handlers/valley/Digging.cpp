/*
 * Serves the commands of a running valley: opening slots, sending dragons, collecting crystals and
 * claiming tasks. Each ValleyCommand gets its run from RequireValley, so the handlers can rely on
 * a record being there. Crystals reach the player by two ways, the income that has piled up and
 * the quick gain that is paid for, and both end in GatherCrystals.
 */
#include <set>

#include "foundation/config/Activities.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Props.h"
#include "foundation/utils/GlobalNumber.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "sandbox/handlers/events/EventTasks.h"
#include "sandbox/handlers/valley/ValleyRun.h"
#include "sandbox/world/Dragons.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Rewards.h"
#include "sandbox/world/Tables.h"

// The valley's slots and their income, its tasks, and the prizes of its ranking.
namespace Sandbox {
namespace {

// Refusals come first, then the payment, then the change, so a payment that throws leaves the slot
// locked.
void UnlockSlot(Player& player, ValleyRun& run, int32_t areaRowId, int32_t pos) {
  auto slot = run.Record->SlotAt(areaRowId, pos);
  if (!slot) throw Refusal("No such dig site");
  if (slot->UnLock) throw Refusal("This dig site is open already");
  if (!run.Record->IsPreUnlockable(areaRowId, pos))
    throw Refusal("Open the dig site before it first");
  auto& area = *Lookup<DragonExploringConfig>(areaRowId);
  // The position serves as index into both price columns. The valley is built with one slot per
  // entry of CostItemNum, so a slot that was found has its amount there.
  Pay(player, {{area.UnlockCostItem[size_t(pos)], area.CostItemNum[size_t(pos)]}});
  slot->UnLock = true;
  CountProgress(player, TaskTypeEnum::UnlockPositionCount);
  // Opening position 0 counts as opening the area, besides counting as a slot.
  if (pos == 0) CountProgress(player, TaskTypeEnum::UnlockArea);
}
ValleyCommand<int32_t, int32_t> unlockSlot("UnlockDragonSlot", UnlockSlot);
ValleyCommand<int32_t, int32_t, int64_t> dispatchDragon("DispatchDragon", PlaceInValley);

ValleyCommand<> listDiggers("GetDragonExploringStatus", [](Player& player, ValleyRun& run) {
  // Slots without a dragon add their default id too, which does no harm as the set is only asked
  // about dragons in the bag.
  std::set<int64_t> dispatched;
  for (auto& [area, slots] : run.Record->DragonMap)
    for (auto& slot : slots) dispatched.insert(slot->DragonId);
  List<Ptr<DragonExploringStatus>> dragons = kEmpty;
  for (auto& dragon : DragonBagOf(player).Dragons)
    dragons.push_back(New<DragonExploringStatus>(dragon->Number(), dragon->ConfigId,
                                                 dispatched.contains(dragon->Number())));
  return dragons;
});

// Keeps the player's crystals and the ranking total in step: what is granted here is also added to
// Gathered. The amount is returned as the command's answer.
int64_t GatherCrystals(Player& player, ValleyRun& run, int64_t crystals, TaskTypeEnum deed) {
  Grant(player, {{Props::MineralCrystal, crystals}});
  run.Gathered += crystals;
  CountProgress(player, deed);
  CountProgress(player, TaskTypeEnum::ObtainCount, crystals);
  return crystals;
}

ValleyCommand<> collectIncome("ReceiveIncome", [](Player& player, ValleyRun& run) {
  // Brings the income up to this moment; without it, periods since the last count would be missing
  // from the check and the payout.
  AccrueIncome(run);
  if (run.Record->Income < 1) throw Refusal("There are no crystals to collect yet");
  // Takes the income and leaves zero in one step, so it can't be collected twice.
  int32_t crystals = std::exchange(run.Record->Income, 0);
  return GatherCrystals(player, run, crystals, TaskTypeEnum::CollectionCount);
});

ValleyCommand<> gainQuickly("QuickReceiveIncome", [](Player& player, ValleyRun& run) {
  // Worked out from the present gain per period alone. The waiting income and its clock stay as
  // they are.
  int64_t crystals = run.Record->TotalGain() * DragonExploringData::kQuickGainPeriods;
  if (crystals < 1) throw Refusal("Dispatch a dragon first");
  Pay(player, ItemsOf(GlobalTexts(GlobalSetting::ValleyQuickGainPrice)));
  return GatherCrystals(player, run, crystals, TaskTypeEnum::ProfitTimes);
});

ValleyCommand<> claimValleyTasks("GetDragonExploringTaskReward", [](Player& player,
                                                                    ValleyRun& run) {
  Items rewards = TakeTaskRewards(player, run.Record->Task, &DragonTaskData::IsComplete);
  GrantClaim(player, rewards, "No mission is finished");
});

// The table's rows have the same columns as the records that the client reads.
Command getRewardByType("GetRewardByType", [](Player&, int32_t type) {
  return RowsWith(&RankConfig::RandType, type);
});

}  // namespace
}  // namespace Sandbox

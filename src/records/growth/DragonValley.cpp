/*
 * Answers which slots of the valley may be unlocked and what the dragons in them earn in a period,
 * where TotalGain adds up the Gain of the occupied slots.
 */
#include "records/growth/DragonValley.h"

#include "foundation/config/Dragons.h"
#include "foundation/utils/Lookups.h"
#include "records/EventTasks.h"
#include "records/Lookup.h"
#include "records/Player.h"

Ptr<DragonItemData> DragonExploringData::SlotAt(int32_t areaRowId, int32_t pos) const {
  return Utils::TryGetValue(DragonMap.Get(areaRowId), pos);
}

bool DragonExploringData::IsPreUnlockable(int32_t areaRowId, int32_t pos) const {
  auto before = SlotAt(areaRowId, pos - 1);
  // Position 3 needs slot 2 to exist and be unlocked; position 0 has none before it.
  return pos == 0 || (before && before->UnLock);
}

int64_t DragonExploringData::TotalGain() const {
  int64_t total = 0;
  for (auto& [area, slots] : DragonMap)
    for (auto& slot : slots)
      if (slot && slot->DragonId > 0) total += slot->Gain();
  return total;
}

Ptr<DragonGenieConfig> DragonItemData::GetConfig() const {
  return ConfigId > 0 ? Lookup<DragonGenieConfig>(ConfigId) : nullptr;
}

int64_t DragonItemData::Gain() const {
  auto kind = GetConfig();
  // An Income of 30 yields 60 with Double, multiplied in 64 bits.
  return kind ? int64_t(kind->Income) * (Double ? 2 : 1) : 0;
}

bool DragonTaskData::IsComplete(const GamePlayerData& player) const {
  return IsTaskFinished(Id, StartCounter, player);
}

/*
 * Reads and changes the climb in the player's state; without a climb the queries return false or
 * 0, and SetCurValue does nothing.
 */
#include "data/PillarsClimbData.h"

#include "data/Editing.h"
#include "records/Activities.h"
#include "records/Player.h"

bool PillarsClimbData::CheckIsFine() {
  return DataManager::Instance().ServerData && Player().CycleActivityData;
}

bool PillarsClimbData::IsGetReward(int32_t configId) {
  return configId > 0 && CheckIsFine() && Player().CycleActivityData->RewardStatus.Get(configId);
}

int32_t PillarsClimbData::GetCompleteCount(TaskTypeEnum type) {
  if (!CheckIsFine()) return 0;
  // The counter doesn't restart with a round: from 40 at the start to 55 now makes 15. A type
  // without a count falls back to the start and gives 0.
  int32_t start = Player().CycleActivityData->CounterStart;
  return Player().Counter.Get(type, start) - start;
}

void PillarsClimbData::SetCurValue(int32_t progress) {
  if (CheckIsFine()) EditPlayer().CycleActivityData->CurValue = progress;
}

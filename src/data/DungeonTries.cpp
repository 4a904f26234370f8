/*
 * The three counts read the player's daily record through TriesToday, which gives a default record
 * while there is none, so no caller has to check for null.
 */
#include "data/DungeonTries.h"

#include "data/DataManager.h"
#include "records/CountLeft.h"
#include "records/Player.h"

namespace {

DungeonDailyData TriesToday() {
  auto& today = Player().DailyData;
  return today && today->DungeonDailyData ? *today->DungeonDailyData : DungeonDailyData();
}

}  // namespace

int32_t DungeonTries::Sweeps() { return TriesToday().ResDungeonSweepTimes; }
int32_t DungeonTries::SweepsLeft() { return CountLeft(Player().ResDungeonMaxTimes, Sweeps()); }
int32_t DungeonTries::RealmFights() { return TriesToday().DamageDungeonTimes; }

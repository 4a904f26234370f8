/*
 * Records which looks a player owns, either by a direct grant or by testing the rows of the table
 * against the player's data. Both ways end in AddLookRecord. A direct grant then updates the
 * power, which calls AddEarnedLooks, so AddEarnedLooks must not update the power in turn.
 */
#include "sandbox/world/Looks.h"

#include "foundation/config/Hero.h"
#include "records/Appearance.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "records/growth/Talent.h"
#include "sandbox/Player.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Hero.h"

namespace Sandbox {
namespace {

// A missing dragon or talent record counts as not earned, and so does a kind of need without a
// case here.
bool HasEarnedLook(const GamePlayerData& data, const AppearanceConfig& row) {
  int32_t needed = Looks::NeededNumber(row);
  switch (row.UnlockNeeds) {
    case Looks::kNothing: return true;
    case Looks::kLevel: return data.GameData->Level >= needed;
    case Looks::kDragon:
      return data.DragonData &&
             FirstWith(&DragonDetail::ConfigId, needed, data.DragonData->Dragons);
    case Looks::kTalent: {
      auto talent = data.Talent ? data.Talent->AllTalents.Get(needed) : nullptr;
      return talent && talent->Level > 0;
    }
    default: return false;
  }
}

void AddLookRecord(GamePlayerData& data, const AppearanceConfig& row) {
  auto& look = data.AppearanceUnlockDict[row.Id];
  if (!look) look = New<AppearanceUnlockData>(row.Id, 1);
  // With a LastTime of 7 on day 100, the look ends as day 107 begins.
  if (row.LastTime > 0) look->OverTime = TimeOnDay(Today().number + row.LastTime, 0, 0);
}

}  // namespace

void GrantLook(Player& player, int32_t id) {
  AddLookRecord(player.data, *Lookup<AppearanceConfig>(id));
  UpdatePower(player);
}

void AddEarnedLooks(Player& player) {
  // Owned looks are skipped, or a timed one would start anew on each call.
  for (auto& row : ConfigManager::Instance().GetList<AppearanceConfig>())
    if (!player.data.AppearanceUnlockDict.contains(row->Id) && HasEarnedLook(player.data, *row))
      AddLookRecord(player.data, *row);
}

}  // namespace Sandbox

/*
 * Offers a noon and a night bonus, each of which can be claimed once a day within its hours.
 * StatusOfBonus decides for both commands, so the list and the claim follow the same rules. A
 * claim stores the day's number in LastDay, which the next status check compares with today.
 */
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "records/Activities.h"
#include "records/BonusRows.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Activities.h"
#include "sandbox/world/Items.h"

namespace Sandbox {
namespace {

// These values go into the reply's Status, so their order is part of what the client reads.
enum BonusStatus { kNotTheTime, kCanGet, kGot };

ScheduledActivity noonBonus(Activity::NoonBonus, AtDailyHours(Activity::NoonBonus)),
    nightBonus(Activity::NightBonus, AtDailyHours(Activity::NightBonus));

// Since a day is stored and not a flag, nothing has to be reset when a new day begins.
struct BonusClaims {
  Map<int32_t, int64_t> LastDay;  // by bonus
  FIELDS(LastDay)
};

Map<int32_t, int64_t>& LastBonusDays(Player& player) {
  return player.Own<BonusClaims>("DailyBonus").LastDay;
}

BonusStatus StatusOfBonus(Player& player, const ScheduledActivity& bonus) {
  // This check comes first, so a claimed bonus still shows as claimed after its hours have ended.
  if (LastBonusDays(player).Get(bonus.id) == Today().number) return kGot;
  bool isAdmitted = player.data.GameData->Level >= Lookup<ActivityConfig>(bonus.id)->OpenLv;
  return isAdmitted && bonus.IsRunning() ? kCanGet : kNotTheTime;
}

// The reply's ActivityId stays 0, because this server doesn't remind of a bonus.
Command getDailyBenefitStatus("GetDailyBenefitStatus", [](Player& player) {
  DailyBenefitdata reply;
  for (const ScheduledActivity* bonus : {&noonBonus, &nightBonus})
    reply.Status[std::to_string(bonus->id)] = StatusOfBonus(player, *bonus);
  return reply;
});

Command getDailyBenefit("GetDailyBenefit", [](Player& player, int32_t id) {
  if (id != noonBonus.id && id != nightBonus.id) throw Refusal("No such bonus");
  BonusStatus status = StatusOfBonus(player, id == noonBonus.id ? noonBonus : nightBonus);
  if (status == kGot) throw Refusal("This bonus has been claimed today");
  if (status == kNotTheTime) throw Refusal("It isn't the time for this bonus");
  // The day is marked before the rewards are granted. Several rows can belong to one bonus, and
  // each is granted on its own.
  LastBonusDays(player)[id] = Today().number;
  for (auto& row : BonusRowsAt(player.data.GameData->Level))
    if (row->ActivityId == id) GrantAndShow(player, ItemsOf(row->Rewards));
});

}  // namespace
}  // namespace Sandbox

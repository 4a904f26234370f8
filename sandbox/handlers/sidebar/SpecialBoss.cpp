#include "sandbox/handlers/sidebar/SpecialBoss.h"

#include "foundation/config/Ids.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Activities.h"

// The special boss comes at the same hours each day, and can be fought once per visit.
namespace Sandbox {
namespace {

constexpr int32_t kSpecialBossLevel = 8;

struct LastBossFight {
  int64_t Visit = 0;
  FIELDS(Visit)
};

void PushSpecialBoss(Player& player);

ScheduledActivity bossVisits(Activity::SpecialBoss, AtDailyHours(Activity::SpecialBoss),
                             {.level = kSpecialBossLevel, .onChange = PushSpecialBoss});

int64_t& LastVisitFought(Player& player) {
  return player.Own<LastBossFight>("LastBossFight").Visit;
}

// Below the boss's level there is no try, so that no red point leads to a hidden entry.
SpecialBossData SpecialBossOf(Player& player) {
  Period visit = bossVisits.Run();
  bool hasTry =
      player.data.GameData->Level >= kSpecialBossLevel && LastVisitFought(player) != visit.number;
  return {visit.start, visit.end, hasTry ? 1 : 0};
}

void PushSpecialBoss(Player& player) { player.Push("SpecialBossUpdate", SpecialBossOf(player)); }

Command getSpecialBossData("GetSpecialBossData", SpecialBossOf);

Arrival announceSpecialBoss([](Player& player) {
  if (player.data.IsRoleInit) player.server.After(1, [&player] { PushSpecialBoss(player); });
});

}  // namespace

void SpendSpecialBossTry(Player& player) {
  bossVisits.Require(player);
  if (SpecialBossOf(player).ChallengeTimes < 1) throw Refusal("No challenges today");
  LastVisitFought(player) = bossVisits.Run().number;
  PushSpecialBoss(player);
}

}  // namespace Sandbox

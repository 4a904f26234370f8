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

SpecialBossData SpecialBossOf(Player& player) {
  Period visit = bossVisits.Run();
  return {visit.start, visit.end, LastVisitFought(player) == visit.number ? 0 : 1};
}

void PushSpecialBoss(Player& player) { player.Push("SpecialBossUpdate", SpecialBossOf(player)); }

Command getSpecialBossData("GetSpecialBossData", SpecialBossOf);

Arrival announceSpecialBoss([](Player& player) {
  if (player.data.IsRoleInit) player.server.After(1, [&player] { PushSpecialBoss(player); });
});

}  // namespace

void SpendSpecialBossTry(Player& player) {
  int64_t next = bossVisits.Run().number, latest = bossVisits.IsRunning() ? next : next - 1;
  if (player.data.GameData->Level < kSpecialBossLevel || LastVisitFought(player) == latest)
    throw Refusal("No challenges today");
  LastVisitFought(player) = latest;
  PushSpecialBoss(player);
}

}  // namespace Sandbox

#include "records/Activities.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "records/growth/TalentTheater.h"
#include "sandbox/Handler.h"

// What the red points ask about features that this server doesn't run.
namespace Sandbox {
namespace {

Command getDailyBenefitStatus("GetDailyBenefitStatus",
                              [](Player&) { return New<DailyBenefitdata>(); });
Command getServerOpenTrial("GetServerOpenTrial",
                           [](Player&) { return New<SevenDayActivityData>(); });
Command getRankMissionLevelData("GetRankMissionLevelData",
                                [](Player&) { return New<AdventureLevelActivityRankData>(); });
Command getGenieTheaterData("GetGenieTheaterData",
                            [](Player&) { return New<TalentTheaterData>(); });

Command getCycleActivityData("GetCycleActivityData", [](Player& player) {
  auto& climb = player.data.CycleActivityData;
  if (!climb) climb = New<CycleActivityForPlayer>();
  return climb;
});
Command getCycleActivityPack("GetCycleActivityPack",
                             [](Player&) { return List<Ptr<DailyRechargeItemData>>(kEmpty); });

}  // namespace
}  // namespace Sandbox

/*
 * Decides whether the red point of the two daily bonuses is lit. The status is asked for at the
 * first count, after a level change and when either bonus starts or ends; the reply is then
 * matched with the config rows for the player's level.
 */
#include <algorithm>

#include "engine/base/Log.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "net/commands/Activities.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Activities.h"
#include "records/BonusRows.h"
#include "records/Player.h"

using namespace GameEventDef;

namespace {

// The point shows 1 when at least one bonus has status 1, not how many do: statuses 2 and 1 give
// 1, statuses 2 and 0 give 0. Without data or exactly two rows it keeps its number.
void CountDailyBonus(const Ptr<DailyBenefitdata>& bonus) {
  if (!bonus) return;
  auto rows = BonusRowsAt(Player().GameData->Level);
  if (rows.size() != 2)
    return Log::Debug("GiveBrawnConfig configuration level interval matching result is not 2");
  auto isDue = [&](auto& row) { return bonus->Status.Get(std::to_string(row->ActivityId)) == 1; };
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::DailyBenfit,
                                            std::ranges::any_of(rows, isDue));
}

// The bonus that can be claimed at two times of the day.
class LimitedBonusLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
};

void LimitedBonusLogic::Init() {
  // A game may run without this activity, so its row is searched for without a warning.
  auto& rows = ConfigManager::Instance().GetList<ActivityConfig>();
  // The noon row's OpenLv decides for both bonuses, since one command brings the status of both.
  auto row = std::ranges::find_if(rows, [](auto& each) { return each->Id == Activity::NoonBonus; });
  if (row != rows.end() && Player().GameData->Level >= (*row)->OpenLv)
    Commands::GetDailyBenefitStatus(ForThisPlayer<Ptr<DailyBenefitdata>>(CountDailyBonus));
}

void LimitedBonusLogic::InitEvents() {
  AddGlobalEvent(EVENT_GAME_LEVEL, Recount());
  for (auto event : {DAILY_REWARD_BONUS_ACTIVITY_START, DAILY_REWARD_BONUS_ACTIVITY_END}) {
    AddGlobalEvent(event, [this](int32_t activityId) {
      if (activityId == Activity::NoonBonus || activityId == Activity::NightBonus) Init();
    });
  }
}

RED_POINTS(LimitedBonusLogic)

}  // namespace

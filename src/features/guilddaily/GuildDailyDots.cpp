/*
 * Puts out red points of the guild's tasks, trader and assistance once nothing stands behind them.
 * Init fetches fresh data only for dots that are lit, and the reply decides whether they go out;
 * nothing here lights a dot. Assistance follows an event instead and looks at the player's record.
 */
#include "features/guilddaily/GuildDailyDots.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "features/guilddaily/GuildDailyRules.h"
#include "foundation/GameEventDef.h"
#include "net/commands/Guild.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Player.h"

namespace {

// Tasks and the trader change at midnight, so what is lit then is asked for once more.
class GuildDailyLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
};

void GuildDailyLogic::Init() {
  using enum RedPointConst;
  if (IsLit(Union_Task_Finished) || IsLit(Union_Task_Reward))
    Commands::GetUnionTaskList(ForThisPlayer<Ptr<UnionData>>([](auto& guild) {
      if (guild) GuildDaily::ClearIdleTaskDots(*guild);
    }));
  if (IsLit(Union_Shop_Auction) || IsLit(Union_Shop_Buy))
    Commands::GetSelfUnionData(ForThisPlayer<Ptr<UnionData>>([](auto& guild) {
      // Without a guild record the dots stay as they are. An end time equal to the present second
      // already counts as over.
      if (!guild || guild->BoatTraderEndTime() > Time::UnixSeconds()) return;
      for (auto point : {Union_Shop_Auction, Union_Shop_Buy}) SetRedPointNum(point, 0);
    }));
}

// Others may have given the help that was asked for.
void GuildDailyLogic::InitEvents() {
  AddGlobalEvent(GameEventDef::EVENT_UNION_ASSITANCE_CHANGED, [] {
    if (!Player().UnionAssistance) SetRedPointNum(RedPointConst::Union_Assistance, 0);
  });
}

RED_POINTS(GuildDailyLogic)

}  // namespace

void GuildDaily::ClearIdleTaskDots(const UnionData& guild) {
  auto& points = RedPointSystem::Instance();
  auto isStepDue = [&](auto& step) { return IsStepDue(*step, guild.DailyActivity); };
  // An empty list has no claimable task either, so it clears the dot as well.
  if (std::ranges::none_of(guild.Tasks, CanClaimTask))
    points.SetRedPointNum(RedPointConst::Union_Task_Finished, 0);
  if (std::ranges::none_of(guild.Activities, isStepDue))
    points.SetRedPointNum(RedPointConst::Union_Task_Reward, 0);
}

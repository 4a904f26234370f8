/*
 * Shows the tasks and the targets of the trial and sends the claims for both. The two commands
 * share the handler from AfterClaim, which feeds the reply back through SetData and SetTarget and
 * then raises it as an event.
 */
#include "features/events/NewbieActivityTabView.h"

#include "features/events/SevenDayActivityUIView.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Items.h"
#include "net/commands/Activities.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Activities.h"
#include "records/EventTasks.h"
#include "records/Lookup.h"
#include "ui/widgets/MarkedBar.h"

COMPONENT_SOURCE(NewbieActivityTabView)

void NewbieActivityTabView::OnBind() {
  ElementHost::OnBind();
  tasks->OnClaim = [this] { Commands::GetServerOpenTrialTaskReward(AfterClaim()); };
  // The command takes no target id, so a tap on any of the cells sends the same claim.
  for (auto& cell : Rewards)
    cell->ClickListener->OnClick([this] { Commands::GetTrialTargetReward(AfterClaim()); });
}

// The red points get the reply also when the window has closed before it.
std::function<void(const Ptr<SevenDayActivityData>&)> NewbieActivityTabView::AfterClaim() {
  return [tab = Ref<NewbieActivityTabView>(this)](const Ptr<SevenDayActivityData>& data) {
    if (tab && data) {
      // A reply without tasks keeps the listed ones instead of emptying the list; the targets are
      // refreshed either way.
      if (!data->Task.IsNone()) tab->SetData(data->Task);
      tab->SetTarget(data->TargetProgress, data->TargetReward);
    }
    Events.Raise(GameEventDef::EVENT_OPENSERVER_HOLIDAY_DATA_REFRESH, data);
  };
}

void NewbieActivityTabView::SetTarget(int32_t targetProgress,
                                      const Map<int32_t, bool>& targetReward) {
  auto& rows = ConfigManager::Instance().GetList<TrialTargetConfig>();
  targets->SetActive(true);
  PointText->SetText(targetProgress);
  TargetProgressBar->SetValue(
      FillBetweenMarks(targetProgress, rows, &TrialTargetConfig::RequestIntegral, Rewards.size()));
  bool canClaimAny = false;
  for (size_t i = 0; i < Rewards.size(); ++i) {
    Rewards[i]->node->SetActive(i < rows.size());
    // With three config rows, the fourth and fifth cells are hidden and rows[3] is not read.
    if (i >= rows.size()) continue;
    const TrialTargetConfig& row = *rows[i];
    bool isClaimable = CanClaimTrialTarget(row, targetProgress, targetReward);
    Rewards[i]->SetGoods(Lookup<PropsConfig>(row.PropId), row.PropsCount,
                         StateOfReward(isClaimable, targetReward.Get(row.Id)));
    Rewards[i]->Name->SetText(row.RequestIntegral);
    Rewards[i]->Name->SetColor(PointText->GetColor());
    canClaimAny |= isClaimable;
  }
  // The point is put out here but not lit: while a target can still be claimed, it keeps its
  // number.
  if (!canClaimAny)
    RedPointSystem::Instance().SetRedPointNum(RedPointConst::OpenServer_HOLIDAY_TRAIL_TARGET, 0);
}

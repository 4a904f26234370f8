#include "features/kingdom/spoils/PopupAchievementRewardUIView.h"

#include <algorithm>

#include "features/kingdom/WarEvents.h"
#include "features/kingdom/battlemap/DezariDozerorGamePlayUIView.h"
#include "features/kingdom/hub/HubState.h"
#include "features/kingdom/hub/WarDots.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/GuildWar.h"
#include "records/guild/GuildWarEvent.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(DKAchievementItem)
SCREEN_SOURCE(PopupAchievementRewardUI)

using namespace GameEventDef;

void DKAchievementItem::Show(const TaskRow& milestone) {
  node->Get<BusinessRechargeItem>()->Show(milestone);
  ammountTxt->SetText(Utils::ProgressText(milestone.done, milestone.target));
  ammountTxt->SetColor(milestone.state == TaskRow::State::Unfinished ? defaultColor
                                                                     : canReceiveColor);
}

void PopupAchievementRewardUIView::OnStart() {
  itemHolder.OnTap("BtnReceive", [this](const TaskRow& milestone) { Claim(milestone.id); });
  itemHolder.OnTap("BtnGo", [this](const TaskRow&) { GoBtnOnClick(); });
  AddGlobalEvent(EVENT_DRAGON_KINGDOM_ACHIEVEMENT_ON_CLAIM, [this] { UpdateUI(); });
  Asks([this] { RequestMilestones(); });
}

void PopupAchievementRewardUIView::RequestMilestones() {
  Commands::DKGetAchievementInfo(
      WhileOpen([this](const Ptr<DKAchievementData>& reply) { SpawnAchievementItem(reply); }));
}

void PopupAchievementRewardUIView::SpawnAchievementItem(const Ptr<DKAchievementData>& reply) {
  auto data = reply ? *reply : DKAchievementData();
  points->SetText(Localize("DezariDozeror/dk_achievement_points", data.CurrentPoint));
  listAchievementItems.clear();
  for (auto& milestone : data.Achievement) {
    listAchievementItems.push_back(
        {.id = milestone->Id,
         .state = StateOfClaim(milestone->CanReceive),
         .title = Localize("DezariDozeror/dk_achievement_task", milestone->RequirePoint),
         .done = data.CurrentPoint,
         .target = milestone->RequirePoint,
         .rewards = {milestone->Props, milestone->PropsCount}});
  }
  UpdateUI();
}

// Only the claimed milestones leave the reply's order.
void PopupAchievementRewardUIView::UpdateUI() {
  std::vector<TaskRow> rows = listAchievementItems;
  std::ranges::stable_partition(
      rows, [](const TaskRow& row) { return row.state != TaskRow::State::Claimed; });
  itemHolder.Show(rows);
}

void PopupAchievementRewardUIView::Claim(int64_t id) {
  auto markClaimed = [this, id] {
    for (TaskRow& row : listAchievementItems)
      if (row.id == id) row.state = TaskRow::State::Claimed;
    Events.Raise(EVENT_DRAGON_KINGDOM_ACHIEVEMENT_ON_CLAIM);
  };
  Commands::DKGetAchievementReward(
      id, GuildWar::RecountingDot(RedPointConst::DragonKingdom_Feats, WhileOpen(markClaimed)));
}

void PopupAchievementRewardUIView::GoBtnOnClick() {
  if (!GuildWar::CanJoinBattle()) return Toast::ShowToast(GuildWar::DescribeNextBattle());
  Close();
  UIManager::Instance().Open<DezariDozerorGamePlayUIContext>();
}

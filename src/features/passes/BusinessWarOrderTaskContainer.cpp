/*
 * Lists the tasks of the season pass and sells the pack of its level track. Request fetches the
 * tasks and whether that pack is bought, InitView draws them, and UpdateBtn sets the button from
 * isBought, which stays unset until the first reply. Claiming raises EVENT_WARORDER_CHANGE, which
 * this container also listens to, so a claim leads to a new request.
 */
#include "features/passes/BusinessWarOrderTaskContainer.h"

#include "data/DataManager.h"
#include "features/eventwidgets/ActivityCells.h"
#include "features/passes/BusinessWarOrderUIView.h"
#include "features/passes/Tracks.h"
#include "features/shop/Spending.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/Shop.h"
#include "progress/quests/GoToTask.h"
#include "progress/redpoints/ClaimDots.h"
#include "records/Lookup.h"
#include "records/Shop.h"
#include "ui/support/ShowRefusalThen.h"

COMPONENT_SOURCE(BusinessWarOrderTaskContainer)

using namespace GameEventDef;

namespace {

// Tasks of features that are still locked are left out.
std::vector<TaskRow> RowsOfTasks(const WarOrderTaskData& reply) {
  using enum TaskRow::State;
  std::vector<TaskRow> rows;
  for (auto& task : reply.List) {
    auto& row = Lookup<ActivityTaskConfig>(task->Id);
    // A task without a config row is dropped too. UnlockId 0 means that the task needs no feature.
    if (!row || (row->UnlockId != 0 && !DataManager::Instance().IsUnlock(Feature(row->UnlockId))))
      continue;
    int32_t target = row->TaskRequestValue;
    // Claimed is tested first, as a claimed task has usually reached its target too. For a target
    // of 5, Num 7 is Claimable and Num 3 is Unfinished.
    auto state = task->IsReceive != 0 ? Claimed : task->Num >= target ? Claimable : Unfinished;
    // Progress is capped at the target, so Num 7 of 5 is shown as 5.
    rows.push_back(
        {task->Id, state, TitleOfTask(*row), std::min(task->Num, target), target, row->PropsIds});
  }
  SortTaskRows(rows);
  return rows;
}

}  // namespace

bool Passes::HasClaimableTask(const WarOrderTaskData& reply) {
  auto rows = RowsOfTasks(reply);
  // Sorting has put claimable rows first, so one look is enough.
  return !rows.empty() && rows[0].state == TaskRow::State::Claimable;
}

void BusinessWarOrderTaskContainer::OnStart() {
  AddGlobalEvent(EVENT_WARORDER_CHANGE, [this] { OnWarOrderChange(); });
  tasks.OnTap("BtnReceive", [this](const TaskRow&) {
    auto showClaimed = WhileOpen([this] { tasks.Show(MarkDueClaimed(tasks.Records())); });
    // Only showClaimed is tied to the open screen. The event is raised outside it, so that other
    // listeners hear of the claim even after this screen has closed.
    auto onClaimed = [showClaimed]() mutable {
      showClaimed();
      Events.Raise(EVENT_WARORDER_CHANGE);
    };
    Commands::ReceiveWarOrderTask(ClearingDot(RedPointConst::WARORDER_TASK, onClaimed));
  });
  tasks.OnTap("BtnGo", [](const TaskRow& task) {
    GoToTask(Lookup<ActivityTaskConfig>(task.id)->TaskType, {"BusinessWarOrderUIContext"});
  });
  BuyBtn->OnClick([] {
    BuyPack(Lookup<RechargeConfig>(Passes::kLevelTrack.rechargeId),
            [] { Events.Raise(EVENT_WARORDER_CHECKIN_CHANGE); });
  });
  // Gives the button its state for the time before the first reply: visible, but not to be
  // pressed.
  UpdateBtn();
  Asks([this] { Request(); });
}

void BusinessWarOrderTaskContainer::Request() {
  auto onReply = [this](const Ptr<WarOrderTaskData>& reply) {
    if (reply) InitView(*reply);
    // Runs without a reply too, since OnWarOrderChange may have hidden the button. The refusal
    // handler below does the same, or the button would stay hidden.
    UpdateBtn();
  };
  Commands::GetWarOrderTask(UnlessOutdated<Ptr<WarOrderTaskData>>(onReply),
                            ShowRefusalThen(WhileOpen([this] { UpdateBtn(); })));
}

// The notice doesn't tell what has changed. It may be this track's purchase, so the button waits
// for the reply.
void BusinessWarOrderTaskContainer::OnWarOrderChange() {
  BuyBtn->node->SetActive(false);
  Request();
}

void BusinessWarOrderTaskContainer::InitView(const WarOrderTaskData& reply) {
  isBought = reply.IsBuy != 0;
  CountDown(reply.Countdown);
  auto rows = RowsOfTasks(reply);
  tasks.Show(rows);
  // The total counts the rows shown, without locked tasks: 3 done with 10 rows gives "3/10".
  ProText->SetText(Format("{0}/{1}", reply.DoneNum, int64_t(rows.size())));
  ShowDot(RedPointConst::WARORDER_TASK, Passes::HasClaimableTask(reply));
}

// While isBought is unset, the button is visible but disabled. False enables it, and true hides it
// and shows BoughtTips. Without a config row for the pack, there is no button at all.
void BusinessWarOrderTaskContainer::UpdateBtn() {
  auto& pack = Lookup<RechargeConfig>(Passes::kLevelTrack.rechargeId);
  BuyBtn->node->SetActive(pack && !isBought.value_or(false));
  BuyBtn->SetInteractable(isBought.has_value());
  if (pack) price->ShowCost(Props::StarDiamonds, pack->NowPrice);
  BoughtTips->SetActive(isBought.value_or(false));
}

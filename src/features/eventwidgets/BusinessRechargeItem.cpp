/*
 * Draws one task or ladder step, and helps lists to derive, sort and update such rows. A row's
 * state picks the button or mark shown and, if cellsShowState is set, the look of the reward
 * cells.
 */
#include "features/eventwidgets/BusinessRechargeItem.h"

#include <algorithm>

#include "foundation/utils/Numbers.h"

COMPONENT_SOURCE(BusinessRechargeItem)

TaskRow::State StateOfClaim(int32_t canReceive) {
  if (canReceive == 0) return TaskRow::State::Unfinished;
  return canReceive == 1 ? TaskRow::State::Claimable : TaskRow::State::Claimed;
}

void SortTaskRows(std::vector<TaskRow>& rows) {
  // The state sorts by its place in the enum, so reordering TaskRow::State would reorder the
  // lists.
  std::ranges::sort(rows, {}, [](const TaskRow& row) { return std::pair(row.state, row.id); });
}

std::vector<TaskRow> MarkDueClaimed(std::vector<TaskRow> rows) {
  for (TaskRow& row : rows)
    if (row.state == TaskRow::State::Claimable) row.state = TaskRow::State::Claimed;
  return rows;
}

void BusinessRechargeItem::Show(const TaskRow& task) {
  Title->SetText(task.title);
  BarProText->SetText(Utils::ProgressText(task.done, task.target));
  // A target of 0 counts as fulfilled and isn't divided by. 12 of 10 gives 1.2, which the clamp
  // cuts to 1.
  float share = task.target > 0 ? float(task.done) / float(task.target) : 1;
  BarProAmount->SetValue(std::clamp(share, 0.f, 1.f));
  updateBtns(task.state);
  auto state =
      StateOfReward(task.state == TaskRow::State::Claimable, task.state == TaskRow::State::Claimed);
  rewards->Show(task.rewards, task.cellsShowState ? state : GoodsState());
}

void BusinessRechargeItem::updateBtns(TaskRow::State state) {
  // BtnGo is optional. A view that has it shows it for unfinished rows; otherwise ClaimBtnOff
  // takes that place.
  BtnReceive->SetActive(state == TaskRow::State::Claimable);
  (BtnGo ? BtnGo : ClaimBtnOff)->SetActive(state == TaskRow::State::Unfinished);
  NodeReceived->SetActive(state == TaskRow::State::Claimed);
}

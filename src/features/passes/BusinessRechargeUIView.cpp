/*
 * Shows two ladders of rewards for spending, each on its own tab. A container requests its ladder,
 * turns the steps into sorted task rows and keeps the red points in line with them. The view shows
 * the tabs whose activity is running, and a container whose time has run out reports through
 * onEnded so that its tab is closed.
 */
#include "features/passes/BusinessRechargeUIView.h"

#include "data/ActivityManager.h"
#include "features/shop/BusinessMainUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/Shop.h"
#include "progress/redpoints/ClaimDots.h"
#include "records/Shop.h"
#include "records/guild/Guild.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(BusinessRechargeContainer)
SCREEN_SOURCE(BusinessRechargeUI)

namespace {

std::vector<TaskRow> RowsOfLadder(const AccumulatePayData& reply) {
  using enum TaskRow::State;
  std::vector<TaskRow> rows;
  for (auto& step : reply.List) {
    auto& row = step->GetConfig();
    if (!row) continue;
    // A step without Rewards counts as locked, which also keeps the next line from reading through
    // null.
    bool isLocked = !step->Rewards || step->Rewards->IsLock == 1;
    // For an unlocked step, IsReceive 1 gives Claimed and 0 gives Claimable.
    auto state = isLocked ? Unfinished : step->Rewards->IsReceive == 1 ? Claimed : Claimable;
    auto title = Utils::TextOf("AccumalatePay", row->Type, "_accumalate_pay_type_desc");
    rows.push_back(
        {row->Id, state, Format(title, row->Value), reply.Value, row->Value, row->Rewards, true});
  }
  SortTaskRows(rows);
  return rows;
}

void GoToTopUp() {
  auto& ui = UIManager::Instance();
  ui.Close<BusinessRechargeUIContext>();
  ui.Open<BusinessMainUIContext>(std::string(ShopTabs::kTopUp));
}

}  // namespace

bool Passes::HasClaimableStep(const AccumulatePayData& reply) {
  auto rows = RowsOfLadder(reply);
  // The first row answers for all, because SortTaskRows puts claimable rows ahead of the others.
  return !rows.empty() && rows[0].state == TaskRow::State::Claimable;
}

void BusinessRechargeContainer::OnStart() {
  steps.OnTap("BtnGo", [](const TaskRow&) { GoToTopUp(); });
  // The command names only the ladder, not the tapped step, so the due rows are marked together.
  // Request then replaces them with the server's state.
  steps.OnTap("BtnReceive", [this](const TaskRow&) {
    auto onClaimed = WhileOpen([this] {
      steps.Show(MarkDueClaimed(steps.Records()));
      Request();
    });
    Commands::ReceiveAccumulatePay(type, ClearingDot(RedPointConst(Ladder().stepBadge), onClaimed));
  });
  // The gift is redrawn as claimed without a new request, as no other part of the page depends on
  // it.
  goodsItem->onClaim = [this] {
    Commands::ReceiveAccumulatePayDaily(
        type,
        ClearingDot(RedPointConst(Ladder().giftBadge), WhileOpen([this] { ShowDailyGift(true); })));
  };
  Asks([this] { Request(); });
}

void BusinessRechargeContainer::Request() {
  auto onReply = [this](const Ptr<AccumulatePayData>& reply) {
    if (!reply) return;
    CountDown(reply->Countdown);
    // An ended ladder isn't drawn. The owner must have set onEnded before a reply can arrive,
    // since calling an empty std::function throws.
    if (reply->Countdown < 1) return onEnded();
    updateView(*reply);
  };
  Commands::GetAccumulatePayData(type, UnlessOutdated<Ptr<AccumulatePayData>>(onReply));
}

void BusinessRechargeContainer::updateView(const AccumulatePayData& reply) {
  ShowDailyGift(reply.Daily != 0);
  steps.Show(RowsOfLadder(reply));
  ShowDot(RedPointConst(Ladder().stepBadge), Passes::HasClaimableStep(reply));
}

void BusinessRechargeContainer::ShowDailyGift(bool isClaimed) {
  // The gift is free, so it can be claimed whenever it hasn't been.
  goodsItem->Show(DailyGiftOf(Ladder().gift), StateOfReward(!isClaimed, isClaimed));
}

void BusinessRechargeUIView::OnStart() {
  for (int32_t tab = 0; tab < kTabs; ++tab) PageOf(tab).onEnded = [this, tab] { CloseTab(tab); };
  Shows(GameEventDef::EVENT_ACTIVITY_DATA_REFRESH, [this] { ShowTabs(); });
}

void BusinessRechargeUIView::ShowTabs() {
  // Ends as the highest open tab: 1 if both run, 0 if only the first does, and -1 if neither does,
  // which closes the screen.
  int32_t lastOpen = -1;
  for (int32_t tab = 0; tab < kTabs; ++tab) {
    auto phase = ActivityManager::Instance().PhaseOf(PageOf(tab).Ladder().activity);
    bool isOpen = phase == ActivityPhase::Running;
    TabBtns->node->Child(tab)->SetActive(isOpen);
    if (isOpen) lastOpen = tab;
  }
  if (lastOpen < 0) return Close();
  int32_t shown = TabBtns->SelectedIndex();
  // The player's tab is kept while it is open. The selection moves only if there was none or its
  // tab has just been hidden.
  if (shown < 0 || !TabBtns->node->Child(shown)->ActiveSelf()) TabBtns->SetSelectedIndex(lastOpen);
}

void BusinessRechargeUIView::DoUpdate() {
  for (int32_t tab = 0; tab < kTabs; ++tab)
    if (PageOf(tab).TakeTimeUp()) Pages::Outdate();
}

void BusinessRechargeUIView::CloseTab(int32_t tab) {
  TabBtns->node->Child(tab)->SetActive(false);
  // 1 - tab is the other tab, 0 for 1 and 1 for 0, which holds only while kTabs is 2.
  if (!TabBtns->node->Child(1 - tab)->ActiveSelf()) return Close();
  TabBtns->SetSelectedIndex(1 - tab);
}

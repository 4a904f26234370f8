#include "ui/common/RewardUIView.h"

#include "data/DataManager.h"
#include "foundation/config/Ids.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Localize.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(RewardUI)
SCREEN_SOURCE(RewardDropUI)

namespace {

constexpr int32_t kAutoCloseSeconds = 3;
// A longer list stays until a tap, since it takes longer to read and may have to be scrolled.
constexpr size_t kMostAtAGlance = 8;

}  // namespace

void ShowRewards(const RewardList& rewards, const std::string& title) {
  UIManager::Instance().Open<RewardUIContext>(RewardNotice{.title = title, .rewards = rewards});
}

void ShowRewardsBriefly(const RewardList& rewards) {
  UIManager::Instance().Open<RewardUIContext>(RewardNotice{.rewards = rewards, .autoClose = true});
}

void RewardUIView::OnShow(RewardNotice received) {
  notice = std::move(received);
  if (!notice.title.empty()) TitleText->SetText(notice.title);
  if (notice.closeDelay <= 0) return;
  canClose = false;
  Utils::DelayInvoke(this, notice.closeDelay, [this] { canClose = true; });
}

void RewardUIView::OnStart() {
  ShowCells();
  if (notice.autoClose && notice.rewards.size() <= kMostAtAGlance) {
    Start(CountDown());
  } else {
    AutoCloseText->SetText(TapHint());
  }
  // The guide may point at a control that this pop-up covers.
  Utils::DelayInvoke(this, 0.3f, [] {
    if (DataManager::Instance().IsUnlock(Feature::Quests))
      UIManager::Instance().ClearHollowOutArea();
  });
}

void RewardUIView::ShowCells() {
  PropObject->node->SetActive(false);
  for (auto& reward : notice.rewards)
    if (reward) FillCell(*PropObject->AddTo(propsContainer), *reward);
}

void RewardUIView::FillCell(PropsUI& cell, const BattleReward& reward) const {
  cell.ShowReward(reward);
  if (reward.itemBg.empty()) cell.ShowAsBareIcon();
}

std::string RewardUIView::TapHint() const { return Localize("Common/tap_to_close"); }

Routine RewardUIView::CountDown() {
  for (int32_t seconds = kAutoCloseSeconds; seconds > 0 || !canClose; --seconds) {
    AutoCloseText->SetText(Localize("Common/auto_close_des", std::max(seconds, 0)));
    co_await Seconds(1);
  }
  AutoCloseText->SetText(Localize("Common/auto_close_des", 0));
  CloseBtnClick();
}

void RewardUIView::CloseBtnClick() {
  if (!canClose) return;
  if (CloseAction) CloseAction();
  Close();
}

bool RewardUIView::OnCloseTap() {
  CloseBtnClick();
  return true;
}

// Drops show their count even where other rewards show a level.
void RewardDropUIView::FillCell(PropsUI& cell, const BattleReward& reward) const {
  cell.Show(CellContent::Of(reward));
}

std::string RewardDropUIView::TapHint() const { return Localize("Common/click_close"); }

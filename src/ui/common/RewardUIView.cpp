#include "ui/common/RewardUIView.h"

#include "data/DataManager.h"
#include "engine/base/Format.h"
#include "engine/base/Texts.h"
#include "foundation/utils/Delays.h"
#include "records/Battle.h"
#include "ui/UIManager.h"

namespace {

constexpr int32_t kSeconds = 3;    // until it closes by itself
constexpr float kHighest = 760;    // longer lists scroll
constexpr int32_t kGuide = 10002;  // the unlock id of the quest guide

}  // namespace

SCREEN_ARGUMENTS(RewardUI)
SCREEN_ARGUMENTS(RewardDropUI)

void RewardUIView::OnShow(std::string title, List<Ptr<BattleReward>> received, bool countsDown,
                          float delay) {
  if (!title.empty()) TitleText->SetText(title);
  rewards = received;
  autoClose = countsDown;
  if (delay <= 0) return;
  canClose = false;
  Utils::DelayInvoke(this, delay, [this] { canClose = true; });
}

void RewardUIView::OnStart() {
  ShowCells();
  if (autoClose) {
    Start(CountDown());
  } else {
    AutoCloseText->SetText(Texts::Get("Common", "tap_to_close"));
  }
  // The guide may have pointed at something that is covered now.
  Utils::DelayInvoke(this, 0.3f, [] {
    if (DataManager::Instance().IsUnlock(kGuide)) UIManager::Instance().ClearHollowOutArea();
  });
}

void RewardUIView::ShowCells() {
  PropObject->node->SetActive(false);
  for (auto& reward : rewards) PropObject->AddTo(propsContainer)->Init(*reward);
  scrollRect->node->SetSize(1, std::min(propsContainer->Size().y, kHighest));
}

Routine RewardUIView::CountDown() {
  for (int32_t seconds = kSeconds; seconds > 0 || !canClose; --seconds) {
    AutoCloseText->SetText(Format(Texts::Get("Common", "auto_close_des"), std::max(seconds, 0)));
    co_await Seconds(1);
  }
  Invoke("Close", "");
}

bool RewardUIView::Invoke(std::string_view operation, std::string_view argument) {
  if (operation == "Close") {
    if (!canClose) return true;
    if (CloseAction) CloseAction();
  }
  return UIView::Invoke(operation, argument);
}

#include "field/forge/EggUpgradeAccelerateUIView.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/DataManager.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Times.h"
#include "net/commands/Field.h"
#include "records/Player.h"
#include "ui/widgets/OwnedText.h"

SCREEN_SOURCE(EggUpgradeAccelerateUI)

void EggUpgradeAccelerateUIView::OnStart() {
  ShowOwned(OwnItemCountText, Props::Hourglass);
  CommitBtn->OnClick([this] { SpendHourglasses(); });
  ReduceBtn->OnClick([this] { currentCount = std::max<int64_t>(0, currentCount - 1); });
  AddBtn->OnClick([this] { currentCount = std::min(needItemCount, currentCount + 1); });
  DoUpdate();
}

void EggUpgradeAccelerateUIView::DoUpdate() {
  int64_t now = Time::UnixSeconds();
  int64_t end = Player().GetBuildingDeviceUpgradeEnd();
  if (now >= end) return Close();
  int64_t left = end - now - 1;
  needItemCount =
      std::min(Hourglass::CountFor(left), DataManager::Instance().GetPropsCount(Props::Hourglass));
  currentCount = currentCount < 0 ? needItemCount : std::min(currentCount, needItemCount);
  TimeText->SetText(Utils::GetTimeFormat(left));
  ItemCountText->SetText(fmt::format("{}/{}", currentCount, needItemCount));
  ReduceTimeText->SetText(
      fmt::format("-{}", Utils::GetTimeFormat(currentCount * Hourglass::kSeconds)));
  ReduceTimeText->node->SetActive(currentCount > 0);
  CommitBtn->SetInteractable(currentCount > 0);
  ReduceBtn->SetInteractable(currentCount > 0);
  AddBtn->SetInteractable(currentCount < needItemCount);
}

void EggUpgradeAccelerateUIView::SpendHourglasses() {
  Commands::BuildingDeviceAccelerateUpgrade(int32_t(currentCount), WhileOpen([this] { Close(); }));
}

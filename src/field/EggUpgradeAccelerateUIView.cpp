#include "field/EggUpgradeAccelerateUIView.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/DataManager.h"
#include "data/records/Player.h"
#include "foundation/utils/Times.h"
#include "net/commands/Field.h"

namespace {

constexpr int32_t kHourglass = 10005;
constexpr int64_t kSeconds = 300;  // that one of them saves

}  // namespace

void EggUpgradeAccelerateUIView::OnStart() {
  OwnItemCountText->SetText(DataManager::Instance().GetPropsCount(kHourglass));
  CommitBtn->OnClick([this] { Spend(); });
  ReduceBtn->OnClick([this] { currentCount = std::max<int64_t>(0, currentCount - 1); });
  AddBtn->OnClick([this] {
    if (currentCount < needItemCount) ++currentCount;
  });
  DoUpdate();
}

void EggUpgradeAccelerateUIView::DoUpdate() {
  int64_t now = Utils::GetTimeSecond();
  int64_t end = DataManager::Instance().ServerData->GetBuildingDeviceUpgradeEnd();
  if (now >= end) return Close();
  int64_t left = end - now - 1;
  needItemCount = std::min(left / kSeconds + 1, DataManager::Instance().GetPropsCount(kHourglass));
  if (currentCount < 0) currentCount = needItemCount;
  TimeText->SetText(Utils::GetTimeFormat(left));
  ItemCountText->SetText(fmt::format("{}/{}", currentCount, needItemCount));
  ReduceTimeText->SetText(fmt::format("-[{}]", Utils::GetTimeFormat(currentCount * kSeconds)));
  ReduceTimeText->node->SetActive(currentCount > 0);
  CommitBtn->SetInteractable(currentCount > 0);
}

void EggUpgradeAccelerateUIView::Spend() {
  Commands::BuildingDeviceAccelerateUpgrade(int32_t(currentCount), WhileOpen([this] { Close(); }));
}

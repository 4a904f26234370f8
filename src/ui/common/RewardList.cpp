#include "ui/common/RewardList.h"

#include "engine/base/Utf8.h"
#include "foundation/config/Items.h"
#include "records/Lookup.h"
#include "ui/common/PropsUI.h"

RewardList::RewardList(const List<Ptr<BattleReward>>& rewards) {
  for (auto& each : rewards)
    if (each) push_back(each);
}

RewardList::RewardList(const List<std::string>& texts) {
  for (const std::string& text : texts) {
    auto parts = Utf8::Split(text, ':');
    int32_t id = 0;
    int64_t count = 0;
    if (parts.empty() || !Utf8::ParseNumber(parts[0], id)) continue;
    if (parts.size() > 1) Utf8::ParseNumber(parts[1], count);
    Add(id, count);
  }
}

void RewardList::Add(int32_t itemId, int64_t count) {
  auto& item = Lookup<PropsConfig>(itemId);
  auto reward = New<BattleReward>();
  reward->itemId = itemId;
  reward->itemIcon = item ? item->Icon : PropsUI::kUnknownIcon;
  reward->itemBg = item ? item->Border : PropsUI::kUnknownBorder;
  reward->itemCount = count;
  push_back(reward);
}

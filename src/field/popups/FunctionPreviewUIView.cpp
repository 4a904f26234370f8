#include "field/popups/FunctionPreviewUIView.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/Texts.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/Field.h"
#include "progress/UnlockManager.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/common/Rating.h"
#include "ui/common/ShowRewardsThen.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(FunctionPreviewItem)
SCREEN_SOURCE(FunctionPreviewUI)

void FunctionPreviewItem::Show(const Ptr<UnlockRewardInfo>& feature) {
  auto& row = Lookup<UnlockConfig>(feature->UnlockId);
  Utils::LoadSpriteAsync(Icon, row->IconName);
  auto translated = Texts::Find("UnlockConfig", std::to_string(row->Id) + "_unlock_name");
  TitleText->SetText(translated.value_or(row->TitleName));
  DescText->SetText(Utils::TextOf("UnlockConfig", row->Id, "_description"));
  RewardItem->ShowItem(row->RewardPropsId, row->RewardPropsCount, true);

  auto& unlocks = UnlockManager::Instance();
  bool isUnlocked = unlocks.IsUnlock(Feature(row->Id));
  Got->SetActive(feature->GotReward);
  RewardBtn->SetActive(!feature->GotReward && isUnlocked);
  LimitText->node->SetActive(!feature->GotReward && !isUnlocked);
  if (!isUnlocked) LimitText->SetText(unlocks.GetUnlockLimitText(Feature(row->Id)));
}

void FunctionPreviewUIView::OnStart() {
  features.OnTap("RewardBtn", [this](const Ptr<UnlockRewardInfo>& feature) { Claim(feature); });
  Asks(Commands::GetUnlockRewardInfo, [this](const List<Ptr<UnlockRewardInfo>>& reply) {
    unlockRewards = reply;
    ShowFeatures();
  });
}

void FunctionPreviewUIView::ShowFeatures() {
  std::vector<Ptr<UnlockRewardInfo>> known;
  for (auto& feature : unlockRewards)
    if (feature && Lookup<UnlockConfig>(feature->UnlockId)) known.push_back(feature);
  if (known.empty()) {
    if (!InBackground::Active()) Toast::Show("Popups/no_records");
    return;
  }

  std::ranges::stable_sort(known, {}, [](const Ptr<UnlockRewardInfo>& feature) {
    return std::pair(feature->GotReward, Lookup<UnlockConfig>(feature->UnlockId)->IconOrder);
  });
  features.Show(known);

  bool isAnyWaiting = std::ranges::any_of(known, [](const Ptr<UnlockRewardInfo>& feature) {
    return !feature->GotReward && UnlockManager::Instance().IsUnlock(Feature(feature->UnlockId));
  });
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::ActivityPreview, isAnyWaiting);

  bool isAnyTaken = known.back()->GotReward;
  if (isAnyTaken) OfferRating();
  bool areAllTaken = std::ranges::all_of(known, [](const Ptr<UnlockRewardInfo>& feature) {
    return feature->GotReward && UnlockManager::Instance().IsUnlock(Feature(feature->UnlockId));
  });
  Events.Raise(GameEventDef::EVENT_DOING_FUNCTION_PRE_CHANGE, areAllTaken);
}

void FunctionPreviewUIView::Claim(const Ptr<UnlockRewardInfo>& feature) {
  auto onClaimed = [this, feature] {
    feature->GotReward = true;
    ShowFeatures();
  };
  Commands::GetUnlockReward(feature->UnlockId, ShowRewardsThen(WhileOpen(onClaimed)));
}

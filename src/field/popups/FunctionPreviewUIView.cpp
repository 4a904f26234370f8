/*
 * Fetches the unlock rewards from the server, lists them and claims them one at a time. The reply
 * is kept as it came, and ShowFeatures derives the visible, sorted list from it after the reply
 * and after each claim. A claim marks the shared record, announces the whole list so that others
 * can follow, and then redraws if the screen is still open.
 */
#include "field/popups/FunctionPreviewUIView.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/Texts.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/Field.h"
#include "progress/UnlockManager.h"
#include "progress/redpoints/UnlockRewardDots.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/common/Rating.h"
#include "ui/common/ShowRewardsThen.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(FunctionPreviewItem)
SCREEN_SOURCE(FunctionPreviewUI)

void FunctionPreviewItem::Show(const Ptr<UnlockRewardInfo>& feature) {
  // The row is used without a check, so only features with a configuration row may be passed in.
  // ShowFeatures sees to that.
  auto& row = Lookup<UnlockConfig>(feature->UnlockId);
  Utils::LoadSpriteAsync(Icon, row->IconName);
  auto translated = Texts::Find("UnlockConfig", std::to_string(row->Id) + "_unlock_name");
  // The name from the table stands in where no translation exists.
  TitleText->SetText(translated.value_or(row->TitleName));
  DescText->SetText(Utils::TextOf("UnlockConfig", row->Id, "_description"));
  RewardItem->ShowItem(row->RewardPropsId, row->RewardPropsCount, true);

  auto& unlocks = UnlockManager::Instance();
  bool isUnlocked = unlocks.IsUnlock(Feature(row->Id));
  // Exactly one of the three is shown: the claimed mark, the button or the unlock condition.
  Got->SetActive(feature->GotReward);
  RewardBtn->SetActive(!feature->GotReward && isUnlocked);
  LimitText->node->SetActive(!feature->GotReward && !isUnlocked);
  if (!isUnlocked) LimitText->SetText(unlocks.GetUnlockLimitText(Feature(row->Id)));
}

void FunctionPreviewUIView::OnStart() {
  features.OnTap("RewardBtn", [this](const Ptr<UnlockRewardInfo>& feature) { Claim(feature); });
  Asks(Commands::GetUnlockRewardInfo, [this](const List<Ptr<UnlockRewardInfo>>& reply) {
    unlockRewards = reply;
    if (!reply.empty()) AnnounceUnlockRewards(reply);
    ShowFeatures();
  });
}

void FunctionPreviewUIView::ShowFeatures() {
  std::vector<Ptr<UnlockRewardInfo>> known;
  for (auto& feature : unlockRewards)
    if (feature && Lookup<UnlockConfig>(feature->UnlockId)) known.push_back(feature);
  if (known.empty()) {
    // An answer to a poll stays quiet, since the player didn't ask for it.
    if (AskedBy::Current() != Asker::Poll) Toast::Show("Popups/no_records");
    return;
  }

  // False sorts before true, so unclaimed rewards come first and IconOrder decides within each
  // group: an unclaimed one with order 7 stands above a claimed one with order 2.
  std::ranges::stable_sort(known, {}, [](const Ptr<UnlockRewardInfo>& feature) {
    return std::pair(feature->GotReward, Lookup<UnlockConfig>(feature->UnlockId)->IconOrder);
  });
  features.Show(known);

  // Claimed rewards are sorted to the end, so the last entry tells whether there are any.
  bool isAnyTaken = known.back()->GotReward;
  if (isAnyTaken) OfferRating();
}

void FunctionPreviewUIView::Claim(const Ptr<UnlockRewardInfo>& feature) {
  auto redraw = WhileOpen([this] { ShowFeatures(); });
  // The list is captured as well, because the claim must be announced even if the screen has
  // closed by then. Only the redraw depends on the open screen.
  auto onClaimed = [feature, all = unlockRewards, redraw]() mutable {
    feature->GotReward = true;
    AnnounceUnlockRewards(all);
    redraw();
  };
  Commands::GetUnlockReward(feature->UnlockId, ShowRewardsThen(onClaimed));
}

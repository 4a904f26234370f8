/*
 * Turns a tap into a picture to share and a request for the reward. Share activates the card,
 * starts its capture and sends the commands, then waits for the frame's end before it runs
 * `OnCaptured` and closes the screen if `closes` is set. A saved flag decides whether the reward
 * is still advertised.
 */
#include "ui/share/ShareButton.h"

#include "data/EventManager.h"
#include "engine/base/EventBus.h"
#include "engine/base/Preferences.h"
#include "engine/ui/Button.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "net/commands/Activities.h"
#include "records/Common.h"
#include "ui/common/RewardUIView.h"

COMPONENT_SOURCE(ShareAction)

namespace {

constexpr const char* kRewardClaimed = "IsClaimShareReward";

}  // namespace

void ShareAction::OnStart() {
  // The search widens by one parent at a time, so the card closest in the tree is taken.
  for (Node* above = node; above && !capture; above = above->Parent())
    capture = above->GetInChildren<PopUpCaptures>();
  node->Get<Button>()->OnClick([this] { Start(Share()); });
  UpdateHint();
}

void ShareAction::UpdateHint() {
  bool due = Preferences::GetInt(kRewardClaimed) != 1;
  rewardImg->SetActive(due);
  rewardQuantity->SetActive(due);
}

Routine ShareAction::Share() {
  capture->node->SetActive(true);
  capture->Capture(Localize(message, Subject));
  EventManager::PushEventWithCommon("click_share", {{"source", source}});

  // The reward is shown even if the screen has closed by then.
  auto showReward = [self = Ref<ShareAction>(this), from = source,
                     alwaysClaims = emptyReplyClaims](const List<Ptr<AssertUpdate>>& granted) {
    // An empty reply sets the flag only with `emptyReplyClaims`; otherwise the flag stays as it
    // was.
    if (alwaysClaims || !granted.empty()) Preferences::SetInt(kRewardClaimed, 1);
    if (self) self->UpdateHint();
    if (!granted.empty()) ShowRewards(granted);
    EventManager::PushEventWithCommon("claim_sharing_reward", {{"source", from}});
  };
  Commands::GetShareReward(shareId, showReward);
  Commands::ShareTask([] { Events.Raise(GameEventDef::EVENT_SHARE_SUCCESS); });

  co_await EndOfFrame();
  // Looked up before `OnCaptured` and held by a Ref, because that callback may remove the view
  // itself.
  Ref<UIView> view = node->GetInParents<UIView>();
  if (OnCaptured) OnCaptured();
  if (closes && view) view->Close();
}

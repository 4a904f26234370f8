#include "features/ads/VideoDraw.h"

#include <utility>

#include "data/EventManager.h"
#include "engine/scene/Node.h"
#include "engine/ui/Button.h"
#include "features/ads/AdManager.h"
#include "features/ads/AdsController.h"
#include "net/RequestManager.h"

namespace {

// The page that is shown next may register its callbacks before the last one is hidden.
const VideoDraw* registeredVideoDraw = nullptr;

// Waits for the connection, which may have dropped while the video played. The routine belongs to
// no node, so that a change of tabs doesn't lose the draw.
Routine DelayShowAdSuccess(Ref<VideoDraw> offer) {
  co_await Until([] { return RequestManager::Instance().IsReconnected(); });
  if (offer) offer->Draw();
}

}  // namespace

void VideoDraw::OnBind() {
  node->GetInParents<Button>()->OnClick([this] { OfferVideo(); });
}

// Some platforms report the end of a video through these callbacks, too.
void VideoDraw::OnActivate() {
  registeredVideoDraw = this;
  auto onClose = [self = Ref<VideoDraw>(this)] {
    if (self) self->RewardVideo();
  };
  AdManager::Instance().RegisterAdCallback([key = failureText] { Toast::Show(key); }, onClose);
}

void VideoDraw::OnDeactivate() {
  if (registeredVideoDraw != this) return;
  registeredVideoDraw = nullptr;
  AdManager::Instance().UnRegisterAdCallback();
}

void VideoDraw::OfferVideo() {
  if (CountDrawsLeft() < 1) return Toast::Show("Common/free_time_des");
  if (!Confirm) return ShowVideo();
  Confirm([self = Ref<VideoDraw>(this)] {
    if (self) self->ShowVideo();
  });
}

void VideoDraw::ShowVideo() {
  auto& ads = AdsController::Instance();
  if (!ads.IsRewardVideoAdsReady()) return Toast::Show("Common/ads_not_available");
  isRewardDue = true;
  ads.ShowVideoReward([self = Ref<VideoDraw>(this)] {
    if (self) self->RewardVideo();
  });
}

void VideoDraw::RewardVideo() {
  if (!std::exchange(isRewardDue, false)) return;
  Routines::Start(nullptr, DelayShowAdSuccess(this));
  EventManager::PushEventWithCommon("ads_rewarded_complete", {{"source", source}});
}

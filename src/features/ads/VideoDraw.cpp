#include "features/ads/VideoDraw.h"

#include <memory>
#include <utility>

#include "data/EventManager.h"
#include "engine/scene/Node.h"
#include "engine/ui/Button.h"
#include "features/ads/AdManager.h"
#include "features/ads/AdsController.h"
#include "net/RequestManager.h"

COMPONENT_SOURCE(VideoDraw)

namespace {

// The page that is shown next may register its callbacks before the last one is hidden.
const VideoDraw* registeredVideoDraw = nullptr;

// Waits for the connection, which may have dropped while the video played. The routine belongs to
// no node, so that a change of tabs doesn't lose the draw.
Routine DelayShowAdSuccess(std::function<void()> draw) {
  co_await Until([] { return RequestManager::Instance().IsReconnected(); });
  draw();
}

}  // namespace

void VideoDraw::OnBind() {
  VideoOffer::OnBind();
  FindButton().Get<Button>()->OnClick([this] { OfferVideo(); });
  paidDraw->Show(ButtonPaint::Gold);
}

// Some platforms report the end of a video through these callbacks, too.
void VideoDraw::OnActivate() {
  registeredVideoDraw = this;
  auto onClose = [self = Ref<VideoDraw>(this)] {
    if (self && self->rewardVideo) self->rewardVideo();
  };
  AdManager::Instance().RegisterAdCallback([key = failureText] { Toast::Show(key); }, onClose);
}

void VideoDraw::OnFrame() {
  bool isFree = CountDrawsLeft() > 0;
  node->GetInParents<ButtonLook>()->Show(isFree ? ButtonPaint::Gold : ButtonPaint::Grey);
  paidDraw->Show(isFree ? ButtonPaint::Own : ButtonPaint::Gold);
}

void VideoDraw::OnDeactivate() {
  if (paidDraw) paidDraw->Show(ButtonPaint::Gold);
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
  auto isRewarded = std::make_shared<bool>(false);
  rewardVideo = [self = Ref<VideoDraw>(this), isRewarded, outlastsView = outlastsView, draw = Draw,
                 source = source] {
    auto isWanted = [=] { return self || outlastsView; };
    if (!isWanted() || std::exchange(*isRewarded, true)) return;
    auto drawIfWanted = [=] {
      if (isWanted()) draw();
    };
    Routines::Start(nullptr, DelayShowAdSuccess(drawIfWanted));
    EventManager::PushEventWithCommon("ads_rewarded_complete", {{"source", source}});
  };
  ads.ShowVideoReward(rewardVideo);
}

/*
 * Offers the videos of an advertising library to AdsController. Install makes the provider,
 * OnStart initialises the library, and OnFrame asks for a video at intervals while none is ready.
 * ShowVideoAds stops game time and shows the video; FinishVideo starts time again, plans the next
 * load and calls the game's callbacks.
 */
#include "boot/ads/RewardedAdProvider.h"

#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "foundation/GameEventDef.h"

COMPONENT_SOURCE(RewardedAdProvider)

namespace {

constexpr double kReloadSeconds = 30;  // of game time

}  // namespace

void RewardedAdProvider::Install() {
  static Ref<RewardedAdProvider> instance;
  if (instance || !Library.Initialize) return;
  Node* node = Node::Make("Ads");
  Scene::Keep(node);
  instance = node->Add<RewardedAdProvider>();
  AdsController::Instance().adsControllers.push_back(instance.Get());
}

void RewardedAdProvider::OnStart() {
  // The library may answer after this component is gone, so its callbacks hold a Ref and test it
  // instead of capturing this.
  Library.Initialize([self = Ref<RewardedAdProvider>(this)] {
    if (!self) return;
    self->isAdsReady = true;
    self->LoadInASecond();
  });
}

void RewardedAdProvider::OnDestroy() {
  // Once the provider is gone, the closing callback does nothing, and game time would stay at
  // scale 0.
  if (isShowing) Time::SetScale(1);
  std::erase(AdsController::Instance().adsControllers, this);
}

// Sets the stamp back so that only one second of the interval is left. At game time 100 it becomes
// 71, and OnFrame acts once the time is past 101.
void RewardedAdProvider::LoadInASecond() { timeStamp = Time::Game() - kReloadSeconds + 1; }

void RewardedAdProvider::OnFrame() {
  if (!isAdsReady || Time::Game() - timeStamp <= kReloadSeconds) return;
  timeStamp = Time::Game();
  if (!IsVideoRewardAdsReady()) LoadRewardedVideo();
}

void RewardedAdProvider::LoadRewardedVideo() {
  isLoaded = false;
  Ref<RewardedAdProvider> self = this;
  Library.Load(RewardId, [self](bool loaded, const std::string& responseOrError) {
    if (loaded) {
      Log::Info("Rewarded ad loaded with response : {}", responseOrError);
    } else {
      Log::Warning("Rewarded ad failed to load an ad with error : {}", responseOrError);
    }
    if (!self) return;
    self->isLoaded = loaded;
    // Raises the event only when a load ends differently from the one before. hasVideos begins as
    // true, so a first success raises nothing and a first failure does.
    if (std::exchange(self->hasVideos, loaded) != loaded)
      Events.Raise(GameEventDef::EVENT_AD_TIMES_FRESH);
  });
}

void RewardedAdProvider::ShowVideoAds(Callback onUserEarnedReward, Callback onAdClosed) {
  if (!IsVideoRewardAdsReady()) return;
  // With isLoaded cleared, a second call stops at the check above. An old reward flag would pay
  // for a video that wasn't watched to its reward.
  isLoaded = shouldReceiveReward = false;
  isShowing = true;
  timeStamp = Time::Game();
  Time::SetScale(0);
  Ref<RewardedAdProvider> self = this;
  // Only notes the reward. It is paid in FinishVideo, after the ad has closed and game time runs
  // again.
  auto onRewarded = [self] {
    if (self) self->shouldReceiveReward = true;
  };
  auto onClosed = [self, onUserEarnedReward, onAdClosed] {
    if (self) self->Start(self->FinishVideo(onUserEarnedReward, onAdClosed));
  };
  Library.Show(onRewarded, onClosed);
}

Routine RewardedAdProvider::FinishVideo(Callback onUserEarnedReward, Callback onAdClosed) {
  Time::SetScale(1);
  isShowing = false;
  LoadInASecond();
  if (shouldReceiveReward) {
    // Waits a frame, so that the game's code doesn't run inside the library's callback.
    co_await NextFrame();
    if (onUserEarnedReward) onUserEarnedReward();
  }
  if (onAdClosed) onAdClosed();
}

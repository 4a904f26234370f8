#include "boot/ads/RewardedAdProvider.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"

namespace {

constexpr double kReloadSeconds = 30;  // of game time

}  // namespace

void RewardedAdProvider::Begin() {
  static Ref<RewardedAdProvider> instance;
  if (instance || !Library.Initialize) return;
  Node* node = Node::Make("Ads");
  Scene::Keep(node);
  instance = node->Add<RewardedAdProvider>();
  AdsController::Instance().adsControllers.push_back(instance.Get());
}

void RewardedAdProvider::OnStart() {
  Library.Initialize([self = Ref<RewardedAdProvider>(this)] {
    if (!self) return;
    self->isAdsReady = true;
    self->LoadSoon();
  });
}

void RewardedAdProvider::OnDestroy() { std::erase(AdsController::Instance().adsControllers, this); }

void RewardedAdProvider::LoadSoon() { timeStamp = Time::Game() - kReloadSeconds + 1; }

void RewardedAdProvider::OnFrame() {
  if (!isAdsReady || Time::Game() - timeStamp <= kReloadSeconds) return;
  timeStamp = Time::Game();
  if (!IsVideoRewardAdsReady()) LoadRewardedVideo();
}

void RewardedAdProvider::LoadRewardedVideo() {
  rewardedAd = false;
  Library.Load(RewardId, [self = Ref<RewardedAdProvider>(this)](const std::string& error) {
    if (!error.empty()) Log::Warning("Rewarded ad failed to load an ad with error : {}", error);
    if (self) self->rewardedAd = error.empty();
  });
}

void RewardedAdProvider::ShowVideoAds(std::function<void()> onReward,
                                      std::function<void()> onClosed) {
  onUserEarnedReward = std::move(onReward);
  onAdClosed = std::move(onClosed);
  shouldReceiveReward = false;
  if (!IsVideoRewardAdsReady()) return;
  timeStamp = Time::Game();
  Time::SetScale(0);
  Library.Show([this] { shouldReceiveReward = true; }, [this] { Start(Finish()); });
}

Routine RewardedAdProvider::Finish() {
  Time::SetScale(1);
  rewardedAd = false;
  LoadSoon();
  if (shouldReceiveReward) {
    // What the reward brings is no part of the library's notice.
    co_await NextFrame();
    if (onUserEarnedReward) onUserEarnedReward();
  }
  if (onAdClosed) onAdClosed();
}

#pragma once

#include "engine/scene/Component.h"
#include "features/ads/AdsController.h"

// The calls into an advertising library. A build that has one sets them.
struct AdLibrary {
  using Call = std::function<void()>;
  using OnLoad = std::function<void(bool isLoaded, const std::string& responseOrError)>;

  std::function<void(Call onReady)> Initialize;
  // Replaces the ad that was loaded before.
  std::function<void(const std::string& unitId, OnLoad onLoad)> Load;
  std::function<bool()> CanShow;
  // `onClosed` is called when the ad has left the screen, for whatever reason.
  std::function<void(Call onRewarded, Call onClosed)> Show;
};

// Keeps a rewarded video ready. The game stands still while one is on the screen.
class RewardedAdProvider : public Component, public IAdsInterface {
  COMPONENT(RewardedAdProvider, Component)
 public:
  static inline AdLibrary Library;
  static inline std::string RewardId;  // of the ad unit

  // Makes the one provider, which lasts through all scenes. Does nothing without a library.
  static void Install();

  bool IsVideoRewardAdsReady() const override { return isLoaded && Library.CanShow(); }
  bool HasVideos() const override { return hasVideos; }
  void LoadRewardedVideo() override;
  void ShowVideoAds(Callback onUserEarnedReward, Callback onAdClosed) override;

 protected:
  void OnStart() override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  void LoadInASecond();
  Routine FinishVideo(Callback onUserEarnedReward, Callback onAdClosed);

  double timeStamp = 0;  // game time from which the next reload is counted
  bool isAdsReady = false, isLoaded = false, isShowing = false, shouldReceiveReward = false;
  bool hasVideos = true;  // until a load fails
};

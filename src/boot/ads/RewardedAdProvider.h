#pragma once

#include "boot/ads/AdsController.h"
#include "engine/scene/Component.h"

// The advertising library, as the build that has one sets it.
struct AdLibrary {
  using Call = std::function<void()>;

  std::function<void(Call ready)> Initialize;
  // Takes the place of what was loaded before. Without an error it can be shown.
  std::function<void(const std::string& unitId, std::function<void(const std::string& error)> done)>
      Load;
  std::function<bool()> CanShow;
  // `over` is called when the ad has gone, however that came.
  std::function<void(Call rewarded, Call over)> Show;
};

// Keeps a rewarded video ready. The game stands still while one is on the screen.
class RewardedAdProvider : public Component, public IAdsInterface {
  COMPONENT(RewardedAdProvider, Component)
 public:
  static inline AdLibrary Library;
  static inline std::string RewardId;  // of the ad unit

  // Lives on a node of its own through all scenes. Does nothing without a library.
  static void Begin();

  bool IsVideoRewardAdsReady() const override { return rewardedAd && Library.CanShow(); }
  void ShowVideoAds(std::function<void()> onUserEarnedReward,
                    std::function<void()> onAdClosed) override;

 protected:
  void OnStart() override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  void LoadRewardedVideo();
  void LoadSoon();
  Routine Finish();

  std::function<void()> onUserEarnedReward, onAdClosed;
  double timeStamp = 0;
  bool isAdsReady = false, rewardedAd = false, shouldReceiveReward = false;
};

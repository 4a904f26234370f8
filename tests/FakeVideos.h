#pragma once

#include <utility>
#include <vector>

#include "features/ads/AdsController.h"

// Videos that can be played while this lives.
struct FakeVideos : IAdsInterface {
  bool isReady = true;
  Callback reward;  // of the video that plays

  FakeVideos() { AdsController::Instance().adsControllers.push_back(this); }
  ~FakeVideos() override { std::erase(AdsController::Instance().adsControllers, this); }

  bool HasVideos() const override { return true; }
  bool IsVideoRewardAdsReady() const override { return isReady; }
  void LoadRewardedVideo() override {}
  void ShowVideoAds(Callback onReward, Callback) override { reward = std::move(onReward); }
};

#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Object.h"
#include "foundation/Singleton.h"
#include "records/services/Ads.h"

// A source of ads. The kinds that it doesn't override are never ready.
class IAdsInterface {
 public:
  using Callback = std::function<void()>;

  virtual ~IAdsInterface() = default;
  virtual bool IsVideoRewardAdsReady() const = 0;
  // Whether it has videos to show. The next one may still be loading.
  virtual bool HasVideos() const { return IsVideoRewardAdsReady(); }
  virtual void LoadRewardedVideo() = 0;
  virtual void ShowVideoAds(Callback onUserEarnedReward, Callback onAdClosed) = 0;
  virtual bool IsInterstitialAdsReady() const { return false; }
  virtual void LoadInterstitial() {}
  virtual void ShowInterstitial(Callback /*onAdClosed*/) {}
  virtual void ShowBanner() {}
  virtual void HideBanner() {}
  virtual void ShowOpenAds(Callback /*onAdClosed*/) {}
  virtual bool IsOpenAdsReady() const { return false; }
};

// Knows the quotas of ads for each class of players. All players are of class 0.
class PlayerClassifyController : public Singleton<PlayerClassifyController> {
 public:
  int32_t GetPlayerClassifyLevel() const { return 0; }
  AdsSettings GetAdsSettings() const;

 private:
  friend class Singleton<PlayerClassifyController>;
  PlayerClassifyController();

  PlayerClassifyData classes;
};

// Shows ads from the last provider that has one ready, and counts rewarded videos: some have a
// daily quota and a cooldown.
class AdsController : public Singleton<AdsController> {
 public:
  using Callback = IAdsInterface::Callback;

  std::vector<IAdsInterface*> adsControllers;

  bool IsAdsActive() const { return true; }

  // Without videos, nothing that one would bring is offered: a <_VideoOffer/> hides its button, and
  // CountVideosLeft counts none. EVENT_AD_TIMES_FRESH tells of a change.
  bool HasVideos() const;
  bool IsRewardVideoAdsReady() const;
  // Neither callback runs when no video is ready.
  void ShowVideoReward(Callback onUserEarnedReward, Callback onAdClosed = {});

  // When no ad of these two kinds can be shown, the callback runs at once.
  bool IsInterstitialAdsReady() const;
  void ShowInterstitial(Callback onAdClosed);
  bool IsAppOpenAdReady() const;
  void ShowOpenAds(Callback onAdsClose);

  void ShowBanner();
  void HideBanner();

  bool CanShowAds(const std::string& name);
  void OnWatchAdsCompleted(const std::string& name);
  AdsData& GetAdsDataByName(const std::string& name);
  AdsSetting GetAdsSettingByName(const std::string& name) const;
  int32_t GetAdsCooldown(const std::string& name);  // seconds, at least 1
  void ResetAdsCount(const std::string& name) { GetAdsDataByName(name).adsCount = 0; }

 private:
  friend class Singleton<AdsController>;
  AdsController() = default;
  void OnSingletonInit() override;
  void SaveCounters() const;
  IAdsInterface* FindProvider(bool (IAdsInterface::*isReady)() const) const;

  std::string dataPath;
  List<Ptr<AdsSetting>> adsSettings;
  AdsDataCollection adsDataCollection;
  AdsData unknown;  // stands in for a name without a counter
};

// How many videos of a quota the player can still be offered. Red points and screens use it.
int32_t CountVideosLeft(int32_t quota, int32_t used);

#pragma once

#include <functional>
#include <string>
#include <vector>

#include "boot/records/Ads.h"
#include "engine/base/Object.h"
#include "foundation/Singleton.h"

class IAdsInterface {
 public:
  virtual ~IAdsInterface() = default;
  virtual bool IsVideoRewardAdsReady() const = 0;
  virtual void ShowVideoAds(std::function<void()> onUserEarnedReward,
                            std::function<void()> onAdClosed) = 0;
};

// Shows videos that earn a reward, and counts them: some kinds have a number for each day and a
// pause between two.
class AdsController : public Singleton<AdsController> {
 public:
  std::vector<IAdsInterface*> adsControllers;

  bool IsRewardVideoAdsReady() const;
  // Without one that is ready nothing happens.
  void ShowVideoReward(std::function<void()> onUserEarnedReward,
                       std::function<void()> onAdClosed = {});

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
  void Save() const;

  std::string dataPath;
  List<Ptr<AdsSetting>> settings;
  AdsDataCollection adsDataCollection;
  AdsData unknown;  // stands in for a name without a counter
};

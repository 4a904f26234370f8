#pragma once

#include "engine/base/Reflect.h"

struct AdsData {
  std::string adsName;
  int32_t adsCount = 0;     // today
  double adsTimeStamp = 0;  // last watch, in seconds since 2000 by the local clock; 0 for never
  FIELDS(adsName, adsCount, adsTimeStamp)
};

struct AdsDataCollection {
  List<Ptr<AdsData>> adsCollection;
  FIELDS(adsCollection)
};

struct AdsSetting {
  std::string adsName;
  int32_t adsQuota = 0;     // per day
  int32_t adsCooldown = 0;  // seconds
  FIELDS(adsName, adsQuota, adsCooldown)
};

struct AdsSettings {
  List<Ptr<AdsSetting>> adsSettings;
  FIELDS(adsSettings)
};

struct PlayerClassifyData {
  List<int32_t> levelThresholds = {1};
  List<Ptr<AdsSettings>> adsSettingsCollection;  // by player class
  FIELDS(levelThresholds, adsSettingsCollection)
};

/*
 * Decides whether a kind of ad may be shown, by comparing its settings with a saved counter of
 * views. OnSingletonInit loads both and gives each setting a counter, CanShowAds checks quota and
 * cooldown, and OnWatchAdsCompleted counts a view and saves. The video itself is left to the
 * providers in adsControllers.
 */
#include "boot/ads/AdsController.h"

#include <algorithm>
#include <cstring>

#include "engine/assets/Assets.h"
#include "engine/base/Calendar.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "engine/json/Json.h"
#include "foundation/utils/Lookups.h"

namespace {

constexpr int64_t kYear2000 = 946'684'800;

// Time stamps are seconds after kYear2000, and DateOf adds that start again to get a date.
double Now() { return double(Calendar::Now().seconds - kYear2000); }
DateTime DateOf(double seconds) { return {int64_t(seconds) + kYear2000}; }

// The file holds one text as [MS-NRBF] does: a header, the text behind its length, an end.
constexpr std::string_view kHeader("\0\1\0\0\0\xFF\xFF\xFF\xFF\1\0\0\0\0\0\0\0\6\1\0\0\0", 22);
constexpr char kEnd = 11;

// The length is written seven bits at a time, lowest first, with the top bit set on each byte but
// the last. For 300 bytes the loop writes 0xAC (the low byte of 300 | 128), and then 300 >> 7 = 2
// ends it.
std::string Wrap(const std::string& text) {
  std::string bytes(kHeader);
  size_t length = text.size();
  for (; length > 127; length >>= 7) bytes += char(length | 128);
  return bytes + char(length) + text + kEnd;
}

// Empty when damaged.
std::string Unwrap(std::string_view bytes) {
  if (!bytes.starts_with(kHeader)) return "";
  bytes.remove_prefix(kHeader.size());
  size_t length = 0;
  // Reads five length bytes at most, with shifts 0 to 28, so damaged bytes can't shift too far.
  // 0xAC 0x02 gives 44 + (2 << 7) = 300.
  for (int shift = 0; !bytes.empty() && shift < 35; shift += 7) {
    uint8_t part = uint8_t(bytes[0]);
    bytes.remove_prefix(1);
    length |= size_t(part & 127) << shift;
    if (part < 128) break;
  }
  // The size is compared first, so that bytes[length] exists when it is read.
  bool whole = bytes.size() > length && bytes[length] == kEnd;
  return whole ? std::string(bytes.substr(0, length)) : "";
}

}  // namespace

void AdsController::OnSingletonInit() {
  auto classes = Utils::ToJson<PlayerClassifyData>(Assets::Read("player_classify_data"));
  if (classes && !classes->adsSettingsCollection.empty())
    settings = classes->adsSettingsCollection[0]->adsSettings;

  // Without a preferences folder the path stays empty, and Save then does nothing: the counts last
  // only as long as the program runs.
  dataPath = Preferences::Folder().empty() ? "" : Preferences::Folder() + "/ads_data.dat";
  auto bytes = Files::Read(dataPath);
  if (bytes && !Json::Read(Unwrap(*bytes), adsDataCollection)) {
    Log::Warning("{} is damaged: the count of ads begins anew", dataPath);
    adsDataCollection = {};
  }
  // Counters from the file stay, even when their setting is gone. Settings without a counter get a
  // new one.
  auto& counters = adsDataCollection.adsCollection.Edit();
  for (auto& each : settings) {
    auto fits = [&](auto& counter) { return counter->adsName == each->adsName; };
    if (std::ranges::none_of(counters, fits)) counters.push_back(New<AdsData>(each->adsName));
  }
  Save();
}

void AdsController::Save() const {
  if (!dataPath.empty()) Files::Write(dataPath, Wrap(Json::Write(adsDataCollection)));
}

bool AdsController::IsRewardVideoAdsReady() const {
  return std::ranges::any_of(adsControllers,
                             [](auto* each) { return each->IsVideoRewardAdsReady(); });
}

void AdsController::ShowVideoReward(std::function<void()> onUserEarnedReward,
                                    std::function<void()> onAdClosed) {
  // Searches from the back, so of several ready providers the one registered last shows the video.
  auto ready = std::find_if(adsControllers.rbegin(), adsControllers.rend(),
                            [](auto* each) { return each->IsVideoRewardAdsReady(); });
  if (ready != adsControllers.rend())
    (*ready)->ShowVideoAds(std::move(onUserEarnedReward), std::move(onAdClosed));
}

AdsSetting AdsController::GetAdsSettingByName(const std::string& name) const {
  AdsSetting found{"default", 1, 1800};
  for (auto& each : settings)
    if (each->adsName == name) found = *each;
  return found;
}

AdsData& AdsController::GetAdsDataByName(const std::string& name) {
  for (auto& each : adsDataCollection.adsCollection)
    if (each->adsName == name) return *each;
  return unknown = {"default"};
}

bool AdsController::CanShowAds(const std::string& name) {
  auto setting = GetAdsSettingByName(name);
  auto& counter = GetAdsDataByName(name);
  DateTime today = Calendar::Now(), last = DateOf(counter.adsTimeStamp);
  // This reset stays in memory until the next Save.
  if (today.Month() != last.Month() || today.Day() != last.Day()) counter.adsCount = 0;
  // Both conditions must hold. After a view at second 1000 with a cooldown of 1800, second 2800 is
  // still too early and 2801 is allowed.
  return counter.adsCount < setting.adsQuota && Now() - counter.adsTimeStamp > setting.adsCooldown;
}

void AdsController::OnWatchAdsCompleted(const std::string& name) {
  auto& counter = GetAdsDataByName(name);
  ++counter.adsCount;
  counter.adsTimeStamp = Now();
  Save();
}

// After a view at second 1000 with a cooldown of 1800, second 2500 gives 1300. From 2799 on the
// result stays 1, so it can't tell that the pause is over; CanShowAds can.
int32_t AdsController::GetAdsCooldown(const std::string& name) {
  double end = GetAdsDataByName(name).adsTimeStamp + GetAdsSettingByName(name).adsCooldown;
  return int32_t(std::max(1.0, end - Now()));
}

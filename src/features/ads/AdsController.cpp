/*
 * Chooses a provider for each ad and keeps a counter of watched ads per name. The settings come
 * from the player's class, and the counters from a file that OnSingletonInit reads and completes.
 * CanShowAds weighs a counter against its setting, and OnWatchAdsCompleted raises the counter and
 * saves it. CanShowAds is also what starts a new day's count, so it has to be asked before a
 * completed ad is noted. Showing an ad doesn't touch the counters; that is left to the caller.
 */
#include "features/ads/AdsController.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/base/Acting.h"
#include "engine/base/Calendar.h"
#include "engine/base/Preferences.h"
#include "engine/base/Saves.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "foundation/utils/TimeAndNonceUtils.h"
#include "records/CountLeft.h"
#include "ui/common/CommonAlertUIView.h"

namespace {

constexpr double kNoAdsTimestamp = -45, kInterstitialSpacing = 30;  // seconds of game time

double SecondsSince2000() {
  double fraction = double(Time::UnixMilliseconds() % 1000) / 1000;
  return TimeAndNonceUtils::ConvertToUnixTime(Calendar::Now()) + fraction;
}

// The file holds one text in the format [MS-NRBF]: a header, the length, the text, an end mark.
constexpr std::string_view kHeader("\0\1\0\0\0\xFF\xFF\xFF\xFF\1\0\0\0\0\0\0\0\6\1\0\0\0", 22);
constexpr char kEnd = 11;

std::string WrapCounters(const std::string& text) {
  std::string bytes(kHeader);
  size_t length = text.size();
  // Writes the length seven bits at a time, the lowest first, with the high bit set while more
  // follow. A length of 300 gives the bytes 172 and 2.
  for (; length > 127; length >>= 7) bytes += char(length | 128);
  return bytes + char(length) + text + kEnd;
}

// Returns an empty text when the file is damaged.
std::string UnwrapCounters(std::string_view bytes) {
  if (!bytes.starts_with(kHeader)) return "";
  bytes.remove_prefix(kHeader.size());
  size_t length = 0;
  // Reverses the loop in WrapCounters: 172 and 2 give 44 + 2 * 128 = 300. The limit on the shift
  // stops after five bytes, so a damaged length can't run on.
  for (int shift = 0; !bytes.empty() && shift < 35; shift += 7) {
    uint8_t part = uint8_t(bytes[0]);
    bytes.remove_prefix(1);
    length |= size_t(part & 127) << shift;
    if (part < 128) break;
  }
  // The comparison is strict because the end mark needs one byte after the text. It also keeps the
  // index in range when the length is damaged.
  bool whole = bytes.size() > length && bytes[length] == kEnd;
  return whole ? std::string(bytes.substr(0, length)) : "";
}

bool ShowVideoIfReady(const std::function<void()>& onReward) {
  auto& ads = AdsController::Instance();
  // The result tells the caller whether a video was begun; with false, onReward is never called.
  if (!ads.IsRewardVideoAdsReady()) return false;
  ads.ShowVideoReward(onReward);
  return true;
}

// These hooks link the dialog to the ads. Both ask for the controller only when they are called,
// so it isn't created during static initialization.
const OnHook showVideo(WatchAdConfirmDialogUIView::ShowVideo, ShowVideoIfReady);
const OnHook hasVideos(WatchAdConfirmDialogUIView::HasVideos,
                       [] { return AdsController::Instance().HasVideos(); });

}  // namespace

PlayerClassifyController::PlayerClassifyController() {
  Json::Read(Assets::Read("player_classify_data"), classes);
}

AdsSettings PlayerClassifyController::GetAdsSettings() const {
  auto& sets = classes.adsSettingsCollection;
  size_t level = GetPlayerClassifyLevel();
  // A level without an entry, as when the data couldn't be read, gives default settings.
  return level < sets.size() ? *sets[level] : AdsSettings();
}

void AdsController::OnSingletonInit() {
  adsSettings = PlayerClassifyController::Instance().GetAdsSettings().adsSettings;
  dataPath = Preferences::Folder().empty() ? "" : Preferences::Folder() + "/ads_data.dat";
  auto read = [this](const std::string& file) {
    // Each reading starts from an empty collection, so that nothing from an earlier attempt is
    // mixed in.
    adsDataCollection = {};
    return Json::Read(UnwrapCounters(file), adsDataCollection, {.dropNullRecords = true});
  };
  // A failed reading may have filled part of the collection, so it is emptied once more.
  if (!Saves::Read(dataPath, read)) adsDataCollection = {};
  auto& counters = adsDataCollection.adsCollection.Edit();
  size_t stored = counters.size();
  // Gives a new counter to each setting that has none. Counters already stored keep their values,
  // and those without a setting stay too. The file is written only if one was added.
  for (auto& each : adsSettings) {
    auto fits = [&](auto& counter) { return counter->adsName == each->adsName; };
    if (std::ranges::none_of(counters, fits)) counters.push_back(New<AdsData>(each->adsName));
  }
  if (counters.size() > stored) SaveCounters();
}

void AdsController::SaveCounters() const {
  // Without a preferences folder the path is empty, and the counters last only as long as the
  // program runs.
  if (!dataPath.empty()) Saves::Write(dataPath, WrapCounters(Json::Write(adsDataCollection)));
}

IAdsInterface* AdsController::FindProvider(bool (IAdsInterface::*isReady)() const) const {
  // Searches from the back, so a provider added later takes precedence over the earlier ones when
  // both are ready.
  auto found = std::find_if(adsControllers.rbegin(), adsControllers.rend(), std::mem_fn(isReady));
  return found == adsControllers.rend() ? nullptr : *found;
}

bool AdsController::HasVideos() const { return FindProvider(&IAdsInterface::HasVideos); }

bool AdsController::IsRewardVideoAdsReady() const {
  return FindProvider(&IAdsInterface::IsVideoRewardAdsReady);
}

void AdsController::ShowVideoReward(Callback onUserEarnedReward, Callback onAdClosed) {
  // What the video brings still follows from the tap that has begun it.
  auto onReward = [cause = Acting::Now(), earn = std::move(onUserEarnedReward)] {
    Acting acting(cause);
    earn();
  };
  if (auto* provider = FindProvider(&IAdsInterface::IsVideoRewardAdsReady))
    provider->ShowVideoAds(onReward, std::move(onAdClosed));
}

bool AdsController::IsInterstitialAdsReady() const {
  return FindProvider(&IAdsInterface::IsInterstitialAdsReady);
}

void AdsController::ShowInterstitial(Callback onAdClosed) {
  auto* provider = FindProvider(&IAdsInterface::IsInterstitialAdsReady);
  if (provider && Time::Game() - kNoAdsTimestamp > kInterstitialSpacing) {
    provider->ShowInterstitial(std::move(onAdClosed));
  } else if (onAdClosed) {
    onAdClosed();
  }
}

bool AdsController::IsAppOpenAdReady() const {
  return FindProvider(&IAdsInterface::IsOpenAdsReady);
}

void AdsController::ShowOpenAds(Callback onAdsClose) {
  if (auto* provider = FindProvider(&IAdsInterface::IsOpenAdsReady)) {
    provider->ShowOpenAds(std::move(onAdsClose));
  } else if (onAdsClose) {
    onAdsClose();
  }
}

void AdsController::ShowBanner() {
  // Banners have no readiness check and go to the first provider, unlike the other kinds, which
  // prefer the last. HideBanner must address the same one.
  if (!adsControllers.empty()) adsControllers.front()->ShowBanner();
}

void AdsController::HideBanner() {
  if (!adsControllers.empty()) adsControllers.front()->HideBanner();
}

AdsSetting AdsController::GetAdsSettingByName(const std::string& name) const {
  // A name without a setting keeps this fallback. The loop runs to the end, so of two settings
  // with the same name the later one counts.
  AdsSetting found{"default", 1, 1800};
  for (auto& each : adsSettings)
    if (each->adsName == name) found = *each;
  return found;
}

AdsData& AdsController::GetAdsDataByName(const std::string& name) {
  for (auto& each : adsDataCollection.adsCollection) {
    if (each->adsName != name) continue;
    // A time that lies ahead was noted while the clock was wrong. A damaged file may hold any.
    if (each->adsTimeStamp < 0 || each->adsTimeStamp > SecondsSince2000()) each->adsTimeStamp = 0;
    return *each;
  }
  return unknown = {"default"};
}

bool AdsController::CanShowAds(const std::string& name) {
  auto setting = GetAdsSettingByName(name);
  auto& counter = GetAdsDataByName(name);
  DateTime today = Calendar::Now(),
           last = TimeAndNonceUtils::ConvertFromUnixTime(counter.adsTimeStamp);
  // The count starts again when the question is first asked on another day. This changes only
  // memory; the file follows with the next save.
  if (today.Month() != last.Month() || today.Day() != last.Day()) counter.adsCount = 0;
  // The cooldown has to be exceeded: with 1800 seconds, an ad is still refused exactly 1800
  // seconds after the last one. A time of 0 lies so far back that it doesn't hold up the first ad.
  return counter.adsCount < setting.adsQuota &&
         SecondsSince2000() - counter.adsTimeStamp > setting.adsCooldown;
}

void AdsController::OnWatchAdsCompleted(const std::string& name) {
  auto& counter = GetAdsDataByName(name);
  ++counter.adsCount;
  counter.adsTimeStamp = SecondsSince2000();
  SaveCounters();
}

int32_t AdsController::GetAdsCooldown(const std::string& name) {
  double end = GetAdsDataByName(name).adsTimeStamp + GetAdsSettingByName(name).adsCooldown;
  // With a cooldown of 1800 seconds and an ad watched 100 seconds ago, this gives 1700. Once the
  // cooldown is over it stays at 1, so a 1 doesn't prove that there is still a wait.
  return int32_t(std::max(1.0, end - SecondsSince2000()));
}

int32_t CountVideosLeft(int32_t quota, int32_t used) {
  return AdsController::Instance().HasVideos() ? CountLeft(quota, used) : 0;
}

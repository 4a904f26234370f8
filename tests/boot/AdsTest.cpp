/*
 * Checks the limits on ads, the file that keeps their counters, the choice among providers and the
 * course of a rewarded video. One fixture sets the clock by hand and keeps the counters in a
 * temporary folder. Another puts a fake ad library in place that stores its callbacks, which the
 * test then calls when it chooses. The last two tests play a real game through scripts and watch
 * the video on the screen. A shown video sets the time scale to 0, so the tests also check that
 * its end restores it.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "boot/ads/RewardedAdProvider.h"
#include "data/DataManager.h"
#include "engine/assets/Assets.h"
#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "engine/base/Saves.h"
#include "engine/base/Time.h"
#include "engine/scene/Scene.h"
#include "tests/Fixture.h"
#include "ui/KeyActions.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

constexpr int64_t kNoon = 1'709'812'800;  // 7 March 2024

struct AdsTest : CleanTest {
  std::string folder = TempFolder();
  int64_t now = kNoon;

  AdsTest() {
    Assets::Open("build/package");
    Preferences::Open(folder);
    Pass(0);
    // The controller is one object for the whole process, so it must drop the counters of an
    // earlier test before this folder's are read.
    Ads().Dispose();
  }
  static AdsController& Ads() { return AdsController::Instance(); }
  // Pass(0) only sets the clock to `now`, which counts seconds while Time wants milliseconds.
  void Pass(int64_t seconds) { Time::SetUnixMilliseconds((now += seconds) * 1000); }
};

// The pause lasts one second longer than adsCooldown: after exactly that many seconds
// GetAdsCooldown still says 1. Once the quota is used up, waiting out the pause no longer helps,
// but a day later the ad can be shown again.
TEST_F(AdsTest, CountAndPauseLimitThem) {
  const char* name = "treasure_box";
  auto setting = Ads().GetAdsSettingByName(name);
  for (int i = 0; i < setting.adsQuota; ++i) {
    EXPECT_TRUE(Ads().CanShowAds(name));
    Ads().OnWatchAdsCompleted(name);
    Pass(setting.adsCooldown);
    EXPECT_FALSE(Ads().CanShowAds(name));
    EXPECT_EQ(Ads().GetAdsCooldown(name), 1);
    Pass(1);
  }
  EXPECT_FALSE(Ads().CanShowAds(name));
  Pass(86'400);
  EXPECT_TRUE(Ads().CanShowAds(name));
  Ads().OnWatchAdsCompleted("unheard of");
  EXPECT_TRUE(Ads().CanShowAds("unheard of"));
}

TEST_F(AdsTest, CountersAreKeptInTheirFile) {
  Ads().OnWatchAdsCompleted("treasure_box");
  std::string path = folder + "/ads_data.dat", file = Files::Read(path).value();
  // The length has to be given, because the literal begins with a zero byte. Without it the string
  // would be empty, and every file would start with that.
  EXPECT_THAT(file,
              StartsWith(std::string("\0\1\0\0\0\xFF\xFF\xFF\xFF\1\0\0\0\0\0\0\0\6\1\0\0\0", 22)));
  EXPECT_THAT(file, HasSubstr(R"({"adsCollection":[{"adsName":"treasure_box","adsCount":1,)"));
  EXPECT_EQ(file.back(), 11);
  // Without this the count would come from memory and prove nothing about the file.
  Ads().Dispose();
  EXPECT_EQ(Ads().GetAdsDataByName("treasure_box").adsCount, 1);

  Saves::FolderLock lock(folder);  // forgets the notices about damage when it ends
  std::string text = R"({"adsCollection":[null]})";
  // The first file lacks its last two bytes. The second is whole in its framing, with the same 22
  // bytes, the text's length of 24 in one byte, the text and the closing 11, but its list holds a
  // null. Both must read as no ads watched.
  for (auto& damaged : {file.substr(0, file.size() - 2),
                        file.substr(0, 22) + char(text.size()) + text + char(11)}) {
    Files::Write(path, damaged);
    Ads().Dispose();
    EXPECT_EQ(Ads().GetAdsDataByName("treasure_box").adsCount, 0);
  }
}

// Has every kind of ad, and notes which it was asked to show.
struct FakeAds : IAdsInterface {
  bool isReady = true;
  std::string shown;

  bool IsVideoRewardAdsReady() const override { return isReady; }
  bool IsInterstitialAdsReady() const override { return isReady; }
  bool IsOpenAdsReady() const override { return isReady; }
  void LoadRewardedVideo() override {}
  // The callbacks are left alone, so whatever the test counts as closed comes from AdsController
  // itself.
  void ShowVideoAds(Callback, Callback) override { shown += "video "; }
  void ShowInterstitial(Callback) override { shown += "interstitial "; }
  void ShowOpenAds(Callback) override { shown += "open "; }
  void ShowBanner() override { shown += "banner "; }
};

// Both first and second are ready, and second wins because it comes later; third comes last but
// isn't ready. The banner goes to first, as a provider isn't asked whether a banner is ready.
TEST_F(AdsTest, TheLastReadyProviderShowsThem) {
  FakeAds first, second, third;
  third.isReady = false;
  Ads().adsControllers = {&first, &second, &third};
  int closed = 0;
  auto showAll = [&] {
    Ads().ShowVideoReward(nullptr, [&] { ++closed; });
    Ads().ShowInterstitial([&] { ++closed; });
    Ads().ShowOpenAds([&] { ++closed; });
  };
  showAll();
  Ads().ShowBanner();
  EXPECT_EQ(first.shown, "banner ");
  EXPECT_EQ(second.shown, "video interstitial open ");
  EXPECT_EQ(closed, 0);

  first.isReady = second.isReady = false;
  showAll();
  EXPECT_EQ(closed, 2) << "only a video that isn't there calls nobody back";
}

struct VideoTest : CleanTest {
  std::function<void()> ready, rewarded, over;
  AdLibrary::OnLoad loaded;
  std::vector<std::string> heard;

  VideoTest() {
    Scene::Clear();
    Time::Reset();
    RewardedAdProvider::Library = {
        .Initialize = [this](auto call) { ready = call; },
        .Load = [this](auto&, auto call) { loaded = call; },
        .CanShow = [] { return true; },
        .Show = [this](auto earned, auto gone) { rewarded = earned, over = gone; }};
    RewardedAdProvider::Install();
    Scene::Frame(1);
    // Initialize must have stored this callback by the end of the frame above, or the call would
    // throw.
    ready();
  }
  // The lambdas in Library hold `this`, so they mustn't outlive the test.
  ~VideoTest() override { RewardedAdProvider::Library = {}; }
  void Show() {
    AdsController::Instance().ShowVideoReward([this] { heard.push_back("reward"); },
                                              [this] { heard.push_back("closed"); });
  }
};

TEST_F(VideoTest, StopsTheGameAndRewardsWhoSawItAll) {
  auto& ads = AdsController::Instance();
  Show();
  EXPECT_TRUE(heard.empty() && !ads.IsRewardVideoAdsReady());
  Scene::Frame(2);
  loaded(false, "no ads today");
  EXPECT_FALSE(ads.IsRewardVideoAdsReady());
  Scene::Frame(31);
  loaded(true, "");
  EXPECT_TRUE(ads.IsRewardVideoAdsReady());

  Show();
  EXPECT_EQ(Time::Scale(), 0);
  EXPECT_FALSE(ads.IsRewardVideoAdsReady()) << "a second tap must not show a second video";
  over();
  EXPECT_EQ(Time::Scale(), 1);
  EXPECT_THAT(heard, ElementsAre("closed"));
  EXPECT_FALSE(ads.IsRewardVideoAdsReady());

  Scene::Frame(2);
  loaded(true, "");
  Show();
  rewarded();
  over();
  // A reward isn't handed out inside the library's callbacks: it and the closing are heard a frame
  // later, the reward first. The video that was left early above reported its closing at once.
  EXPECT_THAT(heard, ElementsAre("closed"));
  Scene::Frame(1);
  EXPECT_THAT(heard, ElementsAre("closed", "reward", "closed"));
}

struct StandInVideoTest : NewPlayerTest {};

// Changing the server ends the session while the video runs. The video has to vanish without a
// reward and give the time scale back, or the login would stand still.
TEST_F(StandInVideoTest, TheGameGoesOnWhenTheSessionEndsDuringIt) {
  ASSERT_TRUE(PassUntil([] { return AdsController::Instance().IsRewardVideoAdsReady(); }));
  bool isRewarded = false;
  AdsController::Instance().ShowVideoReward([&] { isRewarded = true; });
  Play("until VideoSeconds");
  EXPECT_EQ(Time::Scale(), 0);
  DataManager::Instance().ChangeServer();
  Play("until LoginUI\ngone VideoSeconds 1");
  EXPECT_EQ(Time::Scale(), 1);
  EXPECT_FALSE(isRewarded);
}

TEST_F(StandInVideoTest, BackLosesNoRewardButClosesAFinishedVideo) {
  ASSERT_TRUE(PassUntil([] { return AdsController::Instance().IsRewardVideoAdsReady(); }));
  bool isRewarded = false;
  AdsController::Instance().ShowVideoReward([&] { isRewarded = true; });
  Play("until VideoSeconds\nwait 1");
  // One second in, this must not end the video, so VideoCollectBtn still has to appear. The second
  // GoBack comes after that and closes the video with its reward.
  KeyActions::GoBack();
  Play("wait 0.5\nuntil VideoCollectBtn 6\nwait 0.6");
  KeyActions::GoBack();
  Play("gone VideoCollectBtn 1\nwait 0.2");
  EXPECT_TRUE(isRewarded);
}

}  // namespace

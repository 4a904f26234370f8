#include <gmock/gmock.h>

#include <filesystem>

#include "boot/ads/RewardedAdProvider.h"
#include "engine/assets/Assets.h"
#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "engine/base/Time.h"
#include "engine/scene/Scene.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

constexpr int64_t kNoon = 1'709'812'800;  // 7 March 2024

struct AdsTest : testing::Test {
  std::string folder = testing::TempDir() + "ads-test";
  int64_t now = kNoon;

  AdsTest() {
    Assets::Open("build/package");
    Preferences::Open(folder);
    Pass(0);
    Ads().Dispose();
  }
  ~AdsTest() override {
    Ads().Dispose();
    Preferences::Open("");
    std::filesystem::remove_all(folder);
    Time::Reset();
  }
  static AdsController& Ads() { return AdsController::Instance(); }
  void Pass(int64_t seconds) { Time::SetUnixMilliseconds((now += seconds) * 1000); }
};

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
  EXPECT_THAT(file,
              StartsWith(std::string("\0\1\0\0\0\xFF\xFF\xFF\xFF\1\0\0\0\0\0\0\0\6\1\0\0\0", 22)));
  EXPECT_THAT(file, HasSubstr(R"({"adsCollection":[{"adsName":"treasure_box","adsCount":1,)"));
  EXPECT_EQ(file.back(), 11);
  Ads().Dispose();
  EXPECT_EQ(Ads().GetAdsDataByName("treasure_box").adsCount, 1);

  Files::Write(path, file.substr(0, file.size() - 2));
  Ads().Dispose();
  EXPECT_EQ(Ads().GetAdsDataByName("treasure_box").adsCount, 0);
}

struct VideoTest : testing::Test {
  std::function<void()> ready, rewarded, over;
  std::function<void(const std::string&)> loaded;
  std::vector<std::string> heard;

  VideoTest() {
    Scene::Clear();
    Time::Reset();
    RewardedAdProvider::Library = {
        .Initialize = [this](auto call) { ready = call; },
        .Load = [this](auto&, auto call) { loaded = call; },
        .CanShow = [] { return true; },
        .Show = [this](auto earned, auto gone) { rewarded = earned, over = gone; }};
    RewardedAdProvider::Begin();
    Scene::Frame(1);
    ready();
  }
  ~VideoTest() override {
    Scene::Clear();
    RewardedAdProvider::Library = {};
    Time::Reset();
  }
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
  loaded("no ads today");
  EXPECT_FALSE(ads.IsRewardVideoAdsReady());
  Scene::Frame(31);
  loaded("");
  EXPECT_TRUE(ads.IsRewardVideoAdsReady());

  Show();
  EXPECT_EQ(Time::Scale(), 0);
  over();
  EXPECT_EQ(Time::Scale(), 1);
  EXPECT_THAT(heard, ElementsAre("closed"));
  EXPECT_FALSE(ads.IsRewardVideoAdsReady());

  Scene::Frame(2);
  loaded("");
  Show();
  rewarded();
  over();
  EXPECT_THAT(heard, ElementsAre("closed"));
  Scene::Frame(1);
  EXPECT_THAT(heard, ElementsAre("closed", "reward", "closed"));
}

}  // namespace

#include "data/ActivityManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/Preferences.h"
#include "features/ads/AdManager.h"
#include "features/talents/TalentMainUIView.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Props.h"
#include "records/Activities.h"
#include "records/Lookup.h"
#include "records/Settings.h"
#include "records/growth/Talent.h"
#include "tests/features/talents/TalentsFixture.h"
#include "ui/UIManager.h"

namespace {

using testing::ElementsAre;

struct SummonTest : TalentsFixture {
  void OpenSummon() { Play("open TalentMainUIContext \"Call\"\nuntil CallOneBtn"); }
  void SetFeathers(int64_t count) {
    PlayerOnServer().Add(Props::Feather, count - PlayerOnServer().Count(Props::Feather));
    Pass(0.1);
  }
  List<Ptr<AssertUpdate>> Draw(int32_t times) {
    List<Ptr<AssertUpdate>> reply;
    EXPECT_TRUE(Json::Read(Serve("GetTalent", {std::to_string(times)}), reply));
    return reply;
  }
  void WatchVideo() { Play("wait 1.2\ntap FreeBtn\nuntil VideoCollectBtn 6\ntap VideoCollectBtn"); }
  static int64_t SumCounts() {
    int64_t sum = 0;
    for (auto& text : TextsOn("card/countText")) sum += std::stoll(text);
    return sum;
  }
  int64_t CountFragments() {
    int64_t sum = 0;
    for (auto& row : ConfigManager::Instance().GetList<TalentConfig>())
      sum += PlayerOnServer().Count(row->FragmentId);
    return sum;
  }
};

TEST_F(SummonTest, TheServerDrawsByTheChancesThatTheRulesTell) {
  Play("open TalentCallDetailUIContext\nuntil wholeChance");
  auto few = TextsOn("fragmentsChance"), whole = TextsOn("wholeChance");  // the best quality first
  PlayerOnServer().line = nullptr;
  constexpr int32_t kCycles = 100, kOrdinary = kCycles * 49;
  std::map<std::pair<int32_t, int64_t>, int32_t> drawn;
  Server().Talent->GetTalentTimes = 0;
  for (int32_t cycle = 0; cycle < kCycles; ++cycle) {
    auto reply = Draw(50);
    for (size_t i = 0; i < 49; ++i)
      ++drawn[{Lookup<TalentConfig>(reply[i]->Id)->Quality, reply[i]->Count}];
    EXPECT_EQ(reply[49]->Count, 30);
    EXPECT_GE(Lookup<TalentConfig>(reply[49]->Id)->Quality, 3);
  }
  for (int32_t quality = 1; quality <= 4; ++quality) {
    auto expectShare = [&](int64_t count, const std::string& told) {
      double expected = std::stod(told) / 100 * kOrdinary;
      EXPECT_NEAR((drawn[{quality, count}]), expected, 4 * std::sqrt(expected)) << quality;
    };
    expectShare(3, few.at(size_t(4 - quality)));
    expectShare(30, whole.at(size_t(4 - quality)));
  }
}

TEST_F(SummonTest, ASummonThatCantBePaidTakesNothing) {
  SetFeathers(4);
  PlayerOnServer().Add(Props::Gems, 299 - PlayerOnServer().Count(Props::Gems));
  int64_t fragments = CountFragments();
  for (auto* times : {"10", "0", "101"}) RefusalOf("GetTalent", {times});
  EXPECT_EQ(PlayerOnServer().Count(Props::Feather), 4);
  EXPECT_EQ(CountFragments(), fragments);
}

TEST_F(SummonTest, CellsComeOneByOneAndAHundredAreMerged) {
  OpenSummon();
  int64_t before = CountFragments();
  Play("tap StrongCallBtn\nuntil teamIcon\nwait 0.7");
  EXPECT_EQ(TextsOn("card").size(), 3u);
  Pass(2.5);
  EXPECT_EQ(SumCounts(), CountFragments() - before);

  before = CountFragments();
  Play("tap StrongCall100Btn\nuntil btnMask\ntap btnMask\nwait 0.5");
  EXPECT_LE(TextsOn("card").size(), 16u);
  EXPECT_EQ(SumCounts(), CountFragments() - before);
  Play("tap btnMask\ngone GenisWishGainUIView");
  EXPECT_THAT(Logged("fairy_call", "summon"), ElementsAre("10 times", "100 times"));
}

TEST_F(SummonTest, AChangeOfTabsLosesNeitherTheResultNorTheButtons) {
  OpenSummon();
  Play("tap CallOneBtn\nuntil summoner\ntap HomeBtn\nwait 2.5\ntap CallBtn\nwait 0.6");
  EXPECT_EQ(TextsOn("card/countText").size(), 1u);
  Play("gone summoner\ntap SkipAnimationSelect\ntap CallOneBtn\nuntil teamIcon 0.3");
  EXPECT_TRUE(Settings().IsSkipAnimationSelectInCallGenie);
}

TEST_F(SummonTest, ATickForOneSummonDoesNotCoverAHundred) {
  SetFeathers(0);
  OpenSummon();
  Play("tap SkipAnimationSelect\ntap CallOneBtn\nuntil btnCancel\nwait 0.6\ntap btnCancel");
  EXPECT_TRUE(Sent("GetTalent").empty());
  Play("tap CallOneBtn\nuntil tglNoTips\nwait 0.3\ntap tglNoTips\ntap btnConfirm\nwait 0.7");
  Play("expect sent GetTalent 1\ntap CallOneBtn\nexpect sent GetTalent 1\nexpect synced");
  EXPECT_EQ(Client().GetPropsCount(Props::Gems), 24'800 - 2 * 50);
  Play("wait 0.7\nexpect StrongCall100Btn 5000\ntap StrongCall100Btn\nuntil \"You have 24700\"");
  Play("wait 0.3\ntap btnCancel\nwait 0.3");
  EXPECT_TRUE(Sent("GetTalent").empty());

  Play("give 10002 -24000\ntap StrongCall100Btn\nuntil btnConfirm\nwait 0.3\ntap btnConfirm");
  Play("until BackpackPropsGuideUIView");
  EXPECT_TRUE(Sent("GetTalent").empty());
}

TEST_F(SummonTest, AVideoGivesOneDrawAndARefusedOneIsntCounted) {
  OpenSummon();
  Play("server refuse GetTalentByAd 1");
  WatchVideo();
  Play("expect sent GetTalentByAd\nwait 0.2\nexpect FreeText \"(3/3)\"");

  WatchVideo();
  AdManager::Instance().FinshAdCallback(1);
  Play("wait 0.5\nexpect FreeText \"(2/3)\"\nexpect synced");
  EXPECT_EQ(Sent("GetTalentByAd").size(), 1u);
  EXPECT_THAT(Logged("ads_rewarded_complete", "source"), ElementsAre("free_elf", "free_elf"));
}

TEST_F(SummonTest, VideoDrawsRunOutAndComeBackTheNextDay) {
  for (int i = 0; i < 3; ++i) Serve("GetTalentByAd", {"1"});
  EXPECT_EQ(RefusalOf("GetTalentByAd", {"1"}), "No free summons are left today");
  Play("server reinit\nexpect synced");
  OpenSummon();
  EXPECT_FALSE(HasDot(RedPointConst::Territory_Genie_CALL_AD));
  auto& look = FindVisible("FreeBtn")->Get<Image>()->Sprite();
  auto& paidLook = FindVisible("StrongCallBtn")->Get<Image>()->Sprite();
  Play("tap FreeBtn\nuntil \"No free uses are left today\"");
  EXPECT_EQ(look->name, "button_primary_off");
  EXPECT_EQ(paidLook->name, "button_primary");
  Play("skip 1d\nwait 0.5\nexpect synced");
  Play("expect FreeText \"(3/3)\"");
  EXPECT_TRUE(HasDot(RedPointConst::Territory_Genie_CALL_AD));
  EXPECT_EQ(look->name, "button_primary");
  EXPECT_EQ(paidLook->name, "button_second");
}

TEST_F(SummonTest, ButtonsWaitForASlowServerAndOutliveALostRequest) {
  OpenSummon();
  Play("server drop GetTalent 1\ntap CallOneBtn\nwait 0.6");
  FindNodes("StrongCallBtn").at(0)->Get<Button>()->Click();
  Play("wait 12\nserver null GetTalent 1\ntap CallOneBtn\nwait 2.5\nexpect synced");
  EXPECT_THAT(Sent("GetTalent"), ElementsAre("1", "1"));
  EXPECT_TRUE(FindNodes("StrongCallBtn").at(0)->Get<Button>()->Interactable());
}

TEST_F(SummonTest, PopularityIsShownOnlyWhileTheTheaterRuns) {
  OpenSummon();
  auto theater = New<ActivityData>();
  *theater = {.Id = 7101, .StartCountdown = 500, .EndCountdown = 900};
  ActivityManager::Instance().SetActivityDictionary(theater);
  Play("tap SkipAnimationSelect\ntap CallOneBtn\nwait 1.5\ngone TalentFireBar 0");

  theater->StartCountdown = 0;
  Server().Talent->GetTalentTimes = 49;
  Play("tap CallOneBtn\nwait 1.5");
  EXPECT_THAT(TextsOn("AddFireText"), ElementsAre(testing::AnyOf("+30", "+40")));
  Play("tap StrongCall100Btn\nwait 1.5\ngone TalentFireBar 0");
}

TEST_F(SummonTest, TheOlderScreenCountsItsFreeDrawsOnTheDevice) {
  SetFeathers(0);
  Play("open TalentMainUIContext\nopen TalentCallUIContext\nuntil BagBtn\nwait 0.3");
  Play("tap FreeBtn\nuntil ClickPropBtn\nwait 0.3\ntap panel/CloseBtn\nwait 0.3");
  EXPECT_TRUE(Sent("GetTalent").empty());
  SetFeathers(6);
  Play(
      "server refuse GetTalent 1\ntap FreeBtn\nwait 0.6\nexpect FreeText \"Today's summons: 2/2\"");
  for (int i = 0; i < 2; ++i)
    Play("tap FreeBtn\nuntil CloseTips\ntap CloseBtn\ngone TalentGetUIView");
  Play("tap FreeBtn\nuntil \"Free summons have been used up\"");
  EXPECT_EQ(Preferences::GetInt("TalentFreeCallTimes" + Client().RoleId, 2), 0);
  Play("tap StrongCallBtn\nuntil ClickPropBtn\nwait 0.3\ntap panel/CloseBtn");

  Play("give 10009 2\nwait 0.6\ntap StrongCallBtn\nexpect sent GetTalent 5\nuntil ItemGrid");
  Play("wait 1.4\ngone CloseTips 0\nuntil CloseTips 0.4\ntap CallBtn\nexpect sent GetTalent 1");
  Play("wait 1\nexpect synced\ntap CallBtn\ngone TalentGetUIView");
  Play("until ClickPropBtn\nwait 0.3\ntap panel/CloseBtn\nwait 0.3\ntap CloseBtn");
  EXPECT_FALSE(UIManager::Instance().Has<TalentMainUIContext>());
  Play("open TalentGetUIContext []\nuntil CloseTips 0.2");
}

}  // namespace

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <set>
#include <tuple>

#include "driver/Gallery.h"
#include "driver/Sight.h"
#include "driver/guided/Cues.h"
#include "engine/base/Acting.h"
#include "engine/base/EventBus.h"
#include "engine/base/Time.h"
#include "engine/scene/Scene.h"
#include "engine/ui/QuickButton.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Views.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "tests/Fixture.h"
#include "ui/KeyActions.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"

namespace {

std::vector<const ComponentClass*> Results() {
  auto screens = Gallery::Screens();
  std::erase_if(screens, [](const ComponentClass* each) {
    std::unique_ptr<Component> made(each->make());
    return dynamic_cast<UIContext&>(*made).Row().Kind != ScreenKind::Gain;
  });
  return screens;
}

// On the first two, keys find no main button. That of the third pays for another draw, and that of
// the last begins the lost fight again, so both wait until the player rests.
const std::set<std::string_view> kLeftByFingerOnly = {
    "RuneInscriptRewardUIContext", "WorldBossBattleAccountUIContext", "TalentGetUIContext",
    "AdventureFailuresUIContext"};

struct BusyFingerLongTest : VeteranTest, testing::WithParamInterface<const ComponentClass*> {};

// The main button is the one below an eager finger.
TEST_P(BusyFingerLongTest, SeesAResultAndGetsThroughIt) {
  const ComponentClass& screen = *GetParam();
  if (Gallery::FeatureOf(screen).empty() || kLeftByFingerOnly.contains(screen.name)) return;
  std::unique_ptr<Component> made(screen.make());
  auto attributes = Views::RootAttributes(dynamic_cast<UIContext&>(*made).Row().AssetKey);
  std::ranges::replace(attributes["before"], ';', '\n');
  Play(attributes["before"] + "\nwait 1");
  UIManager::Instance().RemoveAll();
  Cause tap = Acting::TapOn(Scene::Root());
  for (int i = 0; i < 12; ++i) {
    KeyActions::PressMainButton();
    Pass(0.25);
  }
  UIManager::Instance().RemoveAll();
  Ref<UIContext> result;
  {
    Acting acting(tap);
    result =
        UIManager::Instance().OpenScreen(screen.name, Gallery::ReadSample(attributes["sample"]));
  }
  ASSERT_TRUE(PassUntil([&] { return result && result->GetView(); }, 3));
  double opened = Time::Real();
  do KeyActions::PressMainButton();
  while (!PassUntil([&] { return !result; }, 0.2) && Time::Real() < opened + 20);
  EXPECT_GT(Time::Real() - opened, 0.5);
  EXPECT_LT(Time::Real() - opened, 20);
}

INSTANTIATE_TEST_SUITE_P(Each, BusyFingerLongTest, testing::ValuesIn(Results()),
                         [](auto& test) { return std::string(test.param->name); });

struct BusyFingerTest : VeteranTest {
  // Doesn't wait until the game takes taps again.
  void TapOnFor(double seconds, Vec2 place, double pause) {
    for (double end = Time::Real() + seconds; Time::Real() < end; Pass(pause)) TapNow(place);
  }
};

TEST_F(BusyFingerTest, GoesHomeFromALostFightByTappingOn) {
  auto& screens = UIManager::Instance();
  Play("wait 1");
  screens.OpenScreen("AdventureSuccessUIContext", Gallery::ReadSample(R"([{"10001": 1}])"));
  Play("until NextBen\nwait 1");
  Vec2 nextLevel = ScreenRect(*FindVisible("NextBen")).Center();
  TapOnFor(0.3, nextLevel, 0.3);
  screens.RemoveAll();
  Play("open AdventureFailuresUIContext\nuntil NextBtn");
  TapOnFor(2, nextLevel, 0.4);
  EXPECT_FALSE(FindVisible("AdventureFailuresUIView"));
  EXPECT_TRUE(Sent("StartAdventureBattle").empty());
}

TEST_F(BusyFingerTest, KeepsTheWindowOpenThatItHasOpened) {
  Launch({.size = Screen::kLargest});
  Play("start veteran\nwait 1");
  Vec2 mail = ScreenRect(*FindVisible("MailBtn")).Center();
  for (int i = 0; i < 40; ++i) {
    TapOnFor(0.3, mail, 0.3);
    EXPECT_TRUE(UIManager::Instance().hasUIOpen()) << i;
  }
  Pass(0.5);
  TapOnFor(0.3, mail, 0.3);
  EXPECT_FALSE(UIManager::Instance().hasUIOpen()) << "a calm tap beside the window closes it";
}

TEST_F(BusyFingerTest, LeavesAResultByTappingOnBesideIt) {
  Play("wait 1");
  auto& screens = UIManager::Instance();
  Vec2 bag = ScreenRect(*FindVisible("BackpackBtn")).Center();
  TapOnFor(0.3, bag, 0.3);
  screens.RemoveAll();
  Ref<UIContext> result =
      screens.OpenScreen("DKBaseFallenUIContext", Gallery::ReadSample(R"(["Fallen"])"));
  TapOnFor(0.5, bag, 0.3);
  EXPECT_TRUE(result);
  TapOnFor(2, bag, 0.3);
  EXPECT_FALSE(result);
}

TEST_F(BusyFingerTest, SeesEachScreenToWhichItGoesBack) {
  auto& screens = UIManager::Instance();
  // The territory closes by code of its own.
  for (auto [lower, upper] :
       {std::pair("ActivityMainUI", "AdventureRankUI"), {"TerritoryUI", "FairyUI"}}) {
    Play(fmt::format("open {}Context\nopen {}Context\nwait 1", lower, upper));
    std::string top = std::string(upper) + "View";
    Vec2 back = ScreenRect(*FindVisible(top)->Find("CloseBtn")).Center();
    TapOnFor(0.3, back, 0.15);
    EXPECT_FALSE(FindVisible(top));
    EXPECT_TRUE(screens.hasUIOpen()) << lower;
    TapOnFor(0.4, back, 0.2);
    EXPECT_FALSE(screens.hasUIOpen()) << lower;
    Pass(1);
  }
}

TEST_F(BusyFingerTest, LeavesAWindowAfterABubbleInIt) {
  Play("open DragonEggUpgradeUIContext\nwait 1\ntap UnlockPopupBtn\nuntil UnlockPopup\nwait 1");
  TapOnFor(0.9, {60, 300}, 0.3);
  EXPECT_FALSE(UIManager::Instance().hasUIOpen());
}

// The next row moves up below the finger.
TEST_F(BusyFingerTest, RejectsNobodyUnseenAndAcceptsOneAfterTheOther) {
  for (auto [button, command, pause, times] :
       {std::tuple("RejectBtn", "RejectUnionJoinApply", 0.3, 1),
        {"PassBtn", "PassUnionJoinApply", 0.3, 2},
        {"PassBtn", "PassUnionJoinApply", 0.6, 2}}) {
    Launch();
    Play(fmt::format("start veteran\nopen UnionApplyUIContext\nuntil {}\nwait 1", button));
    TapOnFor(1.1, ScreenRect(*FindVisible(button)).Center(), pause);
    EXPECT_EQ(Sent(command).size(), size_t(times)) << command;
    UIManager::Instance().RemoveAll();
  }
}

TEST_F(BusyFingerTest, RejectsNobodyWhoComesUpWithALateReply) {
  Play("open UnionApplyUIContext\nuntil RejectBtn\nwait 1");
  Play("server delay RejectUnionJoinApply 0.7 1");
  TapOnFor(1, ScreenRect(*FindVisible("RejectBtn")).Center(), 0.8);
  EXPECT_EQ(Sent("RejectUnionJoinApply").size(), 1u);
}

TEST_F(BusyFingerTest, HelpsOneMemberAfterTheOther) {
  Play("open UnionAssitanceUIContext\nuntil AssitBtn\nwait 1\nserver delay UnionAssist 0.2 4");
  for (int row : {1, 1, 2, 1}) {
    TapNow(TouchPoint("AssitBtn", row));
    Pass(0.35);
  }
  EXPECT_EQ(Sent("UnionAssist").size(), 4u);
}

// Whoever knows what his taps remove doesn't wait for the list.
TEST_F(BusyFingerTest, GoesOnInAListRightAfterARowHasGone) {
  Play("open UnionApplyUIContext\nuntil PassBtn\nwait 1");
  for (int i = 0; i < 3; ++i) {
    TapNow(TouchPoint("PassBtn"));
    Pass(0.35);
  }
  EXPECT_EQ(Sent("PassUnionJoinApply").size(), 3u);
  UIManager::Instance().RemoveAll();

  Play("tap MailBtn\nuntil \"Thanks for your help\"\nwait 1\ntap \"Thanks for your help\"");
  Play("until ReceiveBtn\ntap ReceiveBtn\nuntil RewardUIView\nwait 1\ntap CloseBtn\nwait 1");
  TapNow(TouchPoint("DeleteBtn"));
  Pass(0.35);
  TapNow(TouchPoint("\"Fresh from the oven\""));
  EXPECT_TRUE(PassUntil([] { return FindVisible("EmailDetailUIView"); }, 1));
}

TEST_F(BusyFingerTest, LeavesAVideoThatHasEnded) {
  Play("tap DragonBtn\nwait 1\ntap PurchaseBtn\nwait 1");
  Vec2 place = TouchPoint("FreeBtn");
  TapNow(place);
  ASSERT_TRUE(PassUntil([] { return FindVisible("VideoPlaying"); }, 1));
  int taps = 0;
  for (; Scene::Find("StandInVideo") && taps < 30; ++taps) {
    Pass(0.45);
    TapNow(place);
  }
  EXPECT_LT(taps, 16);
}

TEST_F(BusyFingerTest, RejectsNobodyWhoHasJustTakenAnothersPlace) {
  Play("open UnionApplyUIContext\nuntil RejectBtn\nwait 1");
  Vec2 place = ScreenRect(*FindVisible("RejectBtn")).Center();
  auto& applicants = Client().SelfUnionData->Applies;
  applicants.Edit().erase(applicants.Edit().begin());
  Events.Raise(GameEventDef::EVENT_UNION_UPDATE);
  for (size_t rejected : {0, 1}) {
    Pass(0.1);
    TapNow(place);
    Pass(0.8);
    EXPECT_EQ(Sent("RejectUnionJoinApply").size(), rejected);
  }
}

// The last pack of a kind sinks to the end, and the next one takes its place.
TEST_F(BusyFingerTest, BuysNoPackThatComesUpBelowIt) {
  Play("give 10201 100000\ntap DoingItem1014\nuntil GiftBtn\nwait 1\ntap GiftBtn\nwait 1");
  Play("tap BuyBtn 1\nuntil RewardUIView\nwait 1\ntap RewardUIView/CloseBtn\nwait 1");
  for (int pack : {1, 2}) {
    Play(fmt::format("tap BuyBtn {}\nuntil btnConfirm\nwait 1\ntap tglNoTips\nwait 1", pack));
    Play("tap btnConfirm\nuntil RewardUIView\nwait 1\ntap RewardUIView/CloseBtn\nwait 1");
  }
  Sent("DragonCrystalPay").clear();
  TapOnFor(1.3, TouchPoint("BuyBtn"), 0.5);
  EXPECT_EQ(Sent("DragonCrystalPay").size(), 1u);
}

// The pack lies below the answer, and its question doesn't come up any more. Until a late reply has
// come, a tap on the pack does nothing.
TEST_F(BusyFingerTest, BuysNoPackAnewOnlyBecauseItHasBoughtItBefore) {
  for (const char* server : {"clear", "delay DragonCrystalPay 1.5"}) {
    Launch({.size = {1080, 2160}});
    Play(
        "start veteran\nwait 2\ntap ShopBtn\nwait 2\ntap DiamondListContent/item 6\nuntil "
        "btnConfirm");
    Play("wait 1\ntap btnConfirm\nuntil RewardUIView\nwait 1\ntap RewardUIView/CloseBtn\nwait 1");
    Play("tap DiamondListContent/item 6\nuntil tglNoTips\nwait 1\ntap tglNoTips\nwait 1");
    Play(std::string("server ") + server);
    Sent("DragonCrystalPay").clear();
    TapOnFor(8, TouchPoint("btnConfirm"), 0.2);
    EXPECT_EQ(Sent("DragonCrystalPay").size(), 1u) << server;
  }
}

// The same button takes them, and its question doesn't come up any more.
TEST_F(BusyFingerTest, PaysNoGemsForAnItemThatItHasUsedUp) {
  Play("give 10009 -5000\ntap GenieBtn\nuntil CallBtn\ntap CallBtn\nwait 1");
  Play("tap SkipAnimationSelect\ntap CallOneBtn\nuntil tglNoTips\nwait 1\ntap tglNoTips");
  Play("tap btnConfirm\nwait 10\ngive 10009 3\nwait 1");
  int64_t gems = Client().GetPropsCount(Props::Gems);
  TapOnFor(6, TouchPoint("CallOneBtn"), 0.4);
  EXPECT_EQ(Client().GetPropsCount(Props::Feather), 0);
  EXPECT_EQ(Client().GetPropsCount(Props::Gems), gems);
}

TEST_F(BusyFingerTest, OpensARowRightAfterTheTabThatShowsIt) {
  Play("tap RoleInfoBtn\nwait 1\ntap runeStoneTabButton\nwait 1\ntap tglType_3\nwait 1");
  TapNow(TouchPoint("tglType_0"));
  Pass(0.35);
  TapNow(TouchPoint("content/item/btnOp"));
  EXPECT_TRUE(PassUntil([] { return FindVisible("RuneStoneDetailUIView"); }, 1));
}

// One "Claim" takes all rewards, and the tasks that aren't done yet move up.
TEST_F(BusyFingerTest, StaysWithItsTasksAfterTheLastClaim) {
  Play("open UnionTaskUIContext\nuntil GetContainerBtn\nwait 1");
  TapOnFor(6, TouchPoint("GetContainerBtn"), 0.45);
  EXPECT_TRUE(FindVisible("UnionTaskUIView"));
}

// Whoever looks needs no second tap.
TEST_F(BusyFingerTest, OpensWhatAClosedWindowHasCovered) {
  for (const char* below : {"TerritoryBtn", "RoleInfoBtn"}) {
    Vec2 place = TouchPoint(below);
    Play(fmt::format("tap {}\nwait 1", below));
    UIManager::Instance().RemoveAll();
    Play("wait 1\nopen SettingUIContext\nwait 1");
    TapNow(place);
    Pass(0.4);
    TapNow(place);
    Pass(0.5);
    EXPECT_FALSE(FindVisible("SettingUIView")) << below;
    EXPECT_TRUE(UIManager::Instance().hasUIOpen()) << below;
    UIManager::Instance().RemoveAll();
    Pass(1);
  }
}

// "Buy" would come up close to the prices in the middle of the shelf.
TEST_F(BusyFingerTest, CanBuyAtOnceWhereverThePriceStands) {
  Launch({.size = Screen::kLargest});
  Play("start veteran\ntap ShopBtn\nwait 1\ntap StoreTabButton\nwait 1");
  for (int ware = 1; ware <= 8; ++ware) {
    TapNow(TouchPoint("BuyBtn", ware));
    Pass(0.35);
    TapNow(TouchPoint("PurchaseBtn"));
    ASSERT_TRUE(PassUntil([] { return FindVisible("RewardUIView"); }, 2)) << ware;
    Play("wait 1\ntap RewardUIView/CloseBtn\nwait 1");
  }
}

TEST_F(BusyFingerTest, AnswersTwoQuestionsInARow) {
  bool isAgreed = false;
  auto askAgain = [&] {
    AskUnlessSilenced({.content = "Are you sure?", .onConfirm = [&] { isAgreed = true; }});
  };
  {
    Acting acting(Acting::TapOn(FindVisible("Egg")->Get<Button>()));
    AskUnlessSilenced({.content = "Really?", .onConfirm = askAgain});
  }
  for (const char* question : {"\"Really?\"", "\"Are you sure?\""}) {
    Play(fmt::format("until {}\nwait 0.5", question));
    TapNow(TouchPoint("btnConfirm"));
  }
  Pass(0.1);
  EXPECT_TRUE(isAgreed);
}

TEST_F(BusyFingerTest, RaisesNoQuantityUnseen) {
  Launch({.size = {1080, 2338}});
  Play("start veteran\ntap ShopBtn\nwait 1\ntap StoreTabButton\nwait 1");
  for (int ware = 1; ware <= 8; ++ware) {
    TapOnFor(2, TouchPoint("BuyBtn", ware), 0.4);
    Play("expect PurchaseAmountText 1\ntap CloseBtn\nwait 1");
  }
}

// The shop's offer opens only with the server's reply.
TEST_F(BusyFingerTest, FindsNoQuantityWhereItHasAskedForAnOffer) {
  Launch({.size = {1080, 2338}});
  Play("start veteran\nopen BackpackPropsGuideUIContext \"10010\" \"0\"\nuntil Source3\nwait 1");
  Vec2 go = ScreenRect(*FindVisible("Source3/ClickPropBtn")).Center();
  TapNow(go);
  Play("until AddBtn\nwait 0.5");
  EXPECT_GT(std::abs(ScreenRect(*FindVisible("AddBtn")).Center().y - go.y), 100);
}

// Whoever answers before he can have read the question answers again, also right after a result.
TEST_F(BusyFingerTest, BuysWithTheSecondTapWhenTheFirstWasTooEarly) {
  Play("tap ShopBtn\nwait 1");
  Vec2 price = TouchPoint("PayBtn", 2);
  for (int purchase : {1, 2}) {
    TapNow(price);
    for (double pause : {0.25, 0.35}) {
      Pass(pause);
      TapNow(TouchPoint("btnConfirm"));
    }
    ASSERT_TRUE(PassUntil([] { return FindVisible("RewardUIView"); }, 1)) << purchase;
    Pass(1);
    TapNow(price);
    Pass(0.4);
  }
}

TEST_F(BusyFingerTest, IsLedAstrayOnlyOnceWhenItLeavesAPage) {
  Launch({.size = {1080, 2338}});
  Play("start veteran\nwait 1");
  Play("tap UnionBtn\nuntil CloseBtn\nwait 1");
  Vec2 back = TouchPoint("CloseBtn");
  int openings = 0;
  for (int tap = 0; tap < 20; ++tap) {
    bool wasOpen = UIManager::Instance().hasUIOpen();
    TapNow(back);
    Pass(0.4);
    openings += !wasOpen && UIManager::Instance().hasUIOpen();
  }
  EXPECT_LE(openings, 1);
}

// "Hero" lies below the arrow, so it may get there instead, but not again and again.
TEST_F(BusyFingerTest, GetsHomeByTappingOn) {
  for (int taps : {3, 4, 7, 8, 12}) {
    Play("tap UnionBtn\nuntil CloseBtn\nwait 1");
    Vec2 back = TouchPoint("CloseBtn");
    for (int times = 0; times < 2 && UIManager::Instance().hasUIOpen(); ++times, Pass(1))
      for (int tap = 0; tap < taps; ++tap, Pass(0.45)) TapNow(back);
    EXPECT_FALSE(UIManager::Instance().hasUIOpen()) << taps;
    UIManager::Instance().RemoveAll();
    Play("wait 1");
  }
}

TEST_F(BusyFingerTest, SeldomReturnsToWhatItHasClosed) {
  Play("wait 1");
  std::map<std::string, Vec2> places;
  for (Node* control : FindControls(*Scene::Find("MainScene")))
    if (auto point = Cues::FindPointToTap(*control); point && !control->Get<QuickButton>())
      places[PathOf(*control)] = *point;
  int opened = 0;
  for (auto& [path, place] : places) {
    Launch();
    Play("start veteran\nwait 1");
    auto& open = UIManager::Instance().Contexts();
    int openings = 0;
    for (int tap = 0; tap < 30; ++tap) {
      bool wasOpen = !open.empty();
      TapOnFor(0.25, place, 0.25);
      openings += !wasOpen && !open.empty();
    }
    EXPECT_LE(openings, 4) << path;
    opened += openings;
  }
  EXPECT_GT(opened, 20);
}

}  // namespace

#include <random>

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "driver/Sight.h"
#include "engine/scene/Scene.h"
#include "features/souls/BuildDragonSoulAuto.h"
#include "features/souls/DragonSoulOpenUIView.h"
#include "features/souls/DragonSoulTabView.h"
#include "features/souls/DsArouseUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Settings.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Rivals.h"
#include "tests/Arrows.h"
#include "tests/Serving.h"
#include "ui/UIManager.h"

namespace {

constexpr int32_t kRejectsAll = 8;  // the veteran draws no part of quality 9

struct SoulBuildTest : Serving<VeteranTest> {
  SoulBuildTest() {
    SettingDataManager::Instance().Silence(DsArouseConfirmDialogUIView::kQuestion);
    OpenTab();
    Play("expect sent GetDragonSoul\nwait 0.1");
  }

  static BuildDragonSoulAuto& Builder() { return BuildDragonSoulAuto::Instance(); }
  static bool IsAsked() { return UIManager::Instance().Has<DragonSoulOpenUIContext>(); }
  DragonSoulData& SoulOnServer() { return *Server().DragonSoulData; }

  void OpenTab() { Play("open DragonSoulUIContext\nuntil UpgradeBtn"); }
  static void CloseTab() { UIManager::Instance().Close<DragonSoulUIContext>(); }
  void OpenFilter() { Play("wait 0.5\ntap AutoBtn\nuntil QualityDropdown"); }
  void AwaitToast(const std::string& text) { Play("until \"" + text + "\""); }
  void StartAuto(int32_t quality) {
    EditSettings().DragonSoulAutoSetting->quality = quality;
    OpenFilter();
    Play("tap CommitBtn");
  }
  void SetEmbers(int64_t count) {
    Sandbox::Pay(PlayerOnServer(),
                 {{Props::SoulEmber, Server().GetPropsCount(Props::SoulEmber) - count}});
    Play("expect synced");
  }
  // Leaves a part for the first slot pending, as from an earlier visit, and opens its dialog.
  void AskAbout(int64_t gain, int32_t skill = 0) {
    auto part = New<DragonSoulItemData>(*SoulOnServer().Parts[0]);
    part->BattleValue = gain;
    part->SkillId = skill;
    SoulOnServer().Temp = part;
    Events.Raise(GameEventDef::EVENT_DRAGON_SOUL_TAB_ENABLE, true);
    Play("until NewItem\nwait 0.5\ntap AutoBtn\nuntil SellBtn\nwait 0.1");
  }
};

TEST_F(SoulBuildTest, TheQuestionGoesWithThePageWhoseBackArrowTheFingerIsPressing) {
  Play("wait 0.5\ntap UpgradeBtn");
  Vec2 back = TouchPoint("BackBtn");
  App().Send({.kind = InputEvent::Kind::Down, .position = back});
  EXPECT_TRUE(PassUntil([] { return FindVisible("DragonSoulOpenUIView"); }));
  App().Send({.kind = InputEvent::Kind::Up, .position = back});
  Pass(1);
  EXPECT_FALSE(UIManager::Instance().hasUIOpen());
}

TEST_F(SoulBuildTest, WhateverCountsForThePowerHasItsArrow) {
  Sandbox::Player& player = PlayerOnServer();
  for (int built = 0; built < 20; ++built) {
    auto before = Sandbox::AttributesOf(player);
    Serve("BuildDragonSoul");
    auto pending = SoulOnServer().Temp;
    auto worn = FirstWith(&DragonSoulItemData::Type, pending->Type, SoulOnServer().Parts);
    Client().DragonSoulData = New<DragonSoulData>(SoulOnServer());
    auto* dialog = UIManager::Instance().Open<DragonSoulOpenUIContext>(worn, pending);
    Pass(0.5);
    Differences arrows = CountArrows(dialog->GetView()->node);
    UIManager::Instance().Close<DragonSoulOpenUIContext>();
    Pass(0.1);
    Serve("SetupDragonSoul");
    EXPECT_EQ(arrows, CompareHeroes(before, Sandbox::AttributesOf(player)))
        << Json::Write(worn) << Json::Write(pending);
  }
}

TEST_F(SoulBuildTest, APartBuiltByHandIsNeverFiltered) {
  EditSettings().DragonSoulAutoSetting->quality = kRejectsAll;
  Play("server delay BuildDragonSoul 0.5\ntap UpgradeBtn");
  CloseTab();
  AwaitToast("Get a new dragon soul");
  Play("wait 1.5");
  OpenTab();
  Play("until SellBtn\nexpect synced");
  EXPECT_EQ(Sent("BuildDragonSoul").size(), 1u);
  EXPECT_THAT(Sent("ForgetDragonSoul"), testing::IsEmpty());
}

TEST_F(SoulBuildTest, TheAutomaticBuildGoesOnAfterADecisionAndStopsAtAKeptPartUnseen) {
  SettingDataManager::Instance().Silence(DragonSoulOpenUIView::kBeforeSelling);
  StartAuto(0);
  Play("server delay ForgetDragonSoul 0.5\nuntil SellBtn\ntap SellBtn\ntap panel/CloseBtn");
  CloseTab();
  Pass(0.1);
  // The player has decided already, so the chain goes on to the next part.
  AwaitToast("Get a new dragon soul");
  Play("wait 1.5\nexpect synced");
  EXPECT_FALSE(Builder().AutoStart());
  EXPECT_EQ(Sent("BuildDragonSoul").size(), 2u);
}

TEST_F(SoulBuildTest, HidingTheTabOverAKeptPartEndsTheAutomaticBuild) {
  StartAuto(0);
  Play("until SellBtn\ntap panel/CloseBtn");
  EXPECT_TRUE(Builder().AutoStart());
  Play("tap BackBtn\nwait 0.1");
  EXPECT_FALSE(Builder().AutoStart());
  EXPECT_TRUE(SoulOnServer().Temp);
}

TEST_F(SoulBuildTest, TheAutomaticBuildRestsBesideAPartThatWasPutOffAndSaysSo) {
  SettingDataManager::Instance().Silence(DragonSoulOpenUIView::kBeforeSelling);
  StartAuto(0);
  Play(R"(until SellBtn
          server reinit
          wait 1
          tap panel/CloseBtn
          expect UpgradeText Decide
          expect AutoText Resting
          wait 3
          gone SellBtn 0
          tap NewItem/frame
          until SellBtn
          tap panel/CloseBtn
          tap UpgradeBtn
          until SellBtn
          tap SellBtn
          gone SellBtn
          expect UpgradeText Stop
          until SellBtn)");
  EXPECT_EQ(Sent("BuildDragonSoul").size(), 2u);
}

TEST_F(SoulBuildTest, NothingFollowsOnceTheSwitchIsOff) {
  Play("server delay BuildDragonSoul 0.8");
  StartAuto(kRejectsAll);
  Play("tap UpgradeBtn\nuntil SellBtn\nwait 1");
  EXPECT_EQ(Sent("BuildDragonSoul").size(), 1u);
  EXPECT_THAT(Sent("ForgetDragonSoul"), testing::IsEmpty());
}

TEST_F(SoulBuildTest, TheLastEmberEndsTheAutomaticBuild) {
  SetEmbers(1);
  StartAuto(kRejectsAll);
  Play("until BackpackPropsGuideUIView\ntap panel/CloseBtn");
  EXPECT_FALSE(Builder().AutoStart());

  Play("give 10101 1\nexpect synced");
  StartAuto(kRejectsAll);
  CloseTab();
  AwaitToast("Not enough Soul Embers");
  Play("expect synced");
  EXPECT_FALSE(Builder().AutoStart());
  EXPECT_EQ(Sent("ForgetDragonSoul").size(), 2u);
}

TEST_F(SoulBuildTest, LeavingTheServerEndsTheAutomaticBuild) {
  StartAuto(kRejectsAll);
  Play("expect sent ForgetDragonSoul");
  DataManager::Instance().ChangeServer();
  Pass(1.5);
  EXPECT_FALSE(Builder().AutoStart());
}

TEST_F(SoulBuildTest, OnlyARequestThatThePlayerWaitsForCoversTheScreen) {
  auto isCovered = [] { return Scene::Find("NetLoadingUI") != nullptr; };
  Play("server delay BuildDragonSoul 2.5 1\nserver delay ForgetDragonSoul 2.5");
  Play("server delay GetDragonSoul 2.5");
  StartAuto(kRejectsAll);
  CloseTab();
  ASSERT_TRUE(PassUntil([&] { return isCovered() || !Sent("ForgetDragonSoul").empty(); }));
  ASSERT_FALSE(isCovered());
  Play("server refuse BuildDragonSoul 1");
  ASSERT_TRUE(PassUntil([&] { return isCovered() || !Builder().AutoStart(); }));
  Pass(2.2);
  EXPECT_FALSE(isCovered());

  Pass(0.5);
  OpenTab();
  EXPECT_TRUE(PassUntil(isCovered));
}

struct SoulFaultTest : SoulBuildTest, testing::WithParamInterface<const char*> {};

// Nothing is built or sold before the server has said what is pending.
TEST_P(SoulFaultTest, EndsTheAutomaticBuildOnlyIfItIsARefusal) {
  std::string fault = GetParam();
  Play("server " + fault + " 1");
  StartAuto(kRejectsAll);
  ASSERT_TRUE(PassUntil([this] { return !Sent("GetDragonSoul").empty(); }, 20));
  EXPECT_EQ(Sent("BuildDragonSoul").size(), 1u);
  if (fault.starts_with("refuse")) {
    Play("wait 1.5\nexpect UpgradeText Forge\nexpect synced");
    EXPECT_EQ(Sent("BuildDragonSoul").size(), 1u);
    Play("tap UpgradeBtn\nuntil SellBtn");
  } else {
    EXPECT_TRUE(PassUntil([this] { return Sent("BuildDragonSoul").size() > 3; }, 30));
    Play("expect UpgradeText Stop");
  }
}

TEST_F(SoulBuildTest, ALostReplyDoesntEndTheBuildInTheBackgroundEither) {
  StartAuto(kRejectsAll);
  CloseTab();
  for (auto* fault : {"lose BuildDragonSoul 1", "lose ForgetDragonSoul 1"}) {
    Play(std::string("server ") + fault + "\nwait 12");
    Sent("BuildDragonSoul").clear();
    EXPECT_TRUE(PassUntil([this] { return Sent("BuildDragonSoul").size() > 1; }, 20)) << fault;
  }
}

INSTANTIATE_TEST_SUITE_P(Souls, SoulFaultTest,
                         testing::Values("refuse BuildDragonSoul", "drop BuildDragonSoul",
                                         "lose BuildDragonSoul", "lose ForgetDragonSoul",
                                         "null BuildDragonSoul", "zero BuildDragonSoul",
                                         "delay BuildDragonSoul 12", "refuse ForgetDragonSoul",
                                         "garble ForgetDragonSoul", "disconnect ForgetDragonSoul"));

TEST_F(SoulBuildTest, NoBuildIsSentUntilTheServerHasSaidWhatIsPending) {
  Play("server garble BuildDragonSoul 1\ntap UpgradeBtn\nuntil NewItem");
  EXPECT_EQ(Sent("BuildDragonSoul").size(), 1u);
}

TEST_F(SoulBuildTest, ADoubtfulChoiceIsConfirmedUntilTheBoxIsTickedAndConfirmed) {
  AskAbout(-5);
  Play(
      "tap CommitBtn\nuntil tglNoTips\nexpect txtContent \"costs you power\"\ntap "
      "tglNoTips\ntap btnCancel");
  Play(
      "wait 0.5\ntap CommitBtn\nuntil tglNoTips\ntap tglNoTips\ntap btnConfirm\nexpect sent "
      "SetupDragonSoul\ngone NewItem");
  AskAbout(-5);
  Play("tap CommitBtn\nexpect sent SetupDragonSoul\ngone NewItem");
  AskAbout(0);
  Play("gone PowerObject 0\ntap SellBtn\nexpect sent ForgetDragonSoul\ngone NewItem");
  AskAbout(5);
  Play("tap SellBtn\nuntil tglNoTips\nexpect txtContent \"would be lost\"");
}

TEST_F(SoulBuildTest, TheDialogCountsTheSkillAsItWouldBeWornAndSurvivesARefusal) {
  // The first slot holds one of two parts with skill 1; one other part has skill 2.
  for (auto [skill, count] : {std::pair{1, "(2/4)"}, {2, "(2/4)"}, {3, "(1/4)"}}) {
    AskAbout(0, skill);
    Play(std::string("expect NewDragonInfo/MainSoulContainer/heading/MainSoulCountText ") + count);
    if (skill != 3) Play("tap SellBtn\ngone NewItem");
  }
  Play("server refuse SetupDragonSoul 1\ntap CommitBtn\nwait 0.6\ntap CommitBtn");
  Play("until \"Rend Lv1\"\nuntil \"Fury Lv1\"\nexpect synced");
}

TEST_F(SoulBuildTest, StartingSavesWhatTheFilterShows) {
  auto& filter = *EditSettings().DragonSoulAutoSetting;
  filter.secondaryAttribute1 = 3;
  filter.MainSoulSkillIndex = 2;
  OpenFilter();
  Play("tap CheckBoxPower\nchoose QualityDropdown 4\ntap panel/CloseBtn");
  EXPECT_EQ(filter.quality, 3);
  EXPECT_FALSE(filter.isPowerUpChecked);

  OpenFilter();
  Play("tap CheckBoxPower\nchoose Dropdown1.2 \"Stun Resistance\"");
  Play("tap CheckOR\ntap CommitBtn");
  EXPECT_EQ(Json::Write(filter), Json::Write(DragonSoulAutoSetting{.quality = 3,
                                                                   .isEnable1 = true,
                                                                   .isPowerUpChecked = true,
                                                                   .isPowerUpCheckedOr = true,
                                                                   .secondaryAttribute1 = 3,
                                                                   .tertiaryAttribute1 = 4,
                                                                   .MainSoulSkillIndex = 2}));
}

TEST_F(SoulBuildTest, APartHasAsManyAttributesAsTheLevelAllows) {
  for (auto [level, count] : {std::pair(4, 2u), {5, 3u}, {9, 3u}, {10, 4u}}) {
    SoulOnServer().Level = level;
    EXPECT_EQ(Serve<DragonSoulItemData>("BuildDragonSoul").Attribute.size(), count) << level;
    Serve("ForgetDragonSoul");
  }
}

TEST_F(SoulBuildTest, OnlyTheCardDoublesTheSpeed) {
  Client().GotLifelongCard = false;
  OpenFilter();
  Play("tap CheckBoxAccelrate");
  AwaitToast("You need the Lifelong Card");
  UIManager::Instance().Close(UIManager::Instance().Find("BusinessRightUIContext"));
  Play("tap CommitBtn");
  EXPECT_FALSE(Souls::AutoSetting().isAccerlationChecked);

  auto buildsInThreeSeconds = [this] {
    Sent("BuildDragonSoul").clear();
    Pass(3);
    return Sent("BuildDragonSoul").size();
  };
  EditSettings().DragonSoulAutoSetting->quality = kRejectsAll;
  EXPECT_LE(buildsInThreeSeconds(), 4u);
  EditSettings().DragonSoulAutoSetting->isAccerlationChecked = true;
  EXPECT_GE(buildsInThreeSeconds(), 5u);
}

TEST_F(SoulBuildTest, TheCardOpensTheLockedAutoButton) {
  CloseTab();
  Client().UnLockIds.erase(KeyOf(Feature::AutoSouls));
  Client().GameData->Level = 59;
  Client().GotLifelongCard = false;
  OpenTab();
  Play("until autoLock/LockingClickBtn");
  Client().GotLifelongCard = true;
  Events.Raise(GameEventDef::EVENT_PURCHASE_RIGHT_CARD, Souls::kLifelongCard);
  OpenFilter();
  Play("gone \"Needs the Lifelong Card\" 0");
}

TEST_F(SoulBuildTest, TheServerKeepsItsRules) {
  auto& player = PlayerOnServer();

  EXPECT_THROW(Serve("ForgetDragonSoul"), Sandbox::Refusal);
  EXPECT_THROW(Serve("SetupDragonSoul"), Sandbox::Refusal);
  for (auto* count : {"-1", "5001"}) EXPECT_THROW(Serve("Arousal", {count}), Sandbox::Refusal);

  Serve("BuildDragonSoul");
  EXPECT_THROW(Serve("BuildDragonSoul"), Sandbox::Refusal);
  int64_t promised = Sandbox::AttributesOf(player).BattleValue + SoulOnServer().Temp->BattleValue;
  Serve("SetupDragonSoul");
  EXPECT_EQ(Sandbox::PowerOf(player), promised);

  QualityChances drawn{};
  for (int i = 0; i < 500; ++i) {
    Serve("BuildDragonSoul");
    drawn[SoulOnServer().Temp->Quality - 1] += 1.f / 500;
    Serve("ForgetDragonSoul");
  }
  EXPECT_THAT(drawn, testing::Pointwise(testing::FloatNear(0.08f), SoulChancesAt(1800)));
  EXPECT_GT(SoulOnServer().Level, 12);

  auto& strongest = *Sandbox::Rivals(player.server).back();
  EXPECT_GT(Sandbox::AttributesOf(strongest).BattleValue, 0);
  EXPECT_EQ(strongest.data.DragonSoulData->Parts.size(), 6u);
}

TEST_F(SoulBuildTest, PartsOfAnOlderSaveAreWorthAsMuchAsNewOnes) {
  Serve("BuildDragonSoul");
  int64_t power = Sandbox::PowerOf(PlayerOnServer()), gain = SoulOnServer().Temp->BattleValue;
  auto parts = SoulOnServer().Parts.Copy();
  parts.push_back(SoulOnServer().Temp);
  for (auto& part : parts)
    for (auto& each : part->Attribute)
      if (each->AType < DragonSoulAttributeData::kFirstRate) each->Value /= 10;
  for (int login = 0; login < 2; ++login) {
    Sandbox::Arrival::RunAll(PlayerOnServer());
    EXPECT_EQ(Sandbox::PowerOf(PlayerOnServer()), power);
    EXPECT_EQ(SoulOnServer().Temp->BattleValue, gain);
  }
}

TEST_F(SoulBuildTest, TwoHundredBuildsAgainstASlowServerSellNothingThatWasToBeKept) {
  constexpr int64_t kBuilds = 200;
  constexpr int32_t kThreshold = 5;
  SetEmbers(kBuilds);
  for (auto* question :
       {DragonSoulOpenUIView::kBeforeWearing, DragonSoulOpenUIView::kBeforeSelling})
    SettingDataManager::Instance().Silence(question);
  Play("server delay BuildDragonSoul 0.4\nserver delay ForgetDragonSoul 0.3");
  Play("server delay SetupDragonSoul 0.3\nserver delay GetDragonSoul 0.5");

  // Each part stays pending on the slow server for some frames, so none escapes this watch.
  std::vector<Souls::Part> built;
  Souls::Part decided;
  auto watch = [&]() -> Routine {
    for (Souls::Part last;; last = SoulOnServer().Temp) {
      co_await NextFrame();
      if (SoulOnServer().Temp == last) continue;
      if (SoulOnServer().Temp) built.push_back(SoulOnServer().Temp);
      if (last && last->Quality > kThreshold && last != decided) ADD_FAILURE() << "sold unasked";
    }
  };
  RoutineHandle watching = Routines::Start(nullptr, watch());

  std::mt19937 chance(24);
  int decisions = 0, closings = 0;
  auto isDone = [&] { return !Server().GetPropsCount(Props::SoulEmber) && !SoulOnServer().Temp; };
  for (int turn = 0; turn < 3000 && !isDone(); ++turn) {
    bool isOpen = UIManager::Instance().Has<DragonSoulUIContext>();
    if (IsAsked()) {
      decided = SoulOnServer().Temp;
      Play(++decisions % 2 ? "wait 0.6\ntap SellBtn" : "wait 0.6\ntap CommitBtn");
      Play("gone DragonSoulOpenUIView");
    } else if (isOpen && !Builder().AutoStart() && !SoulOnServer().Temp) {
      StartAuto(kThreshold);
    } else if (chance() % 3 == 0 && isOpen) {
      CloseTab();
      ++closings;
    } else if (chance() % 3 == 0 && !isOpen) {
      OpenTab();
    }
    Pass(double(chance() % 90) / 100 + 0.02);
  }
  watching.Stop();

  Play("expect synced");
  EXPECT_TRUE(isDone());
  EXPECT_EQ(int64_t(built.size()), kBuilds);
  EXPECT_EQ(int64_t(Sent("BuildDragonSoul").size()), kBuilds);
  EXPECT_EQ(int64_t(Sent("ForgetDragonSoul").size() + Sent("SetupDragonSoul").size()), kBuilds);
  EXPECT_EQ(decisions,
            std::ranges::count_if(built, [](auto& part) { return part->Quality > kThreshold; }));
  EXPECT_GT(closings, 30);
}

}  // namespace

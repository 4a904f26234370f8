#include "data/SettingDataManager.h"
#include "driver/Sight.h"
#include "driver/Tutorials.h"
#include "engine/base/Calendar.h"
#include "engine/base/Format.h"
#include "features/events/CheckInDots.h"
#include "field/FieldEvents.h"
#include "field/hud/HudPopups.h"
#include "field/hud/SceneEffect.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Props.h"
#include "records/Activities.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Settings.h"
#include "records/Shop.h"
#include "records/growth/GiftedTalents.h"
#include "tests/field/FieldTest.h"
#include "ui/common/RewardUIView.h"

using namespace GameEventDef;

namespace {

struct HudTest : FieldTest {};

TEST(CheckInTest, IsDueWhileADayUpToTodayIsUnclaimed) {
  struct Case {
    List<std::string> status;
    bool due;
  };
  const Case cases[] = {
      {{"0,1", "3"}, true}, {{"0,1,2,3", "3"}, false}, {{"0,1,3", "3"}, true},
      {{"", "0"}, true},    {{"0", "x"}, false},       {{"0,1,2,3,4,5,6", "9"}, false},
      {{}, false}};
  for (auto& each : cases)
    EXPECT_EQ(IsCheckInDue(each.status), each.due) << Json::Write(each.status);
}

TEST_F(HudTest, TheCheckInIsAskedForOnEveryOtherDayOfTheMonth) {
  Pass(1);
  Client().GameData->Level = 6;
  for (auto [storedDay, asks] : {std::pair{31, 1u}, {Calendar::Now().Day(), 0u}}) {
    EditSettings().SevenDaySigninDay = storedDay;
    Sent("Get7thStatus").clear();
    Node::Make("Popups")->Add<Hud::HudPopups>();
    Pass(1);
    EXPECT_EQ(Sent("Get7thStatus").size(), asks) << storedDay;
  }
}

TEST_F(HudTest, BeforeTheScheduleComesTheServerKnowsWhetherThereIsACheckIn) {
  Pass(1);
  EditSettings().SevenDaySigninDay = 0;
  for (bool isKnown : {true, false}) {
    auto& schedule = EditState().Activities;
    schedule.clear();
    if (isKnown) schedule[Activity::Trial] = New<ActivityData>();
    Sent("Get7thStatus").clear();
    Node::Make("Popups")->Add<Hud::HudPopups>();
    Pass(1);
    EXPECT_EQ(Sent("Get7thStatus").size(), isKnown ? 0u : 1u);
  }
}

struct VeteransHudTest : VeteranTest {};

TEST_F(VeteransHudTest, NothingShowsABoyToWhoPlaysAGirl) {
  constexpr int32_t kGirl = 10002;
  PlayerOnServer().data.RoleType = kGirl;
  PlayerOnServer().PushAll();
  Play("wait 0.5\ntap RoleInfoBtn\nuntil roleInfoTabButton\nwait 0.3");
  int heads = 0;
  Scene::Root()->EachInChildren<Image>([&](Image* image) {
    EXPECT_NE(Print(image->Sprite()), "head_hero") << PathOf(*image->node);
    heads += Print(image->Sprite()) == "head_heroine";
  });
  EXPECT_EQ(heads, 3);  // on the main screen, and for both states of the tab
}

TEST_F(VeteransHudTest, AnOfferWaitsForADeedAfterTheCheckIn) {
  Play("week 1");
  Client().GameData->Equipments = {};
  Node::Make("Popups")->Add<Hud::HudPopups>();
  Play("until SevenDaysCheckinUIView\nwait 0.5");
  Events.Raise(EVENT_TASK_UPDATE);
  Play("tap CloseBtn\ngone SevenDaysCheckinUIView\nwait 2\ngone BusinessFirstRechargeUIView 0");
  Events.Raise(EVENT_TASK_UPDATE);
  // What the deed has brought is shown first.
  Play(R"(wait 1
          open EmailListUIContext
          wait 3
          gone BusinessFirstRechargeUIView 0
          tap btnMask
          until BusinessFirstRechargeUIView)");
}

TEST_F(VeteransHudTest, OffersThatComeTogetherOpenOneWindow) {
  Play("tap MailBtn\nuntil EmailListUIView\nwait 0.5");
  for (int i = 0; i < 2; ++i) Events.Raise(EVENT_UPGRADE_LIMIT_GIFTPACKS_UPDATE);
  Events.Raise(EVENT_TASK_UPDATE);
  Play("tap btnMask\nuntil BuisinessLimitPack2UIView\nwait 0.5");
  Events.Raise(EVENT_UPGRADE_LIMIT_GIFTPACKS_UPDATE);
  Play("tap btnClose\ngone BuisinessLimitPack2UIView\nwait 1\ngone BuisinessLimitPack2UIView 0");
}

TEST_F(VeteransHudTest, AnOfferDoesNotInterruptTheFightWithABoss) {
  for (auto event : {EVENT_BOSS_CHALLENGE, EVENT_UPGRADE_LIMIT_GIFTPACKS_UPDATE, EVENT_TASK_UPDATE})
    Events.Raise(event);
  Play(R"(wait 6
          gone BuisinessLimitPack2UIView 0
          always tap Egg
          until BossRewardUIView 60
          never tap Egg
          wait 1
          tap GetBtn
          always tap SellBtn
          always tap btnConfirm
          until BuisinessLimitPack2UIView)");
}

TEST_F(VeteransHudTest, AScreenThatTheServerBringsLateDoesNotCoverAnother) {
  const struct {
    const char *button, *command, *view;
  } entries[] = {{"AdventureBtn", "GetAdventureLevelInfo", "AdventureCurtainUIView"},
                 {"UnionBtn", "GetSelfUnionData", "UnionMainUIView"}};
  for (auto& [button, command, view] : entries) {
    Play(Format(R"(server delay {1} 3.5 1
                   tap {0}
                   wait 3.2
                   tap MailBtn
                   until EmailListUIView
                   wait 2
                   gone {2} 0
                   tap btnMask
                   wait 0.5
                   tap {0}
                   until {2})",
                button, command, view));
    UIManager::Instance().RemoveAll();
    Play("wait 0.5");
  }
}

TEST_F(VeteransHudTest, AScreenThatTheServerBringsLateNeedsThePlaceOfTheTap) {
  Play(R"(tap SettingBtn
          until AvatarUI
          wait 0.3
          server delay GetPlayerInfo 2 1
          tap AvatarUI
          wait 0.5
          tap CloseBtn
          wait 2.5
          gone RoleDetailUIView 0)");
}

TEST_F(VeteransHudTest, AnOfferThatEndsWhileItWaitsIsNotMade) {
  Play("tap MailBtn\nuntil EmailListUIView\nwait 0.5");
  auto pack = New<LimitGiftPack>();
  pack->Id = 6001;
  pack->EndTime = 4;
  EditPlayer().GiftPacks = {pack};
  Events.Raise(EVENT_GIFTPACKS_CHANGE);
  Events.Raise(EVENT_TASK_UPDATE);
  Play("wait 5\ntap btnMask\nwait 4\ngone BusinessPageViewUIView 0");
}

TEST_F(VeteransHudTest, AnOfferPushedWhileATapIsCarriedOutSellsNothingToAKey) {
  auto pack = New<LimitGiftPack>();
  pack->Id = 301;
  pack->EndTime = 3600;
  EditPlayer().GiftPacks = {pack};
  EditPlayer().UpgradeLimitGiftPacks[351] =
      New<UpgradeLimitGiftPack>(351, 1, Time::UnixSeconds() + 3600);
  const struct {
    Event<> push;
    const char* offer;
  } cases[] = {{EVENT_GIFTPACKS_CHANGE, "BusinessPageViewUIView"},
               {EVENT_UPGRADE_LIMIT_GIFTPACKS_UPDATE, "BuisinessLimitPack2UIView"}};
  for (auto& each : cases) {
    {
      Acting acting(Acting::TapOn(Scene::Root()));
      Events.Raise(each.push);
    }
    Events.Raise(EVENT_TASK_UPDATE);
    Play(fmt::format("until {}\nwait 1", each.offer));
    Pilot().Send({.kind = InputEvent::Kind::KeyDown, .key = Key::Space});
    Play("wait 0.5\ngone btnConfirm 0");
    UIManager::Instance().RemoveAll();
  }
}

TEST_F(HudTest, HasThePartsThatOthersFindByName) {
  for (auto* path : {"MainUI/UICanvas/BottomMenu/ScenePos", "MainUI/BgCanvas", "MainUI/Bg2Canvas",
                     "MainUI/UICanvas/MainPanel/TopMenu/TopHideGroup",
                     "MainUI/UICanvas/BottomMenu/BottomHideGroup", "Egg", "TuPoBtn"})
    EXPECT_TRUE(Scene::Find(path)) << path;
  for (auto& row : ConfigManager::Instance().GetList<UnlockConfig>())
    EXPECT_TRUE(Scene::Root()->Find(row->UnLockUIName)) << row->Id;
}

TEST_F(HudTest, TheAdventureHintNeedsMorePowerThanTheLevel) {
  Client().SetUnlockStatus(Feature::Campaign, 2);
  for (int surplus : {0, 1}) {
    Client().AttributeInfo->BattleValue = Lookup<AdventureLevelConfig>(10001)->Power + surplus;
    Events.Raise(EVENT_ATTRIBUTE_INFO_UPDATE);
    EXPECT_EQ(bool(Scene::Find("AdventureEffect")), surplus == 1);
  }
  Client().GameData->AdventureLevelId = 1;
  Events.Raise(EVENT_ADVANCED_LEVEL_CHANGE);
  Play(R"(expect AdventureLevel "All levels cleared")");
}

TEST_F(HudTest, GrantsAreShownOneAfterTheOtherWithoutUnknownItems) {
  auto grant = [](int32_t id, int64_t count) { return New<AssertUpdate>(id, count); };
  using Grants = List<Ptr<AssertUpdate>>;
  Events.Raise(EVENT_ASSERT_GET, Grants{grant(Props::Gold, 771), grant(1, 772)});
  Events.Raise(EVENT_ASSERT_GET, Grants{grant(Props::Gems, 773)});
  Events.Raise(EVENT_BUILD_EQUIPMENT_DROP, 1, 5);
  Play("until \"771\"\ngone \"772\" 0.1\nwait 1.5");
  EXPECT_FALSE(ui.Has<RewardDropUIContext>());
  Play("until \"773\"");
}

TEST_F(HudTest, AGrantIsOldNewsOnceATutorialHasLedElsewhere) {
  MakeTutorialDue(Pilot(), Feature::Shop);
  Events.Raise(EVENT_ASSERT_GET, List<Ptr<AssertUpdate>>{New<AssertUpdate>(Props::Gems, 200)});
  FollowTutorial(Pilot(), Feature::Shop, "");
  ASSERT_TRUE(ui.TopScreen());
  Pass(1);
  ui.RemoveAll();
  Play("wait 1\ngone RewardUIView 0");
}

TEST_F(HudTest, DropsWaitForTheBattlefieldAndTheEndOfAutoAndAreShownTogether) {
  Play("tap MailBtn\nuntil EmailListUIView");
  for (int64_t count : {700, 74}) Events.Raise(EVENT_BUILD_EQUIPMENT_DROP, Props::Gems, count);
  Play("wait 2\ngone RewardDropUIView 0\ntap btnMask\nuntil RewardDropUIView 2\nuntil \"774\"");
  Play("gone RewardDropUIView\ntap ChestAutoOpenBtn\nuntil CommitBtn\ntap CommitBtn");
  Events.Raise(EVENT_BUILD_EQUIPMENT_DROP, Props::Gems, 775);
  Play("wait 1.3\ngone RewardDropUIView 0\ntap ChestAutoOpenBtn\nuntil \"775\" 0.2");
}

TEST_F(HudTest, ARankUpFloatsTheGainsOfTheRankThatWasReached) {
  int finished = 0;
  auto handle = Events.Register(EVENT_EAT_YAO_FINISH, [&] { ++finished; });
  auto setGains = [](int32_t attack) {
    auto rank = Client().UpgradeTask = New<UpgradeTask>(*Client().UpgradeTask);
    rank->NextBase = New<LevelBaseAttribute>();
    rank->NextBase->BaseAttack = attack;
  };
  setGains(11);
  Events.Raise(EVENT_SHOW_CIFU_ANIM);
  setGains(99);
  Play(R"(until "Attack +11" 2)");
  EXPECT_EQ(finished, 0);
  Play("until \"Speed +0\" 2\ngone \"Speed +0\" 2\ngone CifuObject");
  EXPECT_EQ(finished, 1);
  handle.Unregister();
}

TEST_F(HudTest, TheFlightNeedsItsTalentAndAFullGauge) {
  Client().GiftedData = New<RoleGiftedData>();
  Client().GiftedData->AllGifted[10001] = New<GiftedDetail>(10001, 1, 0);
  Events.Raise(EventOf(EVENT_ROLE_TALENT_ACTIVE, 10001));
  Client().OneStrikeProgress = 59;
  Events.Raise(EVNET_UPDATE_STRIKE_UPDATE);
  Play("tap btnFly\nuntil \"Defeat more monsters before you take off\"\nwait 1");
  EXPECT_FALSE(Scene::Find("fX_ui_icon_skill"));
  EXPECT_THAT(Sent("GetOneStrikeNum"), testing::IsEmpty());

  Client().OneStrikeProgress = 60;
  Events.Raise(EVNET_UPDATE_STRIKE_UPDATE);
  Play("until fX_ui_icon_skill\nserver refuse GetOneStrikeNum 1\ntap btnFly");
  Play("expect sent GetOneStrikeNum");
}

TEST_F(HudTest, DragonStarsComeInTiersOfFive) {
  auto* button = Scene::Root()->GetInChildren<MainUIConainerDragonBtn>();
  Node* stars = button->node->Find("StarContainer");
  for (auto [value, tier, shown] : {std::tuple{0, 1, 0},
                                    {3, 1, 3},
                                    {5, 1, 5},
                                    {7, 2, 2},
                                    {10, 2, 5},
                                    {11, 3, 1},
                                    {60, 12, 5},
                                    {65, 12, 5}}) {
    button->SetStar(value);
    EXPECT_EQ(std::ranges::count_if(stars->Children(), &Node::ActiveSelf), shown) << value;
    EXPECT_EQ(Print(stars->Child(0)->Get<Image>()->Sprite()), fmt::format("genie_star_0{}", tier));
  }
}

// A screen that waits for an event of its effect would hang without it.
TEST_F(HudTest, EffectFiguresRaiseTheEventsThatScreensWaitFor) {
  struct Case {
    const char *figure, *animation, *event;
  };
  const Case cases[] = {{"prop_dragon_unlock", "unlockdargon", "dargoncomeout"},
                        {"fx_level_up", "shengjifx", "updata"},
                        {"fx_level_up", "shengjifx", "shuxin"},
                        {"fx_vapour", "appear4", "come"},
                        {"fx_power_up", "animation", "come1"},
                        {"fx_power_up", "animation", "out0"},
                        {"fx_power_up", "animation", "out1"},
                        {"fx_power_down", "animation", "come1"},
                        {"fx_power_down", "animation", "out0"},
                        {"fx_power_down", "animation", "out1"}};
  for (auto& each : cases) {
    SkeletonRef data;
    ASSERT_TRUE(Parse(each.figure, data) && data) << each.figure;
    Skeleton figure;
    figure.Reset(data);
    bool raised = false;
    figure.onEvent.Add([&](const SkeletonEvent& event) { raised |= event.name == each.event; });
    figure.Play(0, each.animation, false);
    figure.Update(10);
    EXPECT_TRUE(raised) << each.figure << " " << each.event;
  }
}

}  // namespace

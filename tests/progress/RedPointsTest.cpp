#include "data/AppearanceHandler.h"
#include "data/DataManager.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Views.h"
#include "features/bay/BayCommon.h"
#include "features/events/SevenDayActivityUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "progress/redpoints/Badge.h"
#include "progress/redpoints/BadgeManager.h"
#include "progress/redpoints/RedPointDisplay.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Activities.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "records/growth/Goddess.h"
#include "records/growth/MagicCircle.h"
#include "records/guild/GuildBoss.h"
#include "records/modes/Bay.h"
#include "tests/Fixture.h"

namespace {

using namespace GameEventDef;
using testing::ElementsAre;

RedPointSystem& Dots() { return RedPointSystem::Instance(); }
int32_t DotCount(std::string_view name) { return Dots().GetNode(name)->PointNum(); }

struct RedPointTreeTest : CleanTest {};

TEST_F(RedPointTreeTest, SumsClimbAndOnlyLeavesRepeatThemselves) {
  EXPECT_TRUE(Dots().GetRootNodeDic().contains("Ring"));
  EXPECT_FALSE(Dots().GetRootNodeDic().contains("Ring_Gold"));
  std::vector<int32_t> leaf, root;
  Dots().AddListener("Ring_Gold", [&](int32_t count) { leaf.push_back(count); });
  Dots().AddListener("Ring", [&](int32_t count) { root.push_back(count); });
  Dots().SetRedPointNum(RedPointConst::Ring_Gold, 1);
  Dots().SetRedPointNum(RedPointConst::Ring_Gold, 1);
  Dots().SetRedPointNum(RedPointConst::Ring_ShortTime_AD, 2);
  Dots().SetRedPointNum(RedPointConst::Ring, 9);
  Dots().SetRedPointNum(RedPointConst(-5), 9);
  Dots().ClearRedPoint();
  EXPECT_THAT(leaf, ElementsAre(1, 1, 0));
  EXPECT_THAT(root, ElementsAre(1, 3, 2, 0));
  Dots().GetNode("Ring")->onNumChangeAction.Clear();
  Dots().GetNode("Ring_Gold")->onNumChangeAction.Clear();
}

TEST_F(RedPointTreeTest, ANodeMayComeBeforeItsParent) {
  Dots().AddRedPointNode("Shop_7_Star");
  Dots().AddRedPointNode("Shop_7");
  Dots().SetRedPointNum("Shop_7_Star", 4);
  EXPECT_EQ(DotCount("Shop"), 4);
}

TEST_F(RedPointTreeTest, ADotFollowsItsNodeAndCanBeMovedToAnother) {
  Views::Define("Dotted", R"(<View><Node><RedDot name="dot" point="Tupo"/></Node></View>)");
  Node* view = Views::Make("Dotted");
  Node* dot = view->Find("redDot");
  EXPECT_FALSE(dot->Active());
  DataManager::Instance().Reminded(int32_t(RedPointConst::Tupo_Exp));
  EXPECT_TRUE(dot->Active());
  view->Find("dot")->Get<RedPointDisplayImp2>()->SetRedPointKey("EMAIL");
  Dots().SetRedPointNum(RedPointConst::Tupo_Task, 1);
  EXPECT_FALSE(dot->Active());
  Dots().SetRedPointNum(RedPointConst::EMAIL, 1);
  EXPECT_TRUE(dot->Active());
}

TEST_F(RedPointTreeTest, ABadgeShowsTheSumOfItsChildren) {
  using enum EBadgeIDEnum;
  Views::Define("Badged", R"(<View><Node><_Badge badgeID="PREVIEW" maxNumber="99" overflowMark="+"/>
      <CountBadge name="target"/></Node></View>)");
  Node* view = Views::Make("Badged");
  Node* mark = view->Find("target");
  EXPECT_FALSE(mark->Active());
  for (auto child : {FUND_LEVEL, EMAIL}) {
    BadgeManager::SetConfig(child, PREVIEW);
    BadgeManager::SetBadgeData(child, 70);
  }
  EXPECT_EQ(view->Find("label")->Get<Text>()->GetText(), "99+");
  view->Get<Badge>()->SetIsVolley(true);
  EXPECT_TRUE(BadgeManager::RemoveBadgeData(EMAIL));
  EXPECT_FALSE(mark->Active());
  view->Get<Badge>()->SetIsVolley(false);
  EXPECT_TRUE(mark->Active());
  EXPECT_FALSE(BadgeManager::SetBadgeData(PREVIEW, 1));
  EXPECT_EQ(BadgeManager::GetNumber(PREVIEW), 70);
  EXPECT_TRUE(BadgeManager::SetBadgeData(PREVIEW, 0, true));
  EXPECT_EQ(BadgeManager::GetNumber(FUND_LEVEL), 0);
  EXPECT_FALSE(mark->Active());
}

// The logics with a bare player and no server.
struct RedPointLogicTest : CleanTest {
  RedPointLogicTest() {
    StartRedPointLogics();
    DataManager::Instance().Init(New<GamePlayerData>());
  }
  static void Unlock(Feature feature) {
    EditPlayer().SetUnlockStatus(feature, 2);
    Events.Raise(EventOf(EVENT_SYSTEM_UNLOCK, feature));
  }
};

TEST_F(RedPointLogicTest, ItemsLightTheirDotsOnceTheFeatureIsOpen) {
  const struct {
    const char* node;
    Feature feature;
    int32_t item, needed;
  } cases[] = {
      {"Territory_Genie_CALL_STRONG", Feature::Fairies, Props::Feather, 10},
      {"Territory_Minecaves_Hammer", Feature::Mine, Props::Hammer, 1},
      {"Fuben_PVP", Feature::Arena, Props::ArenaTicket, 1},
      {"Fuben_WorldBoss_Turntable_Ten", Feature::WorldBoss, Props::WheelTicket, 10},
      {"RoleInfo_MagicCircle_Upgrade", Feature::Circles, Props::MagicStone, 6},
      {"DragonSoul_Get", Feature::DragonSouls, Props::SoulEmber, 1},
  };
  EditPlayer().MagicCircle = New<MagicCircle>();
  EditPlayer().MagicCircle->BreakthroughLevel = 10;
  EditPlayer().MagicCircle->UpgradeAllCount = 6;
  for (auto& each : cases) {
    SCOPED_TRACE(each.node);
    SetPropsCount(each.item, each.needed);
    EXPECT_EQ(DotCount(each.node), 0);
    Unlock(each.feature);
    EXPECT_EQ(DotCount(each.node), 1);
    SetPropsCount(each.item, each.needed - 1);
    EXPECT_EQ(DotCount(each.node), 0);
    SetPropsCount(each.item, each.needed);
    EXPECT_EQ(DotCount(each.node), 1);
  }
}

TEST_F(RedPointLogicTest, RankTasksAreCountedAndThenTheBreakthrough) {
  EditPlayer().GameData->Level = 1;
  EditPlayer().GameData->TotalExp = 1'000'000;
  auto rank = EditPlayer().UpgradeTask = New<UpgradeTask>();
  rank->NextLevelTaskId = 20002;
  rank->Tasks = {New<GameTask>(), New<GameTask>()};
  Events.Raise(EVENT_TITLE_MEN_CHANGED);
  EXPECT_EQ(DotCount("Tupo_Task"), 2);
  EXPECT_EQ(DotCount("Tupo_Exp"), 0);
  for (auto& task : rank->Tasks) task->IsDone = true;
  Events.Raise(EVENT_GAME_EXP);
  EXPECT_EQ(DotCount("Tupo_Task"), 0);
  EXPECT_EQ(DotCount("Tupo_Exp"), 1);
}

TEST_F(RedPointLogicTest, ADragonCanDevourItsOwnKind) {
  Unlock(Feature::Dragons);
  auto owned = EditPlayer().DragonData = New<DragonGenieData>();
  owned->InBattleDragonId = 1;
  owned->Dragons = {New<DragonDetail>("1", 10001), New<DragonDetail>("2")};
  const struct {
    int32_t star, twin, twinStar, dots;
  } cases[] = {{0, 10002, 0, 0},
               {0, 10001, 0, 1},
               {6, 10001, 0, 0},  // needs a twin with a star
               {3, 10001, 1, 1},
               {3, 10001, 2, 0}};  // two more stars at most
  for (auto& each : cases) {
    owned->Dragons[0]->Star = each.star;
    owned->Dragons[1]->ConfigId = each.twin;
    owned->Dragons[1]->Star = each.twinStar;
    Events.Raise(EVENT_DRAGON_BATTLE_CHANE);
    EXPECT_EQ(DotCount("Territory_Dragon_Valley_Eat"), each.dots) << each.star << each.twinStar;
  }
}

TEST_F(RedPointLogicTest, ACardHasADotUntilItsRewardIsTaken) {
  auto player = New<GamePlayerData>();
  player->MonthlyCardEndTime = player->MonthlyXinCardEndTime = 100;
  player->MonthlyXinDailyReward = true;
  DataManager::Instance().Init(player);
  EXPECT_EQ(DotCount("Priviledge_Right_Monthly1"), 1);
  EXPECT_EQ(DotCount("Priviledge"), 1);
}

TEST_F(RedPointLogicTest, IdleSailorsAreCounted) {
  auto bay = EditState().ResCollectionDatas[Player().RoleId] = New<ResCollectionData>();
  bay->TotalStaffCount = 3;
  bay->WorkingStaffCount = 1;
  Unlock(Feature::Bay);
  DataManager::Instance().Loaded();
  EXPECT_EQ(DotCount("Fuben_Bay"), 2);
  Events.Raise(Territory_Bay_Free_Event, 0);
  EXPECT_EQ(DotCount("Fuben_Bay"), 0);
}

TEST_F(RedPointLogicTest, LeavingTheGuildForgetsItsBoss) {
  auto boss = New<UnionBossData>();
  boss->RemainTime = boss->ChallengeTimes = 3;
  Events.Raise(EVENT_UNION_BOSS_DATA_REFRESH, boss);
  EXPECT_EQ(DotCount("Union_Boss"), 1);
  Events.Raise(EVENT_UNION_EXIST);
  EXPECT_EQ(DotCount("Union_Boss"), 0);
}

TEST_F(RedPointLogicTest, TheTrialCountsWhileItRunsAndIsForgottenWithThePlayer) {
  auto activity = EditState().Activities[Activity::Trial] = New<ActivityData>();
  activity->StartCountdown = 1;
  activity->EndCountdown = 60;
  auto trial = New<SevenDayActivityData>();
  trial->RemainingTime = 60;
  trial->GiftPackBuy[901] = 0;
  Events.Raise(EVENT_OPENSERVER_HOLIDAY_DATA_REFRESH, trial);
  EXPECT_EQ(DotCount("OpenServer"), 0);
  activity->StartCountdown = 0;
  Events.Raise(EVENT_COUNTER_UPDATE);
  EXPECT_EQ(DotCount("OpenServer"), 1);
  DataManager::Instance().Dropped();
  Events.Raise(EVENT_COUNTER_UPDATE);
  EXPECT_EQ(DotCount("OpenServer"), 0);
}

TEST_F(RedPointLogicTest, ALookIsPaidForByItsUnlockPriceAndThenByItsUpgradePrice) {
  AppearanceConfig look;
  look.Id = 5;
  look.UnlockNeeds = 2;
  look.UnlockParameter = "10002,3";
  look.LevelupCost = "10002,4";
  SetPropsCount(Props::Gems, 3);
  EXPECT_TRUE(AppearanceHandler::CheckIsHasNeedToUnLockOrUpgrade(look));
  EditPlayer().AppearanceUnlockDict[5] = New<AppearanceUnlockData>();
  EXPECT_FALSE(AppearanceHandler::CheckIsHasNeedToUnLockOrUpgrade(look));
}

TEST_F(RedPointLogicTest, TheNextPlayerStartsWithoutDotsAndGetsHisOwn) {
  for (int player = 0; player < 2; ++player) {
    EditPlayer().BossMaxDayCount = EditPlayer().BossStorageCurCount = 1;
    Unlock(Feature::DevilHunt);
    EXPECT_EQ(DotCount("CallDevil"), 1);
    Events.RemoveAll();
    EditState().ServerData = nullptr;
    DataManager::Instance().Dropped();
    Events.Raise(EVENT_GAME_EXP);
    EXPECT_EQ(DotCount("CallDevil"), 0);
    DataManager::Instance().Init(New<GamePlayerData>());
  }
}

struct RedPointQueryTest : VeteranTest {};

TEST_F(RedPointQueryTest, AReplyCountsOnlyForThePlayerWhoAsked) {
  Pass(1);
  Server().FairyData->TravelCount = 2;
  Dots().ClearRedPoint();
  DataManager::Instance().Loaded();
  DataManager::Instance().Dropped();
  Pass(1);
  EXPECT_EQ(DotCount("Territory_SeaOut"), 0);
  DataManager::Instance().Loaded();
  Pass(1);
  EXPECT_EQ(DotCount("Territory_SeaOut"), 1);
}

TEST_F(RedPointQueryTest, TheLooksAreAskedForOnceForEachPlayer) {
  Pass(7);
  EXPECT_EQ(Sent("GetAppearanceData").size(), 1u);
  DataManager::Instance().Dropped();
  Pass(7);
  EXPECT_EQ(Sent("GetAppearanceData").size(), 2u);
}

struct RedDotsInPlayTest : NewPlayerTest {};

TEST_F(RedDotsInPlayTest, TheForgeHasADotUntilItsUpgradeBegins) {
  Play("give 10001 100000\nuntil forgeNews\ntap EggLevelUpgradeBtn\nuntil UpgradeBtn\nwait 0.5");
  Play("tap UpgradeBtn\nexpect sent UpgradeBuildingDeviceLevel\nwait 0.5");
  EXPECT_EQ(DotCount("Ring_Gold"), Client().GameData->BuildingDeviceUpgradeNeedTime == 0);
}

TEST_F(RedDotsInPlayTest, TheTabsOfTheMainScreenShowWhatWaitsBehindThem) {
  using enum RedPointConst;
  auto& tree = RedPointSystem::Instance();
  for (auto [point, tab] : {std::pair(Territory_Dragon_Valley_Eat, "DragonBtn"),
                            {Territory_Genie_CALL_NORM, "GenieBtn"},
                            {Territory_Minecaves_Hammer, "TerritoryBtn"}}) {
    tree.ClearRedPoint();
    EXPECT_FALSE(Scene::Find(tab)->Find("redDot", true)) << tab;
    tree.SetRedPointNum(point, 1);
    EXPECT_TRUE(Scene::Find(tab)->Find("redDot", true)) << tab;
  }
}

}  // namespace

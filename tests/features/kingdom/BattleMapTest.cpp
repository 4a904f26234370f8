#include "data/TileUtil.h"
#include "driver/MapSteps.h"
#include "driver/Sight.h"
#include "engine/base/Acting.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Screen.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/battlemap/BattleMapRules.h"
#include "features/kingdom/battlemap/DKWinStreak.h"
#include "features/kingdom/battlemap/DezariDozerorGamePlayUIView.h"
#include "features/kingdom/battlemap/FightReport.h"
#include "features/kingdom/map/GuildWarWorld.h"
#include "features/kingdom/map/MapController.h"
#include "features/kingdom/map/MovingController.h"
#include "features/kingdom/map/TileView.h"
#include "foundation/GameEventDef.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "sandbox/world/kingdom/Battle.h"
#include "tests/Fixture.h"
#include "tests/net/GameServer.h"
#include "ui/Afterimage.h"
#include "ui/UIManager.h"
#include "ui/common/RewardUIView.h"

namespace {

using namespace DezariDozeror::DTO;

TEST(BattleMapRules, ProtectionFollowsTheClockAndTheCentre) {
  struct Case {
    int64_t now;
    bool canAttackCenter;
    GuildWar::Protection expected;
  };
  MapStatus status;
  status.EndProtectTimestamp = 1000;
  status.StartAttackCenterTimestamp = 4000;
  status.StartProtectTimestamp = 5000;
  status.EndTimestamp = 6000;
  for (auto [now, canAttackCenter, expected] :
       {Case{999, true, {true, true, 1000}}, Case{1000, false, {false, true, 5000}},
        Case{3999, true, {false, false, 4000}}, Case{4000, true, {false, false, 5000}},
        Case{5000, true, {true, true, 6000}}}) {
    status.CanAttackCenter = canAttackCenter;
    EXPECT_EQ(GuildWar::ProtectionAt(status, now), expected) << now;
  }
}

TEST(BattleMapRules, ANoticeNamesTheTimeAtWhichABuildingOpens) {
  MapStatus status;
  status.EndProtectTimestamp = 1000;
  status.StartProtectTimestamp = 9000;
  status.EndTimestamp = 9900;
  EXPECT_EQ(GuildWar::EndOfProtection(status, false, 500), 1000);
  EXPECT_EQ(GuildWar::EndOfProtection(status, true, 500), 4600);
  status.StartAttackCenterTimestamp = 1200;
  EXPECT_EQ(GuildWar::EndOfProtection(status, true, 500), 1200);
  for (bool isCentre : {false, true})
    EXPECT_EQ(GuildWar::EndOfProtection(status, isCentre, 9000), 9900);
}

TEST(BattleMapRules, TheClockDropsDaysAndTheSign) {
  EXPECT_EQ(GuildWar::SpanToClock(3000), "50:00");
  EXPECT_EQ(GuildWar::SpanToClock(90'000), "01:00:00");
  EXPECT_EQ(GuildWar::SpanToClock(-61), "01:01");
  EXPECT_EQ(TileUtil::ConvertSecondsToDaysRemaining(90'061), "1d 1h");
  EXPECT_EQ(TileUtil::ConvertSecondsToDaysRemaining(3599), "59:59");
}

struct BattleMapTest : VeteranTest {
  BattleMapTest() { Play("kingdom battle1 60\nopen DezariDozerorMainUIContext\nwait 0.5"); }

  void Join() { Play("tap StartBtn\nuntil HealingBtn\nwait 0.6"); }
  static DezariDozerorGamePlayUIView& Map() {
    return *UIManager::Instance().Get<DezariDozerorGamePlayUIContext>()->View();
  }
  static std::string OtherGroup() {
    return TileUtil::Groups()[TileUtil::Groups()[0]->GroupId == TileUtil::MyGroupId()]->GroupId;
  }
  static void Watch(const std::string& groupId) {
    Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_CLICK_TEAM_ITEM, groupId);
  }
  size_t CountPollsIn(double seconds) {
    Sent("DKGetMapStatus").clear();
    Pass(seconds);
    return Sent("DKGetMapStatus").size();
  }
};

TEST_F(BattleMapTest, PollsEachSecondAndRepeatsALostRequestAfterFive) {
  Join();
  EXPECT_EQ(CountPollsIn(2), 2u);
  Play("server drop DKGetMapStatus");
  EXPECT_EQ(CountPollsIn(4), 1u);
  EXPECT_EQ(CountPollsIn(3), 1u);
}

TEST_F(BattleMapTest, AsksAgainForTheGuildsAndNoticesTheEndWithoutThem) {
  Play("server refuse DKGetGroupUnion\ntap StartBtn\nwait 6.5");
  EXPECT_EQ(Sent("DKGetGroupUnion").size(), 2u);
  EXPECT_TRUE(Sent("DKGetMapStatus").empty());
  Play("kingdom counting1\nuntil DezariDozerorMainUIView 2\ngone DezariDozerorGamePlayUIView 0");
}

TEST_F(BattleMapTest, WakingInALaterRoundLeadsToTheHub) {
  Join();
  Play("kingdom battle2 60\nuntil DezariDozerorMainUIView 2");
}

TEST_F(BattleMapTest, LateRepliesForAnotherGroupAreDropped) {
  Join();
  std::vector ownGuilds(TileUtil::UnionIds().begin(), TileUtil::UnionIds().end());
  Play("always expect map\nserver delay DKGetGroupUnion 0.5 1");
  Watch(OtherGroup());
  Pass(0.1);
  Watch(TileUtil::MyGroupId());
  Pass(1);
  EXPECT_THAT(TileUtil::UnionIds(), testing::ElementsAreArray(ownGuilds));
  EXPECT_EQ(CountPollsIn(2), 2u);

  Play("server delay DKGetMapStatus 0.5 1");
  Sent("DKGetMapStatus").clear();
  Pass(0.05);
  Watch(OtherGroup());
  Play("expect sent DKGetMapStatus");
  Pass(0.1);
  Watch(TileUtil::MyGroupId());
  Pass(0.6);
  EXPECT_TRUE(TileUtil::UnionPositions().contains(Client().UnionId));
  for (auto& [cell, tile] : TileUtil::TileDict())
    EXPECT_TRUE(tile->UnionId.empty() || TileUtil::GetUnionIndex(tile->UnionId) >= 0);
}

TEST_F(BattleMapTest, TapsSelectRetargetAndDeselect) {
  Join();
  Play("tap building home\nuntil MoveOffBtn\nexpect sent DKGetTileStatus");
  Ref<UIContext> panel = UIManager::Instance().Find("DezariDozerorQueueUIContext");
  Play("tap cell -1 1\nexpect sent DKGetTileStatus (1;0;0)");
  EXPECT_TRUE(panel) << "the open panel turns to the building's top cell";
  EXPECT_EQ(Map().World()->map->SelectedTiles().size(), 7u);
  for (const char* cell : {"0 0", "-2 0"}) {
    Play(std::string("tap cell ") + cell + "\ngone DezariDozerorQueueUIView 0.1");
    EXPECT_TRUE(Map().World()->map->SelectedTiles().empty()) << cell;
    Play("tap cell 0 0\nuntil DezariDozerorQueueUIView 0.1");
  }
}

TEST_F(BattleMapTest, ASelectedBuildingMovesIntoSightBetweenPanelAndHead) {
  Join();
  // The second time it lies just below the player's plate.
  for (const char* before : {"", "tap CloseBtn\nwait 0.4\npan 0 250\n"}) {
    Play(before + std::string("tap building next\nuntil AttackBtn\nwait 0.6"));
    auto& camera = *Map().World()->camera;
    Vec2 min = camera.ViewportToWorld({0, 0}), size = camera.ViewportToWorld({1, 1}) - min;
    Vec2 place = TileUtil::GetObjectiveCenterPosition(Map().World()->map->SelectedTiles()[0]) - min;
    EXPECT_THAT(place.x / size.x, testing::AllOf(testing::Gt(0.25f), testing::Lt(0.75f)));
    EXPECT_THAT(place.y / size.y, testing::AllOf(testing::Gt(0.6f), testing::Lt(0.7f)));
  }
}

TEST_F(BattleMapTest, TheMapFollowsAScreenThatChangesItsHeight) {
  Join();
  auto& camera = *Map().World()->camera;
  Screen::Resize(Screen::kLargest);
  Play("tap building next\nuntil AttackBtn\nwait 0.6");
  Screen::Resize(Screen::kDesign);
  Pass(0.6);
  Cell building = Map().World()->map->SelectedTiles()[0];
  constexpr float kAbovePanel = 1100;
  EXPECT_GT(camera.WorldToScreen(TileUtil::GetObjectiveCenterPosition(building)).y, kAbovePanel);

  Play("tap CloseBtn\nwait 0.4\ntap MiniMapImg\nuntil back_btn");
  float overview = camera.Size();
  Screen::Resize(Screen::kLargest);
  EXPECT_NE(camera.Size(), overview);
  Screen::Resize(Screen::kDesign);
  EXPECT_EQ(camera.Size(), overview);
}

TEST_F(BattleMapTest, TheOverviewLeadsToAnObjectiveOrBackToThePlayer) {
  Join();
  Play("tap MiniMapImg\nuntil back_btn\ntap cell 0 0\nwait 0.2\ntap go marker\nwait 1");
  Play("expect cell 0 0\ngone DezariDozerorQueueUIView 0");
  EXPECT_EQ(Map().World()->camera->Size(), 10);
  Play("tap MiniMapImg\nuntil back_btn\ntap back_btn\nwait 1");
  EXPECT_EQ(MapSteps::WhyOffCentre(MapSteps::FindBuilding("home")), "");
}

TEST_F(BattleMapTest, AnotherGroupIsOnlyWatched) {
  Join();
  auto ownTiles = TileUtil::OwnTileDict();
  Play("always expect map\ntap ShowEnemiesCheckBox\ntap TeamBtn\nuntil DKTeamItem\nwait 0.3");
  int own = 1;
  while (TileUtil::Groups()[own - 1]->GroupId != TileUtil::MyGroupId()) ++own;
  Pilot().Tap("DKTeamItem", own == 1 ? 2 : 1);
  Play("expect sent DKGetGroupUnion " + OtherGroup() + "\nexpect map");
  Play("until \"Watching Group\"\ntap cell 0 0\ntap MiniMapImg\nwait 0.2");
  Play("gone DezariDozerorQueueUIView 0\ngone back_btn 0\ngone CharacterInfo 0");
  for (auto& [cell, tile] : TileUtil::OwnTileDict())
    EXPECT_EQ(tile->UnionId, ownTiles[cell]->UnionId);
  for (int i = 0; i < 60 && Map().World()->marches->Marches().empty(); ++i) Pass(1);
  EXPECT_FALSE(Map().World()->marches->Marches().empty()) << "others' marches are never hidden";

  Play("tap HideBtn");
  Play("gone DezariDozerorSwitchTeamUIView 0.1\nuntil CharacterInfo 0.1");
  EXPECT_EQ(TileUtil::CurrentGroupId(), TileUtil::MyGroupId());
}

TEST_F(BattleMapTest, ABuffLeadsBackToTheOwnGroupsMap) {
  Join();
  Play("tap TeamBtn\nuntil DKTeamItem\nwait 0.3");
  bool isFirstOwn = TileUtil::Groups()[0]->GroupId == TileUtil::MyGroupId();
  Pilot().Tap("DKTeamItem", isFirstOwn ? 2 : 1);
  Play("until WatchedTxt\ntap BuffBtn\nuntil goButton\nwait 0.4\ntap goButton");
  Play("until ButtonState 3\ngone WatchedTxt 0\nexpect map");
  EXPECT_EQ(TileUtil::CurrentGroupId(), TileUtil::MyGroupId());
}

TEST_F(BattleMapTest, AStreakIsAnnouncedOncePerPlayer) {
  Join();
  Play("server drop DKGetMapStatus");
  auto* banner = Map().node->GetInChildren<DKWinStreak>();
  auto name = [&](const Ptr<PlayerStatus>& player, double secondsLater) {
    App().SkipTime(int64_t(secondsLater));
    auto holder = New<ConsecutiveWinPlayer>();
    if (player) static_cast<PlayerInfo&>(*holder) = *player;
    holder->ConsecutiveWin = 7;
    banner->UpdateWinStreak(holder);
    Pass(0.1);
    return banner->node->Active() ? TextOn(*banner->node) : "";
  };
  auto own = TileUtil::MapStatus()->You, other = TileUtil::MapStatus()->Players[0];
  Sent("GetCrossPlayerInFo").clear();
  EXPECT_EQ(name(nullptr, 0), "");
  std::string first = name(own, 0);
  EXPECT_THAT(first, testing::AllOf(testing::HasSubstr(Client().Name), testing::HasSubstr("7")));
  EXPECT_EQ(name(other, 2), first);
  EXPECT_EQ(name(own, 2), "");
  EXPECT_THAT(name(other, 0), testing::AllOf(testing::Ne(""), testing::Ne(first)));
}

TEST_F(BattleMapTest, TheMapTellsOfTheFallenBaseBeforeItCloses) {
  Join();
  Play("battle fall\nuntil \"Your base has fallen\" 2\nexpect Sentence \"begins at 10:43\"");
  Play("wait 2\nuntil DezariDozerorGamePlayUIView 0\ntap CloseBtn");
  Play("until \"Out This Round\" 2\ngone DezariDozerorGamePlayUIView 1");
  Play("until \"The next battle begins in \" 1");
}

TEST_F(BattleMapTest, AWonFightTellsItsPointsAndWhatItDropped) {
  Join();
  Play("battle calm\ntap building next\nuntil AttackBtn\nwait 0.3\nexpect AttackBtn Move");
  Play("tap AttackBtn\nuntil AccelerateBtn\nskip 60s");
  Play("until AttackBtn 3\nwait 0.3\nexpect AttackBtn Attack");
  Play("tap AttackBtn\nuntil FightingIcon 3");
  Play("give 10907 3\nuntil \"Victory! +10 points\" 8");
}

struct FightReportTest : GameServerTest {
  static std::string Report(bool isWon, int points) {
    return fmt::format(R"({{"IsMatchWin": {}, "Point": {}}})", isWon, points);
  }
  // Returns what the player reads after a fight. The lists are those before and after it.
  std::string Tell(const std::string& before, const std::string& after) {
    GuildWar::FightReport report;
    MapStatus status;
    for (auto& reports : {before, after}) {
      status.IsFighting = !status.IsFighting;
      report.Follow(status);
      Settle();
      Reply(packets.back(), fmt::format(R"({{"FightingHistory": [{}]}})", reports));
      Settle();
    }
    Node* toast = Scene::Find("ToastUIView");
    std::string text = toast ? toast->GetInChildren<Text>()->GetText() : "";
    if (toast) toast->Destroy();
    return text;
  }
};

TEST_F(FightReportTest, OnlyTheNewVictoryIsToldWhereverItIsListed) {
  Views::Define("ToastUIView", "<View><Text name='content'/></View>");
  LogIn();
  std::string won = Report(true, 10), lost = Report(false, 5), latest = Report(true, 77);
  std::string known = won + "," + lost;
  EXPECT_EQ(Tell(known, latest + "," + known), "Victory! +77 points");
  EXPECT_EQ(Tell(known, known + "," + latest), "Victory! +77 points");
  EXPECT_EQ(Tell(known, lost + "," + latest), "Victory! +77 points")
      << "the oldest has been dropped";
  EXPECT_EQ(Tell(known, won + "," + known), "Victory! +10 points");
  EXPECT_EQ(Tell(known, lost + "," + known), "");
  EXPECT_EQ(Tell(known, known + "," + lost), "");
}

TEST_F(BattleMapTest, ADefeatIsToldWithItsPlaceThoughTheLoserIsBackAtTheBase) {
  Join();
  auto [battle, soldier] = Sandbox::GuildWar::RequireSeat(PlayerOnServer());
  int32_t base = soldier.At, tower = battle.board.sites[base].borders[0];
  battle.Place(soldier, tower);
  Play("wait 1.1");
  battle.Place(soldier, base);
  soldier.NewsSite = tower;
  soldier.BeatenBy = New<PlayerInfo>("npc_1", "", "");
  Play("until FailText 2\nexpect FailText Watchtower");
}

TEST_F(BattleMapTest, AResultThatAServerRepeatsIsNoNewsAfterALookIntoTheHub) {
  Join();
  auto repeat = [this](const char* steps) {
    auto [battle, soldier] = Sandbox::GuildWar::RequireSeat(PlayerOnServer());
    soldier.NewsSite = soldier.At;
    Play(steps);
  };
  repeat("until WinText 2\nwait 0.4\ntap CloseBtn");
  for (int second = 0; second < 2; ++second) repeat("wait 1");
  repeat("tap BackBtn\nuntil StartBtn\nwait 0.5");
  repeat("tap StartBtn\nuntil FindMeBtn\nwait 0.9");
  repeat("wait 1.5\ngone WinText 0");
}

TEST_F(BattleMapTest, AnOpenResultKeepsItsSentenceAndAGuardHasNoProfile) {
  Join();
  auto [battle, soldier] = Sandbox::GuildWar::RequireSeat(PlayerOnServer());
  for (int32_t site : {soldier.At, battle.board.sites[soldier.At].borders[0]}) {
    soldier.NewsSite = site;
    Play("wait 1.1\nexpect WinText Base");
    EXPECT_FALSE(FindNodes("CanvasIndicator").at(0)->Active());
  }
  Play("tap CloseBtn");
  soldier.NewsSite = soldier.At;  // as a server that repeats it until the next fight has ended
  soldier.IsFighting = true;
  Play("wait 1.1\ngone WinText 0");
  soldier.NewsSite = soldier.At;
  soldier.IsFighting = false;
  Play("wait 1.1\nexpect WinText Base\ntap CloseBtn");
  soldier.NewsSite = soldier.At;
  soldier.BeatenBy = New<PlayerInfo>("npc_1", "", "");
  Play("until FailText 2\nexpect FailText \"Dragon Guardian has beaten you\"");
  EXPECT_TRUE(FindNodes("CanvasIndicator").at(0)->Active());

  Play("tap CloseBtn\nserver refuse GetCrossPlayerInFo");
  soldier.NewsSite = soldier.At;
  soldier.BeatenBy = TileUtil::MapStatus()->Players[0];
  Play("until FailText 2\nexpect FailText \"An enemy has beaten you\"\ntap CloseBtn");
  soldier.AutoTarget = battle.board.sites[soldier.At].borders[0];
  soldier.Energy = 1;  // too little to set out
  soldier.NewsSite = soldier.At;
  soldier.BeatenBy = New<PlayerInfo>("npc_1", "", "");
  Play("until \"Auto sends you out again\" 3\ngone FailText 0");
  soldier.AutoTarget = Sandbox::GuildWar::kNone;
  Play("until \"Auto has ended at\" 3");
}

TEST_F(BattleMapTest, NothingThatLedHereIsSeenFadingOverTheMap) {
  Play(R"(tap CloseBtn
          wait 0.5
          tap EventsBtn
          until DoingItem1029
          wait 0.5
          scroll DoingItem1029
          tap DoingItem1029
          until DezariDozerorMainUIView
          wait 1
          tap StartBtn)");
  Node& screens = *UIManager::Instance().UIRoot;
  EXPECT_FALSE(PassUntil([&] { return screens.GetInChildren<Afterimage>(); }, 1));
}

TEST_F(BattleMapTest, WhatWasWonBeforeIsShownAfterTheWayBack) {
  {
    Acting onMainScene(Cause{UIManager::Instance().MainUI});
    ShowRewards({});
  }
  Join();
  Play("tap BackBtn\nuntil DezariDozerorMainUIView\nwait 0.5\ngone RewardUIView 0");
  Play("tap CloseBtn\nuntil RewardUIView 1");
}

// The forge's dialog comes up whenever neither of the two is open.
TEST_F(BattleMapTest, MapAndHubReplaceEachOtherWithoutAGap) {
  auto& screens = UIManager::Instance();
  auto hasLeft = [&] {
    return !screens.Has<DezariDozerorGamePlayUIContext>() &&
           !screens.Find("DezariDozerorMainUIContext");
  };
  for (const char* wayOut : {"tap BackBtn", "kingdom counting1"}) {
    Play("tap StartBtn");
    EXPECT_FALSE(PassUntil(hasLeft, 1));
    Play(wayOut);
    EXPECT_FALSE(PassUntil(hasLeft, 1.5)) << wayOut;
    Play("until DezariDozerorMainUIView 0\ngone DezariDozerorGamePlayUIView 0");
  }
}

TEST_F(BattleMapTest, BuffsCountDownToTheirStartAndThenToTheirEnd) {
  Join();
  Play("tap BuffBtn\nuntil goButton\nexpect Noti 03:5\nexpect dragonTypeTxt Unclaimed");
  Play("gone timeTxt 0\nskip 4m\ngone Noti 0.1\nuntil timeTxt 0.1");
  Play("wait 0.3\ntap BackBtn\nbattle take 0 -10\nwait 1.2");
  Play("tap BuffBtn\nuntil timeTxt\nwait 0.1\nexpect timeTxt 19:5");
  Play("expect dragonTypeTxt \"(South, " + Client().SelfUnionData->Name + ")\"");
}

TEST_F(BattleMapTest, ShowsProtectionEnergyAndBuffsOfEachStatus) {
  Join();
  Node *onCentre = Map().World()->node->Find("Dark Shield"),
       *onBases = Map().World()->node->Find("Base Shield");
  Play(
      "expect CountdownTime 06:5\nuntil \"Shields fall in\" 0\ngone Weakened 0\ngone "
      "AutoTargetText 0");
  EXPECT_TRUE(onCentre->Active() && onBases->Active());
  Play("battle calm\nskip 8m\nbattle energy 500\nwait 1.1\nexpect CountdownTime 13:5");
  Play("until \"Shields return in\" 0");
  EXPECT_FALSE(onCentre->Active() || onBases->Active());
  EXPECT_THAT(TextOn(*FindVisible("EnergyText")), testing::MatchesRegex("5../5000"));
  Play("tap BuffButtons/4\nuntil titleTxt 0.1\nexpect titleTxt Haste");
  Play("expect desTxt \"less time\"\ntap closeArea\ngone titleTxt 0.1");
}

TEST_F(BattleMapTest, SideScreensHideTheArrowAtTheEdgeUntilTheyClose) {
  Join();
  for (auto [button, screen] : {std::pair{"GuildBtn", "DezariDozerorGuildUIContext"},
                                {"ScheduleBtn", "DezariDozerorScheduleUIContext"},
                                {"HistoryBtn", "DezariDozerorBattleHistoryUIContext"},
                                {"BuffBtn", "DezariDozerorBuffPopupUIContext"},
                                {"TeamBtn", "DezariDozerorSwitchTeamUIContext"},
                                {"HealingBtn", "DKPopupHealingRoomUIContext"}}) {
    Pilot().Tap(button);
    Pass(0.1);
    EXPECT_FALSE(FindNodes("CanvasIndicator").at(0)->Active()) << button;
    ASSERT_TRUE(UIManager::Instance().Find(screen)) << button;
    UIManager::Instance().Close(UIManager::Instance().Find(screen));
    EXPECT_TRUE(FindNodes("CanvasIndicator").at(0)->Active()) << button;
  }
}

TEST_F(BattleMapTest, EnemiesCanBeHidden) {
  Play("skip 2m");
  Join();
  auto countEnemies = [] {
    return std::ranges::count_if(Map().World()->marches->Marches(), [](auto& march) {
      return march.PlayerMovingData->UnionId != Client().UnionId;
    });
  };
  EXPECT_GT(countEnemies(), 0);
  Play("tap ShowEnemiesCheckBox\nwait 1.1");
  EXPECT_EQ(countEnemies(), 0);
}

}  // namespace

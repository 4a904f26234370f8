#include <fmt/format.h>

#include "driver/Sight.h"
#include "engine/anim/Figures.h"
#include "features/alliancewar/lanes/BattleReportPanel.h"
#include "features/alliancewar/lanes/LanePanel.h"
#include "features/guild/AllianceWarController.h"
#include "records/Battle.h"
#include "records/Player.h"
#include "records/Profile.h"
#include "sandbox/fights/Resolver.h"
#include "sandbox/handlers/alliancewar/Match.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Rivals.h"
#include "tests/Serving.h"

namespace {

using Ids = std::vector<std::string>;
using testing::Contains;
using testing::HasSubstr;

struct WarLanesTest : Serving<VeteranTest> {
  void EnterAfter(const std::string& span) {
    Play("skip " + span + "\ntap UnionBtn\nuntil UnionMainUIView\nwait 0.5\ntap AllianceWarBtn");
    Play("until OwnLane0");
  }
  void OpenTopLane() { Play("tap OwnLane0\nuntil LanePanel\nwait 0.6"); }
  Ptr<Sandbox::WarMatch> Match() {
    return Sandbox::WarMatchOf(PlayerOnServer().server, Client().UnionId);
  }
  Ids OnServer(int lane) { return Match()->Sides[0].Lanes[lane]; }
  static Ids Shown() {
    Ids ids;
    FindVisible("LanePanel")->EachInChildren<LaneElement>([&](LaneElement* row) {
      ids.push_back(row->roleId);
    });
    return ids;
  }
};

TEST_F(WarLanesTest, TheServerKeepsTheOrderThatWasSaved) {
  EnterAfter("7m");
  OpenTopLane();
  Ids before = Shown();
  // The second member is only displaced by the orders for the others.
  Play("tap downBtn 1\ntap downBtn 2\ntap downBtn 3\ntap downBtn 1\ntap saveBtn\ngone LanePanel");
  EXPECT_EQ(OnServer(0), (Ids{before[2], before[1], before[3], before[0], before[4]}));
  OpenTopLane();
  EXPECT_EQ(Shown(), OnServer(0));

  Play(R"(tap adjustBtn
          until LaneAdjustPanel
          wait 0.4
          tap downBtn 3
          tap laneBtn1
          tap downBtn 2
          tap laneBtn2 1
          tap cancelBtn 1
          tap downBtn 1
          tap laneBtn1 1
          tap saveBtn
          gone LaneAdjustPanel)");
  Play(fmt::format("expect sent ServerWarSetLane \"{},mid,7\"", before[3]));
  EXPECT_EQ(Shown(), (Ids{before[1], before[0], before[4]}));
  EXPECT_EQ(OnServer(0), Shown());
}

TEST_F(WarLanesTest, ALostProfileIsAskedForAgain) {
  EnterAfter("7m");
  for (const char* way :
       {"tap OwnLane0\nuntil LanePanel", "tap adjustBtn\nuntil LaneAdjustPanel"}) {
    Play(std::string("server drop GetPlayerInfo 3\n") + way);
    auto isAnyNameless = [] {
      return std::ranges::any_of(FindNodes("playerNameLabel"),
                                 [](Node* name) { return TextOn(*name).empty(); });
    };
    EXPECT_TRUE(isAnyNameless());
    EXPECT_TRUE(PassUntil([&] { return !isAnyNameless(); }, 30)) << way;
  }
}

TEST_F(WarLanesTest, AnArrangedOrderOutlastsMovesAndIsSavedAfterThem) {
  EnterAfter("7m");
  OpenTopLane();
  Ids before = Shown();
  std::string newcomer = OnServer(2)[0];
  RefusalOf("ServerWarSetLane", {newcomer, "top", "1"});
  Play(R"(tap downBtn 1
          tap adjustBtn
          until LaneAdjustPanel
          wait 0.4
          tap downBtn 1
          tap laneBtn1 1
          tap saveBtn
          gone LaneAdjustPanel
          wait 0.4)");
  Ids arranged{before[0], before[2], before[3], before[4], newcomer};
  EXPECT_EQ(Shown(), arranged);
  EXPECT_NE(OnServer(0), arranged);
  Play("tap saveBtn\ngone LanePanel");
  EXPECT_EQ(OnServer(0), arranged);
}

TEST_F(WarLanesTest, TheLaneFollowsAMoveWhosePanelWasClosed) {
  EnterAfter("7m");
  OpenTopLane();
  Play(R"(tap adjustBtn
          until LaneAdjustPanel
          wait 0.4
          tap downBtn 1
          tap laneBtn1 1
          server delay ServerWarSetLane 0.9 1
          tap saveBtn
          wait 0.3
          tap LaneAdjustPanel/Node/stage/panel/btnClose
          gone LaneAdjustPanel
          wait 1.5)");
  EXPECT_EQ(OnServer(0).size(), 4u);
  EXPECT_EQ(Shown(), OnServer(0));
}

TEST_F(WarLanesTest, ASaveThatFailsShowsTheLaneAsTheServerHasIt) {
  EnterAfter("7m");
  OpenTopLane();
  for (const char* fault : {"refuse", "drop"}) {
    Play(fmt::format("server {} ServerWarSetLane 1\ntap downBtn 1", fault));
    EXPECT_NE(Shown(), OnServer(0));
    Play("tap saveBtn\nwait 10.5");
    EXPECT_EQ(Shown(), OnServer(0)) << fault;
  }
}

TEST_F(WarLanesTest, ImpatientTapsOpenOnePanelAndSwapOnceAlsoAfterARefusal) {
  EnterAfter("7m");
  Ids bottom = OnServer(2);
  Play(R"(server delay ServerWarGetCurrentPhase 0.9 2
          tap OwnLane0
          wait 0.6
          tap OwnLane0
          wait 1.6
          tap changeLaneBtn
          until laneToggle2
          wait 0.4
          tap laneToggle2
          server refuse ServerWarSwapLane 1
          tap confirmBtn
          wait 0.6
          server delay ServerWarSwapLane 0.9 1
          tap confirmBtn
          wait 0.6
          tap confirmBtn
          gone ChangeLanePanel
          wait 1)");
  EXPECT_EQ(OnServer(0), bottom);
  EXPECT_EQ(Shown(), bottom);
  Play("tap btnClose\ngone LanePanel 1");
}

TEST_F(WarLanesTest, TheWarMapGivesWayToTheTreasureHunt) {
  EnterAfter("7m");
  Play("tap CloseBtn\ngone UnionAWMapUIView\nskip 4m\nopen UnionAWMapUIContext");
  Play("until UnionAWTreasureCollectView\ngone UnionAWMapUIView");
}

TEST_F(WarLanesTest, TheNextPhasesMapWaitsUntilTheShopIsClosed) {
  Play("tap UnionBtn\nuntil UnionMainUIView\nwait 0.5");
  Play("tap AllianceWarBtn\nuntil ShopBtn\nwait 0.5");
  for (auto [span, phase] : {std::pair("5m", "Choose a lane"), {"2m", "Final line-up"}}) {
    Play(fmt::format("tap ShopBtn\nuntil BuyBtn\nskip {}\nwait 6", span));
    EXPECT_FALSE(FindVisible("UnionAWMapUIView")) << phase;
    Play(fmt::format("tap CloseBtn\nuntil OwnLane0\nexpect PhaseText \"{}\"\nwait 0.5", phase));
  }
}

TEST_F(WarLanesTest, TheNextPhasesMapDoesNotFollowAPlayerWhoLeaves) {
  EnterAfter("5m");
  Play("tap ShopBtn\nuntil BuyBtn\nskip 2m\nwait 3");
  UIManager::Instance().RemoveAll();
  Play("wait 3");
  EXPECT_FALSE(FindVisible("UnionAWMapUIView"));
}

TEST_F(WarLanesTest, TheButtonOpensTheMapAlsoWhenTheOpponentIsRefused) {
  Play("server refuse ServerWarGetOpponentId");
  EnterAfter("5m");
}

TEST_F(WarLanesTest, TheServerChecksPhaseAndRights) {
  std::string self = Client().RoleId;
  EXPECT_THAT(RefusalOf("ServerWarSetLane", {self, "top", "1"}), HasSubstr("can't be changed"));
  Play("skip 5m");
  std::string rival = OnServer(0)[0];
  EXPECT_EQ(RefusalOf("ServerWarSetLane", {self, "side", "1"}), "No such lane");
  EXPECT_THAT(RefusalOf("ServerWarSetLane", {rival, "mid", "1"}), HasSubstr("can't be changed"));
  EXPECT_THAT(RefusalOf("ServerWarSwapLane", {"top", "mid"}), HasSubstr("can't be changed"));
  Play("skip 2m");
  EXPECT_THAT(RefusalOf("ServerWarSetLane", {self, "top", "1"}), HasSubstr("in no lane"));
  Sandbox::GuildOf(PlayerOnServer())->FindMember(self)->Job = GuildJob::Elder;
  EXPECT_EQ(RefusalOf("ServerWarSwapLane", {"top", "mid"}), "Only officers can do this");
  Play("skip 8m\nwait 0.1");
  EXPECT_EQ(RefusalOf("ServerWarGetBattleDetail", {Match()->Fights[0][0].Id}), "No such fight");
}

TEST_F(WarLanesTest, TheTowerOfTheSideThatLostALaneFalls) {
  EnterAfter("26m");
  Pass(0.5);
  for (int32_t lane = 0; lane < kLaneCount; ++lane) {
    Node* shown = FindVisible(fmt::format("Lane{}", lane));
    for (int32_t side : {0, 1}) {
      auto* tower = shown->Find(side == 0 ? "allianceTower" : "opponentTower");
      EXPECT_EQ(tower->GetInChildren<SkeletonGraphic>()->State().Playing(0) == "burn_bigup",
                Match()->Standing(side, lane, INT64_MAX) == 0)
          << lane << " " << side;
    }
  }
}

TEST_F(WarLanesTest, TheOwnFighterIsOnTheLeftWhicheverGuildIsListedFirst) {
  EnterAfter("26m");
  Play("tap OwnLane0\nuntil replayBtn\nwait 0.6");
  auto fights = Match()->Fights[0];
  for (Node* row : FindVisible("reports0")->Children()) {
    if (!row->Get<BattleReportElement>()) continue;
    ASSERT_FALSE(fights.empty());
    for (int side : {0, 1}) {
      auto* cell = row->Find(side == 0 ? "ownCell" : "enemyCell")->Get<BattleReportPlayerElement>();
      ASSERT_TRUE(PassUntil([cell] { return bool(cell->roleData); }));
      EXPECT_EQ(
          cell->roleData->Name,
          Sandbox::FindCharacter(PlayerOnServer().server, fights.back().RoleIds[side]).data.Name);
    }
    EXPECT_EQ(row->Find("winIcon")->Active(), fights.back().Winner == 0);
    EXPECT_EQ(row->Find("loseIcon")->Active(), fights.back().Winner == 1);
    fights.pop_back();
  }
  EXPECT_TRUE(fights.empty());
}

TEST_F(WarLanesTest, AReplayShowsTheOwnFighterOnTheLeftFromEitherSide) {
  EnterAfter("26m");
  Play("tap OwnLane0\nuntil replayBtn\nwait 0.6");
  auto fights = Match()->Fights[0];
  for (size_t row : {1, 2}) {
    const Sandbox::WarFight& fight = fights[fights.size() - row];
    Play(fmt::format("tap replayBtn {}\nuntil {} 60\nwait 0.5", row,
                     fight.Winner == 0 ? "PvPSuccessUIView" : "PvPFailuresUIView"));
    EXPECT_THAT(TextOn(*FindVisible("LeftName")), HasSubstr("Vale 1"));
    // A victory may ask for a rating first.
    while (FindVisible("PvPBattleUIView")) Play("tap CloseBtn\nwait 0.6");
  }
}

TEST_F(WarLanesTest, TheSummaryWaitsUntilAReplayHasEnded) {
  EnterAfter("26m");
  Play(R"(tap OwnLane0
          until replayBtn
          wait 0.6
          tap replayBtn 1
          until PvPBattleUIView
          skip 1m
          wait 3)");
  EXPECT_FALSE(FindVisible("UnionAWSummaryDailyUIView"));
  Play("until duelists 60\nwait 0.5\ntap CloseBtn\nuntil UnionAWSummaryDailyUIView");
}

TEST_F(WarLanesTest, TheReplayOfADefenderWhoHeldOutEndsAsAWin) {
  EnterAfter("26m");
  Sandbox::WarFight& fight = Match()->Fights[0].back();
  Sandbox::Fighter attacker = Sandbox::FighterOf(PlayerOnServer()), defender = attacker;
  defender.attributes.hp *= 100;
  attacker.attributes.hp *= 100;
  fight.Record = Json::Write(Sandbox::ResolveFight(attacker, defender, 1));
  fight.First = 1;
  fight.Winner = 0;
  Play("tap OwnLane0\nuntil replayBtn\nwait 0.6\ntap replayBtn 1\nuntil PvPSuccessUIView 30");
}

TEST_F(WarLanesTest, FightersOfAnotherServerAreAskedForThere) {
  EnterAfter("26m");
  Sent("GetPlayerInfo").clear();
  Play("tap OwnLane0\nuntil replayBtn\nwait 0.6");
  Ids fighters = Match()->Fights[0][0].RoleIds;
  EXPECT_THAT(Sent("GetPlayerInfo"), Contains(fighters[0]));
  EXPECT_THAT(Sent("GetCrossPlayerInFo"), Contains(testing::StartsWith(fighters[1])));

  // A role id needn't name its server.
  BattleReport report{.RoleIds = {"own", "other"}, .UnionIds = {Client().UnionId, "7"}};
  for (size_t place : {0, 1}) AllianceWar::AskFighterProfile(report, place, {});
  Pass(0.1);
  EXPECT_THAT(Sent("GetPlayerInfo"), Contains("own"));
  EXPECT_THAT(Sent("GetCrossPlayerInFo"), Contains(testing::StartsWith("other,")));
}

TEST_F(WarLanesTest, AboutFiveStandInALaneAndMostOpponentsAreOfOtherServers) {
  Play("skip 7m");
  for (auto& side : Match()->Sides)
    for (auto& lane : side.Lanes) EXPECT_NEAR(double(lane.size()), 5, 1);
  auto& server = PlayerOnServer().server;
  for (auto& guild : Sandbox::Guilds(server)) {
    int foreign = 0;
    for (int64_t match : {0, 1, 2})
      foreign += Sandbox::WarOpponent(server, guild->Id, match).serverId != Client().ServerId;
    EXPECT_GE(foreign, 2) << guild->Name;
  }
}

TEST_F(WarLanesTest, WonBuffsStrengthenTheFighters) {
  auto& server = PlayerOnServer().server;
  std::string rival = Sandbox::RivalId(40);
  auto plain = Sandbox::WarFighterOf(server, rival, {}).attributes;
  EXPECT_GT(Sandbox::WarFighterOf(server, rival, {.attack = 5}).attributes.attack, plain.attack);
  EXPECT_GT(Sandbox::WarFighterOf(server, rival, {.defence = 5}).attributes.defense, plain.defense);

  Play("skip 20m");
  auto match = Match();
  const Sandbox::WarFight& fight = match->Fights[0][0];
  BattleData record;
  Json::Read(fight.Record, record);
  int strengthened = 0;
  for (int32_t side : {0, 1}) {
    auto won = Sandbox::WarBuffSource::Of(server, match->Number, match->Sides[side].GuildId);
    int64_t usual = Sandbox::WarFighterOf(server, fight.RoleIds[side], {}).attributes.hp;
    int64_t health = side == fight.First ? record.LeftMaxHp : record.RightMaxHp;
    EXPECT_EQ(health > usual, won.health > 0) << side;
    strengthened += won.health > 0;
  }
  EXPECT_GT(strengthened, 0);
}

TEST_F(WarLanesTest, ATooSmallGuildIsNotToldToWaitForAnOpponent) {
  Sandbox::LeaveGuild(PlayerOnServer());
  Sandbox::FoundGuild(PlayerOnServer(), "Tiny", 0);
  Play("open UnionAllianceWarUIContext\nuntil \"Sign-up ends in\"");
  Play("skip 2m\nuntil \"Sign-up is over\"");
}

TEST_F(WarLanesTest, WithoutAnOpponentThereIsNoHuntAndEveryLaneIsWon) {
  // One guild takes in nearly all rivals of the others, which are then too small for the war.
  auto& server = PlayerOnServer().server;
  auto guilds = Sandbox::SavedGuilds(server).Copy();
  for (size_t i = 2; i < guilds.size(); ++i)
    while (guilds[i]->Members.size() > 1) {
      auto& rival = server.FindPlayer(guilds[i]->Members[0]->RoleId);
      Sandbox::LeaveGuild(rival);
      Sandbox::JoinGuild(rival, *guilds[1], GuildJob::Member);
    }
  Play("skip 7d");
  for (int tries = 0; tries < 2; ++tries)
    if (!Sandbox::WarOpponent(server, Client().UnionId, Sandbox::CurrentWarMatch()).id.empty())
      Play("skip 30m");

  Play(R"(skip 10m
          open UnionMainUIContext
          wait 0.5
          tap AllianceWarBtn
          until "You have no match this time"
          until UnionAWMapUIView
          wait 0.5
          tap CloseBtn
          skip 6m
          wait 0.6
          tap AllianceWarBtn
          until Lane0/win
          until Lane1/win
          until Lane2/win
          expect EnemyLane0 "0"
          expect OwnLane0 "5")");
  EXPECT_THAT(Sent("TreasureCollectJoinEvent"), testing::IsEmpty());
  EXPECT_THAT(Sent("ServerWarGetCurrentBattle"), testing::IsEmpty());
}

}  // namespace

#include <fmt/format.h>

#include "driver/Sight.h"
#include "features/alliancewar/lanes/BattleReportPanel.h"
#include "features/alliancewar/lanes/LanePanel.h"
#include "features/guild/war/AllianceWarController.h"
#include "records/Player.h"
#include "records/Profile.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/alliancewar/Match.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Rivals.h"
#include "tests/Fixture.h"

namespace {

using Ids = std::vector<std::string>;
using testing::HasSubstr;

struct WarLanesTest : VeteranTest {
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
  std::string RefusalOf(const std::string& command, const Sandbox::Words& words) {
    try {
      (*Sandbox::Command::Find(command))(PlayerOnServer(), words);
    } catch (const Sandbox::Refusal& refusal) {
      return refusal.what();
    }
    return "";
  }
};

TEST_F(WarLanesTest, TheServerKeepsTheOrderThatWasSaved) {
  EnterAfter("7m");
  OpenTopLane();
  Ids before = Shown();
  Play("tap downBtn 1\ntap downBtn 2\ntap saveBtn\ngone LanePanel");
  EXPECT_EQ(OnServer(0), (Ids{before[1], before[2], before[0]}));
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
  Play(fmt::format("expect sent ServerWarSetLane \"{},mid,5\"", before[0]));
  EXPECT_EQ(Shown(), Ids{before[2]});
  EXPECT_EQ(OnServer(0), Shown());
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
  EXPECT_EQ(RefusalOf("ServerWarSwapLane", {"top", "mid"}), "Insufficient permissions");
  Play("skip 8m\nwait 0.1");
  EXPECT_EQ(RefusalOf("ServerWarGetBattleDetail", {Match()->Fights[0][0].Id}), "No such fight");
}

TEST_F(WarLanesTest, TheOwnFighterIsOnTheLeftWhicheverGuildIsListedFirst) {
  EnterAfter("26m");
  Play("tap OwnLane0\nuntil replayBtn\nwait 0.6");
  auto fights = Match()->Fights[0];
  for (Node* row : FindVisible("reports0")->Children()) {
    if (!row->Get<BattleReportElement>()) continue;
    ASSERT_FALSE(fights.empty());
    for (int side : {0, 1})
      EXPECT_EQ(
          row->Find(side == 0 ? "ownCell" : "enemyCell")
              ->Get<BattleReportPlayerElement>()
              ->roleData->Name,
          Sandbox::FindCharacter(PlayerOnServer().server, fights.back().RoleIds[side]).data.Name);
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
    EXPECT_THAT(TextOn(*FindVisible(fight.Winner == 0 ? "LeftScore" : "RightScore")),
                HasSubstr("+1"));
    Play("tap CloseBtn\ngone PvPBattleUIView");
  }
}

}  // namespace

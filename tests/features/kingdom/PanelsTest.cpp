#include <fmt/format.h>

#include "data/TileUtil.h"
#include "driver/MapSteps.h"
#include "driver/Sight.h"
#include "engine/base/Texts.h"
#include "engine/ui/Toggle.h"
#include "features/dragons/DragonTexts.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/panels/DKCharacterInfo.h"
#include "features/kingdom/panels/TileQueues.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "net/commands/GuildWar.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "sandbox/Handler.h"
#include "sandbox/Server.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/kingdom/Battle.h"
#include "tests/Fixture.h"
#include "ui/KeyActions.h"
#include "ui/widgets/ButtonLook.h"

namespace {

using DezariDozeror::DTO::TileFighting;
using DezariDozeror::DTO::TilePlayerStatus;
using DezariDozeror::DTO::TileStatus;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// The veteran stands at the base on the open map, and the rivals keep still.
struct WarPanelTest : VeteranTest {
  WarPanelTest() {
    Play(R"(kingdom battle1
            battle calm
            open DezariDozerorMainUIContext
            until "Join"
            wait 0.3
            tap StartBtn
            until HealingBtn)");
  }

  Sandbox::GuildWar::Soldier& Soldier() {
    return Sandbox::GuildWar::RequireSeat(PlayerOnServer()).soldier;
  }
  void SelectNeighbour() { Play("tap building next\nuntil AttackBtn\nwait 0.3"); }
  void MarchToNeighbour() {
    SelectNeighbour();
    Play("tap AttackBtn\nuntil AccelerateBtn");
  }
  static bool IsTicked(const char* box) { return FindVisible(box)->Get<Toggle>()->IsOn(); }
  static std::string Shown(const char* node) { return TextOn(*FindVisible(node)); }
};

Ptr<TilePlayerStatus> StatusOf(std::string roleId, int32_t energy = 0, int32_t finalEnergy = 0) {
  auto status = New<TilePlayerStatus>();
  status->RoleId = roleId;
  status->ServerId = Sandbox::Server::kId;
  status->CurrentEnergy = energy;
  status->MaxEnergy = 900;
  status->FinalEnergy = finalEnergy;
  return status;
}

TEST_F(WarPanelTest, AGreyButtonTellsWhyAndSendsNothing) {
  int64_t protectionEnd = TileUtil::MapStatus()->EndProtectTimestamp;
  auto clock = [](int64_t time) { return TileUtil::ConvertSecondsToTimestamp(time, "HH:mm"); };
  auto enemy = std::ranges::find_if(TileUtil::UnionPositions(),
                                    [](auto& base) { return base.first != Client().UnionId; });
  const std::pair<Cell, std::string> cases[] = {
      {{0, 0}, "protected until " + clock(protectionEnd)},
      {enemy->second, "protected until " + clock(protectionEnd)},
      {{6, 0}, "No way leads there"},
  };
  for (auto& [cell, reason] : cases) {
    Play(fmt::format(R"(tap cell {} {}
                        wait 0.3
                        expect DurationTxt "Can't march now"
                        gone AutoAttack 0
                        tap AttackOffBtn
                        until "{}" 1
                        tap CloseBtn)",
                     cell.x, cell.y, reason));
  }
  Play(R"(tap cell 6 0
          wait 0.3
          expect PointText "Points +100"
          tap Buff)");
  int32_t buff = TileUtil::GetTileDynamicData({6, 0})->BuffId;
  EXPECT_EQ(Shown("DesTxt"),
            Texts::Get("DezariDozeror", fmt::format("dk_dragonbuff_buff{}", buff + 1)));
  KeyActions::GoBack();
  Play(R"(gone BuffDescription 0.1
          tap CloseBtn
          battle energy 1
          tap building next
          wait 1.2
          tap AttackOffBtn
          until "You need 500 energy" 1)");
  EXPECT_EQ(FindVisible("\"No way leads there\""), nullptr);
  EXPECT_THAT(Sent("DKMove"), IsEmpty());

  Soldier().Weakness = 2;
  Soldier().WeakSince = Time::UnixSeconds();
  Play("battle energy 600\nwait 1.5\ntap AttackOffBtn\nuntil \"You need 1500 energy\" 1");
}

TEST_F(WarPanelTest, AKeyMarchesButSpendsNoGemsOnItUnlessATapHasAskedForThat) {
  SelectNeighbour();
  auto pressSpace = [this] {
    Pilot().Send({.kind = InputEvent::Kind::KeyDown, .key = Key::Space});
    Pass(0.7);
  };
  for (int i = 0; i < 6; ++i) pressSpace();
  EXPECT_THAT(Sent("DKMove"), SizeIs(1));
  EXPECT_THAT(Sent("DKAccelerate"), IsEmpty());
  Play("tap AccelerateBtn\nuntil btnConfirm\nwait 0.6");
  pressSpace();
  EXPECT_THAT(Sent("DKAccelerate"), SizeIs(1));
}

TEST_F(WarPanelTest, AGreyButtonOfABuildingWithinReachTellsWhatItWaitsFor) {
  Play("tap building home\nuntil MoveOffBtn\nwait 0.3\ntap MoveOffBtn\nuntil \"You are here\" 1");

  Play("tap building next\nuntil AttackBtn 2\nwait 0.3\ntap AttackBtn\nuntil AccelerateBtn");
  Play("tap building home\nuntil MoveOffBtn\nwait 0.3\ntap MoveOffBtn");
  Play("until \"You are marching\" 1");
}

TEST_F(WarPanelTest, ARefusedOrLostOrderCanBeGivenAgain) {
  SelectNeighbour();
  Play(R"(server refuse DKMove 1
          tap AttackBtn
          until "Refused by order" 1
          wait 0.6
          tap AttackBtn
          wait 1.5)");
  EXPECT_THAT(Sent("DKMove"), SizeIs(1));

  Play("server drop DKMove 1\ntap AttackBtn\nwait 3.3\nwait 10");
  EXPECT_FALSE(Soldier().IsMarching());
  Play("tap AttackBtn\nuntil AccelerateBtn 2");
  EXPECT_EQ(Sent("DKMove").back(), TileUtil::Vector3IntToParam(MapSteps::FindBuilding("here")));
}

TEST_F(WarPanelTest, AnOrderThatTheServerDeclinesSaysSo) {
  SelectNeighbour();
  Play("battle energy 1\ntap AttackBtn\nuntil \"That isn't possible just now.\" 1");
  EXPECT_THAT(Sent("DKMove"), SizeIs(1));
}

TEST_F(WarPanelTest, ThePanelWaitsForItsNewBuildingAndDropsTheOldOnesReply) {
  Cell neighbour = MapSteps::FindBuilding("next");
  Play("tap building home\nuntil MoveOffBtn\nwait 0.3");
  Play("server delay DKGetTileStatus 0.9 1");
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_UPDATE_QUEUE);
  Play("wait 0.05\nserver drop DKGetTileStatus");
  MapSteps::TapCell(Pilot(), neighbour);
  EXPECT_FALSE(PassUntil([] { return FindVisible("ButtonState"); }, 1.5));
  Play("server clear\nuntil AttackBtn 2");
  EXPECT_EQ(Shown("BuildingName"), TileUtil::GetDragonName(neighbour));
}

TEST_F(WarPanelTest, TheSpeedUpDialogWaitsForTheGuardAndCanBeSkipped) {
  MarchToNeighbour();
  Soldier().MarchSeconds += 200;
  Soldier().Arrival += 200;
  int64_t gems = Client().GetPropsCount(Props::Gems);
  Play("wait 2\ntap AccelerateBtn\nuntil btnConfirm\ngive 10002 5");
  Play(fmt::format("until \"You have {}\" 1", gems + 5));
  Play(R"(wait 0.3
          tap btnConfirm
          until "You march faster!" 1
          gone btnConfirm 1
          tap AccelerateBtn
          until btnConfirm
          wait 0.3
          tap tglNoTips
          tap btnCancel
          wait 2)");
  EXPECT_THAT(Sent("DKAccelerate"), SizeIs(1));
  Play(R"(tap AccelerateBtn
          until btnConfirm
          wait 0.3
          tap tglNoTips
          tap btnConfirm
          gone btnConfirm 1
          wait 3)");
  EXPECT_LT(std::stoi(Shown("DurationTxt")), 110);

  Play("tap AccelerateBtn\nuntil \"You march faster!\" 1\nexpect synced");
  EXPECT_EQ(Client().GetPropsCount(Props::Gems), gems + 5 - 60);
}

TEST_F(WarPanelTest, TheSpeedUpDialogLeadsToGemsAndClosesWithItsMarch) {
  MarchToNeighbour();
  Server().GameData->Asserts[Props::Gems] = 19;
  PlayerOnServer().PushAll();
  Play(R"(wait 2
          tap AccelerateBtn
          until "You have 19"
          wait 0.3
          tap btnConfirm
          until BackpackPropsGuideUIView
          wait 0.3
          tap CloseBtn
          gone BackpackPropsGuideUIView
          tap AccelerateBtn
          until btnConfirm
          skip 60s
          gone btnConfirm 2)");
  EXPECT_THAT(Sent("DKAccelerate"), IsEmpty());
}

TEST_F(WarPanelTest, TheBoxesShowOnlyWhatTheServerHasAccepted) {
  std::string cell = TileUtil::Vector3IntToParam(MapSteps::FindBuilding("next"));
  SelectNeighbour();
  Play("server refuse DKAuto 1\ntap AutoAttackAny\nwait 0.6\ntap AutoAttackNpc");
  Play("until \"Not so fast!\" 1\nwait 2");
  EXPECT_FALSE(IsTicked("AutoAttackAny") || IsTicked("AutoAttackNpc"));

  Sent("DKAuto").clear();
  Play("tap AutoAttackNpc");
  EXPECT_FALSE(IsTicked("AutoAttackNpc"));
  Pass(2.2);
  EXPECT_TRUE(IsTicked("AutoAttackNpc"));
  Play("tap AutoAttackAny\nwait 2.2");
  EXPECT_TRUE(IsTicked("AutoAttackAny") && !IsTicked("AutoAttackNpc"));
  Play("tap AutoAttackAny");
  EXPECT_TRUE(IsTicked("AutoAttackAny"));
  Pass(1.2);
  EXPECT_FALSE(IsTicked("AutoAttackAny"));
  EXPECT_THAT(Sent("DKAuto"),
              ElementsAre(cell + ",True,True", cell + ",True,False", cell + ",False,False"));

  Play("tap CloseBtn\ntap building home\nuntil \"Auto defend\"\ngone AutoAttackAny 0");
}

TEST_F(WarPanelTest, ThePlateLeadsToWhatIsAutomaticAndAnAttackByHandEndsIt) {
  std::string home = TileUtil::Vector3IntToParam(MapSteps::FindBuilding("home"));
  Play(R"(tap building home
          until AutoAttackNpc
          wait 0.3
          tap AutoAttackNpc
          until AutoTargetText 3
          tap CloseBtn
          battle energy 1
          expect AutoAttackPlate "Auto defend"
          expect AutoTargetText [Base]
          tap AutoAttackPlate
          until AutoAttackNpc)");
  EXPECT_TRUE(IsTicked("AutoAttackNpc"));

  Play(
      "battle energy 5000\nserver refuse DKMove 1\ntap building next\nuntil AttackBtn 2\nwait 0.3");
  Sent("DKAuto").clear();
  Play("tap AttackBtn\nuntil \"Refused by order\" 1\ngone AutoTargetText 2");
  EXPECT_THAT(Sent("DKAuto"), ElementsAre(home + ",False,False"));
  Play("wait 2\ntap AttackBtn\nuntil AccelerateBtn 3");
}

TEST_F(WarPanelTest, AWaitingRivalIsNamedWhereTheGuardsCantBeAttackedYet) {
  MarchToNeighbour();
  Play("skip 60s\nuntil AttackBtn 3\nbattle rival\nwait 1.2\ntap DefenseQueue\nuntil RivalText");
  auto& rival = TileUtil::MapStatus()->Players;
  auto found = std::ranges::find(rival, TileUtil::PlayerCurrentPosition(),
                                 [](auto& player) { return player->To; });
  ASSERT_NE(found, rival.end());
  Play("wait 0.3");
  EXPECT_THAT(Shown("RivalText"),
              testing::StartsWith(App().Server()->FindPlayer((*found)->RoleId).data.Name));
  EXPECT_EQ(FindVisible("RowAttackBtn"), nullptr);
}

TEST_F(WarPanelTest, ALineShowsFiveFacesWithThePlayersFirst) {
  Play("tap cell 0 0\nuntil Queues");
  TileStatus tile;
  for (int count = 0; count < 3; ++count) tile.Defenders.push_back(StatusOf(Client().RoleId));
  for (int count = 0; count < 4; ++count) tile.NPCs.push_back(StatusOf("npc"));
  FindVisible("Queues")->Get<TileQueues>()->UpdateQueue(tile, {0, 0});

  std::vector<bool> areGuards;
  for (Node* card : FindVisible("DefenseBoxCharacter")->Children())
    if (card->Active())
      areGuards.push_back(Print(card->Find("RoleIcon")->Get<Image>()->Sprite()) == "icon_npc2");
  EXPECT_THAT(areGuards, ElementsAre(false, false, false, true, true));
  EXPECT_EQ(Shown("TotalDefenseTxt"), "7");
  EXPECT_EQ(Shown("DefenseRemainTxt"), "2");
  EXPECT_EQ(FindVisible("AttackCharacterLeft"), nullptr);
}

TEST_F(WarPanelTest, AGuardIsAttackedFromTheListWhichThenShowsTheFight) {
  MarchToNeighbour();
  Play(R"(tap DefenseQueue
          until RowAttackOffBtn
          wait 0.3
          tap RowAttackOffBtn
          until "You are marching to another building."
          skip 60s
          until RowAttackBtn 3
          tap RowAttackBtn
          until FightPart 1
          wait 0.2
          expect FightPart Rowan
          expect FightPart You
          expect FightPart "Alliance: Dawn Wardens"
          expect row2 "Dragon Guardian"
          gone FightPart 5)");
  EXPECT_THAT(Sent("DKAttack"), ElementsAre(testing::HasSubstr("npc")));
}

TEST_F(WarPanelTest, TheGuildsBuffsAreLitAndUnknownOnesIgnored) {
  Play("until \"Alliance: Dawn Wardens\"");
  FindVisible("CharacterInfo")->Get<DKCharacterInfo>()->ActiveBuff({2, 9, -1});
  for (int id = 0; id < 4; ++id) {
    EXPECT_EQ(FindNodes("buffsOn")[0]->Child(id)->Active(), id == 2);
    EXPECT_EQ(FindNodes("buffsOff")[0]->Child(id)->Active(), id != 2);
  }
}

struct WarListTest : VeteranTest {
  WarListTest() {
    Play(R"(kingdom battle1
            open DezariDozerorBattleUIContext 1 {"x":0,"y":0,"z":0}
            until "Nobody is fighting here.")");
  }
  static void ShowFight(Ptr<TilePlayerStatus> attacker, int32_t seconds) {
    auto tile = New<TileStatus>();
    tile->FightingPlayers = {
        New<TileFighting>(attacker, StatusOf("npc", 800, 0), Time::UnixSeconds(), seconds)};
    Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_UPDATE_BATTLE, tile);
  }
};

TEST_F(WarListTest, AFightsEnergyRunsDownUntilItsRowGoes) {
  int64_t start = Time::UnixSeconds();
  ShowFight(StatusOf(Client().RoleId, 900, 100), 4);
  ASSERT_TRUE(PassUntil([&] { return Time::UnixMilliseconds() >= start * 1000 + 1500; }));
  EXPECT_EQ(TextOn(*FindVisible("remainingTimeTxt")), "00:03");
  EXPECT_NEAR(std::stoi(TextOn(*FindVisible("FightPart")->Find("energyText"))), 600, 8);
  EXPECT_NEAR(std::stoi(TextOn(*FindVisible("row2")->Find("energyText"))), 500, 8);
  Play("wait 2.6\ngone FightPart 0");

  ShowFight(StatusOf("npc2"), 0);
  Play("wait 0.1\ngone FightPart 0");
}

TEST_F(WarListTest, ALateProfileDoesNotNameARowThatShowsSomebodyElse) {
  auto everybody = Sandbox::Everybody(*App().Server());
  Sandbox::Player &slow = *everybody[3], &quick = *everybody[4];
  Play("server delay GetCrossPlayerInFo 0.8 1");
  ShowFight(StatusOf(slow.id), 9);
  Pass(0.1);
  ShowFight(StatusOf(quick.id), 9);
  Pass(1.5);
  EXPECT_EQ(TextOn(*FindVisible("FightPart")->Find("nameTxt")), quick.data.Name);
}

struct HealingRoomTest : VeteranTest {
  HealingRoomTest() {
    Play("kingdom battle1\nbattle calm");
    Commands::DKGetScheduleDetails();  // as the way to the map does
    Pass(0.2);
  }
  void Open() { Play("open DKPopupHealingRoomUIContext\nuntil \"/5000\"\nwait 0.3"); }
};

TEST_F(HealingRoomTest, EnergyComesFromTheReserveFromFruitAndFromOneReset) {
  Play("battle energy 100");
  Open();
  Play(R"(expect sent DKUpdateEnergy -1
          expect Requirement 500
          tap HealingBtn
          wait 0.4
          expect energyTxt 25
          drag Slider/knob -900 0
          expect energyTxt 0
          tap UseBtn
          tap IncreaseBtn
          tap IncreaseBtn
          tap IncreaseBtn
          tap DecreaseBtn
          expect energyTxt 400
          server refuse DKUpdateEnergy 1
          tap UseBtn
          wait 0.6
          tap UseBtn
          gone ReplenishPopup 1
          wait 0.2
          expect EnergyReserve 21

          tap DragonFruitUseBtn
          until "Owned: 12"
          wait 0.3
          drag Slider 900 0
          tap IncreaseBtn
          expect SliderAmmount "Quantity: 12"
          drag knob -900 0
          expect SliderAmmount "Quantity: 1"
          tap IncreaseBtn
          tap UseBtn
          expect sent DKUseDragonFruit 2
          until "You feel stronger!" 1
          expect countText 10

          battle energy 100
          wait 1.2
          server refuse DKResetEnergy 1
          tap ResetEnergyBtn
          wait 0.6
          tap ResetEnergyBtn
          until "Your energy is full again" 1
          wait 1.2
          expect CurrentEnergy 5000/5000
          tap HealingBtn
          until "Energy is full" 1
          gone ReplenishPopup 0
          expect synced)");
  // Only the server knows whether it allows another one.
  EXPECT_TRUE(FindVisible("ResetEnergyBtn")->Get<ButtonLook>()->IsGrey());
  Play("battle energy 100\nwait 1.2\ntap ResetEnergyBtn\nuntil \"Energy can be reset once\" 1");
  std::string power = std::to_string(Client().AttributeInfo->BattleValue);
  EXPECT_THAT(Sent("DKResetEnergy"), ElementsAre(power, power, power));
  EXPECT_THAT(Sent("DKUpdateEnergy"), ElementsAre("400", "400"));
}

TEST_F(HealingRoomTest, AResetThatWouldFillLittleAsksFirst) {
  Play("battle energy 4900");
  Open();
  Play("tap ResetEnergyBtn\nuntil \"You lack only\"\nwait 0.3\ntap btnCancel\nwait 0.5");
  EXPECT_THAT(Sent("DKResetEnergy"), IsEmpty());
}

TEST_F(HealingRoomTest, AServerMayAllowMoreEnergyThanThePowerSays) {
  auto& soldier = Sandbox::GuildWar::RequireSeat(PlayerOnServer()).soldier;
  soldier.MaxEnergy = 9000;
  soldier.Energy = 8000;
  Play("open DKPopupHealingRoomUIContext\nuntil \"/9000\"\nwait 0.3\ntap ResetEnergyBtn");
  Play("until \"You lack only\"\nwait 0.3\ntap btnConfirm\nwait 0.5");
  EXPECT_THAT(Sent("DKResetEnergy"), SizeIs(1));
}

TEST_F(HealingRoomTest, TheEnergyCountsUpWhileTheBaseHeals) {
  Play("battle energy 100");
  Open();
  auto energy = [] { return std::stoi(TextOn(*FindVisible("CurrentEnergy"))); };
  int before = energy();
  Pass(2.5);
  EXPECT_GE(energy(), before + 100);
}

TEST_F(HealingRoomTest, AWeaknessIsCountedDown) {
  auto& soldier = Sandbox::GuildWar::RequireSeat(PlayerOnServer()).soldier;
  soldier.Weakness = 2;
  soldier.WeakSince = Time::UnixSeconds() - 116;
  Open();
  Play(R"(expect Requirement 1500
          tap WeakenedBtn
          until "Weakened for 2 s more" 3
          expect description "level 2"
          expect description 30%
          until "You are not weakened" 3
          tap btnClose
          gone WeaknessPopup 0
          until HealingBtn 0)");
}

TEST_F(HealingRoomTest, WithoutFruitThePlayerLearnsWhereToFindIt) {
  Server().GameData->Asserts[10906] = 0;
  PlayerOnServer().PushAll();
  Play("battle energy 100\nserver holes DKGetEnergy");
  Open();
  Play("expect EnergyReserve 0/0\ntap DragonFruitUseBtn\nuntil BackpackPropsGuideUIView");
}

struct DragonExchangeTest : VeteranTest {};

TEST_F(DragonExchangeTest, AHundredShellsGiveADragon) {
  Play(R"(open PopupChangeDragonUIContext
          until "130/100"
          wait 0.3
          server reorder DKExchangeEggShell 1
          tap ChangeBtn
          until DragonRewardUIView 2
          wait 0.4)");
  auto& newest = Client().DragonData->Dragons.back();
  EXPECT_EQ(TextOn(*FindVisible("DragonName")), Dragons::NameOf(newest->ConfigId));
  Play(R"(tap CloseBtn
          gone DragonRewardUIView
          give 10907 69
          until "99/100"
          expect synced
          wait 0.6
          tap ChangeBtn
          until BackpackPropsGuideUIView)");
  EXPECT_THAT(Sent("DKExchangeEggShell"), SizeIs(1));
}

}  // namespace

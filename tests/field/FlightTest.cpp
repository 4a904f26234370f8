#include "data/FieldState.h"
#include "engine/ui/Camera.h"
#include "field/FieldEvents.h"
#include "field/flight/FlyIntoSpaceBattleUIView.h"
#include "net/commands/Field.h"
#include "records/Settings.h"
#include "sandbox/handlers/forge/Kills.h"
#include "tests/field/FieldTest.h"

namespace {

struct FlightTest : VeteranTest {
  UIManager& ui = UIManager::Instance();
  DataManager& store = EditState();
};

TEST_F(FlightTest, ClosedEarlyItStopsTheShakeAndRestoresTheMainScreen) {
  Node* camera = Camera::Main()->node;
  Vec3 home = camera->Position();
  Play("tap btnFly");
  ASSERT_TRUE(PassUntil([&] { return camera->Position().x != home.x; }));
  FlyIntoSpaceBattleUIView::LeaveSpace();
  Pass(0.2);
  EXPECT_EQ(camera->Position().x, home.x);
  EXPECT_EQ(camera->Position().y, home.y);
  EXPECT_EQ(ui.BattleContainer->ChildCount(), 0);
  EXPECT_FALSE(ui.Has<FlyIntoSpaceBattleUIContext>());
  Play("until btnGet\nwait 0.5\ntap btnGet\nuntil TerritoryBtn\nuntil healthText");
}

TEST_F(FlightTest, TheCountSetsItsLengthAndFiguresAreReused) {
  auto fly = [&](int32_t monsters) {
    store.flyMonsterCount = monsters;
    double start = Time::Game();
    FlyIntoSpaceBattleUIView::FlyIntoSpace();
    int mostFigures = 0;
    auto hasLanded = [&] {
      mostFigures = std::max(mostFigures, ui.BattleContainer->ChildCount());
      return !ui.Has<FlyIntoSpaceBattleUIContext>();
    };
    EXPECT_TRUE(PassUntil(hasLanded, 40));
    EXPECT_LT(mostFigures, 36);
    return Time::Game() - start;
  };
  double shortest = fly(1);
  EXPECT_NEAR(fly(-3) - shortest, 49 * 0.25, 0.3);                     // the default is 50
  EXPECT_THAT(Server().GameData->TempEquipments, testing::IsEmpty());  // neither was paid for
}

TEST_F(FlightTest, TheServerSpendsTheChargeOnce) {
  Play("tap btnFly\nuntil mainRole");
  EXPECT_EQ(Client().OneStrikeProgress, 0);
  FlyIntoSpaceBattleUIView::LeaveSpace();
  Play("until btnGet");
  EXPECT_EQ(Server().GameData->TempEquipments.size(), 8u);
  EXPECT_EQ(Sandbox::CollectFlightSpoils(PlayerOnServer()), 0);

  Commands::GetOneStrikeNum();
  Play("until \"You can't take off yet\"");
  EXPECT_FALSE(ui.Has<FlyIntoSpaceBattleUIContext>());
}

TEST_F(FlightTest, TheAutomaticModeRestsMeanwhileAndThenGoesOn) {
  auto& draws = Sent("BuildEquipment");
  Events.Raise(GameEventDef::EVENT_CHEST_AUTO_OPEN_START);
  Play("until SellBtn 60");
  for (int i = 0; i < 2; ++i) FlyIntoSpaceBattleUIView::FlyIntoSpace();
  Pass(2);
  EXPECT_EQ(ui.Contexts().size(), 1u);
  EXPECT_FALSE(ui.Find("ChestOpenUIContext"));
  size_t before = draws.size();
  Pass(8);
  EXPECT_EQ(draws.size(), before);
  FlyIntoSpaceBattleUIView::LeaveSpace();
  EXPECT_TRUE(PassUntil([&] { return draws.size() > before + 3; }, 30));
}

TEST_F(FlightTest, APieceFromBeforeIsKeptAndWaitsUntilTheSpoilsAreTaken) {
  for (int i = 0; i < 100 && Client().GameData->TempEquipments.empty(); ++i)
    Play("tap Egg\nwait 0.2");
  Commands::GetOneStrikeNum();
  Play("until mainRole\nserver delay BuildEquipment 1 1");
  FlyIntoSpaceBattleUIView::LeaveSpace();
  Play("until btnGet\nwait 0.5");
  EXPECT_FALSE(ui.Find("ChestOpenUIContext"));
  EXPECT_EQ(Client().GameData->TempEquipments.size(), 9u);
  // Without the automatic mode nothing is sold unseen.
  Play("tap btnGet\nuntil SellBtn\nwait 3\ngone AutoOn 0");
  EXPECT_EQ(Client().GameData->TempEquipments.size(), 9u);
}

TEST_F(FlightTest, ItsSpoilsComeAlsoWhenTheDrawOrItsReplyIsLost) {
  for (auto* fault : {"server drop BuildEquipment 1", "server lose BuildEquipment 1"}) {
    SCOPED_TRACE(fault);
    PlayerOnServer().data.OneStrikeProgress = 60;
    Commands::GetOneStrikeNum();
    Play(std::string("until mainRole\n") + fault);
    FlyIntoSpaceBattleUIView::LeaveSpace();
    Play("until btnGet 60");
    EXPECT_GE(Client().GameData->TempEquipments.size(), 8u);
    Play("always tap SellBtn\nalways tap btnConfirm\ntap btnGet\nwait 25");
  }
}

TEST_F(FlightTest, AStartWhoseReplyIsLostStillBringsItsSpoils) {
  Play("server lose GetOneStrikeNum 1\ntap btnFly\nuntil FlyBattleRewardUIView 20");
  EXPECT_FALSE(ui.Has<FlyIntoSpaceBattleUIContext>());
  EXPECT_EQ(Sandbox::CollectFlightSpoils(PlayerOnServer()), 0);
}

TEST_F(FlightTest, ARefusedStartIsntPaid) {
  Play("server refuse GetOneStrikeNum 1\ntap btnFly\nwait 0.5");
  EXPECT_FALSE(Settings().AwaitsFlightSpoils);
}

TEST_F(FlightTest, ItsSpoilsComeAlsoWhenNobodySeesIt) {
  Play(R"(server delay GetOneStrikeNum 1 1
          tap btnFly
          wait 0.2
          tap MailBtn
          until EmailListUIView
          wait 2
          gone mainRole 0
          gone btnGet 0
          tap btnMask
          until btnGet
          wait 1
          tap btnGet)");
  for (auto* fault : {"", "server lose GetOneStrikeNum 1"}) {
    SCOPED_TRACE(fault);
    Server().OneStrikeProgress = 60;
    Server().GameData->TempEquipments.clear();
    PlayerOnServer().PushAll();
    Play(std::string(fault) + R"(
          wait 2
          tap btnFly
          wait 1
          server kick
          until OKBtn
          wait 1
          tap OKBtn
          until LoginBtn
          wait 1
          tap LoginBtn
          until ServerMessageBtn
          tap ServerMessageBtn
          until btnGet
          wait 1
          tap btnGet
          wait 1)");
    EXPECT_FALSE(Settings().AwaitsFlightSpoils);
  }
}

TEST_F(FlightTest, TheAutomaticModesFilterSortsItsSpoils) {
  EditSettings().ChestAutoSetting->quality = 99;
  Play("tap btnFly\nuntil mainRole");
  FlyIntoSpaceBattleUIView::LeaveSpace();
  Play("until btnGet\nwait 0.5\ntap btnGet\nexpect sent SellEquipment\nwait 3");
  EXPECT_TRUE(Client().GameData->TempEquipments.empty());
  EXPECT_FALSE(ui.Find("ChestOpenUIContext"));
}

struct KillRewardsTest : FieldTest {};

TEST_F(KillRewardsTest, KillsChargeTheFlightAndBringADropAndTheBuff) {
  Play("gone BuffBtn");
  for (int i = 0; i < 71; ++i) Sandbox::RewardKill(PlayerOnServer());
  Play("until \"Vale Guard\"\nuntil PropsItemContainer\ngone PropsItemContainer");
  EXPECT_EQ(Client().OneStrikeProgress, 60);
  Play("expect BuffCount \"×5\"\ntap BuffBtn\nuntil \"strike a monster down\"");

  Kill();
  Play("expect sent BuildEquipment\nwait 0.5\nexpect BuffCount \"×4\"\nexpect synced");
  while (UseSpecialBuff()) continue;
  Play("gone BuffBtn 0.1");
}

}  // namespace

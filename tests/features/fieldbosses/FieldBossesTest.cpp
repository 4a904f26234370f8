#include <algorithm>
#include <tuple>

#include "driver/Sight.h"
#include "engine/base/Time.h"
#include "engine/ui/Text.h"
#include "features/fieldbosses/CallBossUIView.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/Reply.h"
#include "sandbox/handlers/sidebar/SpecialBoss.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

struct FieldBossesTest : VeteranTest {
  UIManager& ui = UIManager::Instance();
};

TEST_F(FieldBossesTest, ASeniorMonsterShowsItsDropsAndAnUnknownOneNothing) {
  for (auto [id, name, drops] : {std::tuple(3, "Hill Giant", 3), std::tuple(99, "", 0)}) {
    Play(fmt::format("open SpecialMonsterPreviewUIContext {}\nuntil CloseBtn\nwait 0.5", id));
    Node* screen = ui.Find("SpecialMonsterPreviewUIContext")->node;
    EXPECT_EQ(screen->Find("Name")->Get<Text>()->GetText(), name);
    EXPECT_EQ(screen->Find("MonsterIcon")->Active(), drops > 0);
    EXPECT_EQ(std::ranges::count_if(screen->Find("DropContent")->Children(), &Node::Active), drops);
    Play("tap CloseBtn\ngone CloseBtn");
  }
}

TEST_F(FieldBossesTest, TheDragonKingsCountdownRunsToItsArrivalAndThenToItsEnd) {
  Pass(1.5);  // the server tells of the next visit after a login
  int64_t now = Time::UnixSeconds();
  EditState().specialBossData = New<SpecialBossData>(now + 3, now + 8, 1);
  ui.Open<CallBossUIContext>();
  Play(R"(wait 0.5
          expect TimeDescText "arrives in"
          wait 4
          expect TimeDescText "visit ends in"
          gone CallBossUIView 6)");
}

struct DragonKingTest : GameTest {
  ~DragonKingTest() override { Quit(); }

  // Strikes until the monster falls.
  void Kill() {
    Sent("BuildEquipment").clear();
    while (Sent("BuildEquipment").empty()) Play("tap Egg\nwait 0.1");
  }
  void SpendTry() { Sandbox::SpendSpecialBossTry(PlayerOnServer()); }
};

// He is summoned during a visit and falls after it.
TEST_F(DragonKingTest, PaysOnceAVisitWhateverHappensToTheLineAndTheGame) {
  enum Restart { Never, BeforeHisFall, AfterHisFall };
  const struct {
    std::string fault;
    Restart restart = Never;
    bool comesBack = false;
  } cases[] = {{""},
               {"drop"},
               {"disconnect"},
               {"lose"},
               {"garble"},
               {"delay 12"},
               {"", BeforeHisFall},
               {"drop", AfterHisFall, true},
               {"lose", AfterHisFall}};
  for (auto& each : cases) {
    SCOPED_TRACE(fmt::format("\"{}\", restart {}", each.fault, int(each.restart)));
    std::string save = fmt::format("{}/{}", TempFolder(), &each - cases);
    auto restart = [&] {
      Launch({.save = save});
      Play("until ServerMessageBtn\ntap ServerMessageBtn\nuntil MainScene\nwait 3");
    };
    Launch({.save = save});
    Play(R"(start veteran
            skip 10h
            wait 1.5
            open CallBossUIContext
            until BattleBtn
            wait 0.3
            tap BattleBtn
            until BossImage
            skip 14h)");
    int64_t kills = Server().MonsterIndex;
    if (each.restart == BeforeHisFall) restart();
    if (!each.fault.empty()) Play("server " + each.fault + " BuildEquipment 1");
    Kill();
    if (each.restart == AfterHisFall) {
      restart();
      EXPECT_EQ(bool(FindVisible("BossImage")), each.comesBack);
      if (each.comesBack) Kill();
    }
    Pass(20);
    EXPECT_FALSE(FindVisible("BossImage"));
    EXPECT_EQ(Server().MonsterIndex, kills + 1);
    EXPECT_EQ(Client().MonsterIndex, kills + 1);
    EXPECT_EQ(Client().GameData->TempEquipments.size(), 3u);
    EXPECT_THROW(SpendTry(), Sandbox::Refusal);
  }
  Play("skip 2h");
  EXPECT_NO_THROW(SpendTry());
  EXPECT_THROW(SpendTry(), Sandbox::Refusal);
}

}  // namespace

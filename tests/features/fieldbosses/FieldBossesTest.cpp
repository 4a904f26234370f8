#include <algorithm>
#include <tuple>

#include "driver/Sight.h"
#include "engine/base/Time.h"
#include "engine/ui/Text.h"
#include "features/fieldbosses/CallBossUIView.h"
#include "records/Player.h"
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

}  // namespace

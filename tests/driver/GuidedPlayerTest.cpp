#include <fmt/format.h>

#include "driver/guided/Cues.h"
#include "driver/guided/GuidedPlayer.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Views.h"
#include "features/backpack/ItemCells.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "sandbox/Player.h"
#include "sandbox/world/Dragons.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

struct GuidedPlayerTest : NewPlayerTest {
  GuidedPlayerTest() { Play("wait 1\nframes 5"); }

  void AddToMainScreen(const std::string& content) {
    Views::Define("Addition", "<View>" + content + "</View>");
    Views::Make("Addition", Scene::Find("TopMenu"))->SetFirst();
  }
  void ExpectFailure(double seconds, const char* text) {
    EXPECT_THAT([&] { GuidedPlayer(Pilot()).Play(seconds); },
                testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(text)));
  }
};

TEST_F(GuidedPlayerTest, FindsADotThatLeadsToNothing) {
  AddToMainScreen(R"(<Image y="400" width="90" height="90"><_Button/>
                       <Image sprite="badge_dot"/></Image>)");
  ExpectFailure(600, "the dot on Addition leads to nothing");
}

TEST_F(GuidedPlayerTest, FindsAScreenThatOffersNothing) {
  Views::Define("Wall", R"(<View><TouchArea anchor="fill"/></View>)");
  Views::Make("Wall", Scene::Find("TopCanvas"));
  ExpectFailure(30, "nothing is offered");
}

TEST_F(GuidedPlayerTest, TakesTheBestOutOfAChest) {
  const struct {
    const char* chest;
    int32_t best;
  } cases[] = {
      {R"({"UsageType": 2, "BoxItem": [10002, 10009, 10003], "BoxItemNum": [300, 10, 50]})", 10009},
      {R"({"UsageType": 6, "BoxItem": [10005, 10010, 10008], "BoxItemNum": [1, 1, 1]})", 10010}};
  for (auto& [chest, best] : cases) {
    Play(fmt::format("open BackpackItemDetailDialogLongUIContext {} 1\nuntil AddBtn", chest));
    auto& screen = *UIManager::Instance().Find("BackpackItemDetailDialogLongUIContext");
    auto choices = Cues::FindChoices(screen);
    ASSERT_EQ(choices.size(), 1u);
    EXPECT_EQ(choices[0]->GetInParents<DebrisListItem>()->Shown().Id(), best);
    UIManager::Instance().RemoveAll();
  }
}

TEST_F(GuidedPlayerTest, DeploysTheDragonThatGivesMostAtTheSameLevel) {
  Play("open DragonMainUIContext\nuntil firstDragonBtn");
  auto& bag = *Server().DragonData;
  for (int32_t kind : {10003, 10008, 10005})
    Sandbox::PutIntoBag(PlayerOnServer(), Sandbox::MakeDragon(kind));
  auto choose = [&] {
    PlayerOnServer().Push("DragonDataUpdate", Server().DragonData);
    Pass(1);
    auto choices = Cues::FindChoices(*UIManager::Instance().Find("DragonMainUIContext"));
    return choices.empty() ? "" : PathOf(*choices[0]);
  };
  EXPECT_THAT(choose(), testing::HasSubstr("DragonSlot(Clone)0"));

  bag.InBattleDragonId = bag.Dragons[0]->Number();
  Sandbox::SetDragonLevel(*bag.Dragons[0], 90);
  EXPECT_THAT(choose(), testing::HasSubstr("ResetBtn"));
  Sandbox::SetDragonLevel(*bag.Dragons[0], 1);
  EXPECT_THAT(choose(), testing::HasSubstr("DragonSlot(Clone)1"));
  bag.InBattleDragonId = bag.Dragons[1]->Number();
  EXPECT_EQ(choose(), "");
}

}  // namespace

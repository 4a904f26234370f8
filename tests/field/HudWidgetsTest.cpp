#include "engine/base/Texts.h"
#include "engine/ui/Views.h"
#include "net/commands/Dragons.h"
#include "records/growth/Dragon.h"
#include "tests/field/FieldTest.h"
#include "ui/UICanvasBinder.h"

using namespace GameEventDef;

namespace {

struct HudWidgetsTest : FieldTest {};

TEST_F(HudWidgetsTest, TheRankButtonTellsAPotionFromAPromotion) {
  Play(R"(expect ChiyaoTitle "Rank Potion")");
  Client().UpgradeTask->LevelTaskId = 20003;
  Events.Raise(EVENT_TITLE_MEN_CHANGED);
  Play("expect ChiyaoTitle \"Promotion\"\nexpect gameStage \"Lv1·Traveller III\"");
  EXPECT_EQ(Print(Scene::Find("TupoBtnIcon")->Get<Image>()->Sprite()), "JinSheng_6");
}

TEST_F(HudWidgetsTest, TheGuildsCallForHelpGoesAwayForAPlayerWithoutAGuild) {
  EXPECT_FALSE(Scene::Find("UnionAssitanceIcon"));
  Client().UnionAssistance = true;
  Events.Raise(EVENT_UNION_ASSITANCE_CHANGED);
  Play("tap UnionAssitanceIcon\ngone UnionAssitanceIcon 1");
}

TEST_F(HudWidgetsTest, TheDragonButtonShowsTheFieldedDragon) {
  Pass(1);
  auto owned = Client().DragonData = New<DragonGenieData>();
  for (int32_t id : {10001, 10002}) {
    auto dragon = New<DragonDetail>();
    dragon->Id = std::to_string(id);
    dragon->ConfigId = id;
    dragon->Level = id - 9990;
    owned->Dragons.push_back(dragon);
  }
  owned->InBattleDragonId = 10002;
  Events.Raise(EVENT_DRAGON_MAIN_VIEW_REFRESH);
  ASSERT_TRUE(Scene::Find("DragonBtnDragon"));
  EXPECT_EQ(TextOf(Scene::Find("DragonBtnDragon"), "levelText"), "Lv12");
  EXPECT_FALSE(Scene::Find("DragonBtnLockContainer"));

  owned->InBattleDragonId = 0;
  Events.Raise(EVENT_DRAGON_MAIN_VIEW_REFRESH);
  EXPECT_FALSE(Scene::Find("DragonBtnDragon"));
  EXPECT_TRUE(Scene::Find("DragonBtnLockContainer"));
}

TEST_F(HudWidgetsTest, TheFirstDragonFliesToItsButtonAndHatchesThere) {
  Pass(1);
  auto dragon = New<DragonDetail>();
  dragon->Id = "5";
  dragon->ConfigId = 10001;
  for (auto* player : {&Client(), &Server()}) player->DragonData->Dragons = {dragon};
  Play("open BackpackUIContext\nuntil BackpackUIView");
  Commands::SetupBattleDragon(5);
  Pass(1);
  EXPECT_FALSE(Scene::Find("flyingDragon"));
  ui.RemoveAll();
  Play("until flyingDragon 1\ngone DragonBtnDragon 0.1\nuntil UnlockDragonAnimation 5");
  Play("until DragonBtnDragon 5\ngone UnlockDragonAnimation\ngone flyingDragon");
}

TEST_F(HudWidgetsTest, ATitleHasAHelpButtonOnlyWithADescription) {
  Views::Define("Titles", R"(<View><Node anchor="fill">
    <TitleWithHelp name="Plain" y="300"/>
    <TitleWithHelp name="Explained" description="10001"/></Node></View>)");
  Node* titles = Views::Make("Titles", ui.UIBinder->MiddleCanvas.Get());
  Play("tap Explained/DescriBtn\nuntil DialogIntroductionUIView");
  EXPECT_FALSE(titles->Child("Plain")->Find("DescriBtn")->Active());
  Node* dialog = Scene::Find("DialogIntroductionUIView");
  EXPECT_EQ(TextOf(dialog, "Title"), Texts::Get("GameLevelDescContent", "10001game_level_title"));
  EXPECT_THAT(TextOf(dialog, "Content"), testing::Not(testing::HasSubstr("game_level")));
}

}  // namespace

/*
 * Checks the screens that follow a won or a lost battle: what they reveal, what ends with them and
 * which callbacks run on closing. RecordClosing enters the battle state and lets the host's and
 * the view's callback write into calls, so the text also proves their order.
 */
#include "battle/BattleManager.h"
#include "battle/results/BattleFailuresUIView.h"
#include "battle/results/BattleSuccessUIView.h"
#include "engine/scene/Scene.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

struct ResultsTest : VeteranTest {
  UIManager& screens = UIManager::Instance();
  std::string calls;

  template <class Context>
  void RecordClosing(Context* context) {
    // Puts the manager into battle, so that a test can tell whether closing the screen takes it
    // out again.
    BattleManager::Instance().BattleStart();
    context->CloseAction.Set(nullptr, [this] { calls += "host "; });
    // The view is made later than its context, so its callback can't be set before this. A failure
    // here leaves only the helper, and the calling test goes on.
    ASSERT_TRUE(PassUntil([context] { return context->View(); }));
    context->View()->CloseAction.Set(nullptr, [this] { calls += "view"; });
  }

  std::vector<std::string> ShownCounts() {
    std::vector<std::string> counts;
    screens.Get<BattleSuccessUIContext>()->node->EachInChildren<PropsUI>([&](PropsUI* cell) {
      // A reward that hasn't been revealed yet already has its cell, but at scale 0.
      if (cell->node->LocalScale().x > 0)
        counts.push_back(cell->node->Find("text")->Get<Text>()->GetText());
    });
    return counts;
  }

  static bool IsRaining() { return Scene::Find("RainbowRainEffect/Rain"); }
};

TEST_F(ResultsTest, AVictoryRevealsItsRewardsInOrder) {
  RecordClosing(
      screens.Open<BattleSuccessUIContext>(Map<int32_t, int32_t>{{10007, 2}, {10001, 2000}}));
  Pass(0.4);
  EXPECT_THAT(ShownCounts(), testing::IsEmpty());
  Pass(0.25);
  EXPECT_THAT(ShownCounts(), testing::ElementsAre("2"));
  Pass(0.2);
  // 10007 comes before 10001, so the rewards don't appear by ascending id.
  EXPECT_THAT(ShownCounts(), testing::ElementsAre("2", "2000"));
  EXPECT_TRUE(IsRaining());

  Play("tap CloseBtn");
  EXPECT_EQ(calls, "host view");
  EXPECT_FALSE(IsRaining());
  EXPECT_FALSE(BattleManager::Instance().IsInBattle());
}

TEST_F(ResultsTest, TheRainEndsWhenAllScreensAreCleared) {
  RecordClosing(screens.Open<BattleSuccessUIContext>());
  Pass(0.5);
  screens.ClearUIAll();
  Pass(0.1);
  EXPECT_FALSE(IsRaining());
}

TEST_F(ResultsTest, ADefeatRunsItsFollowUpOnlyFromTheCloseButton) {
  ExpectError("TaskGuide TaskType : 4");  // the guide to drawing equipment starts
  for (std::string shortcut : {"DragonBtn", "UpBtn", "MakeBtn"}) {
    RecordClosing(screens.Open<BattleFailuresUIContext>());
    Play("wait 0.5\ntap " + shortcut + "\nwait 1");
    EXPECT_FALSE(screens.Has<BattleFailuresUIContext>());
    // A shortcut closes the screen without running either callback and without leaving the battle.
    EXPECT_TRUE(BattleManager::Instance().IsInBattle());
  }
  EXPECT_EQ(calls, "");

  RecordClosing(screens.Open<BattleFailuresUIContext>());
  Play("wait 0.5\ntap CloseBtn");
  EXPECT_EQ(calls, "host view");
  EXPECT_FALSE(BattleManager::Instance().IsInBattle());
}

}  // namespace

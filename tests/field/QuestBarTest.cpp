#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Progress.h"
#include "progress/quests/TaskManager.h"
#include "records/Common.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/world/Progress.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"
#include "ui/common/RewardUIView.h"
#include "ui/widgets/FloatingUI.h"

namespace {

struct QuestBarTest : NewPlayerTest {
  void FinishFirstQuest() {
    Sandbox::CountProgress(PlayerOnServer(), TaskTypeEnum::BuildEquipmentTimes, 99);
    Play("until TaskSkel");
  }
  static bool ShowsRewards() { return UIManager::Instance().Has<RewardUIContext>(); }
};

TEST_F(QuestBarTest, AnOpenQuestLeadsToItsTarget) {
  Play("tap TaskMenu\nwait 0.3");
  ASSERT_TRUE(TaskManager::Instance().Cur_target);
  EXPECT_EQ(TaskManager::Instance().Cur_target->node, Scene::Find("Egg"));
  EXPECT_THAT(Sent("GetMainTaskReward"), testing::IsEmpty());
  Play("tap Egg\nwait 0.1");
  EXPECT_FALSE(TaskManager::Instance().Cur_target);
}

TEST_F(QuestBarTest, WhoeverHitsTheMonsterInsteadIsAskedAboutWhatItLeaves) {
  Play("tap TaskMenu\nwait 0.3\nalways tap StrikeArea\nuntil ChestOpenUIView");
}

TEST_F(QuestBarTest, NothingPointsAtTheTargetOfAFinishedQuest) {
  Play("tap TaskMenu\nwait 0.3");
  ASSERT_TRUE(TaskManager::Instance().IsGuiding());
  FinishFirstQuest();
  EXPECT_FALSE(TaskManager::Instance().IsGuiding());
}

TEST_F(QuestBarTest, TheRewardIsClaimedOnceAndShownOnlyWhenItHasCome) {
  FinishFirstQuest();
  Play("server refuse GetMainTaskReward 1\ntap TaskMenu\nexpect sent GetMainTaskReward\nwait 0.5");
  EXPECT_FALSE(ShowsRewards());

  Play("server delay GetMainTaskReward 2 1\ntap TaskMenu\nwait 0.4");
  Scene::Find("TaskMenu")->Get<Button>()->Click();
  Pass(0.4);
  EXPECT_FALSE(ShowsRewards());
  EXPECT_TRUE(PassUntil(ShowsRewards));
  EXPECT_THAT(Sent("GetMainTaskReward"), testing::ElementsAre("10001"));
  EXPECT_EQ(Client().CurrentTask->TaskId, 10002);
}

TEST_F(QuestBarTest, TheBarComesBackWithTheNextQuest) {
  PlayerOnServer().Push("MainTask", Ptr<GameTask>());
  Play("gone TaskMenu");
  PlayerOnServer().Push("MainTask", Server().CurrentTask);
  Play("until TaskMenu");
}

TEST_F(QuestBarTest, TheLastQuestLeavesTheBarOnceItIsClaimed) {
  auto quest = New<GameTask>(*Server().CurrentTask);
  quest->IsDone = true;
  PlayerOnServer().Push("MainTask", quest);
  Play("wait 0.5\nuntil TaskMenu");
  quest->TaskId = ConfigManager::Instance().GetLastConfig<TaskConfig>()->Id;
  PlayerOnServer().Push("MainTask", quest);
  Play("gone TaskMenu");
}

TEST_F(QuestBarTest, AFloatingThingSinksFirstAndStopsAtItsAnchor) {
  Node* anchor = Node::Make("anchor");
  Node* thing = Node::Make("thing");
  auto* floating = thing->Add<FloatingUI>();
  floating->placeHold = anchor;
  floating->StartFloating();
  Pass(2);
  EXPECT_NEAR(thing->Position().y, -0.05f, 0.001f);
  Pass(2.15);
  EXPECT_GT(thing->Position().y, 0.04f);
  floating->isStopFloating = true;
  Pass(3);
  EXPECT_EQ(thing->Position().y, 0);
}

}  // namespace

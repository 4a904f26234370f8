#include "data/DataManager.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Props.h"
#include "net/commands/Field.h"
#include "progress/Experience.h"
#include "progress/UnlockManager.h"
#include "progress/guide/GuideManager.h"
#include "progress/quests/IdleHint.h"
#include "progress/quests/TaskManager.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Progress.h"
#include "tests/Fixture.h"
#include "ui/UIContext.h"
#include "ui/UIManager.h"

namespace {

using QuestType = TaskTypeEnum;

void LeadTo(QuestType type) { TaskManager::Instance().GetTaskHandler(type)->ActionToTask(); }

std::string GuidedButton() {
  auto& target = TaskManager::Instance().Cur_target;
  return target ? target->node->Name() : "";
}

bool IsHighlighting() { return Scene::Find("HollowOutMask"); }

struct QuestsTest : NewPlayerTest {
  void BreakThroughWhenReady() {
    auto rank = Client().UpgradeTask;
    for (auto& task : rank->Tasks)
      if (!task->IsDone && task->CurrentValue >= task->TaskRequestValue)
        Commands::GetUpgradeTaskReward(task->TaskId);
    if (rank->AllCompleted() && IsExpBarFull(*Client().GameData)) Commands::UpgradeGameLevelLimit();
  }

  void Claim(int32_t id) {
    Commands::GetMainTaskReward(id, {}, [](int32_t, const std::string&) {});
    Pass(0.3);
  }

  // Claims the quest before this one.
  void Reach(int32_t id) {
    Server().CurrentTask = New<GameTask>(id - 1, 1, 1, kEmpty, kEmpty);
    Claim(id - 1);
  }
  static const TaskConfig& FindQuest(QuestType type, int32_t firstId) {
    for (auto& row : ConfigManager::Instance().GetList<TaskConfig>())
      if (row->Id >= firstId && row->TaskType == type) return *row;
    throw std::out_of_range("no such quest");
  }
};
struct VeteransQuestsTest : VeteranTest {};

TEST_F(QuestsTest, ARankThatLacksOnlyExperienceLeadsToTheFight) {
  auto target = [] {
    auto quest = TaskManager::Instance().GetTaskHandler(QuestType::MainStage);
    quest->ActionToTask();
    std::string button = TaskManager::Instance().Cur_target->node->Name();
    EXPECT_EQ(quest->LeadsToStrike(), button == "Egg");
    return button;
  };
  EXPECT_EQ(target(), "TuPoBtn");
  Client().UpgradeTask->Tasks[0]->IsDone = true;
  EXPECT_EQ(target(), "Egg");
  Client().GameData->TotalExp = 100'000;
  EXPECT_EQ(target(), "TuPoBtn");
}

TEST_F(QuestsTest, HandlersDescribeQuestsAndTheirProgress) {
  struct Case {
    QuestType type;
    int32_t current, required;
    const char *description, *progress;
    float ratio;
  };
  const Case cases[] = {
      {QuestType::KillMonsterTimes, 5, 20, "Defeat 20 monsters", "5/20", 0.25f},
      {QuestType::KillMonsterTimes, 12, 10, "Defeat 10 monsters", "10/10", 1},
      {QuestType::MainLevel, 0, 0, "Reach level 0", "0/0", 1},
      {QuestType::MainStage, 20003, 20004, "Reach the rank Squire I", "0/1", 0},
      {QuestType::MainStage, 20004, 20004, "Reach the rank Squire I", "1/1", 1},
      {QuestType::AdventureLevel, 1, 7, "", "0/1", 0},
      {QuestType::DungeonLevel, 1, 7, "", "0/1", 0},
  };
  for (auto& each : cases) {
    auto handler = TaskManager::Instance().GetTaskHandler(each.type);
    handler->CurrentTargetValue = each.current;
    handler->TaskRequestValue = each.required;
    EXPECT_EQ(handler->GetTaskDesc(), each.description);
    EXPECT_EQ(handler->GetTaskProgressDesc(), each.progress);
    EXPECT_EQ(handler->GetTaskProgress(), each.ratio);
  }
  EXPECT_FALSE(TaskManager::Instance().GetTaskHandler(QuestType::UnlockArea));
  EXPECT_FALSE(TaskManager::Instance().GetTaskHandler(7));
}

TEST_F(QuestsTest, EveryQuestAndRankTaskHasAGuideThatBeginsOnTheMainScreen) {
  auto expectGuide = [](QuestType type) {
    auto guide = FindTaskGuide(type);
    ASSERT_TRUE(guide) << int32_t(type);
    EXPECT_TRUE(Scene::Root()->Find(guide->GuidePos[0])) << guide->GuidePos[0];
  };
  for (auto& row : ConfigManager::Instance().GetList<TaskConfig>()) expectGuide(row->TaskType);
  for (auto& row : ConfigManager::Instance().GetList<LevelTaskListConfig>())
    expectGuide(row->TaskType);
}

TEST_F(QuestsTest, AQuestIsClaimedOnceAndOnlyWhenFinished) {
  int64_t gems = Client().GetPropsCount(Props::Gems);
  Sandbox::CountProgress(PlayerOnServer(), QuestType::BuildEquipmentTimes, 4);
  Claim(10001);
  EXPECT_EQ(Client().CurrentTask->CurrentValue, 4);
  Sandbox::CountProgress(PlayerOnServer(), QuestType::BuildEquipmentTimes, 4);
  Claim(10001);
  Claim(10001);
  EXPECT_EQ(Client().CurrentTask->TaskId, 10002);
  EXPECT_EQ(Client().GetPropsCount(Props::Gems), gems + 20);
  EXPECT_EQ(Client().Counter.Get(QuestType::BuildEquipmentTimes), 8);
  Play("expect synced");
}

TEST_F(QuestsTest, NoQuestAsksForALevelBeforeTheRankThatAllowsIt) {
  auto& tables = ConfigManager::Instance();
  auto rank = tables.Get<LevelTaskConfig>(Client().UpgradeTask->LevelTaskId);
  int32_t level = 1;
  for (auto& quest : tables.GetList<TaskConfig>()) {
    if (quest->TaskType == QuestType::MainLevel) level = quest->TaskRequestValue;
    if (quest->TaskType == QuestType::MainStage) {
      ASSERT_EQ(level, rank->MaxLevel) << quest->Id;
      rank = tables.Get<LevelTaskConfig>(quest->TaskRequestValue);
      ASSERT_TRUE(rank) << quest->Id;
    }
    ASSERT_LE(level, rank->MaxLevel) << quest->Id;
  }
}

TEST_F(QuestsTest, TheRanksTasksFollowTheProgress) {
  Server().UpgradeTask->Tasks = {New<GameTask>(10031, 0, 3), New<GameTask>(10003, 0, 3)};
  Sandbox::CountProgress(PlayerOnServer(), QuestType::KillMonsterTimes, 5);
  Pass(0.3);
  EXPECT_EQ(Client().UpgradeTask->Tasks[0]->CurrentValue, 3);
  EXPECT_EQ(Client().UpgradeTask->Tasks[1]->CurrentValue, 0);
}

TEST_F(QuestsTest, TheGuideLeadsThroughAForgeUpgradeThatCanBePaid) {
  LeadTo(QuestType::BuildEquipmentLevel);
  EXPECT_EQ(GuidedButton(), "Egg");
  Play("give 10001 400\nwait 1");
  LeadTo(QuestType::BuildEquipmentLevel);
  for (std::string button : {"EggLevelUpgradeBtn", "UpgradeBtn", "AccelerateBtn", "CommitBtn"}) {
    ASSERT_EQ(GuidedButton(), button);
    EXPECT_TRUE(IsHighlighting());
    Play("tap " + button + "\nwait 1");
  }
  EXPECT_FALSE(IsHighlighting());
  EXPECT_EQ(Client().GameData->BuildingDeviceLevel, 2);
}

TEST_F(QuestsTest, TheGuideEndsWithAStrikeOrWithAnyScreen) {
  for (const char* step : {"tap Egg", "tap EggLevelUpgradeBtn"}) {
    LeadTo(QuestType::KillMonsterTimes);
    EXPECT_EQ(GuidedButton(), "Egg");
    Play(step);
    EXPECT_EQ(GuidedButton(), "");
    EXPECT_FALSE(IsHighlighting());
  }
  // The finger would keep every tap from the screen that is open now.
  LeadTo(QuestType::KillMonsterTimes);
  EXPECT_FALSE(IsHighlighting());
}

TEST_F(QuestsTest, TheGuideIsOverWhenItsButtonCannotBeTapped) {
  const std::function<void(Node*)> mishaps[] = {
      [](Node* button) { button->SetActive(false); },
      [](Node* button) { button->Get<Button>()->SetInteractable(false); }};
  for (auto& mishap : mishaps) {
    Launch();
    Play("start new");
    LeadTo(QuestType::KillMonsterTimes);
    Pass(1);
    EXPECT_TRUE(TaskManager::Instance().IsGuiding());
    mishap(Scene::Find("Egg"));
    Pass(0.1);
    EXPECT_FALSE(TaskManager::Instance().IsGuiding());
    EXPECT_FALSE(IsHighlighting());
  }
}

TEST_F(VeteransQuestsTest, WhoeverTapsAnythingElseHasLeftTheGuide) {
  size_t guides = 0;
  for (auto& row : ConfigManager::Instance().GetList<TaskGuideConfig>()) {
    auto quest = TaskManager::Instance().GetTaskHandler(QuestType(row->TaskType));
    if (quest) quest->StartTaskGuide();
    if (!TaskManager::Instance().IsGuiding()) continue;
    SCOPED_TRACE(GuidedButton());
    ++guides;
    Play("tap TraitBtn");
    EXPECT_FALSE(TaskManager::Instance().IsGuiding());
    EXPECT_FALSE(IsHighlighting());
    Scene::Find("skillBtnInDialog")->SetActive(false);
    Pass(0.8);
  }
  EXPECT_GT(guides, 10u);
}

TEST_F(VeteransQuestsTest, ABusyFingerSeesWhereTheGuidePoints) {
  Play("wait 1");
  Vec2 place = TouchPoint("TraitBtn");
  TapNow(place);
  Pass(0.1);
  TaskManager::Instance().GuideTo(*Scene::Find("TuPoBtn")->Get<Pressable>(), [] {});
  double begin = Time::Real();
  for (; TaskManager::Instance().IsGuiding() && Time::Real() < begin + 8; Pass(0.3)) TapNow(place);
  EXPECT_NEAR(Time::Real() - begin, 3, 0.6);
}

TEST_F(QuestsTest, TheGuideExplainsALockedFeatureInsteadOfPointingAtIt) {
  LeadTo(QuestType::IsDragonOn);
  EXPECT_FALSE(IsHighlighting());
  Play("until ToastUIView 1\nexpect ToastUIView \"13\"");
}

TEST_F(QuestsTest, AnIdlePlayerIsPointedAtTheQuestBar) {
  Scene::Find("TaskMenu")->GetOrAdd<Button>();
  Events.Raise(GameEventDef::EVENT_EGG_BOX_CLICK);
  Pass(4.5);
  EXPECT_FALSE(IsHighlighting());
  Pass(1.5);
  EXPECT_TRUE(IsHighlighting());
  Pass(3);
  EXPECT_FALSE(IsHighlighting());
  Pass(20);
  EXPECT_FALSE(IsHighlighting());
  Pass(10);
  EXPECT_TRUE(IsHighlighting());
  Play("tap Egg");
  EXPECT_FALSE(IsHighlighting());
}

TEST_F(QuestsTest, TheHintForAnIdlePlayerDoesNotCoverAScreenThatIsLoading) {
  Ref<UIContext> screen = UIManager::Instance().OpenScreen("BackpackUIContext");
  ASSERT_FALSE(screen->GetView());
  Scene::Root()->GetInChildren<IdleHint>()->CheckIsShouldTaskGuideEgg(false, 10);
  EXPECT_FALSE(IsHighlighting());
}

TEST_F(QuestsTest, AQuestThatIntroducesAFeatureCountsEarlierDeeds) {
  Sandbox::CountProgress(PlayerOnServer(), QuestType::PvPTimes);
  auto& quest = Server().CurrentTask;
  while (Lookup<TaskConfig>(quest->TaskId)->TaskType != QuestType::PvPTimes) {
    quest->CurrentValue = quest->TaskRequestValue;
    Claim(quest->TaskId);
  }
  EXPECT_EQ(Client().CurrentTask->CurrentValue, 1);
}

TEST_F(QuestsTest, AGoalThatWasReachedBeforeItsTurnIsPassedOver) {
  auto& goal = FindQuest(QuestType::AdventureLevel, 10031);
  auto& next = *Lookup<TaskConfig>(goal.Id + 1);
  Reach(goal.Id);
  EXPECT_EQ(Client().CurrentTask->TaskId, goal.Id);

  Server().GameData->AdventureLevelId = goal.TaskRequestValue + 1;
  Reach(goal.Id);
  EXPECT_EQ(Client().CurrentTask->TaskId, next.Id);
  EXPECT_THAT(Client().CurrentTask->PropsIds, testing::ElementsAre(Props::Gems, Props::Stamina));
  EXPECT_THAT(Client().CurrentTask->PropsCount,
              testing::ElementsAre(goal.PropsCount[0] + next.PropsCount[0],
                                   goal.PropsCount[1] + next.PropsCount[1]));

  auto& lesson = FindQuest(QuestType::AdventureLevel, 10001);
  Reach(lesson.Id);
  EXPECT_EQ(Client().CurrentTask->TaskId, lesson.Id);
  EXPECT_EQ(Client().CurrentTask->CurrentValue, lesson.TaskRequestValue);
}

TEST_F(QuestsTest, FightsOnTheCampaignAreAskedForUntilItsEnd) {
  auto& fights = FindQuest(QuestType::AdventureEnterTimes, 10031);
  Sandbox::CountProgress(PlayerOnServer(), QuestType::AdventureEnterTimes, 9);
  Reach(fights.Id);
  EXPECT_EQ(Client().CurrentTask->CurrentValue, 0);

  auto last = ConfigManager::Instance().GetLastConfig<AdventureLevelConfig>();
  Server().GameData->AdventureLevelId = last->Id + 1;
  Sandbox::CountProgress(PlayerOnServer(), QuestType::AdventureLevel);
  Pass(0.3);
  EXPECT_EQ(Client().CurrentTask->CurrentValue, fights.TaskRequestValue);
  Reach(fights.Id);
  EXPECT_EQ(Client().CurrentTask->TaskId, fights.Id + 1);
}

TEST_F(QuestsTest, AnotherGoalInTheTableStartsOnlyAnUnfinishedQuestAnew) {
  auto& quest = FindQuest(QuestType::AdventureEnterTimes, 10031);
  for (auto [progress, expected] : {std::pair(30, 0), {60, quest.TaskRequestValue}}) {
    Server().CurrentTask = New<GameTask>(quest.Id, progress, 60, quest.PropsIds, quest.PropsCount);
    Sandbox::Arrival::RunAll(PlayerOnServer());
    EXPECT_EQ(Server().CurrentTask->TaskRequestValue, quest.TaskRequestValue);
    EXPECT_EQ(Server().CurrentTask->CurrentValue, expected);
  }
}

TEST_F(QuestsTest, LongPlayByHandEarnsTheAutomaticModeAndTheDemonKing) {
  EXPECT_FALSE(UnlockManager::Instance().IsUnlock(Feature::AutoForging));
  Play("always tap EquipCommitBtn while finaAnim\nalways tap SellBtn\nalways tap Egg");
  for (int second = 0; second < 1800 && Client().CurrentTask->TaskId < 10025; second += 2) {
    auto quest = Client().CurrentTask;
    auto type = Lookup<TaskConfig>(quest->TaskId)->TaskType;
    if (quest->CurrentValue >= quest->TaskRequestValue) {
      Claim(quest->TaskId);
    } else if (type == QuestType::BuildEquipmentLevel) {
      Commands::UpgradeBuildingDeviceLevel();
      Commands::BuildingDeviceAccelerateUpgrade(1);
    } else if (type == QuestType::MainStage) {
      BreakThroughWhenReady();
    }
    Play("wait 2");
  }
  EXPECT_EQ(Client().CurrentTask->TaskId, 10025);
  EXPECT_TRUE(UnlockManager::Instance().IsUnlock(Feature::AutoForging));
  EXPECT_TRUE(UnlockManager::Instance().IsUnlock(Feature::DevilHunt));
}

TEST_F(VeteransQuestsTest, TheAutomaticModeNeedsNoGuide) {
  EXPECT_GT(Client().CurrentTask->TaskId, 10100);
  Play(
      "wait 1\ntap ChestAutoOpenBtn\nuntil ChestAutoOpenUIView\nwait 0.5\ntap CommitBtn\nwait 0.5");
  LeadTo(QuestType::BuildEquipmentLevel);
  EXPECT_TRUE(IsHighlighting());
  LeadTo(QuestType::BuildEquipmentTimes);
  EXPECT_FALSE(IsHighlighting());
}

TEST_F(VeteransQuestsTest, APriceThatCannotBePaidLeadsToTheItemsSources) {
  Play("wait 1\ngive 10011 -" + std::to_string(Client().GetPropsCount(Props::DragonHoney)));
  LeadTo(QuestType::GenieUpgradeTimes);
  Play("tap DragonBtn\nuntil BackpackPropsGuideUIView\nexpect BackpackPropsGuideUIView \"Honey\"");
}

TEST_F(VeteransQuestsTest, TheShortcutsOfADefeatLeadToTheirButtons) {
  for (auto [shortcut, button] :
       {std::pair("UpBtn", "Egg"), {"MakeBtn", "EggLevelUpgradeBtn"}, {"DragonBtn", "DragonBtn"}}) {
    Play(std::string("open BattleFailuresUIContext\nwait 0.5\ntap ") + shortcut);
    EXPECT_EQ(GuidedButton(), button);
  }
  // The veteran's dragon is in battle already, so its button can't be pressed.
  Play("wait 0.5\ntap DragonBtn\nuntil UpBtn\nwait 1");
  EXPECT_FALSE(IsHighlighting());
}

TEST_F(VeteransQuestsTest, ASharingTaskIsDoneByItsButton) {
  int shared = 0;
  auto handle = Events.Register(GameEventDef::EVENT_SHARE_SUCCESS, [&] { ++shared; });
  LeadTo(QuestType::ShareTimes);
  Play("until DailyShareUIView\nwait 0.5");
  EXPECT_EQ(shared, 0);
  Play("tap ShareBtn\nwait 0.5");
  handle.Unregister();
  EXPECT_EQ(shared, 1);
  EXPECT_EQ(Client().Counter.Get(QuestType::ShareTimes), 1);
}

}  // namespace

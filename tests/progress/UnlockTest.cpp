#include "engine/assets/Assets.h"
#include "engine/base/EventBus.h"
#include "engine/base/Texts.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Views.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "progress/UnlockController.h"
#include "progress/UnlockItem.h"
#include "progress/UnlockManager.h"
#include "records/Settings.h"
#include "tests/foundation/RoleTest.h"
#include "ui/UIManager.h"

namespace {

struct UnlockTest : RoleTest {
  UnlockManager& unlocks = UnlockManager::Instance();

  UnlockTest() {
    tables["UnlockConfig"] = R"([
      {"Id": 10005, "UnlockTask": 50, "UnlockPay": 6},
      {"Id": 1},
      {"Id": 2, "UnlockLevel": 20, "UnlockPay": 6},
      {"Id": 10003, "UnlockPay": 0.1},
      {"Id": 10007, "UnlockLevel": 20, "UnlockTask": 50, "UnlockDays": 3}])";
    Texts::SetLocales({"test"});
    Texts::AddTable("test", "Common", R"({"not_open_yet": "closed", "level_unlock": "level {0}",
      "complete_tasks": "{0} quests", "complete_this_task": "this quest", "open_date": "day {0}",
      "purchase_recharge": "buy", "accumulated_recharge": "pay {0}", "to_unlock": "for {0}</b>",
      "on_one_line": "{0} {1}"})");
    Texts::AddTable("test", "UnlockConfig", R"({"10005_unlock_name": "Forge", 
        "0_unlock_name": "", "2_unlock_name": "", "10003_unlock_name": "", "10007_unlock_name": ""})");
    role->CurrentTask = New<GameTask>();
  }

  void Grow(int32_t level, int32_t task, int32_t day, float paid) {
    role->GameData->Level = level;
    role->CurrentTask->TaskId = task;
    role->ServerOpenDay = day;
    role->TotalRechargeAmount = paid;
  }
};

TEST_F(UnlockTest, OpensWhatTheRowsAskFor) {
  const struct {
    int32_t id, level, task, day;
    float paid;
    const char* left;  // none: it opens
  } cases[] = {
      {10005, 1, 40, 1, 5.99f, "10 quests\n<b>for Forge</b>"},
      {10005, 1, 40, 1, 6},
      {10005, 1, 50, 1, 0},
      {1, 99, 99, 99, 99, "closed"},  // asks for nothing
      {2, 10, 0, 0, 100, "level 20\n<b>for </b>"},
      {2, 25, 0, 0, 0},
      {10003, 0, 0, 0, 0, "buy\n<b>for </b>"},
      {10003, 0, 0, 0, 0.1f},
      {10007, 20, 49, 2, 0, "this quest\nday 3\n<b>for </b>"},
      {10007, 20, 50, 2, 0, "day 3\n<b>for </b>"},
      {10007, 20, 50, 3, 0},
      {77, 99, 99, 99, 99, "closed"},
  };
  for (auto& each : cases) {
    SCOPED_TRACE(fmt::format("{} {} {}", each.id, each.task, each.paid));
    auto feature = Feature(each.id);
    role->UnLockIds = nullptr;
    Grow(each.level, each.task, each.day, each.paid);
    if (each.left) {
      EXPECT_EQ(unlocks.GetUnlockLimitText(feature), each.left);
    }
    EXPECT_FALSE(unlocks.IsUnlock(feature));
    EXPECT_EQ(unlocks.UnlockProcessInLoop(feature), !each.left);
    EXPECT_EQ(unlocks.IsUnlock(feature), !each.left);
    EXPECT_FALSE(unlocks.UnlockProcessInLoop(feature));
  }
}

TEST_F(UnlockTest, TakesOverWhatOlderVersionsKeptForEachPlayer) {
  for (const char* id : {"r1", "r2"}) {
    role = EditState().ServerData = New<GamePlayerData>();
    role->RoleId = id;
    role->UnLockIds[KeyOf(Feature::FirstSteps)] = 0;
    SettingDataManager::SetUnInit();
    EditSettings().UnlockIds = {10001, 10003};
    EXPECT_FALSE(unlocks.IsUnlockFinishState(Feature::FirstSteps));
    unlocks.Init();
    EXPECT_TRUE(unlocks.IsUnlockFinishState(Feature::FirstSteps));
    EXPECT_TRUE(unlocks.IsUnlock(Feature::Campaign));
    role->UnLockIds[KeyOf(Feature::Campaign)] = 1;
    unlocks.Init();
    EXPECT_FALSE(unlocks.IsUnlockFinishState(Feature::Campaign));
  }
}

TEST_F(UnlockTest, ALockedButtonSaysWhyUntilOneOfItsFeaturesOpens) {
  Scene::Clear();
  Views::Define("UIRoot", R"(<View><Canvas name="UIRoot"><_UICanvasBinder/>
    <Canvas name="PopupCavas" anchor="fill"/></Canvas></View>)");
  Views::Define("ToastUIView", "<View><Text/></View>");
  UIManager::Instance().Init();
  Views::Define("Test", R"(<View><Node>
    <_UnlockItem UnlockIds="Arena,Campaign"/><Image name="Icon" color="#FF0000"/>
    <Node name="LockingClickBtn" active="false"><_Button/></Node>
  </Node></View>)");
  Node* button = Views::Make("Test");
  auto* icon = button->GetInChildren<Image>();
  auto* lock = button->GetInChildren<Button>();
  Scene::Frame(0.1);
  EXPECT_TRUE(lock->node->Active());
  EXPECT_EQ(icon->GetColor(), Color::Hex(0x808080));
  lock->Click();
  EXPECT_EQ(Scene::Find("ToastUIView")->Get<Text>()->GetText(),
            "level 20 50 quests day 3 <b>for </b>");

  // A screen takes the tap over before the item has started.
  Scene::Find("ToastUIView")->Destroy();
  Node* other = Views::Make("Test");
  other->Get<UnlockItem>()->RemoveLockBtnListener();
  Scene::Frame(0.1);
  other->GetInChildren<Button>()->Click();
  EXPECT_FALSE(Scene::Find("ToastUIView"));

  Events.Raise(EventOf(GameEventDef::EVENT_SYSTEM_UNLOCK, Feature::Campaign));
  EXPECT_FALSE(lock->node->Active());
  EXPECT_EQ(icon->GetColor(), Color::Hex(0xFF0000));
}

TEST_F(UnlockTest, ANewFeatureFliesToItsButton) {
  Scene::Clear();
  Assets::Open("build/package");
  Views::Forget();
  auto* layer = Views::Make("UnlockAnnouncement")->Get<UnlockController>();
  layer->node->SetActive(true);
  Node* entry = Node::Make("Entry");
  entry->SetPosition({2, -3});
  auto row = New<UnlockConfig>();
  row->UnLockUIName = "Entry";
  row->UnLockIcon = "icon_forge";
  bool over = false;
  layer->StartUnlockAnimation(row, [&] { over = true; });
  Node* icon = layer->node->Find("UnlockObject");
  for (double passed = 0; passed < 1.75; passed += 0.1) {
    EXPECT_FALSE(over);
    Scene::Frame(0.1);
  }
  Scene::Frame(0.1);
  EXPECT_TRUE(over);
  EXPECT_EQ(icon->Position(), entry->Position());
  EXPECT_EQ(icon->LocalScale(), Vec2());
}

}  // namespace

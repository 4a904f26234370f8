#include "engine/base/Preferences.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "foundation/GameEventDef.h"
#include "offline/LocalQuests.h"
#include "tests/Fixture.h"

namespace {

struct LocalQuestsTest : NewPlayerTest {};

TEST_F(LocalQuestsTest, TheQuestIsBoundOnceAndRecordsItsEvent) {
  LocalQuests::Instance().Init();
  EXPECT_EQ(Scene::Find("TaskRoot")->ChildCount(), 1);
  Events.Raise(GameEventDef::EVENT_BUILD_EQUIPMENT, 3);
  EXPECT_EQ(Preferences::GetInt("task_10001"), 3);
}

}  // namespace

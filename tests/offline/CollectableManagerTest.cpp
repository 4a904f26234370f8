/*
 * Follows a slot from the commit of a crew to its end or recall while the clock is skipped
 * forward. The slot's state is spread over its own record, a node under CollectableRoot, the staff
 * count and the owner's record, and the tests check that these agree.
 */
#include "engine/base/EventBus.h"
#include "engine/scene/Scene.h"
#include "foundation/GameEventDef.h"
#include "offline/CollectableManager.h"
#include "offline/LocalData.h"
#include "offline/LocalDataManager.h"
#include "tests/Fixture.h"

namespace {

struct CollectableManagerTest : NewPlayerTest {
  // A fresh crew of two pulls this slot from the middle to an end in 900 seconds.
  Ptr<CollectablePropsData> Commit(int32_t ownerId) {
    auto slot = New<CollectablePropsData>("slot", 2, ownerId, 10004);
    manager.CommitCollectableProps(slot, 2);
    return slot;
  }

  CollectableManager& manager = CollectableManager::Instance();
  LocalDataManager& saves = LocalDataManager::Instance();
  GameLocalData& local = *saves.LocalData;
};

TEST_F(CollectableManagerTest, ASlotIsSettledOnceHoweverOftenTheManagerStarts) {
  std::vector<std::string> finished;
  auto handle = Events.Register(GameEventDef::EVENT_COLLECTABLE_FINISH,
                                [&](std::string id) { finished.push_back(id); });
  auto slot = Commit(local.UserId);
  EXPECT_EQ(local.WorkingStaffCount, 2);
  Ref<Node> firstHandler = Scene::Find("CollectableRoot/slot");
  manager.Init();
  // 450 of the 900 seconds is half the way from 0 to -1, hence -0.5.
  Play("skip 450s\nwait 0.1");
  // The second Init must replace the old node, not add another one beside it.
  EXPECT_TRUE(firstHandler.Expired());
  EXPECT_NEAR(slot->tempProgress, -0.5, 0.01);

  Play("skip 450s\nwait 1.5");
  EXPECT_TRUE(slot->isFinish);
  EXPECT_EQ(slot->tempProgress, -1);
  EXPECT_FALSE(Scene::Find("CollectableRoot/slot"));
  // Starting again after the finish must not repeat the event, the log entry or the fatigue.
  manager.Init();
  Pass(0.1);
  EXPECT_THAT(finished, testing::ElementsAre("slot"));
  EXPECT_EQ(local.CollectableLogDatas.size(), 1u);
  EXPECT_EQ(local.WorkingStaffCount, 0);
  EXPECT_EQ(saves.GetDailyValue()->CurrentFatigue, 1);
  // The callback writes to a local vector, so it has to go before the test returns.
  handle.Unregister();
}

TEST_F(CollectableManagerTest, ARecalledSlotKeepsItsPlaceInItsOwnersNewRecord) {
  auto slot = Commit(20007);
  Play("skip 450s\nwait 0.1");
  manager.CommitCollectableProps(slot, 4);
  // Half the way would take two workers 450 seconds; four need 225. The new crew replaces the old
  // one, so the count is 4, not 6.
  EXPECT_NEAR(slot->needTime, 225, 2);
  EXPECT_EQ(local.WorkingStaffCount, 4);
  manager.RecallCollectableProps(slot);
  EXPECT_NEAR(saves.GetTestUser(20007)->CollectablePropsData[2]->progress, 0.5, 0.01);
  // With none of the three negative, a sum of 0 means each was reset.
  EXPECT_EQ(slot->rightUserId + slot->startTime + local.WorkingStaffCount, 0);
  EXPECT_TRUE(local.CurrentCollectablePropsData.empty());
  EXPECT_FALSE(Scene::Find("CollectableRoot/slot"));
}

}  // namespace

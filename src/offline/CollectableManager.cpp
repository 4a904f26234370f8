/*
 * Runs a tug of war over saved slots, from -1 at the left end to 1 at the right. A commitment sets
 * sailors, start and duration and gives the slot a handler, which works out the position from the
 * clock and settles the slot at its side's end. A recall stops the pull but keeps the position.
 * WorkingStaffCount has to follow each change of a slot's sailors.
 */
#include "offline/CollectableManager.h"

#include <algorithm>

#include "engine/scene/Scene.h"
#include "features/bay/BayCommon.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "offline/LocalData.h"
#include "offline/LocalDataManager.h"

COMPONENT_SOURCE(CollectablePropsHandler)

namespace {

constexpr int64_t kTicksPerMillisecond = 10'000;

void StoreInOwner(const Ptr<CollectablePropsData>& slot) {
  auto& saves = LocalDataManager::Instance();
  auto owner = saves.GetTestUser(slot->ownerId);
  if (!owner) owner = New<TestCollectableUserData>(slot->ownerId);
  owner->CollectablePropsData[slot->index] = slot;
  saves.SaveTestUser(owner);
}

}  // namespace

// A start time of 0 marks a slot that is not running. Otherwise the first move comes at once and
// covers the time since the saved start.
void CollectablePropsHandler::OnStart() {
  if (data->startTime == 0) return CollectableManager::Instance().RemoveCollectableProps(data);
  OnFrame();
}

void CollectablePropsHandler::OnFrame() {
  // A settled slot waits a second for its removal and must not be settled again meanwhile.
  if (data->isFinish) return;
  bool isLeft = data->leftUserId == LocalDataManager::Instance().LocalData->UserId;
  float end = isLeft ? -1 : 1;
  float seconds = float(Bay::LocalMilliseconds() - data->startTime * 1000) / 1000;
  // The position is computed from the start, not added up, so skipped frames do no harm. With
  // progress 0 and needTime 10, the left side is at -0.5 after 5 seconds. A needTime of 0 means
  // the end at once, without a division by zero.
  data->tempProgress =
      data->needTime > 0 ? data->progress + end * seconds / float(data->needTime) : end;
  // Multiplying by end lets one test serve both sides: -1.02 * -1 is 1.02, which has arrived.
  if (data->tempProgress * end < 1) return;
  data->tempProgress = end;
  Finish(isLeft ? data->leftStaffCount : data->rightStaffCount);
}

// The caller reads the sailors before the counts are cleared here, as they still have to leave
// WorkingStaffCount.
void CollectablePropsHandler::Finish(int32_t sailors) {
  auto& saves = LocalDataManager::Instance();
  GameLocalData& local = *saves.LocalData;
  data->isFinish = true;
  data->leftUserId = data->leftStaffCount = data->rightUserId = data->rightStaffCount = 0;
  if (auto& row = data->getConfig())
    local.CollectableLogDatas.push_back(New<CollectableLogData>(
        local.UserId, row->PropsId, row->Level, Bay::LocalMilliseconds() * kTicksPerMillisecond));
  saves.GetDailyValue()->AddFatigue(1);
  local.WorkingStaffCount = std::max(local.WorkingStaffCount - sailors, 0);
  Events.Raise(GameEventDef::EVENT_STAFF_COUNT_CHANGE);
  saves.SaveGameLocalData();
  StoreInOwner(data);
  Events.Raise(GameEventDef::EVENT_COLLECTABLE_FINISH, data->id);
  Start(RemoveSoon());
}

Routine CollectablePropsHandler::RemoveSoon() {
  co_await Seconds(1);
  CollectableManager::Instance().RemoveCollectableProps(data);
}

void CollectableManager::Init() {
  if (collectableRoot) collectableRoot->Destroy();
  currentCollectableList.clear();
  collectableRoot = Node::Make("CollectableRoot");
  Scene::Keep(collectableRoot.Get());
  if (auto& local = LocalDataManager::Instance().LocalData)
    for (auto& [id, slot] : local->CurrentCollectablePropsData) AddCollectableProps(slot);
}

void CollectableManager::AddCollectableProps(const Ptr<CollectablePropsData>& slot) {
  auto& handler = currentCollectableList[slot->id];
  if (handler) return;
  handler = Node::Make(slot->id, collectableRoot.Get())->Add<CollectablePropsHandler>();
  // OnStart and OnFrame read data, so it has to be set before either runs.
  handler->data = slot;
}

void CollectableManager::RemoveCollectableProps(const Ptr<CollectablePropsData>& slot) {
  auto removed = currentCollectableList.extract(slot->id);
  if (removed && removed.mapped()) removed.mapped()->node->Destroy();
}

void CollectableManager::CommitCollectableProps(Ptr<CollectablePropsData> slot,
                                                int32_t staffCount) {
  auto& row = slot->getConfig();
  if (!row || staffCount < 1) return;
  auto& saves = LocalDataManager::Instance();
  GameLocalData& local = *saves.LocalData;
  bool isLeft = slot->ownerId == local.UserId;
  float speed = saves.GetDailyValue()->GetSpeed();
  int32_t& sailors = isLeft ? slot->leftStaffCount : slot->rightStaffCount;
  // Only the difference counts: going from 3 sailors to 5 adds 2.
  local.WorkingStaffCount += staffCount - std::exchange(sailors, staffCount);
  (isLeft ? slot->leftSpeed : slot->rightSpeed) = speed;
  (isLeft ? slot->leftUserId : slot->rightUserId) = local.UserId;
  // A new commitment during a pull goes on from the current position. After a recall tempProgress
  // is 0 and progress already holds it.
  if (slot->tempProgress != 0) slot->progress = slot->tempProgress;
  Events.Raise(GameEventDef::EVENT_STAFF_COUNT_CHANGE);

  float distance = isLeft ? 1 + slot->progress : 1 - slot->progress;
  // From progress 0, with a Time of 600, speed 1 and 4 sailors, this gives 150 seconds. The
  // fraction is cut off, so the result can be 0.
  slot->needTime = int32_t(distance * float(row->Time) / (speed * float(staffCount)));
  slot->startTime = Bay::LocalSeconds();
  StoreInOwner(slot);
  AddCollectableProps(slot);
  local.CurrentCollectablePropsData[slot->id] = slot;
  saves.SaveGameLocalData();
}

// The slot is taken by value so that it outlives the erasure of its map entry below.
void CollectableManager::RecallCollectableProps(Ptr<CollectablePropsData> slot) {
  auto& saves = LocalDataManager::Instance();
  GameLocalData& local = *saves.LocalData;
  bool isLeft = slot->leftUserId == local.UserId;
  local.WorkingStaffCount -=
      std::exchange(isLeft ? slot->leftStaffCount : slot->rightStaffCount, 0);
  (isLeft ? slot->leftUserId : slot->rightUserId) = 0;
  slot->progress = std::exchange(slot->tempProgress, 0.f);
  slot->startTime = slot->needTime = 0;
  Events.Raise(GameEventDef::EVENT_STAFF_COUNT_CHANGE);
  StoreInOwner(slot);
  RemoveCollectableProps(slot);
  local.CurrentCollectablePropsData.erase(slot->id);
  saves.SaveGameLocalData();
}

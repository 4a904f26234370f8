/*
 * Implements the rules of the offline saves: which resources lie in a neighbour's bay, which
 * neighbours are shown, and how fatigue slows the work. The daily records change themselves and
 * then save through LocalDataManager. A bay is refilled at most once per daily record unless it is
 * empty, and the player's own collecting slots are laid over it afterwards.
 */
#include "offline/LocalData.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Lookups.h"
#include "offline/LocalDataManager.h"
#include "records/Lookup.h"
#include "records/growth/Levels.h"

namespace {

constexpr int32_t kSlots = 5;  // of each neighbour

}  // namespace

const Ptr<OpenQualityConfig>& GameLocalData::GetCurOpenQuealityConfig() const {
  return LookupLevel<OpenQualityConfig>(CurDragonChestLevel);
}
const Ptr<OpenQualityConfig>& GameLocalData::GetNextOpenQuealityConfig() const {
  return LookupLevel<OpenQualityConfig>(CurDragonChestLevel + 1);
}

const Ptr<CollectablePropsConfig>& CollectablePropsData::getConfig() const {
  return Lookup<CollectablePropsConfig>(configId);
}

void TestCollectableUserData::UpdateCollectablePropsDict() {
  static const List<int32_t> props{10001, 10002, 10003, 10004, 10005}, levels{1, 2, 3, 4, 5};
  static const List<float> propWeights{0.34f, 0.34f, 0.1f, 0.1f, 0.12f},
      levelWeights{0.43f, 0.35f, 0.11f, 0.08f, 0.03f};
  for (int32_t index = 0; index < kSlots; ++index) {
    auto& slot = CollectablePropsData[index];
    // The leading colons are needed because the member of the same name hides the type.
    if (!slot) slot = New<::CollectablePropsData>();
    // A slot with a collector on either side keeps its resource, id and progress.
    if (slot->leftUserId || slot->rightUserId) continue;
    int32_t prop = Utils::GetRandom(1, props, propWeights)[0];
    int32_t level = Utils::GetRandom(1, levels, levelWeights)[0];
    // A new id also cuts the link to any entry that the player's save holds under the old one.
    slot->id = Random::Guid();
    slot->index = index;
    slot->ownerId = UserId;
    slot->configId = ConfigManager::Instance().GetCollectableProps(prop, level)->Id;
    slot->progress = Random::Range(-0.05f, 0.05f);
  }
}

const List<int32_t>& CollectableDailyData::GetCollectableNearbyList() {
  return nearbyUserIds.empty() ? UpdateCollectableNearbyList() : nearbyUserIds;
}
const List<int32_t>& CollectableDailyData::UpdateCollectableNearbyList() {
  int32_t first = 20000 + Random::Range(0, 1000);
  nearbyUserIds = {first, first + 1, first + 2};
  LocalDataManager::Instance().SaveCollectableDailyData(*this);
  return nearbyUserIds;
}

Ptr<TestCollectableUserData> CollectableDailyData::GetCollectablePropsData(int32_t userId) {
  auto& manager = LocalDataManager::Instance();
  auto user = manager.GetTestUser(userId);
  if (!user) user = New<TestCollectableUserData>(userId);
  // restoreUser belongs to the current daily record, so a user who is missing from it has not been
  // refilled in this period.
  bool restored = std::find(restoreUser.begin(), restoreUser.end(), userId) != restoreUser.end();
  if (user->CollectablePropsData.empty() || !restored) {
    user->UpdateCollectablePropsDict();
    manager.SaveTestUser(user);
    if (!restored) restoreUser.push_back(userId);
    manager.SaveCollectableDailyData(*this);
  }
  // Slots are matched by id, and the player's copy replaces the neighbour's. As slot is a
  // reference, the user's own map changes too.
  for (auto& [index, slot] : user->CollectablePropsData) {
    if (auto* own = manager.LocalData->CurrentCollectablePropsData.Find(slot->id)) slot = *own;
  }
  return user;
}

int32_t DailyValue::GetFatigueLevel() const {
  // The level is the number of thresholds that have been reached: 6 gives 0, 7 gives 1, 24 gives 2
  // and 25 gives 3.
  constexpr int32_t kFatigues[] = {7, 15, 25};
  return int32_t(std::upper_bound(std::begin(kFatigues), std::end(kFatigues), CurrentFatigue) -
                 std::begin(kFatigues));
}
float DailyValue::GetSpeed() const {
  // Three thresholds make four levels, so there must be four speeds. A fatigue of 20 is level 2
  // and gives 0.5.
  constexpr float kSpeeds[] = {2, 1, 0.5f, 0.01f};
  return kSpeeds[GetFatigueLevel()];
}
void DailyValue::AddFatigue(int32_t amount) {
  // The sum stops at the maximum: 38 + 5 gives 40.
  CurrentFatigue = std::min(CurrentFatigue + amount, MaxFatigueValue);
  LocalDataManager::Instance().SaveDailyValue(*this);
}
void DailyValue::ReduceFatigue(int32_t amount) {
  CurrentFatigue = std::max(CurrentFatigue - amount, 0);
  LocalDataManager::Instance().SaveDailyValue(*this);
}

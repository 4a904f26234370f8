/*
 * Records the progress of an offline quest. A table maps the type of the task to a function that
 * records a first value and to one that subscribes to an event for later values. All of them end
 * in UpdateCurrentTargetValue, which caps the value, stores it and announces the change. On
 * completion the next quest is started before the node of the old one is destroyed.
 */
#include "offline/LocalTaskHandler.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/base/Format.h"
#include "engine/base/Preferences.h"
#include "engine/scene/Node.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Progress.h"
#include "offline/LocalData.h"
#include "offline/LocalDataManager.h"
#include "offline/LocalEvents.h"
#include "offline/LocalQuests.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "records/modes/Bay.h"

using namespace GameEventDef;

namespace {

using Record = void (*)(LocalTaskHandler&);

// Writing the same value back still stores it and raises the update event.
void RecordCurrent(LocalTaskHandler& handler) {
  handler.UpdateCurrentTargetValue(handler.CurrentTargetValue);
}

void RecordOneMore(LocalTaskHandler& handler) {
  // The cast comes before the addition, so the sum cannot overflow 32 bits.
  handler.UpdateCurrentTargetValue(int64_t(handler.CurrentTargetValue) + 1);
}

const GameData* FindGameData() {
  // Both the player and its game data can be absent. The recorders then leave the progress as it
  // is.
  auto& player = DataManager::Instance().ServerData;
  return player && player->GameData ? &*player->GameData : nullptr;
}

void RecordLevel(LocalTaskHandler& handler) {
  if (auto* game = FindGameData()) handler.UpdateCurrentTargetValue(game->Level);
}

void RecordForgeLevel(LocalTaskHandler& handler) {
  if (auto* game = FindGameData()) handler.UpdateCurrentTargetValue(game->BuildingDeviceLevel);
}

void RecordWornPieces(LocalTaskHandler& handler) {
  auto* game = FindGameData();
  if (!game) return;
  // Empty slots are not counted, and TaskExtra is the lowest quality that counts.
  auto isGoodEnough = [&](auto& worn) {
    return worn.second && worn.second->Quality >= handler.Data->TaskExtra;
  };
  handler.UpdateCurrentTargetValue(
      std::count_if(game->Equipments.begin(), game->Equipments.end(), isGoodEnough));
}

void RecordStage(LocalTaskHandler& handler) {
  handler.UpdateCurrentTargetValue(LocalDataManager::Instance().LocalData->CurStage);
}

void RecordLairLevel(LocalTaskHandler& handler) {
  handler.UpdateCurrentTargetValue(LocalDataManager::Instance().LocalData->EggDungeonQuickIndex);
}

void RecordStaff(LocalTaskHandler& handler) {
  auto& store = DataManager::Instance();
  if (!store.ServerData) return;
  // If no bay is stored for this role, nothing is recorded.
  if (auto bay = store.ResCollectionDatas.Get(store.ServerData->RoleId))
    handler.UpdateCurrentTargetValue(bay->TotalStaffCount);
}

// The event and the recorder are template arguments, so every pair becomes a plain function whose
// address fits into the constexpr table.
template <const auto& event, Record record>
EventBus::Handle RecordOn(LocalTaskHandler& handler) {
  // The callback keeps a reference to the handler, so the subscription must not outlive it.
  return Events.Register(event, [&handler] { record(handler); });
}

template <const auto& event, class Count>
EventBus::Handle AddCountOf(LocalTaskHandler& handler) {
  // Count must match the argument type of the event. The event's amount is added to the progress,
  // where RecordOneMore would add one.
  return Events.Register(event, [&handler](Count count) {
    handler.UpdateCurrentTargetValue(int64_t(handler.CurrentTargetValue) + count);
  });
}

// What a handler records when it begins, and the event on which it records again. Kinds without a
// row record the value that they have.
struct Recording {
  TaskTypeEnum type;
  Record begin;
  EventBus::Handle (*subscribe)(LocalTaskHandler&) = nullptr;
};

using Type = TaskTypeEnum;

// Recorders such as RecordLevel read the whole value anew, so a repeated event does no harm, while
// RecordOneMore and AddCountOf build on the progress so far. A row with nullptr and no
// subscription records nothing at all, which differs from having no row.
constexpr Recording kRecordings[] = {
    {Type::MainLevel, RecordLevel, RecordOn<EVENT_GAME_LEVEL, RecordLevel>},
    {Type::PvPTimes, RecordCurrent, RecordOn<EVENT_PVP_END, RecordOneMore>},
    {Type::SellEquipmentTimes, RecordCurrent, RecordOn<EVENT_SELL_EQUIPMENT, RecordOneMore>},
    {Type::SellEquipmentGolds, RecordCurrent, AddCountOf<EVENT_SELL_EQUIPMENT_GOLD, int64_t>},
    {Type::BuildEquipmentTimes, RecordCurrent, AddCountOf<EVENT_BUILD_EQUIPMENT, int32_t>},
    {Type::MainStage, RecordStage, RecordOn<EVENT_GAME_STAGE, RecordStage>},
    {Type::BuildEquipmentLevel, RecordForgeLevel, RecordOn<EVENT_CHEST_LEVEL_UP, RecordForgeLevel>},
    {Type::QualityEquipmentCount, RecordWornPieces,
     RecordOn<EVENT_DRAGON_DATA_UPDATE, RecordWornPieces>},
    {Type::StaffCount, RecordStaff, RecordOn<EVENT_STAFF_COUNT_CHANGE, RecordStaff>},
    {Type::CollectResTimes, RecordOneMore, RecordOn<EVENT_COLLECTABLE_FINISH, RecordOneMore>},
    {Type::CollectOtherResTimes, RecordOneMore, RecordOn<EVENT_COLLECTABLE_FINISH, RecordOneMore>},
    {Type::ResDungeonLevel, RecordLairLevel, RecordOn<EVENT_RES_DUNGEON_LEVEL, RecordLairLevel>},
    {Type::GenieDungeonTimes, RecordOneMore, RecordOn<EVENT_GENIE_DUNGEON_BATTLE, RecordOneMore>},
    {Type::GenieCatchTimes, RecordOneMore, RecordOn<EVENT_GENIE_CATCH, RecordOneMore>},
    {Type::GenieUpgradeTimes, RecordOneMore, RecordOn<EVENT_GENIE_UPGRADE, RecordOneMore>},
    {Type::GenieDevourTimes, RecordOneMore, RecordOn<EVENT_GENIE_DEVOUR, RecordOneMore>},
    {Type::TalentGetTimes, nullptr, AddCountOf<EVENT_TALENT_GET, int32_t>},
    {Type::TalentUpgradeTimes, RecordOneMore, RecordOn<EVENT_TALENT_UPGRADE, RecordOneMore>},
    {Type::AdventureLevel, nullptr},
    {Type::ActiveTalentCount, nullptr},
    {Type::OpenMiningResources, nullptr},
    {Type::DezariDozerorEvent, nullptr},
};

}  // namespace

void LocalTaskHandler::Begin() {
  auto found = std::ranges::find(kRecordings, HandleTaskType(), &Recording::type);
  // A type that is not in the table records its present value once and subscribes to nothing.
  if (found == std::end(kRecordings)) return RecordCurrent(*this);
  if (found->begin) found->begin(*this);
  // The subscription follows the first recording, so the event callback always builds on that
  // value.
  if (found->subscribe) subscription = found->subscribe(*this);
}

void LocalTaskHandler::UpdateCurrentTargetValue(int64_t value) {
  if (!Data || !DataManager::Instance().ServerData) return;
  // The minimum is taken in 64 bits before the cast, so a huge value is capped and does not wrap.
  // With a request of 10, a value of 12 gives 10.
  CurrentTargetValue = int32_t(std::min<int64_t>(TaskRequestValue, value));
  Preferences::SetInt(Format("task_{0}", Data->Id), value);
  // The event is raised even if the capped value did not change.
  Events.Raise(EVENT_TASK_UPDATE);
}

void LocalTaskHandler::TaskCompleted() {
  Ref<TaskHandlerBind> ended = binder;  // starting the next task may drop this handler
  // This replaces the handler in TaskManager, but the old component still shares ownership until
  // its node goes. After the node is destroyed, no member may be used.
  LocalQuests::Instance().StartNextTask();
  if (ended) ended->node->Destroy();
}

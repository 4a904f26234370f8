#include "progress/quests/TaskKinds.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/LocalDataManager.h"
#include "data/local/LocalData.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Progress.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/TableTexts.h"
#include "net/commands/Activities.h"
#include "progress/Experience.h"
#include "progress/quests/BaseTaskHandler.h"
#include "progress/quests/TaskManager.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/modes/Bay.h"
#include "ui/UIManager.h"

using namespace GameEventDef;

namespace {

// What a bound handler can record.

void RecordCurrent(BaseTaskHandler& handler) {
  handler.UpdateCurrentTargetValue(handler.CurrentTargetValue);
}

void RecordOneMore(BaseTaskHandler& handler) {
  handler.UpdateCurrentTargetValue(int64_t(handler.CurrentTargetValue) + 1);
}

const GameData* FindGameData() {
  auto& player = DataManager::Instance().ServerData;
  return player && player->GameData ? &*player->GameData : nullptr;
}

void RecordLevel(BaseTaskHandler& handler) {
  if (auto* game = FindGameData()) handler.UpdateCurrentTargetValue(game->Level);
}

void RecordForgeLevel(BaseTaskHandler& handler) {
  if (auto* game = FindGameData()) handler.UpdateCurrentTargetValue(game->BuildingDeviceLevel);
}

void RecordWornPieces(BaseTaskHandler& handler) {
  auto* game = FindGameData();
  if (!game) return;
  auto isGoodEnough = [&](auto& worn) {
    return worn.second && worn.second->Quality >= handler.Data->TaskExtra;
  };
  handler.UpdateCurrentTargetValue(
      std::count_if(game->Equipments.begin(), game->Equipments.end(), isGoodEnough));
}

void RecordStage(BaseTaskHandler& handler) {
  handler.UpdateCurrentTargetValue(LocalDataManager::Instance().LocalData->CurStage);
}

void RecordLairLevel(BaseTaskHandler& handler) {
  handler.UpdateCurrentTargetValue(LocalDataManager::Instance().LocalData->EggDungeonQuickIndex);
}

void RecordStaff(BaseTaskHandler& handler) {
  auto& store = DataManager::Instance();
  if (!store.ServerData) return;
  if (auto bay = store.ResCollectionDatas.Get(store.ServerData->RoleId))
    handler.UpdateCurrentTargetValue(bay->TotalStaffCount);
}

template <const auto& event, TaskKind::Record record>
EventBus::Handle RecordOn(BaseTaskHandler& handler) {
  return Events.Register(event, [&handler] { record(handler); });
}

template <const auto& event, class Count>
EventBus::Handle AddCountOf(BaseTaskHandler& handler) {
  return Events.Register(event, [&handler](Count count) {
    handler.UpdateCurrentTargetValue(int64_t(handler.CurrentTargetValue) + count);
  });
}

// Descriptions. One whose row is missing is empty.

std::string FillDescription(const BaseTaskHandler& handler, const FormatValue& value) {
  return Format(Utils::TextOf("TaskConfig", int32_t(handler.HandleTaskType()), "_task_desc"),
                value);
}

std::string DescribeRank(const BaseTaskHandler& handler) {
  auto& rank = Lookup<LevelTaskConfig>(handler.TaskRequestValue);
  if (!rank) return "";
  return FillDescription(handler, Utils::TextOf("LevelTaskConfig", rank->Id, "_level_task_desc"));
}

std::string DescribeCampaignLevel(const BaseTaskHandler& handler) {
  auto& level = Lookup<AdventureLevelConfig>(handler.TaskRequestValue);
  return level ? level->GetAdventureLevelName() : "";
}

std::string DescribeTowerLevel(const BaseTaskHandler& handler) {
  auto& level = Lookup<DungeonTowerConfig>(handler.TaskRequestValue);
  if (!level) return "";
  return FillDescription(handler, LevelNumberOf(*level));
}

std::string DescribeWornPieces(const BaseTaskHandler& handler) {
  int32_t quality = handler.Data ? handler.Data->TaskExtra : 0;
  if (quality <= 1) return TaskKind::DescribeByValue(handler);
  return Localize(
      "TaskConfig/wear_quality", handler.TaskRequestValue,
      Utils::TextOf("DragonQuality", kFirstQualityId + quality, "_dragon_quality_name"));
}

// Actions in place of the guide.

void SendShareTask() {
  Commands::ShareTask([] { Events.Raise(EVENT_SHARE_SUCCESS); });
}

// While only experience is lacking, the rank's screen has nothing to offer.
void LeadToNextRank() {
  auto& rank = Player().UpgradeTask;
  bool lacksOnlyExperience = rank && rank->AllCompleted() && !IsExpBarFull(*Player().GameData);
  TaskManager::Instance()
      .GetTaskHandler(lacksOnlyExperience ? TaskTypeEnum::MainLevel : TaskTypeEnum::MainStage)
      ->StartTaskGuide();
}

void OpenGuildWar() { UIManager::Instance().OpenScreen("DezariDozerorMainUIContext"); }

using Type = TaskTypeEnum;

constexpr TaskKind kTaskKinds[] = {
    {.type = Type::MainLevel,
     .begin = RecordLevel,
     .subscribe = RecordOn<EVENT_GAME_LEVEL, RecordLevel>,
     .isDoneByAutoMode = true},
    {Type::PvPTimes, RecordCurrent, RecordOn<EVENT_PVP_END, RecordOneMore>},
    {.type = Type::SellEquipmentTimes,
     .begin = RecordCurrent,
     .subscribe = RecordOn<EVENT_SELL_EQUIPMENT, RecordOneMore>,
     .isDoneByAutoMode = true},
    {.type = Type::SellEquipmentGolds,
     .begin = RecordCurrent,
     .subscribe = AddCountOf<EVENT_SELL_EQUIPMENT_GOLD, int64_t>,
     .isDoneByAutoMode = true},
    {.type = Type::BuildEquipmentTimes,
     .begin = RecordCurrent,
     .subscribe = AddCountOf<EVENT_BUILD_EQUIPMENT, int32_t>,
     .isDoneByAutoMode = true},
    {.type = Type::MainStage,
     .begin = RecordStage,
     .subscribe = RecordOn<EVENT_GAME_STAGE, RecordStage>,
     .describe = DescribeRank,
     .isSingleStep = true,
     .action = LeadToNextRank},
    {.type = Type::AdventureLevel, .describe = DescribeCampaignLevel, .isSingleStep = true},
    {Type::BuildEquipmentLevel, RecordForgeLevel, RecordOn<EVENT_CHEST_LEVEL_UP, RecordForgeLevel>},
    {.type = Type::QualityEquipmentCount,
     .begin = RecordWornPieces,
     .subscribe = RecordOn<EVENT_DRAGON_DATA_UPDATE, RecordWornPieces>,
     .describe = DescribeWornPieces,
     .isDoneByAutoMode = true},
    {Type::StaffCount, RecordStaff, RecordOn<EVENT_STAFF_COUNT_CHANGE, RecordStaff>},
    {Type::CollectResTimes, RecordOneMore, RecordOn<EVENT_COLLECTABLE_FINISH, RecordOneMore>},
    {Type::CollectOtherResTimes, RecordOneMore, RecordOn<EVENT_COLLECTABLE_FINISH, RecordOneMore>},
    {.type = Type::ResDungeonLevel,
     .begin = RecordLairLevel,
     .subscribe = RecordOn<EVENT_RES_DUNGEON_LEVEL, RecordLairLevel>,
     .isSingleStep = true},
    {Type::GenieDungeonTimes, RecordOneMore, RecordOn<EVENT_GENIE_DUNGEON_BATTLE, RecordOneMore>},
    {Type::GenieCatchTimes, RecordOneMore, RecordOn<EVENT_GENIE_CATCH, RecordOneMore>},
    {Type::GenieUpgradeTimes, RecordOneMore, RecordOn<EVENT_GENIE_UPGRADE, RecordOneMore>},
    {Type::GenieDevourTimes, RecordOneMore, RecordOn<EVENT_GENIE_DEVOUR, RecordOneMore>},
    {.type = Type::TalentGetTimes, .subscribe = AddCountOf<EVENT_TALENT_GET, int32_t>},
    {Type::ActiveTalentCount},
    {Type::TalentUpgradeTimes, RecordOneMore, RecordOn<EVENT_TALENT_UPGRADE, RecordOneMore>},
    {Type::AdventureEnterTimes, RecordCurrent},
    {Type::CircleUpgradeTime, RecordCurrent},
    {Type::IsDragonOn, RecordCurrent},
    {Type::CreatOrEnterUnion, RecordCurrent},
    {Type::GoddessGiftCost, RecordCurrent},
    {Type::SailTimes, RecordCurrent},
    {Type::DragonSoulGetTimes, RecordCurrent},
    {.type = Type::DungeonLevel,
     .begin = RecordCurrent,
     .describe = DescribeTowerLevel,
     .isSingleStep = true},
    {Type::DungeonTimes, RecordCurrent},
    {.type = Type::ShareTimes, .begin = RecordCurrent, .action = SendShareTask},
    {Type::KillMonsterTimes, RecordCurrent},
    {Type::GiftedUpgradeTime, RecordCurrent},
    {Type::UseActiveSkills, RecordCurrent},
    {Type::ExcavateTimes, RecordCurrent},
    {Type::ShovelTimes, RecordCurrent},
    {Type::LuckyTimes, RecordCurrent},
    {Type::BattleTalentCount, RecordCurrent},
    {.type = Type::OpenMiningResources, .action = OpenGuildWar},
    {Type::DezariDozerorEvent},
};

}  // namespace

std::string TaskKind::DescribeByValue(const BaseTaskHandler& handler) {
  return FillDescription(handler, handler.TaskRequestValue);
}

const TaskKind* FindTaskKind(TaskTypeEnum type) {
  auto found = std::ranges::find(kTaskKinds, type, &TaskKind::type);
  return found == std::end(kTaskKinds) ? nullptr : found;
}

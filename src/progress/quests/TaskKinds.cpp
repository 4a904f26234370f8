#include "progress/quests/TaskKinds.h"

#include <algorithm>

#include "data/DataManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "progress/Experience.h"
#include "progress/quests/BaseTaskHandler.h"
#include "progress/quests/TaskManager.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

using namespace GameEventDef;

namespace {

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
  return level ? FillDescription(handler, level->Title()) : "";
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

// Guides of other types.

// While only experience is lacking, the rank's screen has nothing to offer.
TaskTypeEnum GuideToNextRank() {
  auto& rank = Player().UpgradeTask;
  bool lacksOnlyExperience = rank && rank->AllCompleted() && !IsExpBarFull(*Player().GameData);
  return lacksOnlyExperience ? TaskTypeEnum::MainLevel : TaskTypeEnum::MainStage;
}

// Without the gold for an upgrade, strikes help more than the forge's screen.
TaskTypeEnum GuideToForge() {
  auto price = ForgeUpgradePrice(*Player().GameData);
  bool lacksGold = price && Player().GetPropsCount(Props::Gold) < *price;
  return lacksGold ? TaskTypeEnum::SellEquipmentGolds : TaskTypeEnum::BuildEquipmentLevel;
}

// Actions in place of the guide.

void Follow(TaskTypeEnum guide) { TaskManager::Instance().GetTaskHandler(guide)->StartTaskGuide(); }

void LeadToNextRank() { Follow(GuideToNextRank()); }

void LeadToForge() {
  auto guide = GuideToForge();
  if (guide == TaskTypeEnum::SellEquipmentGolds)
    Toast::Show("Field/forge_needs_gold",
                Utils::PriceToString(*ForgeUpgradePrice(*Player().GameData)));
  Follow(guide);
}

void OfferShare() { UIManager::Instance().OpenScreen("DailyShareUIContext"); }
void OpenGuildWar() { UIManager::Instance().OpenScreen("DezariDozerorMainUIContext"); }

using Type = TaskTypeEnum;

constexpr TaskKind kTaskKinds[] = {
    {.type = Type::MainLevel, .isDoneByAutoMode = true},
    {Type::PvPTimes},
    {.type = Type::SellEquipmentTimes, .isDoneByAutoMode = true},
    {.type = Type::SellEquipmentGolds, .isDoneByAutoMode = true},
    {.type = Type::BuildEquipmentTimes, .isDoneByAutoMode = true},
    {.type = Type::MainStage,
     .describe = DescribeRank,
     .isSingleStep = true,
     .action = LeadToNextRank,
     .guide = GuideToNextRank},
    {.type = Type::AdventureLevel, .describe = DescribeCampaignLevel, .isSingleStep = true},
    {.type = Type::BuildEquipmentLevel, .action = LeadToForge, .guide = GuideToForge},
    {.type = Type::QualityEquipmentCount, .describe = DescribeWornPieces, .isDoneByAutoMode = true},
    {Type::StaffCount},
    {Type::CollectResTimes},
    {Type::CollectOtherResTimes},
    {.type = Type::ResDungeonLevel, .isSingleStep = true},
    {Type::GenieDungeonTimes},
    {Type::GenieCatchTimes},
    {Type::GenieUpgradeTimes},
    {Type::GenieDevourTimes},
    {Type::TalentGetTimes},
    {Type::ActiveTalentCount},
    {Type::TalentUpgradeTimes},
    {Type::AdventureEnterTimes},
    {Type::CircleUpgradeTime},
    {Type::IsDragonOn},
    {Type::CreatOrEnterUnion},
    {Type::GoddessGiftCost},
    {Type::SailTimes},
    {Type::DragonSoulGetTimes},
    {.type = Type::DungeonLevel, .describe = DescribeTowerLevel, .isSingleStep = true},
    {Type::DungeonTimes},
    {.type = Type::ShareTimes, .action = OfferShare},
    {.type = Type::KillMonsterTimes, .isDoneByAutoMode = true},
    {Type::GiftedUpgradeTime},
    {Type::UseActiveSkills},
    {Type::ExcavateTimes},
    {Type::ShovelTimes},
    {Type::LuckyTimes},
    {Type::BattleTalentCount},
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

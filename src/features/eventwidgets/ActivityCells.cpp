#include "features/eventwidgets/ActivityCells.h"

#include "data/DataManager.h"
#include "data/replies/DragonValley.h"
#include "engine/base/Log.h"
#include "features/shop/Spending.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "net/commands/Activities.h"
#include "progress/quests/GoToTask.h"
#include "progress/redpoints/ClaimDots.h"
#include "records/CountLeft.h"
#include "records/EventTasks.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/TalentTheater.h"
#include "ui/UIManager.h"
#include "ui/common/LimitText.h"

COMPONENT_SOURCE(ActivityGiftItem)
COMPONENT_SOURCE(ActivityTaskItem)
COMPONENT_SOURCE(ActivityTotalRechargeItem)
COMPONENT_SOURCE(ActivityLoopScrollView)

using namespace GameEventDef;

namespace {

constexpr size_t kMostRewards = 5;  // that fit beside the button
constexpr const char* kValleyWindow = "DragonExploringUIContext";

// The values of a task's ActivityType.
constexpr int32_t kValleyTask = 3, kValleyOutsideTask = 4, kTheaterTask = 5;
bool IsSpecialBoxTask(const ActivityTaskConfig& task) {
  return task.ActivityType >= 100 && task.ActivityType <= 106;
}

std::string TargetName(const ActivityTaskConfig& task) {
  switch (task.TaskType) {
    case TaskTypeEnum::MainStage:
      return Utils::TextOf("LevelTaskConfig", task.TaskRequestValue, "_level_task_desc");
    case TaskTypeEnum::QualityEquipmentCount:
      return Utils::TextOf("DragonQuality", kFirstQualityId + task.TaskExtra,
                           "_dragon_quality_name");
    case TaskTypeEnum::AdventureLevel: {
      auto& level = Lookup<AdventureLevelConfig>(task.TaskRequestValue);
      return level ? level->Title() : "";
    }
    case TaskTypeEnum::DungeonLevel:
      return LevelNumberOfId<DungeonTowerConfig>(task.TaskRequestValue);
    default: return std::to_string(task.TaskRequestValue);
  }
}

void GoTo(const ActivityTaskConfig& task) {
  if (task.ActivityType == kValleyTask) {
    Events.Raise(EVENT_SHOW_VALLEY_MAP);
  } else if (task.ActivityType == kValleyOutsideTask || task.ActivityType == kTheaterTask) {
    GoToTask(task.TaskType,
             {kValleyWindow, "TalentActivityMainUIContext", "ActivityMainUIContext"});
  } else if (IsSpecialBoxTask(task)) {
    GoToTask(task.TaskType, {"SpecialBoxTaskUIContext", "SpecialboxUIContext"});
  }
}

// The commands name no task: the server rewards all that are finished.
void ClaimTasksLike(const ActivityTaskConfig& task) {
  if (task.ActivityType == kValleyTask || task.ActivityType == kValleyOutsideTask) {
    Commands::GetDragonExploringTaskReward();
  } else if (task.ActivityType == kTheaterTask) {
    Commands::GetGenieTheaterTaskReward();
  } else if (IsSpecialBoxTask(task)) {
    Commands::GetCarouselActivityTaskReward();
  }
}

}  // namespace

void ActivityCell::ShowRewardCells(const List<std::string>& texts, bool received) {
  RewardList rewards(texts);
  if (rewards.size() > kMostRewards) rewards.Edit().resize(kMostRewards);
  PropsItems->Show(rewards, received);
}

void ActivityGiftItem::OnBind() {
  ActivityCell::OnBind();
  BuyBtn->OnClick([this] { BuyPack(config); });
}

void ActivityGiftItem::Init(const Ptr<RechargeConfig>& pack, int32_t timesBought) {
  config = pack;
  bool isFree = pack->NowPrice < 1, isAvailable = timesBought < pack->BuyNum;
  NameText->SetText(PackName(*pack));
  constexpr int32_t kEachDay = 1;
  TipsText->SetText(LimitText(pack->ResetType == kEachDay ? LimitPeriod::Day : LimitPeriod::None,
                              CountLeft(pack->BuyNum, timesBought)));
  TipsText->node->SetActive(isAvailable);
  PriceText->Show(*pack);
  redDot->SetActive(isAvailable && isFree);
  BuyBtn->node->SetActive(isAvailable);
  Bought->SetActive(!isAvailable);
  ShowRewardCells(pack->DropItem);
}

std::string TitleOfTask(const ActivityTaskConfig& task) {
  return Format(Utils::TextOf("ActivityTask", int32_t(task.TaskType), "_activity_desc"),
                TargetName(task), task.TaskRequestValue);
}

void ActivityTaskItem::OnBind() {
  ActivityCell::OnBind();
  GoBtn->OnClick([this] {
    if (auto task = config) GoTo(*task);
  });
  GetBtn->OnClick([this] {
    if (config) ClaimTasksLike(*config);
  });
}

void ActivityTaskItem::Init(const Ptr<ActivityTaskConfig>& task, int32_t startCounter,
                            bool isGetReward) {
  config = task;
  NameText->SetText(TitleOfTask(*task));
  EventTaskProgress progress = ProgressOfEventTask(*task, startCounter, Player());
  ExpFill->SetValue(progress.IsFinished() ? 1 : float(progress.done) / float(progress.target));
  ExpProgressText->SetText(Utils::ProgressText(progress.done, progress.target));
  Got->SetActive(isGetReward);
  GoBtn->node->SetActive(!isGetReward && !progress.IsFinished());
  GetBtn->node->SetActive(!isGetReward && progress.IsFinished());
  ShowRewardCells(task->PropsIds, isGetReward);
}

void ActivityTotalRechargeItem::OnBind() {
  ActivityCell::OnBind();
  GetBtn->OnClick([] {
    Commands::GetGenieTotalRechargeRewards(
        [] { ShowDot(RedPointConst::OpenServer_Genie_Recharge, false); });
  });
}

void ActivityTotalRechargeItem::Init(const Ptr<AccumulatePayConfig>& tier, bool isReceive) {
  NameText->SetText(
      Format(Utils::TextOf("AccumalatePay", tier->Type, "_accumalate_pay_type_desc"), tier->Value));
  auto& theater = Player().talentTheaterData;
  int32_t spent = theater ? theater->TotalRecharge : 0;
  bool isReached = spent >= tier->Value;
  ExpFill->SetValue(isReached ? 1 : float(spent) / float(tier->Value));
  ExpProgressText->SetText(Utils::ProgressText(spent, tier->Value));
  Got->SetActive(isReceive);
  GetBtn->node->SetActive(!isReceive && isReached);
  UnFinishBtn->SetActive(!isReceive && !isReached);
  ShowRewardCells(tier->Rewards);
}

void ActivityLoopScrollView::OnBind() {
  node->Get<RowList>()->SetRefreshHandler([this](int32_t index, Node* row) {
    if (RefreshAction) RefreshAction(index, row);
  });
}

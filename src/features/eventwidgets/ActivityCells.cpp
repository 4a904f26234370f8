/*
 * Fills the rows of the event lists: packs, tasks and spending tiers. OnBind wires the buttons and
 * Show puts a record on the elements. The pack and task rows keep their table row in `config`,
 * which the click handlers read at the time of the tap, so a refilled cell acts on what it showed
 * last. A task's ActivityType picks both the way to the task and the command that claims it.
 * SortTasks and the task's cell judge progress by the same function, so the order of the rows
 * agrees with their buttons.
 */
#include "features/eventwidgets/ActivityCells.h"

#include <algorithm>
#include <tuple>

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

using namespace GameEventDef;

namespace {

constexpr size_t kMostRewards = 5;  // that fit beside the button
constexpr const char* kValleyWindow = "DragonExploringUIContext";

// The values of a task's ActivityType.
constexpr int32_t kValleyTask = 3, kValleyOutsideTask = 4, kTheaterTask = 5;
// Both ends count: 100 and 106 are special box tasks, 99 and 107 are not.
bool IsSpecialBoxTask(const ActivityTaskConfig& task) {
  return task.ActivityType >= 100 && task.ActivityType <= 106;
}

// Names what a task asks for. TaskRequestValue serves as an id for stages and levels, and for
// types without a case here it is shown as the plain number.
std::string TargetName(const ActivityTaskConfig& task) {
  switch (task.TaskType) {
    case TaskTypeEnum::MainStage:
      return Utils::TextOf("LevelTaskConfig", task.TaskRequestValue, "_level_task_desc");
    case TaskTypeEnum::QualityEquipmentCount:
      // The quality stands in TaskExtra, counted from kFirstQualityId: a TaskExtra of 2 names the
      // quality kFirstQualityId + 2. TaskRequestValue isn't needed here, as TitleOfTask passes it
      // on separately.
      return Utils::TextOf("DragonQuality", kFirstQualityId + task.TaskExtra,
                           "_dragon_quality_name");
    case TaskTypeEnum::AdventureLevel: {
      auto& level = Lookup<AdventureLevelConfig>(task.TaskRequestValue);
      // A level missing from the table leaves a gap in the title, where reading it would
      // dereference null.
      return level ? level->Title() : "";
    }
    case TaskTypeEnum::DungeonLevel:
      return LevelNumberOfId<DungeonTowerConfig>(task.TaskRequestValue);
    default: return std::to_string(task.TaskRequestValue);
  }
}

// An ActivityType outside these groups does nothing, so a new kind of task needs a branch both
// here and in ClaimTasksLike.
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
  // Types 3 and 4 part ways in GoTo but share one claim, so a tap on either kind claims for both.
  if (task.ActivityType == kValleyTask || task.ActivityType == kValleyOutsideTask) {
    Commands::GetDragonExploringTaskReward();
  } else if (task.ActivityType == kTheaterTask) {
    Commands::GetGenieTheaterTaskReward();
  } else if (IsSpecialBoxTask(task)) {
    Commands::GetCarouselActivityTaskReward();
  }
}

}  // namespace

// The three RowId methods are defined here because the header only declares the table structs,
// while row->Id needs their definitions. They expect `row` to be set.
int32_t EventPack::RowId() const { return row->Id; }
int32_t EventTask::RowId() const { return row->Id; }
int32_t SpendingTier::RowId() const { return row->Id; }

void ActivityCell::ShowRewardCells(const List<std::string>& texts, bool received) {
  RewardList rewards(texts);
  // A list of seven keeps its first five. The check matters for short lists too, since resize
  // alone would pad them up to five with blank rewards.
  if (rewards.size() > kMostRewards) rewards.Edit().resize(kMostRewards);
  PropsItems->Show(rewards, received);
}

void ActivityGiftItem::OnBind() {
  ActivityCell::OnBind();
  // Captures the cell and not a pack, so the tap buys whatever the last Show stored.
  BuyBtn->OnClick([this] { BuyPack(config); });
}

void ActivityGiftItem::Show(const EventPack& pack) {
  config = pack.row;
  // With a BuyNum of 3, a pack bought twice is still on offer, and the third purchase swaps the
  // button and the limit text for the Bought mark.
  bool isFree = config->NowPrice < 1, isAvailable = pack.timesBought < config->BuyNum;
  NameText->SetText(PackName(*config));
  constexpr int32_t kEachDay = 1;
  // A ResetType of 1 words the limit as a daily one; other values name no period.
  TipsText->SetText(LimitText(config->ResetType == kEachDay ? LimitPeriod::Day : LimitPeriod::None,
                              CountLeft(config->BuyNum, pack.timesBought)));
  TipsText->node->SetActive(isAvailable);
  PriceText->Show(*config);
  // Only free packs get the dot. On a paid one it would stay lit until the player spent something.
  redDot->SetActive(isAvailable && isFree);
  BuyBtn->node->SetActive(isAvailable);
  Bought->SetActive(!isAvailable);
  ShowRewardCells(config->DropItem);
}

// The pattern belongs to the task type and receives two values: the target's name first, then the
// raw TaskRequestValue. A pattern can thus name a quality and also say how many pieces are wanted.
std::string TitleOfTask(const ActivityTaskConfig& task) {
  return Format(Utils::TextOf("ActivityTask", int32_t(task.TaskType), "_activity_desc"),
                TargetName(task), task.TaskRequestValue);
}

void SortTasks(std::vector<EventTask>& tasks) {
  std::ranges::sort(tasks, {}, [](const EventTask& task) {
    auto progress = ProgressOfEventTask(*task.row, task.startCounter, Player());
    // False sorts before true, so the keys are (false, false, id) to claim, (false, true, id) to
    // do and (true, false, id) claimed. A finished task 7, an open task 3 and a claimed task 1 end
    // up as 7, 3, 1. The second part is false for claimed tasks whatever their progress, which
    // leaves the id alone to order them.
    return std::tuple(task.isClaimed, !task.isClaimed && !progress.IsFinished(), task.row->Id);
  });
}

void ActivityTaskItem::OnBind() {
  ActivityCell::OnBind();
  GoBtn->OnClick([this] {
    // Before the first Show there is no row, and the tap does nothing.
    if (auto task = config) GoTo(*task);
  });
  GetBtn->OnClick([this] {
    if (config) ClaimTasksLike(*config);
  });
}

void ActivityTaskItem::Show(const EventTask& task) {
  config = task.row;
  NameText->SetText(TitleOfTask(*config));
  EventTaskProgress progress = ProgressOfEventTask(*config, task.startCounter, Player());
  // A finished task gets a full bar without the division, so surplus progress can't overfill it.
  // An open one at 3 of 4 gets 0.75.
  ExpFill->SetValue(progress.IsFinished() ? 1 : float(progress.done) / float(progress.target));
  ExpProgressText->SetText(Utils::ProgressText(progress.done, progress.target));
  // Exactly one of Got, GoBtn and GetBtn is visible: claimed, still to do, or ready to claim.
  Got->SetActive(task.isClaimed);
  GoBtn->node->SetActive(!task.isClaimed && !progress.IsFinished());
  GetBtn->node->SetActive(!task.isClaimed && progress.IsFinished());
  ShowRewardCells(config->PropsIds, task.isClaimed);
}

void ActivityTotalRechargeItem::OnBind() {
  ActivityCell::OnBind();
  GetBtn->OnClick([] {
    // The dot goes out in the command's callback and not on the tap. The callback captures
    // nothing, so it doesn't depend on this cell still existing.
    Commands::GetGenieTotalRechargeRewards(
        [] { ShowDot(RedPointConst::OpenServer_Genie_Recharge, false); });
  });
}

void ActivityTotalRechargeItem::Show(const SpendingTier& tier) {
  const AccumulatePayConfig& row = *tier.row;
  NameText->SetText(
      Format(Utils::TextOf("AccumalatePay", row.Type, "_accumalate_pay_type_desc"), row.Value));
  auto& theater = Player().talentTheaterData;
  // Without theater data the player counts as having spent nothing.
  int32_t spent = theater ? theater->TotalRecharge : 0;
  bool isReached = spent >= row.Value;
  // 300 spent towards 500 gives 0.6. A tier with a Value of 0 is reached at once, so the division
  // never sees a zero.
  ExpFill->SetValue(isReached ? 1 : float(spent) / float(row.Value));
  ExpProgressText->SetText(Utils::ProgressText(spent, row.Value));
  // Again exactly one of the three shows: claimed, claimable or not yet reached.
  Got->SetActive(tier.isClaimed);
  GetBtn->node->SetActive(!tier.isClaimed && isReached);
  UnFinishBtn->SetActive(!tier.isClaimed && !isReached);
  ShowRewardCells(row.Rewards);
}

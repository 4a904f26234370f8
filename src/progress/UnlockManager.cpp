#include "progress/UnlockManager.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/Format.h"
#include "engine/base/Texts.h"
#include "engine/base/Utf8.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "progress/guide/GuideManager.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Settings.h"
#include "records/growth/Dragon.h"
#include "ui/common/Toast.h"

namespace {

// The player's figures that unlock conditions are compared with.
struct Standing {
  int32_t level = 0, task = 0, day = 0;
  float paid = 0;

  explicit Standing(const Ptr<GamePlayerData>& player) {
    if (!player) return;
    if (player->GameData) level = player->GameData->Level;
    if (player->CurrentTask) task = player->CurrentTask->TaskId;
    day = player->ServerOpenDay;
    paid = player->TotalRechargeAmount;
  }
};

bool HasProgressCondition(const UnlockConfig& row) {
  return row.UnlockLevel || row.UnlockTask || row.UnlockDays;
}

// Automatic forging comes early to those who pay; other features only if they ask for nothing else.
bool OpensByPaying(const UnlockConfig& row) {
  return row.UnlockPay > 0 && (row.Id == Feature::AutoForging || !HasProgressCondition(row));
}

bool AreConditionsMet(const UnlockConfig& row, const Standing& now) {
  if (OpensByPaying(row) && now.paid >= row.UnlockPay) return true;
  return HasProgressCondition(row) && now.level >= row.UnlockLevel && now.task >= row.UnlockTask &&
         now.day >= row.UnlockDays;
}

bool HasDragon(const GamePlayerData& player) {
  return player.DragonData && !player.DragonData->Dragons.empty();
}

// Whether a promotion still asks for more than the player has done.
bool HasPromotionTaskLeft(const GamePlayerData& player) {
  auto& rank = player.UpgradeTask;
  return rank && rank->EndsWithPromotion() && std::ranges::any_of(rank->Tasks, [](auto& task) {
           return !task->IsDone && task->CurrentValue < task->TaskRequestValue;
         });
}

}  // namespace

void UnlockManager::Init() {
  auto& player = DataManager::Instance().ServerData;
  if (!player || initialised == player) return;
  initialised = player;
  for (int32_t id : Settings().UnlockIds)
    DataManager::SetUnlockStatus(Feature(id), int32_t(UnlockStatueEnum::FINISH_GUIDE));
}

bool UnlockManager::IsUnlock(Feature feature) const {
  return DataManager::Instance().IsUnlock(feature);
}

bool UnlockManager::IsUnlockFinishState(Feature feature) const {
  return IsUnlock(feature) &&
         Player().UnLockIds.Get(KeyOf(feature)) == int32_t(UnlockStatueEnum::FINISH_GUIDE);
}

bool UnlockManager::IsDue(Feature feature) const {
  auto& player = DataManager::Instance().ServerData;
  auto row = Lookup<UnlockConfig>(feature);
  if (!player || !row || IsUnlock(feature)) return false;
  // Whoever has left the lesson about capturing a dragon may have none to send into battle.
  if (feature == Feature::FirstDragon && !HasDragon(*player)) return false;
  if (feature == Feature::Promotion && HasPromotionTaskLeft(*player)) return false;
  if (!AreConditionsMet(*row, Standing(player))) return false;
  // Nobody is led to a button that would refuse him.
  return GuideManager::SkipsTutorials || GuideHooks::RefusalAt(row->UnLockUIName).empty();
}

std::string UnlockManager::GetUnlockLimitText(Feature feature) const {
  auto common = [](const char* entry, const FormatValue& value = 0) {
    return Format(Texts::Get("Common", entry), value);
  };
  if (IsDue(feature)) return Texts::Get("Guide", "due");
  std::string text;
  auto add = [&](const std::string& line) { text += (text.empty() ? "" : "\n") + line; };
  if (auto row = Lookup<UnlockConfig>(feature)) {
    Standing now(DataManager::Instance().ServerData);
    if (now.level < row->UnlockLevel) add(common("level_unlock", row->UnlockLevel));
    int32_t quests = row->UnlockTask - now.task;
    if (quests == 1) add(common("complete_this_task"));
    if (quests > 1) add(common("complete_tasks", quests));
    if (now.day < row->UnlockDays) add(common("open_date", row->UnlockDays));
    // Who can also get there by playing may never have seen a star diamond.
    if (text.empty() && OpensByPaying(*row))
      add(row->UnlockPay <= 0.1f ? common("purchase_recharge")
                                 : common("accumulated_recharge", row->UnlockPay));
    if (text.empty()) {
      std::string refusal = GuideHooks::RefusalAt(row->UnLockUIName);
      if (!refusal.empty()) return refusal;
    }
  }
  if (text.empty()) return common("not_open_yet");
  add("<b>" + common("to_unlock", Utils::TextOf("UnlockConfig", int32_t(feature), "_unlock_name")));
  return text;
}

bool UnlockManager::UnlockProcessInLoop(Feature feature) {
  if (!IsDue(feature)) return false;
  DataManager::SetUnlockStatus(feature, int32_t(UnlockStatueEnum::UnLock));
  return true;
}

void Toast::ShowUnlockToast(Feature feature) {
  if (UnlockManager::Instance().IsDue(feature)) GuideManager::Request(feature);
  std::string conditions = UnlockManager::Instance().GetUnlockLimitText(feature), text;
  for (auto line : Utf8::Split(conditions, '\n'))
    text = text.empty() ? std::string(line) : Localize("Common/on_one_line", text, line);
  ShowToast(text);
}

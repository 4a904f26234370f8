#include "progress/UnlockManager.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/Format.h"
#include "engine/base/Texts.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Progress.h"
#include "foundation/utils/Lookups.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/Settings.h"
#include "ui/common/Toast.h"

namespace {

constexpr int32_t kAutoForge = 10005;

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
  return row.UnlockPay > 0 && (row.Id == kAutoForge || !HasProgressCondition(row));
}

bool AreConditionsMet(const UnlockConfig& row, const Standing& now) {
  if (OpensByPaying(row) && now.paid >= row.UnlockPay) return true;
  return HasProgressCondition(row) && now.level >= row.UnlockLevel && now.task >= row.UnlockTask &&
         now.day >= row.UnlockDays;
}

}  // namespace

void UnlockManager::Init() {
  auto& player = DataManager::Instance().ServerData;
  if (!player || initialised == player) return;
  initialised = player;
  SettingDataManager::Instance().Init();
  for (int32_t id : SettingDataManager::Instance().SettingData->UnlockIds)
    DataManager::SetUnlockStatus(id, int32_t(UnlockStatueEnum::FINISH_GUIDE));
}

bool UnlockManager::IsUnlock(int32_t id) const { return DataManager::Instance().IsUnlock(id); }

bool UnlockManager::IsUnlockFinishState(int32_t id) const {
  return IsUnlock(id) &&
         Player().UnLockIds.Get(std::to_string(id)) == int32_t(UnlockStatueEnum::FINISH_GUIDE);
}

std::string UnlockManager::GetUnlockLimitText(int32_t id) const {
  auto common = [](const char* entry, const FormatValue& value = 0) {
    return Format(Texts::Get("Common", entry), value);
  };
  std::string text;
  auto add = [&](const std::string& line) { text += (text.empty() ? "" : "\n") + line; };
  if (auto row = ConfigManager::Instance().Get<UnlockConfig>(id)) {
    Standing now(DataManager::Instance().ServerData);
    if (now.level < row->UnlockLevel) add(common("level_unlock", row->UnlockLevel));
    if (now.task < row->UnlockTask) add(common("complete_tasks", row->UnlockTask - now.task));
    if (now.day < row->UnlockDays) add(common("open_date", row->UnlockDays));
    if (OpensByPaying(*row) && now.paid < row->UnlockPay)
      add((text.empty() ? "" : common("or")) +
          (row->UnlockPay <= 0.1f ? common("purchase_recharge")
                                  : common("accumulated_recharge", row->UnlockPay)));
  }
  if (text.empty()) return common("not_open_yet");
  add("<u><b>" + common("to_unlock", Utils::TextOf("UnlockConfig", id, "_unlock_name")));
  return text;
}

bool UnlockManager::UnlockProcessInLoop(int32_t id) {
  auto& player = DataManager::Instance().ServerData;
  if (!player || IsUnlock(id)) return false;
  auto row = ConfigManager::Instance().Get<UnlockConfig>(id);
  if (!row || !AreConditionsMet(*row, Standing(player))) return false;
  DataManager::SetUnlockStatus(id, int32_t(UnlockStatueEnum::UnLock));
  return true;
}

void Toast::ShowUnlockToast(int32_t unlockId) {
  std::string text = UnlockManager::Instance().GetUnlockLimitText(unlockId);
  std::replace(text.begin(), text.end(), '\n', ' ');
  ShowToast(text);
}

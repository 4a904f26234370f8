#include "records/Player.h"

#include <algorithm>

#include "engine/base/Preferences.h"
#include "engine/base/Time.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "records/Activities.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Mail.h"
#include "records/Shop.h"
#include "records/growth/Dragon.h"
#include "records/growth/DragonSoul.h"
#include "records/growth/DragonValley.h"
#include "records/growth/GiftedTalents.h"
#include "records/growth/Goddess.h"
#include "records/growth/MagicCircle.h"
#include "records/growth/MonsterCards.h"
#include "records/growth/Runes.h"
#include "records/growth/Talent.h"
#include "records/growth/TalentTheater.h"
#include "records/guild/Guild.h"
#include "records/modes/Arena.h"

template <>
const TypeInfo& TypeOf<GamePlayerData>() {
  static constexpr TypeInfo info = reflect::Of<GamePlayerData>::Make();
  return info;
}

int64_t GamePlayerData::GetPropsCount(int32_t id) const { return GameData->Asserts.Get(id); }

Ptr<EquipmentData> GamePlayerData::GetEquipment(int32_t index) const {
  return GameData->Equipments.Get(index);
}

bool GamePlayerData::UseSpecialBuff() {
  if (SpecialBuffType < 1 || SpecialBuffTimes < 1) return false;
  auto& row = Lookup<PropsConfig>(SpecialBuffType);
  if (!row || row->Value.empty() || row->Value[0] != "1") return false;
  if (--SpecialBuffTimes == 0) SpecialBuffType = 0;
  return true;
}

void GamePlayerData::StoreBossProgress() {
  if (BossMaxProgress < 1 || BossCurProgress < BossMaxProgress) return;
  BossCurProgress -= BossMaxProgress;
  ++BossStorageCurCount;
}

void GamePlayerData::CheckNull() {
  if (!GameData) GameData = New<::GameData>();
  if (GameData->Asserts.IsNone()) GameData->Asserts = kEmpty;
  if (GameData->Equipments.IsNone()) GameData->Equipments = kEmpty;
  if (!AttributeInfo) AttributeInfo = New<::AttributeInfo>();
  if (!topBattleData) topBattleData = New<TopBattleData>();
  if (!WeeklyCardData) WeeklyCardData = New<::WeeklyCardData>();
  if (!DailyRechargePack) DailyRechargePack = New<::DailyRechargePack>();
}

void GamePlayerData::SetUnlockStatus(Feature feature, int32_t status) {
  UnLockIds[KeyOf(feature)] = status;
}

void GamePlayerData::WearOutfitOfRank(int32_t outward) {
  if (!IsSelectOutward) Outward = outward;
}

void GamePlayerData::SetBuildingDeviceUpgradeStartTime(int64_t time) const {
  Preferences::SetInt(RoleId + "_BuildingDeviceUpgradeStartTime", time);
}
int64_t GamePlayerData::GetBuildingDeviceUpgradeStartTime() const {
  return Preferences::GetInt(RoleId + "_BuildingDeviceUpgradeStartTime");
}

void GamePlayerData::FollowBuildingDeviceUpgrade(const BuildingDeviceUpgrade& upgrade) {
  SetBuildingDeviceUpgradeStartTime(Time::UnixSeconds());
  GameData->BuildingDeviceUpgradeNeedTime = upgrade.BuildingDeviceUpgradeNeedTime;
  GameData->BuildingDeviceNextAdTime = upgrade.BuildingDeviceNextAdTime;
}

int64_t GamePlayerData::GetBuildingDeviceUpgradeEnd() const {
  int64_t needed = GameData->BuildingDeviceUpgradeNeedTime;
  if (needed < 1) return 0;
  // A start in the future means that the clock was set back. The time then counts from now.
  int64_t now = Time::UnixSeconds();
  if (GetBuildingDeviceUpgradeStartTime() > now) SetBuildingDeviceUpgradeStartTime(now);
  return GetBuildingDeviceUpgradeStartTime() + needed;
}

void GamePlayerData::EndBuildingDeviceUpgrade() {
  SetBuildingDeviceUpgradeStartTime(0);
  GameData->BuildingDeviceUpgradeNeedTime = 0;
  SetAssistanceTime(0);
}

void GamePlayerData::SetAssistanceTime(int32_t times) { AssistanceTime = times; }

List<Ptr<EquipmentData>> GameData::PendingPiecesOfSlot(int32_t slot) const {
  List<Ptr<EquipmentData>> found;
  for (auto* pieces : {&TempEquipments, &RewardEquipments})
    for (auto& piece : *pieces)
      if (piece->Index == slot) found.push_back(piece);
  return found;
}

int32_t GameData::GetBestQuality() const {
  int32_t best = 1;
  for (auto& piece : TempEquipments) best = std::max(best, piece->Quality);
  return best;
}

bool UpgradeTask::EndsWithPromotion() const {
  auto& row = Lookup<LevelTaskConfig>(LevelTaskId);
  return row && row->JieDuan == 1;
}

bool UpgradeTask::AllCompleted() const {
  return std::all_of(Tasks.begin(), Tasks.end(), [](auto& task) { return task->IsDone; });
}

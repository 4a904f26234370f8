#include "data/DungeonData.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/base/Utf8.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Progress.h"
#include "records/Lookup.h"

void DungeonData::OnSingletonInit() {
  DataManager::Instance().Dropped.Add([this] {
    InfoData = nullptr;
    MaxConfig = CurrConfig = nullptr;
  });
}

void DungeonData::SetConfig(const Ptr<DungeonInfoData>& run) {
  InfoData = run;
  CurrConfig = Lookup<DungeonTowerConfig>(run->CurrentLevelId);
  MaxConfig = Lookup<DungeonTowerConfig>(std::max(run->MaxLevelId, kFirstLevel + 1) - 1);
  DataManager::Instance().SetDungeonTowerLevelId(run->CurrentLevelId);
}

List<DungeonData::Buff> DungeonData::Additions() const {
  return InfoData ? InfoData->Additions : List<Buff>();
}

void DungeonData::CheckAdditions(const Buff& chosen) {
  if (!InfoData) return;
  if (auto held = FirstWith(&DungeonBonusAttributeData::ConfigId, chosen->ConfigId, Additions())) {
    ++held->Level;
  } else {
    InfoData->Additions.push_back(chosen);
  }
}

void DungeonData::ReplaceAdditions(int32_t heldId, const Buff& chosen) {
  if (auto held = FirstWith(&DungeonBonusAttributeData::ConfigId, heldId, Additions()))
    *held = *chosen;
}

bool DungeonData::IsBuffRepeat(int32_t buffId) const {
  return bool(FirstWith(&DungeonBonusAttributeData::ConfigId, buffId, Additions()));
}

std::vector<int32_t> DungeonData::SlotLevels() {
  constexpr int32_t kSlotsRow = 17;
  std::vector<int32_t> levels;
  if (auto& row = Lookup<GameGlobalConfig>(kSlotsRow))
    for (auto& text : row->Value) Utf8::ParseNumber(text, levels.emplace_back());
  return levels;
}

bool DungeonData::HasReached(int32_t levelId) const {
  return levelId <= std::max(kFirstLevel, InfoData ? InfoData->CurrentLevelId : 0);
}

int32_t DungeonData::GetAdditionsNum() const {
  return int32_t(std::ranges::count_if(SlotLevels(), [&](int32_t id) { return HasReached(id); }));
}

int32_t DungeonData::GetResidueNum() const {
  return InfoData ? InfoData->AdditionNum - InfoData->AdditionSelectedNum : 0;
}

void DungeonData::UsePick() {
  if (InfoData) ++InfoData->AdditionSelectedNum;
}

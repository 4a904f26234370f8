/*
 * Updates the mine record as found parts are put on, and looks up the table rows behind levels,
 * parts and skills. SetupTreasure changes only Parts, so SetupSkills has to follow before the
 * skill levels match again. Both GetReplacedPart and SetupTreasure work only while Temp holds
 * something, so they must run before it is emptied.
 */
#include "records/modes/TreasureMine.h"

#include <algorithm>

#include "foundation/config/Dragons.h"
#include "foundation/config/TreasureMine.h"
#include "records/Lookup.h"

namespace TreasureData {

QualityChances ChancesAt(int64_t arousal, std::optional<double> scale) {
  return QualityChancesAt<TreasureQualityConfig>(arousal, scale);
}

int32_t DigsAtOnce(int32_t cardLevel) { return cardLevel == 713 ? 6 : cardLevel == 712 ? 2 : 1; }

// Levels count from 1, but table indexes from 0.
Ptr<TreasureQuaLevelConfig> HammerLevel(int32_t level) {
  return ConfigManager::Instance().GetConfigByIndex<TreasureQuaLevelConfig>(level - 1);
}

Ptr<TreasurePart> TreasureData::GetReplacedPart(const Ptr<TreasurePart>& part) const {
  return HasTemp() ? FirstWith(&TreasurePart::Type, part->Type, Parts) : nullptr;
}

void TreasureData::SetupTreasure(const Ptr<TreasurePart>& part) {
  if (!HasTemp()) return;
  auto& worn = Parts.Edit();
  auto same =
      std::find_if(worn.begin(), worn.end(), [&](auto& each) { return each->Type == part->Type; });
  if (same == worn.end()) {
    worn.push_back(part);
  } else {
    *same = part;
  }
}

// Starts from an empty list, so repeated calls don't add up: three worn parts with skills 5, 5 and
// 0 give a single entry, skill 5 at level 2.
void TreasureData::SetupSkills() {
  TreasureSkillData.clear();
  for (auto& part : Parts) {
    if (!part->SkillId) continue;
    auto skill =
        FirstWith(&::TreasureData::TreasureSkillData::SkillId, part->SkillId, TreasureSkillData);
    if (!skill) {
      skill = New<::TreasureData::TreasureSkillData>(part->SkillId);
      TreasureSkillData.push_back(skill);
    }
    ++skill->Level;
  }
}

// Rises by one level at most per call: at 90 of 100, adding 30 gives the next level with 20 left
// over. Without a row for the level, experience just piles up.
void TreasureData::AddExp(int32_t amount) {
  TotalExp += amount;
  auto& row = Lookup<TreasureLevelConfig>(Level);
  if (!row || TotalExp < row->LevelupExp) return;
  ++Level;
  TotalExp -= row->LevelupExp;
}

int32_t TreasureData::MaterialNeeded() const {
  auto row = HammerLevel(QuaLevel);
  return row ? row->CostNum - QuaExp : 0;
}

Ptr<TreasureBondData> TreasureData::GetTreasureBondDataByIndex(int32_t index) const {
  return index >= 0 && size_t(index) < TreasureBonds.size() ? TreasureBonds[index] : nullptr;
}

bool TreasureBondData::GetStateByIndex(int32_t index) const {
  return index >= 0 && size_t(index) < TreasureReady.size() && TreasureReady[index];
}

const Ptr<DragonQualityConfig>& TreasurePart::GetQualityConfig() {
  return Lookup(qualityConfig, kFirstQualityId + Quality);
}
const Ptr<TreasureConfig>& TreasurePart::GetConfig() { return Lookup(Config, ConfigId); }
const Ptr<TreasureSkillConfig>& TreasurePart::GetDragonSoulSkillConfig() {
  return Lookup(treasureSkillConfig, SkillId);
}

// Needs a config row for ConfigId.
std::string TreasurePart::GetIcon() {
  auto& row = *GetConfig();
  auto icon = TextAt(row.Icon, Quality);
  return icon.empty() ? TextAt(row.SuitIcon, SkillId) : icon;
}
std::string TreasurePart::ItemName() {
  auto& row = *GetConfig();
  auto name = TextAt(row.ItemName, Quality);
  return name.empty() ? TextAt(row.SuitName, SkillId) : name;
}

}  // namespace TreasureData

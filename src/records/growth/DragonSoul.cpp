#include "records/growth/DragonSoul.h"

#include <algorithm>

#include "foundation/config/Dragons.h"
#include "records/Lookup.h"

Ptr<DragonSoulItemData> DragonSoulData::PendingPart() const {
  return Temp && Temp->ConfigId >= 1 ? Temp : nullptr;
}

int32_t DragonSoulData::SkillLevel(int32_t skillId) const {
  auto skill = FirstWith(&::DragonSoulSkillData::SkillId, skillId, DragonSoulSkillData);
  return skill ? skill->Level : 0;
}

void DragonSoulData::WearPendingPart() {
  auto part = PendingPart();
  if (!part) return;
  Temp = nullptr;
  auto worn = std::ranges::find(Parts.Edit(), part->Type, [](auto& each) { return each->Type; });
  if (worn == Parts.end()) {
    Parts.push_back(part);
  } else {
    *worn = part;
  }
  RefreshSkillData();
}

void DragonSoulData::RefreshSkillData() {
  DragonSoulSkillData = kEmpty;
  for (auto& part : Parts) {
    if (part->SkillId < 1) continue;
    if (auto skill = FirstWith(&::DragonSoulSkillData::SkillId, part->SkillId, DragonSoulSkillData))
      ++skill->Level;
    else
      DragonSoulSkillData.push_back(New<::DragonSoulSkillData>(part->SkillId, 1));
  }
}

// The lowest quality that can come out takes what the others leave.
SoulChances SoulChancesAt(int64_t arousal) {
  SoulChances chances{};
  for (auto& row : ConfigManager::Instance().GetList<DragonSoulQualityConfig>()) {
    auto& range = row->LevelRange;
    if (range.size() < 2 || arousal < range[0] || arousal > range[1]) continue;
    float points = float(arousal - range[0] + 1);
    float* lowest = nullptr;
    for (size_t i = 0; i < chances.size(); ++i) {
      if (row->Quality[i] <= 0) continue;
      if (lowest) {
        chances[i] = (row->Quality[i] + row->LevelBonus[i] * points) / 10000;
        *lowest -= chances[i];
      } else {
        lowest = &chances[i];
        *lowest = 1;
      }
    }
    break;
  }
  return chances;
}

float& DragonSoulAttributeInfo::OfType(int32_t type) {
  const std::array values{&Attack,     &Hp,      &Defense,      &Speed,  &Crit,    &Combo,
                          &Counter,    &Stun,    &SuckBlood,    &Miss,   &AntCrit, &AntCombo,
                          &AntCounter, &AntStun, &AntSuckBlood, &AntMiss};
  return *values.at(size_t(type));
}

const Ptr<DragonQualityConfig>& DragonSoulItemData::GetQualityConfig() {
  return Lookup(qualityConfig, kFirstQualityId + Quality);
}
const Ptr<DragonSoulConfig>& DragonSoulItemData::GetConfig() { return Lookup(Config, ConfigId); }
const Ptr<DragonSoulSkillConfig>& DragonSoulItemData::GetDragonSoulSkillConfig() {
  return Lookup(dragonSoulSkillConfig, SkillId);
}
std::string DragonSoulItemData::GetIcon() { return TextAt(GetConfig()->Icon, Quality); }

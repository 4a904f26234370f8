/*
 * Keeps a player's worn soul parts and the skill counts derived from them. A newly built part
 * waits in Temp until WearPendingPart moves it into the slot of its type; RefreshSkillData then
 * rebuilds the list that SkillLevel reads.
 */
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
  // The local pointer still holds the part, and with Temp empty a second call changes nothing.
  Temp = nullptr;
  auto worn = std::ranges::find(Parts.Edit(), part->Type, [](auto& each) { return each->Type; });
  if (worn == Parts.end()) {
    Parts.push_back(part);
  } else {
    *worn = part;
  }
  RefreshSkillData();
}

// Rebuilt from nothing, so a replaced part leaves no count behind. Two parts with skill 7 and one
// with skill 9 give level 2 and level 1.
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

QualityChances SoulChancesAt(int64_t arousal) {
  return QualityChancesAt<DragonSoulQualityConfig>(arousal, kWeightScale);
}

float& DragonSoulAttributeInfo::OfType(int32_t type) {
  // Ordered by type number, not like the fields: type 3 is Speed. A type outside 0 to 15 makes
  // at() throw.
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

#include "records/growth/DragonSoul.h"

#include "foundation/config/Dragons.h"
#include "records/Lookup.h"

const Ptr<DragonQualityConfig>& DragonSoulItemData::GetQualityConfig() {
  return Lookup(qualityConfig, kFirstQualityId + Quality);
}
const Ptr<DragonSoulConfig>& DragonSoulItemData::GetConfig() { return Lookup(Config, ConfigId); }
const Ptr<DragonSoulSkillConfig>& DragonSoulItemData::GetDragonSoulSkillConfig() {
  return Lookup(dragonSoulSkillConfig, SkillId);
}
std::string DragonSoulItemData::GetIcon() { return TextAt(GetConfig()->Icon, Quality); }

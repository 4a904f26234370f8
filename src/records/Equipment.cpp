#include "records/Equipment.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Texts.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"

const Ptr<EquipmentConfig>& EquipmentData::getConfig() { return Lookup(config, ConfigId); }
const Ptr<DragonQualityConfig>& EquipmentData::getQualityConfig() {
  return Lookup(qualityConfig, kFirstQualityId + Quality);
}

const std::string& EquipmentData::GetSkeletonName() {
  if (SkeletonName.empty()) SkeletonName = getConfig()->Name;
  return SkeletonName;
}

std::string EquipmentData::getIconBgQuality() {
  auto& icons = getConfig()->Icon;
  return TextAt(icons, std::min(Quality, int32_t(icons.size())));
}

std::string EquipmentData::getEqiuoNameByQuality() {
  // The text's key contains the quality. The row's list of names only gives the highest one.
  int32_t last = int32_t(getConfig()->EquipmentName.size()) - 1;
  return Texts::Get("EquipmentConfig",
                    fmt::format("{}_{}_name", ConfigId, std::min(Quality, last)));
}

std::string EquipmentData::getQualityName() {
  return Utils::TextOf("DragonQuality", getQualityConfig()->Id, "_dragon_quality_name");
}
const std::string& EquipmentData::getQualityBgName() { return getQualityConfig()->IconName; }
const std::string& EquipmentData::getNameBackgroundName() { return getQualityConfig()->IconNameBg; }
const std::string& EquipmentData::getAnimBgName() { return getQualityConfig()->PaomadengAnimName; }
int32_t EquipmentData::getIconBgQualityStars() { return getQualityConfig()->StarCount; }
Color EquipmentData::getQualityColor() { return Utils::ToColor(getQualityConfig()->ColorStr); }
std::string EquipmentData::getOpenName() const { return fmt::format("Open_it_0{}", Quality); }

void EquipmentData::setSecondaryIcon(Image* image) const {
  Utils::LoadSpriteAsync(image, SecondaryIcon);
}
void EquipmentData::setTertiaryIcon(Image* image) const {
  Utils::LoadSpriteAsync(image, TertiaryIcon);
}

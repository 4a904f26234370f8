#include "ui/common/KeepFilter.h"

#include "engine/ui/Toggle.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Enums.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"

namespace KeepFilter {
namespace {

using Attribute = DragonSoulAttributeData;

std::vector<std::string> AnyOrAttributes(int32_t firstType, int32_t endType) {
  std::vector<std::string> options{Localize("CharacterAttributes/any")};
  for (int32_t type = firstType; type < endType; ++type)
    options.push_back(Utils::GetAttributeName2(BonusTypeEnum(type)));
  return options;
}

}  // namespace

std::vector<std::string> QualityOptions(int32_t lowest, int32_t highest) {
  std::vector<std::string> options;
  for (int32_t quality = lowest; quality <= highest; ++quality) {
    auto look = Utils::GetQualityConfig(quality);
    options.push_back(Localize("ChestAuto/item_filter_des", look->ColorStr,
                               Utils::TextOf("DragonQuality", look->Id, "_dragon_quality_name")));
  }
  return options;
}

std::vector<std::string> RateOptions() {
  return AnyOrAttributes(Attribute::kFirstRate, Attribute::kFirstResistance);
}

std::vector<std::string> ResistanceOptions() {
  return AnyOrAttributes(Attribute::kFirstResistance, Attribute::kTypeCount);
}

void UpdateAndOr(bool hasTwoConditions, Toggle* andBox, Toggle* orBox, Toggle* tapped) {
  Toggle* chosen = tapped ? tapped : orBox->IsOn() ? orBox : andBox;
  for (Toggle* each : {andBox, orBox}) each->SetOnSilently(hasTwoConditions && each == chosen);
}

}  // namespace KeepFilter

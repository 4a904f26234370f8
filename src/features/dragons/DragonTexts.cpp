/*
 * Builds the dragon texts from translations keyed by a kind's config id. TextOfKind supplies both
 * names and skill descriptions. The numeric SkillText turns its values into percentages and hands
 * them to the string form, which puts them into the description; SkillTextWithLevel sets the level
 * before that result.
 */
#include "features/dragons/DragonTexts.h"

#include "foundation/config/Dragons.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "records/growth/Dragon.h"

namespace Dragons {
namespace {

using FloatExtensions::ToPercentage;

// The looked-up row only proves that the kind exists; an unknown id gives an empty string without
// asking for a translation.
std::string TextOfKind(int32_t configId, const char* ending) {
  return Lookup<DragonGenieConfig>(configId) ? Utils::TextOf("DragonGenie", configId, ending) : "";
}

}  // namespace

std::string NameOf(int32_t configId) { return TextOfKind(configId, "_dragon_genie_name"); }

// The plus sign is fixed text: 0.125 becomes "+12.5%".
std::string GainText(float fraction) { return "+" + ToPercentage(fraction); }

std::string SkillText(int32_t configId, float value, float value2) {
  return SkillText(configId, ToPercentage(value), ToPercentage(value2));
}

std::string SkillText(int32_t configId, const std::string& value, const std::string& value2) {
  return Format(TextOfKind(configId, "_dragon_genie_skill_desc"), value, value2);
}

std::string SkillTextWithLevel(const DragonDetail& dragon) {
  return Localize("Dragon/skill_with_level", Utils::LevelText(dragon.SkillLevel),
                  SkillText(dragon.ConfigId, dragon.SkillValue, dragon.SkillValue2));
}

std::string EntryName(const DragonAttributeEntryConfig& entry) {
  return Texts::Get("CharacterAttributes", entry.Name);
}

std::string EntryText(const DragonAttributeEntryConfig& entry, float value) {
  return Utils::GainText(EntryName(entry), ToPercentage(value));
}

}  // namespace Dragons

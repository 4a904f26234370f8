#pragma once

#include <cstdint>
#include <string>

struct DragonAttributeEntryConfig;
struct DragonDetail;

// What the screens say about dragons, in the player's language. An unknown kind has empty texts.
namespace Dragons {

std::string NameOf(int32_t configId);
std::string GainText(float fraction);  // "+12.5%"

// The description of a kind's skill with its two values, given as fractions or as finished texts.
std::string SkillText(int32_t configId, float value, float value2);
std::string SkillText(int32_t configId, const std::string& value, const std::string& value2);
// The same for an owned dragon, after its skill level in green.
std::string SkillTextWithLevel(const DragonDetail& dragon);

std::string EntryName(const DragonAttributeEntryConfig& entry);
std::string EntryText(const DragonAttributeEntryConfig& entry, float value);  // "Attack +5%"

}  // namespace Dragons

#pragma once

#include <functional>
#include <string>
#include <string_view>

class Text;

namespace TextExtension {

// Cuts what doesn't fit into the label's box, and says so with "…".
void SetTextWithEllipsis(Text* label, std::string_view text);
void SetTextWithEllipsis(Text* label, std::string_view text, size_t visible);

}  // namespace TextExtension

namespace TextManager {

std::string CapitalizeFirstLetter(std::string_view text);
// On one line.
float CalculateWidth(std::string_view text, float size, std::string_view font);

}  // namespace TextManager

namespace LocalizationHelper {

// Calls back with a help text in the player's language.
void SetLocalizedString(const std::string& key, std::function<void(const std::string&)> use);

}  // namespace LocalizationHelper

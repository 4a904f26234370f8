#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/Component.h"

class Text;

namespace TextExtension {

// Sets the text. If it doesn't fit into the label, it is cut and ends with "…".
void SetTextWithEllipsis(Text* label, std::string_view text);
void SetTextWithEllipsis(Text* label, std::string_view text, size_t visible);

}  // namespace TextExtension

// Remembers the text that its node's label began with.
class TextManager : public Component {
  COMPONENT(TextManager, Component, Key)
 public:
  std::string Key, previousText;

  static std::string CapitalizeFirstLetter(std::string_view text);
  // Measures the text on one line. Returns 0 for an unknown font.
  static float CalculateWidth(std::string_view text, float size, std::string_view font);
  // Estimates the width in a plain font, whose size is a whole number: each character is a square.
  static float CalculateWidth(std::string_view text, int32_t size, std::string_view font);
  // Does nothing: the layout gives labels their width.
  static void AdjustWidth(Text*) {}

 protected:
  void OnStart() override;
};

namespace LocalizationHelper {

// Calls back with a help text in the player's language.
void SetLocalizedString(const std::string& key, std::function<void(const std::string&)> use);

}  // namespace LocalizationHelper

/*
 * Cuts label texts to what is visible, measures and capitalizes texts, and hands localized ones to
 * a callback. The cut relies on the label's layout: the full text is set first, and then the
 * layout tells where a character lies.
 */
#include "foundation/utils/TextExtension.h"

#include "engine/base/Language.h"
#include "engine/base/Texts.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Node.h"
#include "engine/ui/Text.h"

COMPONENT_SOURCE(TextManager)

void TextExtension::SetTextWithEllipsis(Text* label, std::string_view text) {
  label->SetText(text);
  SetTextWithEllipsis(label, text, label->FittingCount());
}

void TextExtension::SetTextWithEllipsis(Text* label, std::string_view text, size_t visible) {
  label->SetText(text);
  TextLayout& layout = label->Laid();
  if (visible >= layout.CharacterCount()) return;
  // The ellipsis takes a place of its own: with 5 visible the cut is at Offset(4), and with 0 only
  // the ellipsis remains.
  size_t end = visible > 0 ? layout.Offset(visible - 1) : 0;
  label->SetText(std::string(text.substr(0, end)) + "…");
}

void TextManager::OnStart() {
  if (auto* label = node->Get<Text>()) previousText = label->GetText();
}

std::string TextManager::CapitalizeFirstLetter(std::string_view text) {
  if (text.empty()) return "";
  size_t rest = 0;
  Utf8::Next(text, rest);
  return Language::Upper(text.substr(0, rest)) + std::string(text.substr(rest));
}

float TextManager::CalculateWidth(std::string_view text, float size, std::string_view font) {
  TextStyle style{.font = Fonts().Find(font), .size = size, .wrap = false};
  if (!style.font) return 0;
  TextLayout layout;
  layout.SetText(text, style);
  return layout.PreferredSize().x;
}

float TextManager::CalculateWidth(std::string_view text, int32_t size, std::string_view font) {
  // Length16 counts UTF-16 units: 3 Chinese characters at size 20 give 60, but a character above
  // U+FFFF counts twice.
  return Fonts().Find(font) ? float(size) * float(Utf8::Length16(text)) : 0;
}

void LocalizationHelper::SetLocalizedString(const std::string& key,
                                            std::function<void(const std::string&)> use) {
  // Without a text for this key the callback doesn't run.
  if (auto text = Texts::Find("GameLevelDescContent", key)) use(*text);
}

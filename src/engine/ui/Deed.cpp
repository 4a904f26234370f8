#include "engine/ui/Deed.h"

#include <algorithm>
#include <sstream>

#include "engine/ui/Button.h"
#include "engine/ui/TapMarks.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

namespace {

bool IsPrice(const Text& text, const Node& control) {
  auto* price = text.node->GetInParents<Price>();
  return price && price->node != &control && price->node->IsUnder(&control);
}

std::string TextsOn(const Node& node, bool withPrices = true) {
  std::string texts;
  node.EachInChildren<Text>([&](Text* text) {
    if (!text->Active() || (!withPrices && IsPrice(*text, node))) return;
    std::string written = text->GetText();
    if (size_t end = written.find(Text::kUntyped); end != written.npos)
      written.erase(end, Text::kUntyped.size());
    texts += written + ' ';
  });
  return texts;
}

bool IsDigit(char each) { return each >= '0' && each <= '9'; }
bool IsAscii(char each) { return uint8_t(each) < 0x80; }

// Numbers may change at each tap, with a unit such as "K". In Chinese no space parts them from the
// words.
std::string WithoutNumbers(const std::string& text) {
  std::istringstream all(text);
  std::string words;
  for (std::string word; all >> word;) {
    if (std::ranges::any_of(word, IsDigit)) std::erase_if(word, IsAscii);
    if (!word.empty()) words += word + ' ';
  }
  return words;
}

}  // namespace

Deed::Deed(Node* tapped) {
  auto* state = tapped ? tapped->Get<Selectable>() : nullptr;
  if (!tapped || (state && !state->Interactable())) return;
  control = tapped;
  // Not of a field, where the player writes.
  if (tapped->Get<Button>()) words = WithoutNumbers(TextsOn(*tapped, false));
  if (auto* box = tapped->Get<Toggle>()) words = box->IsOn() ? "off" : "on";
  auto* button = tapped->Get<Pressable>();
  if (button && button->LeadsBack()) way = button->IsScreenWide() ? Beside : Back;
  if (tapped->GetInParents<ShowsResult>()) way = FromResult;
}

std::string Deed::NameOf(const Node& node) {
  if (!node.Parent()) return "/";
  // The rows of a list have one name.
  auto isNamesake = [&](const Node* each) { return each->Name() == node.Name(); };
  auto& siblings = node.Parent()->Children();
  auto end = std::ranges::find(siblings, &node);
  auto row = std::count_if(siblings.begin(), end, isNamesake);
  return NameOf(*node.Parent()) + node.Name() + std::to_string(row) + '/';
}

std::string Deed::Name() const {
  // The same answer to another question, or to another price in it, is another deed.
  auto* question = control->GetInParents<NeedsCalm>();
  bool answers = question && question->node != control.Get();
  if (answers) return NameOf(*control) + TextsOn(*question->node);
  return NameOf(*control) + words + (Price::TakesGems(*control) ? "for gems" : "");
}

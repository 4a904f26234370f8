/*
 * Takes apart the texts that Sentence and Join build, translates each phrase and puts its values
 * in.
 */
#include "sandbox/Sentence.h"

#include "engine/base/Texts.h"
#include "engine/base/Utf8.h"
#include "foundation/utils/TableTexts.h"

namespace Sandbox {
namespace {

// A phrase may also be a name from a table.
std::string Translate(const std::string& phrase) {
  auto text = Texts::Find("Server", phrase);
  return text ? *text : TranslateCell(phrase);
}

}  // namespace

std::string Localized(const std::string& phrases) {
  std::string translated;
  for (auto phrase : Utf8::Split(phrases, '\x1E')) {
    auto parts = Utf8::Split(phrase, '\x1F');
    std::string entry(parts[0]), text = Translate(entry);
    for (size_t i = 0; i < text.size(); ++i) {
      // parts[0] is the text itself, so {0} stands for parts[1]. A number without a value, or
      // another character between the braces, leaves the text as it is.
      size_t place = i + 2 < text.size() && text[i] == '{' && text[i + 2] == '}'
                         ? size_t(text[i + 1] - '0') + 1
                         : 0;
      if (place == 0 || place >= parts.size()) {
        translated += text[i];
      } else {
        translated += parts[place];
        // With the loop's own step this passes all three characters. Inserted values are not
        // searched for places.
        i += 2;
      }
    }
  }
  return translated;
}

}  // namespace Sandbox

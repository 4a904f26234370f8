/*
 * Answers questions about letters, sorting, line breaks and the system's language with ICU. The
 * collator and the break iterator are costly to make, so each is built at its first use and then
 * kept; the collator therefore stays with the default locale of that moment.
 */
#include "engine/base/Language.h"

#include <unicode/bytestream.h>
#include <unicode/casemap.h>
#include <unicode/coll.h>
#include <unicode/locid.h>
#include <unicode/ubrk.h>
#include <unicode/uchar.h>

#include <cstdint>
#include <memory>
#include <stdexcept>

namespace {

using CaseMapping = void(const char* locale, uint32_t options, icu::StringPiece, icu::ByteSink&,
                         icu::Edits*, UErrorCode&);

// The result may differ in length from `text`: the upper case of "ß" is "SS". The sink appends to
// `mapped`, so it has to start empty.
std::string MapCase(std::string_view text, CaseMapping* map) {
  std::string mapped;
  icu::StringByteSink sink(&mapped);
  UErrorCode error = U_ZERO_ERROR;
  map("", 0, text, sink, nullptr, error);
  return mapped;
}

std::unique_ptr<icu::Collator> MakeCollator() {
  // A system without a language would be sorted by bytes.
  icu::Locale locale = icu::Locale::getDefault();
  if (std::string_view(locale.getVariant()) == "POSIX") locale = icu::Locale::getRoot();
  UErrorCode status = U_ZERO_ERROR;
  std::unique_ptr<icu::Collator> collator(icu::Collator::createInstance(locale, status));
  // When this leaves the initialization of the static collator, the next comparison tries to build
  // it again.
  if (U_FAILURE(status)) throw std::runtime_error(u_errorName(status));
  return collator;
}

}  // namespace

std::string Language::Lower(std::string_view text) {
  return MapCase(text, icu::CaseMap::utf8ToLower);
}

std::string Language::Upper(std::string_view text) {
  return MapCase(text, icu::CaseMap::utf8ToUpper);
}

Language::Category Language::CategoryOf(char32_t character) {
  uint32_t category = U_GET_GC_MASK(UChar32(character));
  if (category & U_GC_L_MASK) return Category::Letter;
  if (category & U_GC_M_MASK) return Category::Mark;
  // Must come before the test for numbers in general, whose mask includes these digits: "5" is a
  // Digit, "½" an OtherNumber.
  if (category & U_GC_ND_MASK) return Category::Digit;
  if (category & U_GC_N_MASK) return Category::OtherNumber;
  if (category & (U_GC_P_MASK | U_GC_S_MASK)) return Category::Sign;
  return Category::Other;
}

// Equal texts give false in both directions, as `std::sort` demands of a comparison.
bool Language::IsSortedBefore(const std::string& a, const std::string& b) {
  static const auto collator = MakeCollator();
  UErrorCode status = U_ZERO_ERROR;
  return collator->compareUTF8(a, b, status) == UCOL_LESS;
}

std::vector<size_t> Language::WordStarts(std::u32string_view text) {
  UErrorCode status = U_ZERO_ERROR;
  // One iterator serves each call and holds the text and position of the current one, so calls
  // must not overlap.
  static const std::unique_ptr<UBreakIterator, decltype(&ubrk_close)> breaks(
      ubrk_open(UBRK_LINE, "", nullptr, 0, &status), ubrk_close);
  // Each character becomes exactly one unit, even above U+FFFF, so that the positions found are
  // indices into `text`.
  const std::u16string units(text.begin(), text.end());
  ubrk_setText(breaks.get(), units.data(), int32_t(units.size()), &status);
  std::vector<size_t> starts;
  if (U_FAILURE(status)) return starts;
  // The first `ubrk_next` moves past position 0, which is thus not listed: "ab cd" gives 3 and 5.
  // An empty text gives nothing.
  for (int32_t at; (at = ubrk_next(breaks.get())) != UBRK_DONE;) starts.push_back(size_t(at));
  return starts;
}

std::string Language::SystemLanguage() { return icu::Locale::getDefault().getLanguage(); }

std::string Language::SystemLanguageByName() {
  icu::UnicodeString name;
  std::string text;
  icu::Locale::getDefault().getDisplayLanguage(icu::Locale::getEnglish(), name).toUTF8String(text);
  return text;
}

std::string Language::SystemCountry() { return icu::Locale::getDefault().getCountry(); }

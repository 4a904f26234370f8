/*
 * Answers questions about languages by calling the page, which knows case, categories, word starts
 * and sort order. Texts come back as C strings, which Take copies and frees. Only the case of pure
 * ASCII texts is mapped here.
 */
#include "engine/base/Language.h"

#include <cstdlib>
#include <memory>

// Texts that the page returns must be freed.
extern "C" {
char* WebMapCase(const char* text, size_t size, bool toUpper);
int WebCategoryOf(char32_t character);
size_t WebWordStarts(const char32_t* text, size_t size, size_t* starts);
int WebCompare(const char* a, const char* b);
char* WebSystemLanguage();
char* WebSystemLanguageByName();
char* WebSystemCountry();
}

namespace {

std::string Take(char* text) {
  // Frees the text after the result has been copied from it, and also if that copy throws.
  std::unique_ptr<char, decltype(&std::free)> owned(text, std::free);
  return text;
}

// Most texts are ASCII, and a call of the page takes far longer than mapping one.
std::string MapCase(std::string_view text, bool toUpper) {
  std::string mapped(text);
  for (char& each : mapped) {
    // A negative char is a byte of a character beyond ASCII. The page then maps the whole original
    // text, and what was mapped so far is dropped.
    if (each < 0) return Take(WebMapCase(text.data(), text.size(), toUpper));
    if (toUpper ? each >= 'a' && each <= 'z' : each >= 'A' && each <= 'Z') each ^= 0x20;
  }
  return mapped;
}

}  // namespace

std::string Language::Lower(std::string_view text) { return MapCase(text, false); }
std::string Language::Upper(std::string_view text) { return MapCase(text, true); }

Language::Category Language::CategoryOf(char32_t character) {
  return Category(WebCategoryOf(character));
}

bool Language::IsSortedBefore(const std::string& a, const std::string& b) {
  return WebCompare(a.c_str(), b.c_str()) < 0;
}

std::vector<size_t> Language::WordStarts(std::u32string_view text) {
  // Room for one start per character, cut down to the number that the page reports.
  std::vector<size_t> starts(text.size());
  starts.resize(WebWordStarts(text.data(), text.size(), starts.data()));
  return starts;
}

std::string Language::SystemLanguage() { return Take(WebSystemLanguage()); }
std::string Language::SystemLanguageByName() { return Take(WebSystemLanguageByName()); }
std::string Language::SystemCountry() { return Take(WebSystemCountry()); }

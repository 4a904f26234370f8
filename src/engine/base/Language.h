#pragma once

#include <string>
#include <string_view>
#include <vector>

// What the world's languages say about letters, and the language of the system.
namespace Language {

std::string Lower(std::string_view text);
std::string Upper(std::string_view text);

enum class Category { Letter, Mark, Digit, OtherNumber, Sign, Other };  // punctuation is a sign
Category CategoryOf(char32_t character);

// Returns whether `a` stands before `b` in a dictionary of the system's language.
bool IsSortedBefore(const std::string& a, const std::string& b);

// Where a line may break between words that no spaces part, as in Thai, and where the text ends.
std::vector<size_t> WordStarts(std::u32string_view text);

std::string SystemLanguage();        // such as "de"
std::string SystemLanguageByName();  // in English, such as "German"
std::string SystemCountry();         // such as "DE"

}  // namespace Language

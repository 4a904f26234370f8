#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Signal.h"

// What the game says, by table and entry, in the selected locale.
namespace Texts {

// In the order in which players choose from them. The first is the default: it is selected, and
// stands in for what another one lacks.
void SetLocales(std::vector<std::string> names);
const std::vector<std::string>& Locales();
const std::string& Selected();
void Select(const std::string& locale);
extern Signal<> Changed;  // another one is selected

// Where tables come from when somebody first looks into them: gives the JSON of "en/Common", or
// nothing when there is none.
void SetSource(std::function<std::string(const std::string& table)> read);
// Forgets the tables that nobody has looked into for a while. They are read again when needed.
void DropIdleTables();
// The table is a JSON object of texts by entry.
void AddTable(const std::string& locale, const std::string& table, std::string_view json);

// For texts that may be absent.
std::optional<std::string> Find(const std::string& table, const std::string& entry);
// A missing text is a logged error and reads as empty.
std::string Get(const std::string& table, const std::string& entry);

// What a player wrote, made safe to show alone or inside a formatted sentence: markup in it is
// drawn as it was typed. The result is only for showing, never for sending or saving.
std::string Literal(std::string_view written);
// Stands for "<" in such a text. It is a code point that Unicode keeps for internal use.
constexpr char32_t kLiteralLess = 0xFDD0;

// Puts a number into the places of its name: "{star_diamond} more needed".
std::string Fill(std::string_view text, std::string_view name, int64_t value);

}  // namespace Texts

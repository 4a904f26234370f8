#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// What the game says, by table and entry, in the selected locale.
namespace Texts {

// In the order in which players choose from them. The first is the default: it is selected, and
// stands in for what another one lacks.
void SetLocales(std::vector<std::string> names);
const std::vector<std::string>& Locales();
const std::string& Selected();
void Select(const std::string& locale);

// The table is a JSON object of texts by entry.
void AddTable(const std::string& locale, const std::string& table, std::string_view json);

std::optional<std::string> Find(const std::string& table, const std::string& entry);
// Empty when missing.
std::string Get(const std::string& table, const std::string& entry);

// Puts a number into the places of its name: "{star_diamond} more needed".
std::string Fill(std::string_view text, std::string_view name, int64_t value);

}  // namespace Texts

/*
 * Finds texts by locale, table and entry, and prepares them for display. Tables sit in one map
 * under keys such as "en/Common", and a lookup fills a new one from the source. Find tries the
 * selected locale before the first in the list, and Get adds a logged error when both fail.
 */
#include "engine/base/Texts.h"

#include <algorithm>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "engine/json/Json.h"

namespace {

std::function<std::string(const std::string&)> source;

struct Table {
  Map<std::string, std::string> texts;
  bool isFromSource = false;  // else it couldn't be read again
  double lastUse = 0;
};

std::unordered_map<std::string, Table> tables;  // by locale/table
std::vector<std::string> locales;
std::string selected;

// An entry is created even when the source returns nothing, so a missing table is asked for once,
// not at each lookup. The returned pointer leads into the table and must not be kept past a call
// that drops tables.
const std::string* FindIn(const std::string& locale, const std::string& table,
                          const std::string& entry) {
  auto [found, isNew] = tables.try_emplace(locale + '/' + table);
  auto& [texts, isFromSource, lastUse] = found->second;
  lastUse = Time::Real();
  if (isNew && source) {
    isFromSource = true;
    auto json = source(found->first);
    if (!json.empty()) Json::Read(json, texts);
  }
  return texts.Find(entry);
}

}  // namespace

Signal<> Texts::Changed;

void Texts::SetLocales(std::vector<std::string> names) {
  locales = std::move(names);
  selected = locales.empty() ? "" : locales[0];
}
const std::vector<std::string>& Texts::Locales() { return locales; }
const std::string& Texts::Selected() { return selected; }
void Texts::Select(const std::string& locale) {
  if (selected == locale) return;
  selected = locale;
  Changed();
}

void Texts::SetSource(std::function<std::string(const std::string&)> read) {
  source = std::move(read);
  // This also forgets what AddTable put in, so set the source before adding tables.
  tables.clear();
}

void Texts::DropIdleTables() {
  constexpr double kIdleSeconds = 300;
  std::erase_if(tables, [](auto& each) {
    const Table& table = each.second;
    return table.isFromSource && Time::Real() - table.lastUse >= kIdleSeconds;
  });
}

void Texts::AddTable(const std::string& locale, const std::string& table, std::string_view json) {
  Json::Read(json, tables[locale + '/' + table].texts);
}

std::optional<std::string> Texts::Find(const std::string& table, const std::string& entry) {
  auto* text = FindIn(selected, table, entry);
  if (!text && !locales.empty()) text = FindIn(locales[0], table, entry);
  // The copy stays valid after the table is dropped.
  return text ? std::optional(*text) : std::nullopt;
}

std::string Texts::Get(const std::string& table, const std::string& entry) {
  auto text = Find(table, entry);
  if (!text) Log::Error("There is no text {}/{}", table, entry);
  return text.value_or("");
}

std::string Texts::Literal(std::string_view written) {
  std::string safe;
  for (char each : written) {
    if (each == '<') {
      Utf8::Append(safe, kLiteralLess);
    } else {
      safe += each;
    }
  }
  // A name that runs to the left must not turn around the sentence that it stands in.
  auto beginsLeftward = [](char each) { return uint8_t(each) >= 0xD6 && uint8_t(each) < 0xE0; };
  // Lead bytes 0xD6 to 0xDF begin U+0580 to U+07FF, which includes Hebrew and Arabic; continuation
  // bytes stay below 0xC0 and can't match. The added pair is Unicode's first strong isolate and
  // its end mark.
  return std::ranges::any_of(safe, beginsLeftward) ? "\u2068" + safe + "\u2069" : safe;
}

std::string Texts::Fill(std::string_view text, std::string_view name, int64_t value) {
  std::string place = "{" + std::string(name) + "}", filled(text);
  auto number = std::to_string(value);
  // The search resumes behind the inserted number: with 12, "{n} of {n}" is replaced at 0, then
  // searched from 2.
  for (size_t at = 0; (at = filled.find(place, at)) != filled.npos; at += number.size()) {
    filled.replace(at, place.size(), number);
  }
  return filled;
}

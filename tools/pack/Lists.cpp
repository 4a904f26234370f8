/*
 * Joins the lists that features keep in separate files into one result per table, and rejects
 * entries that collide. Files are first grouped by a name taken from their path, then each group
 * is merged on its own. Along with each entry goes the place where it stood, so that an error can
 * name both sides of a collision. Renumbering the ordered table comes last, because it needs the
 * rows of all files together.
 */
#include "tools/pack/Lists.h"

#include <fmt/format.h>
#include <rapidjson/document.h>
#include <rapidjson/error/en.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <algorithm>
#include <filesystem>
#include <sstream>
#include <stdexcept>

namespace {

constexpr const char* kOrderedTable = "DoingListConfig";

struct TableRow {
  int id;
  std::string text, place;
};

[[noreturn]] void Reject(const std::string& place, const std::string& problem) {
  throw std::runtime_error(place + ": " + problem);
}

std::string StemOf(const ListFile& file) { return std::filesystem::path(file.path).stem(); }

// Checks the table as a whole, then cuts it into rows that keep their text exactly as written.
std::vector<TableRow> ReadRows(const ListFile& file) {
  const std::string& text = file.text;
  // `placeOf` counts on from where it last stopped, so the file is scanned once; its offsets must
  // therefore never go backwards.
  size_t counted = 0, line = 1;
  auto placeOf = [&](size_t offset) {
    line += std::count(text.begin() + counted, text.begin() + offset, '\n');
    counted = offset;
    return fmt::format("{}:{}", file.path, line);
  };
  rapidjson::Document table;
  if (table.Parse(text.c_str()).HasParseError())
    Reject(placeOf(table.GetErrorOffset()), rapidjson::GetParseError_En(table.GetParseError()));
  if (!table.IsArray()) Reject(placeOf(0), "a table is an array of rows");

  // Each row is parsed again by itself, because a document doesn't tell where its values stand.
  std::vector<TableRow> rows;
  // The whole table has parsed, so only commas and white space can lie between rows. In [{"Id":1},
  // {"Id":2}] the first row starts at 1 and is 8 long; the search goes on from 9 and finds the
  // second at 11. Counting rows ends the loop before the closing bracket, and at once for an empty
  // table.
  for (size_t start = text.find('[') + 1; rows.size() < table.Size();) {
    start = text.find_first_not_of(", \t\r\n", start);
    rapidjson::StringStream stream(text.c_str() + start);
    rapidjson::Document row;
    // The flag makes the parser stop after one value instead of rejecting what follows; Tell is
    // then the row's length.
    row.ParseStream<rapidjson::kParseStopWhenDoneFlag>(stream);
    if (!row.IsObject() || !row.HasMember("Id") || !row["Id"].IsInt())
      Reject(placeOf(start), "a row needs a whole number as its Id");
    rows.push_back({row["Id"].GetInt(), text.substr(start, stream.Tell()), placeOf(start)});
    start += stream.Tell();
  }
  return rows;
}

std::string MergeTable(const std::vector<const ListFile*>& files) {
  std::vector<TableRow> rows;
  std::map<int, std::string> places;
  for (const ListFile* file : files) {
    for (TableRow& row : ReadRows(*file)) {
      // A taken id leaves the map as it is, so `first` still tells the earlier place.
      auto [first, isNew] = places.emplace(row.id, row.place);
      if (!isNew) Reject(row.place, fmt::format("id {} also stands at {}", row.id, first->second));
      rows.push_back(std::move(row));
    }
  }
  // Ids are unique by now, so the order doesn't depend on the order of the files.
  if (files.size() > 1) std::ranges::sort(rows, {}, &TableRow::id);
  std::string json;
  for (const TableRow& row : rows) json += (json.empty() ? "" : ",\n") + row.text;
  return "[" + json + "]";
}

// The lists of running events need their places numbered 1, 2, 3 for each Type. Features can't know
// each other's rows, so they write any number that sorts theirs right.
std::string CloseGapsInListOrder(const std::string& json) {
  rapidjson::Document table;
  table.Parse(json.c_str());
  // A multimap keeps equal numbers in the order they came, so ties follow the order of the table:
  // 10, 40, 40 become 1, 2, 3. The pointers lead into `table`, which must not gain or lose rows
  // meanwhile.
  std::map<int, std::multimap<int, rapidjson::Value*>> ordersByType;
  for (auto& row : table.GetArray()) {
    for (const char* field : {"Type", "ListOrder"}) {
      if (!row.HasMember(field) || !row[field].IsInt())
        Reject(fmt::format("{} {}", kOrderedTable, row["Id"].GetInt()),
               std::string("a row needs a whole number as its ") + field);
    }
    ordersByType[row["Type"].GetInt()].emplace(row["ListOrder"].GetInt(), &row["ListOrder"]);
  }
  for (auto& [type, orders] : ordersByType) {
    int place = 0;
    for (auto& [written, order] : orders) order->SetInt(++place);
  }
  rapidjson::StringBuffer numbered;
  rapidjson::Writer writer(numbered);
  table.Accept(writer);
  return numbered.GetString();
}

// Counts from the start each time, so offsets may come in any order, as they do when an earlier
// key is named again.
std::string PlaceIn(const ListFile& file, size_t offset) {
  auto line = 1 + std::count(file.text.begin(), file.text.begin() + offset, '\n');
  return fmt::format("{}:{}", file.path, line);
}

// Writes the texts in the order of files and keys while checking them. `places` holds offsets, not
// lines, so lines are counted only for an error.
std::string MergeTextTable(const std::vector<const ListFile*>& files) {
  rapidjson::StringBuffer json;
  rapidjson::Writer writer(json);
  writer.StartObject();
  std::map<std::string, std::pair<const ListFile*, size_t>> places;
  for (const ListFile* file : files) {
    // Parsed in place, so that the address of each key tells where it stands.
    std::string text = file->text;
    rapidjson::Document table;
    if (table.ParseInsitu(text.data()).HasParseError())
      Reject(PlaceIn(*file, table.GetErrorOffset()),
             rapidjson::GetParseError_En(table.GetParseError()));
    if (!table.IsObject()) Reject(PlaceIn(*file, 0), "a text table is an object of texts");
    for (auto& entry : table.GetObject()) {
      std::string key = entry.name.GetString();
      // Decoding never moves the start of a string, so an offset in the copy also fits
      // `file->text`, where PlaceIn counts the lines.
      size_t offset = entry.name.GetString() - text.data();
      if (!entry.value.IsString()) Reject(PlaceIn(*file, offset), key + " is no text");
      auto [first, isNew] = places.try_emplace(key, file, offset);
      auto [firstFile, firstOffset] = first->second;
      if (!isNew)
        Reject(PlaceIn(*file, offset), key + " also stands at " + PlaceIn(*firstFile, firstOffset));
      entry.name.Accept(writer);
      entry.value.Accept(writer);
    }
  }
  writer.EndObject();
  return json.GetString();
}

}  // namespace

std::map<std::string, std::string> MergeTexts(const std::vector<ListFile>& files) {
  std::map<std::string, std::vector<const ListFile*>> filesByTable;
  for (const ListFile& file : files) {
    // "lists/en/Common.json" belongs to the table "en/Common".
    std::string locale = std::filesystem::path(file.path).parent_path().filename();
    filesByTable[locale + "/" + StemOf(file)].push_back(&file);
  }
  std::map<std::string, std::string> tables;
  for (auto& [name, own] : filesByTable) tables[name] = MergeTextTable(own);
  return tables;
}

std::map<std::string, std::string> MergeTables(const std::vector<ListFile>& files) {
  std::map<std::string, std::vector<const ListFile*>> filesByTable;
  for (const ListFile& file : files) filesByTable[StemOf(file)].push_back(&file);
  std::map<std::string, std::string> tables;
  for (auto& [name, own] : filesByTable) tables[name] = MergeTable(own);
  if (auto ordered = tables.find(kOrderedTable); ordered != tables.end())
    ordered->second = CloseGapsInListOrder(ordered->second);
  return tables;
}

// Names must be unique across all lists, not just within one file.
std::vector<ListedIcon> ReadIconLists(const std::vector<ListFile>& files) {
  std::vector<ListedIcon> icons;
  std::map<std::string, std::string> places;
  for (const ListFile& file : files) {
    std::istringstream lines(file.text);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
      ListedIcon icon;
      icon.list = StemOf(file);
      // The number rises before any line is skipped, so blank lines and remarks count too.
      icon.place = fmt::format("{}:{}", file.path, ++number);
      // Words are split at white space; missing ones stay empty and further ones are ignored.
      std::istringstream(line) >> icon.name >> icon.icon >> icon.ramp;
      if (icon.name.empty() || icon.name.starts_with('#')) continue;
      // This also catches a line with nothing but a name, since its icon is empty.
      if (icon.icon.find(':') == std::string::npos)
        Reject(icon.place, "a name is followed by set:icon");
      auto [first, isNew] = places.emplace(icon.name, icon.place);
      if (!isNew) Reject(icon.place, icon.name + " also stands at " + first->second);
      icons.push_back(std::move(icon));
    }
  }
  return icons;
}

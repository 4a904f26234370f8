/*
 * Runs the life of a configuration table: loading its text, noting its use and dropping it when
 * idle. The base class keeps the state and the time of last use, while the typed subclass stores
 * the rows through ReadRows and DropRows.
 */
#include "foundation/ConfigDataList.h"

#include <set>
#include <stdexcept>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "foundation/ConfigManager.h"

namespace {

// Screens may ask for the same row in every frame, and one warning is enough.
std::set<std::pair<std::string, int32_t>> reportedIds;  // with the table

}  // namespace

// A static inside a function is created on first use, so tables can register during static
// initialization in whatever order.
std::vector<ConfigDataCollection*>& ConfigDataCollection::All() {
  static std::vector<ConfigDataCollection*> all;
  return all;
}

ConfigDataCollection::ConfigDataCollection(const TypeInfo& row, const TableTraits& traits)
    : name(row.name), row(row), traits(traits) {
  All().push_back(this);
}

void ConfigDataCollection::Load() {
  if (isValidate) return;
  std::string text = ConfigManager::ReadText("Assets/ConfigSource/" + name + ".json");
  if (text.empty()) throw std::runtime_error("no table " + name);
  ParseJsonConfigData(text);
}

void ConfigDataCollection::ParseJsonConfigData(const std::string& json) {
  Clear();
  // Set before reading and kept on failure, so that a bad text isn't parsed again with each
  // look-up.
  isValidate = true;
  // Clear has just zeroed the time, and without a new one the table could count as idle at once.
  NoteAccess();
  std::vector<std::string> problems;
  ReadRows(json, {.problems = &problems, .listsAreCells = !traits.HasArrays});
  if (problems.empty()) return;
  DropRows();
  throw std::runtime_error(name + ": " + problems[0]);
}

void ConfigDataCollection::Clear() {
  DropRows();
  // After a reload, missing ids are reported once more.
  std::erase_if(reportedIds, [this](auto& each) { return each.first == name; });
  isValidate = false;
  timeStamp = 0;
}

void ConfigDataCollection::DoUpdate() {
  if (isValidate && IsTimeout()) Clear();
}

bool ConfigDataCollection::IsTimeout() const {
  // With 300 idle seconds, a table last used at 100 times out at 400.
  return Time::Game() - timeStamp >= traits.IdleSeconds;
}

void ConfigDataCollection::NoteAccess() { timeStamp = Time::Game(); }

void ConfigDataCollection::WarnAboutId(int32_t id) const {
  if (reportedIds.emplace(name, id).second)
    Log::Warning(" ConfigDataList.Get cannot find configuration data {} {}", name, id);
}

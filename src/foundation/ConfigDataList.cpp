#include "foundation/ConfigDataList.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "foundation/ConfigManager.h"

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
  isValidate = true;
  NoteAccess();
  std::vector<std::string> problems;
  ReadRows(json, {.problems = &problems, .listsAreCells = !traits.HasArrays});
  if (problems.empty()) return;
  DropRows();
  throw std::runtime_error(name + ": " + problems[0]);
}

void ConfigDataCollection::Clear() {
  DropRows();
  isValidate = false;
  timeStamp = 0;
}

void ConfigDataCollection::DoUpdate() {
  if (isValidate && IsTimeout()) Clear();
}

bool ConfigDataCollection::IsTimeout() const {
  return Time::Game() - timeStamp >= traits.IdleSeconds;
}

void ConfigDataCollection::NoteAccess() { timeStamp = Time::Game(); }

void ConfigDataCollection::WarnAboutId(int32_t id) const {
  Log::Warning(" ConfigDataList.Get cannot find configuration data {} {}", name, id);
}

#include "foundation/ConfigDataList.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Progress.h"

std::vector<ConfigDataCollection*>& ConfigDataCollection::All() {
  static std::vector<ConfigDataCollection*> all;
  return all;
}

ConfigDataCollection::ConfigDataCollection(const TypeInfo& row, double idleSeconds)
    : name(row.name), row(row), idleSeconds(idleSeconds) {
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
  Touch();
  Read(json);
}

void ConfigDataCollection::Clear() {
  Drop();
  isValidate = false;
  timeStamp = 0;
}

void ConfigDataCollection::DoUpdate() {
  if (isValidate && IsTimeout()) Clear();
}

bool ConfigDataCollection::IsTimeout() const { return Time::Game() - timeStamp >= idleSeconds; }

void ConfigDataCollection::Touch() { timeStamp = Time::Game(); }

void ConfigDataCollection::ReadRows(const TypeInfo& type, void* rows, const std::string& json) {
  std::vector<std::string> problems;
  Json::ReadInto(type, rows, json, {.problems = &problems});
  if (!problems.empty()) throw std::runtime_error(name + ": " + problems[0]);
}

void ConfigDataCollection::Warn(int32_t id) const {
  Log::Warning("ConfigDataList.Get cannot find configuration data {} {}", name, id);
}

SkeletonSoundCollection& SkeletonSoundCollection::Instance() {
  static SkeletonSoundCollection sounds;
  return sounds;
}

SkeletonSoundCollection::SkeletonSoundCollection()
    : ConfigDataCollection(TypeOf<SkeletonSoundConfig>(), 180) {}

Ptr<SkeletonSoundConfig> SkeletonSoundCollection::Get(const std::string& skeletonName,
                                                      const std::string& eventName) {
  Load();
  Touch();
  auto found = rows.find(skeletonName + eventName);
  if (found != rows.end()) return found->second;
  Log::Warning("SkeletonSoundCollection.Get cannot find {}-{}", skeletonName, eventName);
  return nullptr;
}

void SkeletonSoundCollection::Read(const std::string& json) {
  List<Ptr<SkeletonSoundConfig>> read;
  ReadRows(TypeOf<decltype(read)>(), &read, json);
  for (auto& each : read) rows.emplace(each->SkeletonName + each->EventName, each);
}

void SkeletonSoundCollection::Drop() { rows.clear(); }

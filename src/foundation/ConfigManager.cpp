/*
 * Looks after the tables as a whole and finds rows by keys other than their id. The look-up maps
 * are built from a full table on the first request and reused from then on. DoUpdate, meant to be
 * called repeatedly, unloads idle tables, and Dispose unloads all of them.
 */
#include "foundation/ConfigManager.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Items.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Runes.h"
#include "foundation/utils/GlobalNumber.h"

namespace {

// A table that the package doesn't list has no rows. One that is listed but can't be read fails.
std::string ReadPackagedTable(const std::string& path) {
  const Package& package = Assets::Current();
  bool isOpen = !package.Version().empty();
  // "[]" is a valid table without rows, whereas an empty text would make
  // ConfigDataCollection::Load throw.
  return isOpen && !package.Find(path) ? "[]" : Assets::Read(path);
}

}  // namespace

// ConfigDataCollection::Load reads through this variable, so assigning another function changes
// the source of the tables.
std::function<std::string(const std::string&)> ConfigManager::ReadText = ReadPackagedTable;

ConfigDataCollection* ConfigManager::GetCollectionInstance(const std::string& name) {
  for (auto* table : ConfigDataCollection::All()) {
    if (table->name == name) return table;
  }
  return nullptr;
}

const Ptr<AssetLoad>& ConfigManager::InitComplete() {
  // The manager holds on to this load until Dispose. The caller gets a reference to the member
  // itself, which Dispose sets to null.
  return resident = Assets::Load("Assets/ConfigSource/AccumulatePayConfig.json");
}

void ConfigManager::DoUpdate() {
  // Checks the tables at most once per second of game time, however often it is called.
  if (Time::Game() - tidiedAt < 1) return;
  tidiedAt = Time::Game();
  for (auto* table : ConfigDataCollection::All()) table->DoUpdate();
}

void ConfigManager::Clear() {
  symbolOfFragment.clear();
  dragonsOnChestLevel.clear();
}

void ConfigManager::Dispose() {
  for (auto* table : ConfigDataCollection::All()) table->Clear();
  resident = nullptr;
  Singleton::Dispose();
}

Ptr<SymbolConfig> ConfigManager::GetSymbolConfigByFragmentId(int32_t fragmentId) {
  if (symbolOfFragment.empty()) {
    // Stores ids and not rows, so the map doesn't go stale when the table is unloaded: Get simply
    // loads it again. If two rows share a fragment, the later one wins.
    for (auto& rune : GetList<SymbolConfig>()) symbolOfFragment[rune->FragmentId] = rune->Id;
  }
  auto found = symbolOfFragment.find(fragmentId);
  return found == symbolOfFragment.end() ? nullptr : Get<SymbolConfig>(found->second);
}

std::vector<int32_t> ConfigManager::GetDragonListOnChestLevel(int32_t chestLevel) {
  if (dragonsOnChestLevel.empty()) {
    for (auto& look : GetList<DragonConfig>())
      dragonsOnChestLevel[look->DragonChestUnlockLevel].push_back(look->Id);
  }
  std::vector<int32_t> unlocked;
  for (auto& [level, dragons] : dragonsOnChestLevel) {
    // Levels below 1 are left out. A chestLevel of 2 gives the dragons of levels 1 and 2, but not
    // those of 0 or 3.
    if (level >= 1 && level <= chestLevel)
      unlocked.insert(unlocked.end(), dragons.begin(), dragons.end());
  }
  return unlocked;
}

void ConfigManager::InitCollectableProps() {
  // The row pointers are kept here, so these rows outlive the unloading of their table. For a
  // repeated pair of id and level the last row counts.
  for (auto& row : GetList<CollectablePropsConfig>())
    collectableProps[{row->PropsId, row->Level}] = row;
}

Ptr<CollectablePropsConfig> ConfigManager::GetCollectableProps(int32_t propsId, int32_t level) {
  if (collectableProps.empty()) InitCollectableProps();
  // Only the exact level matches; there is no fallback to a lower one.
  auto found = collectableProps.find({propsId, level});
  return found == collectableProps.end() ? nullptr : found->second;
}

Ptr<SkeletonSoundConfig> SkeletonSoundCollection::Get(const std::string& skeletonName,
                                                      const std::string& eventName) {
  // Goes through the whole list at each call and takes the first match, so of two equal entries
  // the later is never used.
  for (auto& sound : ConfigManager::Instance().GetList<SkeletonSoundConfig>()) {
    if (sound->SkeletonName == skeletonName && sound->EventName == eventName) return sound;
  }
  // Most figures have no sound for appearing, so its absence is not worth a warning.
  if (!eventName.empty())
    Log::Warning("SkeletonSoundCollection.Get cannot find {}-{}", skeletonName, eventName);
  return nullptr;
}

List<float> GlobalConfigManager::GetFloatValuesById(GlobalSetting id) {
  // Any setting but DigPace gives a null list, not an empty one.
  if (id != GlobalSetting::DigPace) return nullptr;
  List<float> numbers = kEmpty;
  for (auto& text : GlobalTexts(id)) {
    // The pieces of all texts end up in one flat list: "1:2" and "3" become 1, 2, 3.
    for (auto piece : Utf8::Split(text, ':')) {
      float number = 0;
      Utf8::ParseNumber(piece, number);
      // A piece that isn't a number still adds an entry, so that the numbers after it keep their
      // places.
      numbers.push_back(number);
    }
  }
  return numbers;
}

int32_t ConfigExtensions::GetRareRewardLimit(const List<std::string>& rareRewards,
                                             const List<int32_t>& limits, int32_t itemId) {
  // The lists are matched by position, and entries beyond the shorter one are ignored.
  for (size_t i = 0; i < std::min(rareRewards.size(), limits.size()); ++i) {
    int32_t rare = 0;
    std::string_view reward = rareRewards[i];
    // The item's id stands before the first ":", so "501:3" is about item 501. A text without ":"
    // is taken whole.
    if (Utf8::ParseNumber(reward.substr(0, reward.find(':')), rare) && rare == itemId)
      return limits[i];
  }
  // Also the answer for an item that isn't listed, so callers can't tell it from a limit of 0.
  return 0;
}

int32_t ConfigExtensions::GetRareRewardLimit(const Ptr<LuckyConfig>& config, int32_t itemId) {
  return config ? GetRareRewardLimit(config->RareRewards, config->RareLimit, itemId) : 0;
}

#include "foundation/ConfigManager.h"

#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Runes.h"

namespace {

// A table that the package doesn't list has no rows. One that is listed but can't be read fails.
std::string ReadPackagedTable(const std::string& path) {
  const Package& package = Assets::Current();
  bool isOpen = !package.Version().empty();
  return isOpen && !package.Find(path) ? "[]" : Assets::Read(path);
}

}  // namespace

std::function<std::string(const std::string&)> ConfigManager::ReadText = ReadPackagedTable;

ConfigDataCollection* ConfigManager::GetCollectionInstance(const std::string& name) {
  for (auto* table : ConfigDataCollection::All()) {
    if (table->name == name) return table;
  }
  return nullptr;
}

const Ptr<AssetLoad>& ConfigManager::InitComplete() {
  return resident = Assets::Load("Assets/ConfigSource/AccumulatePayConfig.json");
}

void ConfigManager::DoUpdate() {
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
    for (auto& rune : GetList<SymbolConfig>()) symbolOfFragment[rune->FragmentId] = rune->Id;
  }
  auto found = symbolOfFragment.find(fragmentId);
  return found == symbolOfFragment.end() ? nullptr : Get<SymbolConfig>(found->second);
}

void ConfigManager::AddDragon(int32_t unlockLevel, int32_t id) {
  dragonsOnChestLevel[unlockLevel].push_back(id);
}

std::vector<int32_t> ConfigManager::GetDragonListOnChestLevel(int32_t chestLevel) {
  std::vector<int32_t> unlocked;
  for (auto& [level, dragons] : dragonsOnChestLevel) {
    if (level >= 1 && level <= chestLevel)
      unlocked.insert(unlocked.end(), dragons.begin(), dragons.end());
  }
  return unlocked;
}

void ConfigManager::InitCollectableProps() {
  for (auto& row : GetList<CollectablePropsConfig>())
    collectableProps[{row->PropsId, row->Level}] = row;
}

Ptr<CollectablePropsConfig> ConfigManager::GetCollectableProps(int32_t propsId, int32_t level) {
  if (collectableProps.empty()) InitCollectableProps();
  auto found = collectableProps.find({propsId, level});
  return found == collectableProps.end() ? nullptr : found->second;
}

Ptr<SkeletonSoundConfig> SkeletonSoundCollection::Get(const std::string& skeletonName,
                                                      const std::string& eventName) {
  for (auto& sound : ConfigManager::Instance().GetList<SkeletonSoundConfig>()) {
    if (sound->SkeletonName == skeletonName && sound->EventName == eventName) return sound;
  }
  // Most figures have no sound for appearing, so its absence is not worth a warning.
  if (!eventName.empty())
    Log::Warning("SkeletonSoundCollection.Get cannot find {}-{}", skeletonName, eventName);
  return nullptr;
}

List<float> GlobalConfigManager::GetFloatValuesById(int32_t id) {
  constexpr int32_t kDigSpeeds = 74;
  if (id != kDigSpeeds) return nullptr;
  List<float> numbers = kEmpty;
  if (auto row = ConfigManager::Instance().Get<GameGlobalConfig>(id)) {
    for (auto& text : row->Value) {
      for (auto piece : Utf8::Split(text, ':')) {
        float number = 0;
        Utf8::ParseNumber(piece, number);
        numbers.push_back(number);
      }
    }
  }
  return numbers;
}

int32_t ConfigExtensions::GetRareRewardLimit(const Ptr<LuckyConfig>& config, int32_t itemId) {
  if (!config) return 0;
  for (size_t i = 0; i < config->RareRewards.size(); ++i) {
    int32_t rare = 0;
    auto& reward = config->RareRewards[i];
    if (Utf8::ParseNumber(std::string_view(reward).substr(0, reward.find(':')), rare) &&
        rare == itemId) {
      return config->RareLimit[i];
    }
  }
  return 0;
}

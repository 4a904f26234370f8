#pragma once

#include <functional>
#include <map>

#include "foundation/ConfigDataList.h"
#include "foundation/Singleton.h"

struct AssetLoad;
enum class GlobalSetting : int32_t;
struct CollectablePropsConfig;
struct LuckyConfig;
struct SkeletonSoundConfig;
struct SymbolConfig;

// Answers look-ups in the configuration tables: ConfigManager::Instance().Get<PropsConfig>(10001).
class ConfigManager : public Singleton<ConfigManager> {
 public:
  // Gives the text of a table, or nothing when it can't be read.
  static std::function<std::string(const std::string& path)> ReadText;

  template <class T>
  const Ptr<T>& Get(int32_t id) {
    return Loaded<T>().Get(id);
  }
  template <class T>
  const List<Ptr<T>>& GetList() {
    return Loaded<T>().DataList();
  }
  // The rows by id, without loading the table: empty until somebody has read it.
  template <class T>
  Map<int32_t, Ptr<T>> GetDic() {
    Map<int32_t, Ptr<T>> rows = kEmpty;
    for (auto& row : ConfigDataList<T>::Instance().DataList()) rows[row->Id] = row;
    return rows;
  }
  template <class T>
  Ptr<T> GetConfigByIndex(int32_t index) {
    auto& rows = GetList<T>();
    return index >= 0 && size_t(index) < rows.size() ? rows[index] : nullptr;
  }
  template <class T>
  Ptr<T> GetLastConfig() {
    return GetConfigByIndex<T>(int32_t(GetList<T>().size()) - 1);
  }
  // The table of a row class, or nullptr.
  ConfigDataCollection* GetCollectionInstance(const std::string& name);

  // Called when start-up has finished. Keeps the shop's top-up table loaded and returns its handle.
  const Ptr<AssetLoad>& InitComplete();
  // Called each frame. Unloads idle tables.
  void DoUpdate();
  // Clears the indexes that were built from tables. Called on a change of server.
  void Clear();
  void Dispose() override;

  Ptr<SymbolConfig> GetSymbolConfigByFragmentId(int32_t fragmentId);

  // The equipment that the forge has unlocked at a level, by the level that unlocks it.
  std::vector<int32_t> GetDragonListOnChestLevel(int32_t chestLevel);

  void InitCollectableProps();
  Ptr<CollectablePropsConfig> GetCollectableProps(int32_t propsId, int32_t level);

 private:
  friend class Singleton<ConfigManager>;
  ConfigManager() = default;

  template <class T>
  ConfigDataList<T>& Loaded() {
    auto& list = ConfigDataList<T>::Instance();
    if (!list.IsValidate()) list.Load();
    return list;
  }

  double tidiedAt = 0;
  Ptr<AssetLoad> resident;
  std::map<int32_t, int32_t> symbolOfFragment;
  std::map<int32_t, std::vector<int32_t>> dragonsOnChestLevel;
  std::map<std::pair<int32_t, int32_t>, Ptr<CollectablePropsConfig>> collectableProps;
};

namespace SkeletonSoundCollection {

// Returns the sounds for an event of a skeleton's animation, or none. An empty event name stands
// for the moment when the skeleton appears.
Ptr<SkeletonSoundConfig> Get(const std::string& skeletonName, const std::string& eventName);

}  // namespace SkeletonSoundCollection

namespace GlobalConfigManager {

// The numbers of the setting that separates them with ":"; none for any other setting.
List<float> GetFloatValuesById(GlobalSetting id);

}  // namespace GlobalConfigManager

namespace ConfigExtensions {

// How often a rare reward of a lottery can be won, 0 when it is none. The lists are parallel, and
// each reward begins with the item id and ":".
int32_t GetRareRewardLimit(const List<std::string>& rareRewards, const List<int32_t>& limits,
                           int32_t itemId);
int32_t GetRareRewardLimit(const Ptr<LuckyConfig>& config, int32_t itemId);

}  // namespace ConfigExtensions

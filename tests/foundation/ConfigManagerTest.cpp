/*
 * Runs the config tables against JSON held in memory instead of files. The fixture swaps the
 * manager's text reader for one that serves a map, counts the reads and collects log lines. A test
 * stores a table's text first, because a lookup such as Get parses it on demand. It then moves
 * Time forward and calls DoUpdate, which drops the tables that have been idle too long.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Runes.h"
#include "tests/Fixture.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct ConfigManagerTest : CleanTest {
  ConfigManager& manager = ConfigManager::Instance();
  std::map<std::string, std::string> files;
  int reads = 0;
  std::vector<std::string> log;
  // Declared after log, so the list already exists when the first line arrives.
  int subscription =
      Log::Subscribe([this](LogLevel, const std::string& line) { log.push_back(line); });
  // Saved while members are initialised, before the constructor body replaces the reader.
  decltype(ConfigManager::ReadText) before = ConfigManager::ReadText;

  ConfigManagerTest() {
    ConfigManager::ReadText = [this](const std::string& path) {
      ++reads;
      // A path without a table yields an empty text, which stands for a missing file.
      return files[path];
    };
  }
  // Both hooks hold a pointer to this fixture, so they must be gone before it is.
  ~ConfigManagerTest() override {
    ConfigManager::ReadText = before;
    Log::Unsubscribe(subscription);
  }
  void Table(const std::string& name, const std::string& text) {
    files["Assets/ConfigSource/" + name + ".json"] = text;
  }
};

TEST_F(ConfigManagerTest, ReadsATableOnFirstUseAndDropsItWhenIdle) {
  // The lower-case "icon" still fills Icon. An empty cell gives a list that is present but empty,
  // while an absent column gives None.
  Table("PropsConfig", R"([{"Id": 7, "icon": "coin", "Merge": "1, 2", "BoxItem": ""}, {"Id": 5}])");
  auto coin = manager.Get<PropsConfig>(7);
  EXPECT_EQ(coin->Icon, "coin");
  EXPECT_THAT(coin->Merge, ElementsAre(1, 2));
  EXPECT_FALSE(coin->BoxItem.IsNone());
  EXPECT_TRUE(manager.Get<PropsConfig>(5)->BoxItem.IsNone());

  // 299 idle seconds are too few to drop the table, so the same row object comes back.
  Time::Advance(299);
  manager.DoUpdate();
  EXPECT_EQ(manager.GetConfigByIndex<PropsConfig>(0), coin);
  Time::Advance(300);
  manager.DoUpdate();
  // A row someone still holds outlives its table. The drop itself reads nothing; the next Get
  // parses the text again and makes a new object.
  EXPECT_EQ(coin->Icon, "coin");
  EXPECT_EQ(reads, 1);
  EXPECT_NE(manager.Get<PropsConfig>(7), coin);
  EXPECT_EQ(reads, 2);
}

TEST_F(ConfigManagerTest, KeepsTheFirstRowOfAnIdAndWarnsOfMissingOnes) {
  // The second row 5 is left out with one warning, so the list holds two rows, 5 and 6.
  Table("PropsConfig", R"([{"Id": 5, "Icon": "a"}, {"Id": 5, "Icon": "b"}, {"Id": 6}])");
  EXPECT_EQ(manager.Get<PropsConfig>(5)->Icon, "a");
  EXPECT_EQ(manager.GetList<PropsConfig>().size(), 2);
  EXPECT_THAT(log, ElementsAre(HasSubstr("PropsConfig 5")));

  log.clear();
  EXPECT_FALSE(manager.Get<PropsConfig>(0));  // nothing was asked for
  // Three misses for the same id log a single warning.
  for (int i = 0; i < 3; ++i) EXPECT_FALSE(manager.Get<PropsConfig>(9));
  EXPECT_THAT(log, ElementsAre(HasSubstr("PropsConfig 9")));
  EXPECT_EQ(manager.GetLastConfig<PropsConfig>()->Id, 6);
  EXPECT_FALSE(manager.GetConfigByIndex<PropsConfig>(-1));
  // Two rows were kept, so 1 is the last valid index.
  EXPECT_FALSE(manager.GetConfigByIndex<PropsConfig>(2));
}

TEST_F(ConfigManagerTest, TriesAMissingFileAgainButLeavesABadOneEmptyUntilItIsDropped) {
  // An empty text throws and leaves the table unloaded, so the next Get reads again. A text that
  // was read but has a bad cell, here the gap in "1,,2", leaves the table loaded without rows, and
  // the corrected text goes unnoticed until the idle drop.
  EXPECT_THROW(manager.Get<PropsConfig>(1), std::runtime_error);
  Table("PropsConfig", R"([{"Id": 1, "Merge": "1,,2"}])");
  EXPECT_THROW(manager.Get<PropsConfig>(1), std::runtime_error);
  Table("PropsConfig", R"([{"Id": 1}])");
  EXPECT_FALSE(manager.Get<PropsConfig>(1));
  Time::Advance(300);
  manager.DoUpdate();
  EXPECT_TRUE(manager.Get<PropsConfig>(1));
}

TEST_F(ConfigManagerTest, PlacesWithoutNumbersAreTheOriginButHalfAPlaceIsAFault) {
  Table(
      "SkeletonPrefabConfig",
      R"([{"Id": 1, "HitPos": "1.5,-2", "HealPos": "a,b", "DizzPos": "", "PoisonPos": "1,2,3"}])");
  auto row = manager.Get<SkeletonPrefabConfig>(1);
  // Two numbers make a place and a third is ignored. Letters or an empty cell give the origin, but
  // a lone number such as "5" throws.
  EXPECT_EQ(row->HitPos, Vec2(1.5f, -2));
  EXPECT_EQ(row->HealPos, Vec2());
  EXPECT_EQ(row->DizzPos, Vec2());
  EXPECT_EQ(row->PoisonPos, Vec2(1, 2));
  // Without this the loaded table would answer and the new text would not be read.
  ConfigDataList<SkeletonPrefabConfig>::Instance().Clear();
  Table("SkeletonPrefabConfig", R"([{"Id": 1, "HitPos": "5"}])");
  EXPECT_THROW(manager.Get<SkeletonPrefabConfig>(1), std::runtime_error);
}

TEST_F(ConfigManagerTest, FindsSoundsByTheNamesOfSkeletonAndEvent) {
  Table(
      "SkeletonSoundConfig",
      R"([{"Id": 1, "SkeletonName": "frog"}, {"Id": 2, "SkeletonName": "frog", "EventName": "hop"}])");
  // A row without an EventName is found under the empty name.
  EXPECT_EQ(SkeletonSoundCollection::Get("frog", "")->Id, 1);
  EXPECT_EQ(SkeletonSoundCollection::Get("frog", "hop")->Id, 2);
  EXPECT_FALSE(SkeletonSoundCollection::Get("frog", "leap"));
}

TEST_F(ConfigManagerTest, DerivesWhatIsAskedForByOtherKeys) {
  Table("DragonConfig", R"([{"Id": 1, "DragonChestUnlockLevel": 1},
                            {"Id": 3, "DragonChestUnlockLevel": 3},
                            {"Id": 2, "DragonChestUnlockLevel": 1},
                            {"Id": 4, "DragonChestUnlockLevel": 4}])");
  EXPECT_THAT(manager.GetDragonListOnChestLevel(0), ElementsAre());
  // Dragons unlocked at or below the level count: levels 1, 1 and 3 pass for level 3, while dragon
  // 4 does not. The result runs 1, 2, 3 although the file has 3 before 2.
  EXPECT_THAT(manager.GetDragonListOnChestLevel(3), ElementsAre(1, 2, 3));

  Table("SymbolConfig", R"([{"Id": 1, "FragmentId": 20}, {"Id": 2, "FragmentId": 30}])");
  EXPECT_EQ(manager.GetSymbolConfigByFragmentId(30)->Id, 2);
  // 2 is a row's Id but no row's FragmentId.
  EXPECT_FALSE(manager.GetSymbolConfigByFragmentId(2));

  // Colons and commas both separate values and "x" reads as 0, giving 1, 0, 2.5. The doubled
  // braces are fmt's escape for single ones.
  Table("GameGlobalConfig",
        fmt::format(R"([{{"Id": {}, "Value": "1:x,2.5"}}])", int32_t(GlobalSetting::DigPace)));
  EXPECT_THAT(GlobalConfigManager::GetFloatValuesById(GlobalSetting::DigPace),
              ElementsAre(1, 0, 2.5f));
  EXPECT_TRUE(GlobalConfigManager::GetFloatValuesById(GlobalSetting::FlightGauge).IsNone());

  auto wheel = New<LuckyConfig>();
  // Limits pair with rewards by position: 10007 is the second reward, so its limit is the second
  // number, 1. An item not listed gets 0.
  wheel->RareRewards = {"10201:5", "10007:1"};
  wheel->RareLimit = {3, 1};
  EXPECT_EQ(ConfigExtensions::GetRareRewardLimit(wheel, 10007), 1);
  EXPECT_EQ(ConfigExtensions::GetRareRewardLimit(wheel, 10008), 0);
}

TEST_F(ConfigManagerTest, AListCellIsATextOrNull) {
  Table("GameGlobalConfig", R"([{"Id": 1, "Value": null}, {"Id": 2}])");
  // GetDic does not load the table, so it stays empty until Get has done so.
  EXPECT_TRUE(manager.GetDic<GameGlobalConfig>().empty());
  EXPECT_FALSE(manager.Get<GameGlobalConfig>(1)->Value.IsNone());
  EXPECT_TRUE(manager.GetDic<GameGlobalConfig>()[2]->Value.IsNone());
  for (std::string cell : {"5", R"(["5"])", "true"}) {
    // A failed parse leaves the table loaded and empty, so each round must clear it to have the
    // next cell read.
    manager.GetCollectionInstance("GameGlobalConfig")->Clear();
    Table("GameGlobalConfig", R"([{"Id": 1, "Value": )" + cell + "}]");
    EXPECT_THROW(manager.Get<GameGlobalConfig>(1), std::runtime_error) << cell;
  }
}

TEST_F(ConfigManagerTest, SkeletonSoundsAreUnloadedSooner) {
  Table("SkeletonSoundConfig", "[]");
  Table("GameGlobalConfig", "[]");
  manager.GetList<SkeletonSoundConfig>();
  manager.GetList<GameGlobalConfig>();
  // 180 seconds are enough to drop the sounds, but not the global settings.
  Time::Advance(180);
  manager.DoUpdate();
  EXPECT_FALSE(manager.GetCollectionInstance("SkeletonSoundConfig")->IsValidate());
  EXPECT_TRUE(manager.GetCollectionInstance("GameGlobalConfig")->IsValidate());
}

}  // namespace

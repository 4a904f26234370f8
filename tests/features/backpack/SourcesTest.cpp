#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <set>

#include "driver/Sight.h"
#include "engine/base/Utf8.h"
#include "features/backpack/BackpackPropsGuideUIView.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Shop.h"
#include "progress/quests/BaseTaskHandler.h"
#include "records/ItemUsage.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "tests/Fixture.h"
#include "tests/data/TableCells.h"
#include "ui/UIManager.h"

// "Where to Find It" keeps what it promises.

namespace {

constexpr int32_t kShopSource = 1, kQuestSource = 2;

int32_t LevelOf(int32_t feature) {
  auto& row = Lookup<UnlockConfig>(feature);
  return row ? row->UnlockLevel : 0;
}

// From which level on a source leads anywhere.
int32_t LevelOf(const PropsGuideConfig& source) {
  if (source.Type == kShopSource) return LevelOf(int32_t(Feature::Shop));
  int32_t level = source.UnlockId > 0 ? LevelOf(source.UnlockId) : 0;
  if (source.Type == kQuestSource)
    if (auto guide = FindTaskGuide(source.TaskType); guide && guide->UnlockId > 0)
      level = LevelOf(guide->UnlockId);
  for (auto& entry : ConfigManager::Instance().GetList<DoingListConfig>())
    if (entry->ViewName == source.ViewName) level = std::max(level, entry->UnlockLevel);
  return level;
}

// The items in which prices, recipes and star-ups are counted.
std::set<int32_t> ItemsAskedFor() {
  constexpr const char* kPrices[][2] = {{"ShopConfig", "BuyCostId"},
                                        {"BlackMarketShopConfig", "BuyCostId"},
                                        {"TalentConfig", "FragmentId"},
                                        {"SymbolConfig", "FragmentId"},
                                        {"CardConfig", "FragmentId"},
                                        {"MagicCircleLevelConfig", "UpgradePropsId"},
                                        {"MagicCircleLevelConfig", "BreakthroughPropsId"},
                                        {"DragonRandomQualityConfig", "BuyPropsId"},
                                        {"TreasureQuaLevelConfig", "CostItem"},
                                        {"GoddessConfig", "GiftItem"},
                                        {"GenieTheaterConfig", "Cost"},
                                        {"DragonExploringConfig", "UnlockCostItem"}};
  std::set<int32_t> items;
  for (auto& [table, column] : kPrices)
    for (auto& cell : TableColumn(table, column))
      for (auto& text : cell.texts) items.insert(std::atoi(text.c_str()));
  for (auto& item : ConfigManager::Instance().GetList<PropsConfig>())
    if (RecipeOf(*item).materialId > 0) items.insert(RecipeOf(*item).materialId);
  items.erase(0);
  return items;
}

struct SourcesTest : GameTest {};

TEST_F(SourcesTest, WhatIsAskedForCanBeFoundByThen) {
  constexpr int32_t kLevelOfEvents = 22;
  for (int32_t id : ItemsAskedFor()) {
    auto& item = Lookup<PropsConfig>(id);
    ASSERT_TRUE(item) << id;
    int32_t level = item->UnlockId > 0 ? LevelOf(item->UnlockId) : kLevelOfEvents;
    auto sources = BackpackPropsGuideUIView::GetGuideConfigs(id);
    EXPECT_TRUE(std::ranges::any_of(sources, [&](auto& row) { return LevelOf(*row) <= level; }))
        << "item " << id << " is asked for at level " << level;
  }
}

TEST_F(SourcesTest, AStoreIsNamedForAllThatItSells) {
  constexpr int32_t kGuildStore = 1, kGuildStoreSource = 8, kBlackMarketSource = 3403;
  std::set<int32_t> store, market;
  for (auto& row : ConfigManager::Instance().GetList<ShopConfig>())
    if (row->ShopType == kGuildStore) store.insert(row->AssetId);
  for (auto& row : ConfigManager::Instance().GetList<BlackMarketShopConfig>())
    market.insert(row->AssetId);
  auto named = [](int32_t source) {
    auto& items = Lookup<PropsGuideConfig>(source)->PropsId;
    return std::set<int32_t>(items.begin(), items.end());
  };
  EXPECT_EQ(named(kGuildStoreSource), store);
  EXPECT_EQ(named(kBlackMarketSource), market);
}

struct SourcesLongTest : GameTest {};

// Each source is tried as soon as an item that it names is asked for: it leads somewhere, or says
// why it can't yet and leaves the guide open.
TEST_F(SourcesLongTest, NoneClosesTheGuideInVain) {
  std::map<int32_t, std::map<int32_t, int32_t>> itemsByLevel;  // the item for each source
  for (auto& source : ConfigManager::Instance().GetList<PropsGuideConfig>())
    for (int32_t id : source->PropsId) {
      auto& item = Lookup<PropsConfig>(id);
      itemsByLevel[std::max(14, item->UnlockId > 0 ? LevelOf(item->UnlockId) : 0)][source->Id] = id;
    }
  Play("start new");
  for (auto& [level, sources] : itemsByLevel) {
    int32_t missing = level - Server().GameData->Level;
    if (missing > 0) Play(fmt::format("gain {} levels\nwait 2", missing));
    for (auto [source, item] : sources) {
      SCOPED_TRACE(fmt::format("source {} of item {} at level {}", source, item, level));
      UIManager::Instance().RemoveAll();
      Play(fmt::format("open BackpackPropsGuideUIContext \"{}\" \"0\"\nuntil sources\nwait 0.3",
                       item));
      Play(fmt::format("scroll Source{0}\ntap Source{0}/ClickPropBtn\nwait 1.5", source));
      bool isStillOpen = UIManager::Instance().Find("BackpackPropsGuideUIContext");
      bool leadsOn = !UIManager::Instance().Contexts().empty() || FindVisible("HollowOutMask");
      EXPECT_TRUE(isStillOpen || leadsOn);
    }
  }
}

}  // namespace

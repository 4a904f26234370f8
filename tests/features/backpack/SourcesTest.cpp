/*
 * Compares the config tables with each other and with the running game, to show that the sources
 * listed for an item really lead to it. The first part works out from which level an item is asked
 * for and from which level a source is open, and requires a source in time. The second collects
 * what the tables behind each source give and compares that with the items the source names, in
 * both directions for some of them. The long test then levels up a new player and follows the
 * sources on screen, using the same level rules to predict the outcome.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "driver/Sight.h"
#include "features/backpack/BackpackPropsGuideUIView.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Items.h"
#include "foundation/config/Progress.h"
#include "progress/quests/BaseTaskHandler.h"
#include "progress/quests/TaskManager.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "tests/Fixture.h"
#include "tests/data/TableCells.h"
#include "ui/UIManager.h"

// "Where to Find It" keeps what it promises.

namespace {

constexpr int32_t kShopSource = 1, kQuestSource = 2;

// The default feature stands for no lock and gives 0. Any other feature must have a row in the
// unlock table.
int32_t LevelOf(Feature feature) {
  return feature == Feature() ? 0 : Lookup<UnlockConfig>(int32_t(feature))->UnlockLevel;
}

// If a screen has several entries, the highest level counts. A screen that isn't in the list gives
// 0, which the callers read as not belonging to an event.
int32_t LevelOfEvent(std::string_view screen) {
  int32_t level = 0;
  for (auto& entry : ConfigManager::Instance().GetList<DoingListConfig>())
    if (entry->ViewName == screen) level = std::max(level, entry->UnlockLevel);
  return level;
}

// From which level on a source leads anywhere. The guide itself sells goods of the gem shop.
int32_t LevelOf(const PropsGuideConfig& source) {
  if (source.Type == kShopSource) return 0;
  // The lock and the event both have to be passed, so the later of the two levels decides.
  if (source.Type != kQuestSource)
    return std::max(LevelOf(Feature(source.UnlockId)), LevelOfEvent(source.ViewName));
  // For a quest the lock is that of the guide for its task type, not the one in the source's own
  // row. A task type without a guide counts as open from the start.
  auto guide = FindTaskGuide(source.TaskType);
  return guide ? LevelOf(Feature(guide->UnlockId)) : 0;
}

// Only the screens of an event ask for these.
constexpr struct {
  int32_t item;
  const char* screen;
} kEventItems[] = {{10079, "SpecialboxUIContext"},      {10080, "SpecialboxUIContext"},
                   {10121, "ActivityMainUIContext"},    {10123, "DragonExploringUIContext"},
                   {10125, "DragonExploringUIContext"}, {10126, "DragonExploringUIContext"}};

// At which level an item is first asked for.
int32_t LevelOfNeed(const PropsConfig& item) {
  // This list comes before the item's own lock, so the level of the event's screen wins for the
  // items in it.
  for (auto& [id, screen] : kEventItems)
    if (id == item.Id) return LevelOfEvent(screen);
  return LevelOf(Feature(item.UnlockId));
}

// Those that prices, recipes and star-ups count. Packs are opened, and equipment is worn.
std::vector<Ptr<PropsConfig>> ItemsAskedFor() {
  std::vector<Ptr<PropsConfig>> items;
  for (auto& item : ConfigManager::Instance().GetList<PropsConfig>())
    if (item->IsDisplay == 1 && item->Type != "Pack" && item->Type != "Equipment")
      items.push_back(item);
  return items;
}

struct SourcesTest : GameTest {};

TEST_F(SourcesTest, WhatIsAskedForCanBeFoundByThen) {
  for (auto& item : ItemsAskedFor()) {
    int32_t level = LevelOfNeed(*item);
    auto sources = BackpackPropsGuideUIView::GetGuideConfigs(item->Id);
    // An item without any source fails here as well, since nothing in an empty list can be in
    // time.
    EXPECT_TRUE(std::ranges::any_of(sources, [&](auto& row) { return LevelOf(*row) <= level; }))
        << "item " << item->Id << " is asked for at level " << level;
  }
}

// What the tables give at a source. Only rows with one of these values in that column count.
struct Shelf {
  // With no kinds given, every row of the table counts. A source may have several shelves, and its
  // items are then taken together.
  int32_t source;
  const char *table, *column, *kind = "";
  std::vector<int32_t> kinds = {};
  bool isNamedForAll = false;  // for each item asked for that lies there
};

// Flagged shelves are checked both ways: what the source names must lie there, and what lies there
// must be named. For the others only the first holds, so extra items in their tables are no error.
const Shelf kShelves[] = {
    {3, "ShopConfig", "AssetId", "ShopType", {0}, true},
    {4, "AdventureLevelConfig", "RewardItem", "", {}, true},
    {4, "ChapterRewardConfig", "RewardItem", "", {}, true},
    {5, "PvPDailyRewardConfig", "Props"},
    {5, "PvPWeeklyRewardConfig", "Props"},
    {7, "UnionDailyActivityConfig", "PropsIds"},
    {8, "ShopConfig", "AssetId", "ShopType", {1}, true},
    {102, "ShopConfig", "AssetId", "ShopType", {0}},
    {2101, "EggDungeonConfig", "Props"},
    {2102, "GenieDungeonConfig", "PropsList"},
    {2103, "DungeonTowerConfig", "RewardItem"},
    {2103, "DungeonTowerConfig", "MopupRewardItem"},
    {2252, "ActivityTaskConfig", "PropsIds", "ActivityType", {3, 4}},
    {2402, "ShopConfig", "AssetId", "ShopType", {0}},
    {2404, "FundConfig", "BasicRewards", "Type", {5}},
    {2501, "GoddessTravelConfig", "GiftItem"},
    {2751, "WorldBossConfig", "PropsList"},
    {2811, "RechargeConfig", "DropItem", "RechargeType", {26}},
    {2901, "TreasureMapConfig", "Reward"},
    {2951, "CollectablePropsConfig", "PropsId"},
    {3101, "ActivityTaskConfig", "PropsIds", "ActivityType", {1}},
    {3151, "ActivityTaskConfig", "PropsIds", "ActivityType", {5}},
    {3161, "ActivityTaskConfig", "PropsIds", "ActivityType", {100}},
    {3162, "RechargeConfig", "DropItem", "RechargeType", {32}},
    {3291, "AllianceWarRewardConfig", "Props"},
    {3402, "RechargeConfig", "DropItem", "RechargeType", {50}},
    {3403, "BlackMarketShopConfig", "AssetId", "", {}, true},
};

// Works in two passes, because the kind and the items stand in different columns and only the row
// id connects them. For source 2252 the first pass keeps the rows with ActivityType 3 or 4, and
// the second reads PropsIds from those rows alone.
std::set<int32_t> ItemsOn(const Shelf& shelf) {
  std::set<int32_t> rows, items;
  if (!shelf.kinds.empty())
    for (auto& cell : TableColumn(shelf.table, shelf.kind))
      if (std::ranges::count(shelf.kinds, std::atoi(cell.texts[0].c_str())) > 0)
        rows.insert(cell.rowId);
  for (auto& cell : TableColumn(shelf.table, shelf.column))
    if (shelf.kinds.empty() || rows.contains(cell.rowId))
      for (auto& text : cell.texts) items.insert(std::atoi(text.c_str()));
  return items;
}

// Adds what their packs hold, and what can be merged from them.
std::set<int32_t> WithContents(std::set<int32_t> items) {
  // Runs over a copy, so that only packs from the shelf itself are opened. Walking the set while
  // it grows could also reach packs that were inside other packs.
  for (int32_t id : std::set(items))
    if (auto& pack = Lookup<PropsConfig>(id))
      items.insert(pack->BoxItem.begin(), pack->BoxItem.end());
  // The set grows during this loop, so something merged can be the material of a row further down
  // the table, but not of one that was already passed.
  for (auto& item : ConfigManager::Instance().GetList<PropsConfig>())
    if (!item->Merge.empty() && items.contains(item->Merge[0])) items.insert(item->Id);
  return items;
}

TEST_F(SourcesTest, NameWhatTheirTablesHold) {
  std::map<int32_t, std::set<int32_t>> found;
  for (auto& shelf : kShelves) found[shelf.source].merge(WithContents(ItemsOn(shelf)));
  // Runs only after all the shelves are collected, because an item may lie on any one shelf of its
  // source.
  for (auto& [source, items] : found)
    for (int32_t id : Lookup<PropsGuideConfig>(source)->PropsId)
      EXPECT_TRUE(items.contains(id)) << "source " << source << " has no item " << id;

  for (auto& shelf : kShelves) {
    if (!shelf.isNamedForAll) continue;
    auto& source = Lookup<PropsGuideConfig>(shelf.source);
    // Packs aren't opened here: an item that is only found inside a pack doesn't have to be named
    // by the source.
    auto items = ItemsOn(shelf);
    for (auto& item : ItemsAskedFor()) {
      auto named = BackpackPropsGuideUIView::GetGuideConfigs(item->Id);
      EXPECT_TRUE(!items.contains(item->Id) ||
                  std::ranges::any_of(named,
                                      [&](auto& row) {
                                        // Any source of the shop kind will do for another of that
                                        // kind, so an item isn't required to list each shop that
                                        // sells it.
                                        return row->Id == source->Id ||
                                               (row->Type == kShopSource &&
                                                source->Type == kShopSource);
                                      }))
          << "item " << item->Id << " lies in source " << source->Id;
    }
  }
}

struct SourcesLongTest : GameTest {
  // Returns whether the source has led anywhere. Otherwise it has said why it can't.
  bool Visit(int32_t source, int32_t item) {
    constexpr const char* kGuide = "BackpackPropsGuideUIContext";
    Play(fmt::format("open {} \"{}\" \"0\"\nuntil sources\nwait 0.3", kGuide, item));
    std::string row = fmt::format("Source{}", source);
    for (int tries = 0; tries < 5 && FindNodes(row).empty(); ++tries)
      Play("drag sources 0 300\nwait 2");  // a long list makes its rows as they come up
    Play(fmt::format("scroll {}\nwait 1", row));
    Node* button = FindVisible(row + "/ClickPropBtn");
    // Read before the tap, because the tap may close the list and the button with it.
    bool isGrey = Print(button->Get<Image>()->Sprite()) == "button_primary_off";
    Play(fmt::format("tap {}/ClickPropBtn\nwait 0.4", row));
    // The message has to be caught now, before the longer pause in which it may vanish.
    bool hasSaidWhy = FindVisible("ToastUIView");
    Pass(1.2);
    auto& screens = UIManager::Instance();
    bool isGuideOpen = screens.Find(kGuide);
    // The list itself doesn't count as having led on. If it is alone, 1 > 1 is false. A screen
    // above it gives 2 > 1, and a screen in its place gives 1 > 0. A guide's mask counts as well.
    bool leadsOn =
        screens.Contexts().size() > (isGuideOpen ? 1 : 0) || FindVisible("HollowOutMask");
    EXPECT_TRUE(leadsOn || (isGuideOpen && hasSaidWhy));
    // The colour of the button has to foretell the outcome: grey exactly when the source leads
    // nowhere.
    EXPECT_EQ(leadsOn, !isGrey);
    // Leaves no screen and no guide behind, as either would make the next visit look successful.
    screens.RemoveAll();
    TaskManager::Instance().ClearCurTargetAndListener();
    return leadsOn;
  }
};

// Each source is tried at every level at which an item that it names is first asked for.
TEST_F(SourcesLongTest, LeadOnOrSayWhyNot) {
  // Keyed by level first. If several items of one level name the same source, the last one stands
  // for it, so the source is visited once per level. Levels below 2 are tried at 2.
  std::map<int32_t, std::map<int32_t, int32_t>> itemsByLevel;  // the item for each source
  for (auto& item : ItemsAskedFor())
    for (auto& source : BackpackPropsGuideUIView::GetGuideConfigs(item->Id))
      itemsByLevel[std::max(2, LevelOfNeed(*item))][source->Id] = item->Id;
  Play("start new");
  // The map runs from low to high, which matters because the player can gain levels but not lose
  // them. If the player is already at the level or past it, nothing is added.
  for (auto& [level, sources] : itemsByLevel) {
    int32_t missing = level - Server().GameData->Level;
    if (missing > 0) Play(fmt::format("gain {} levels\nwait 6", missing));
    for (auto [id, item] : sources) {
      SCOPED_TRACE(fmt::format("source {} of item {} at level {}", id, item, level));
      auto& source = *Lookup<PropsGuideConfig>(id);
      bool leadsOn = Visit(id, item);
      // Judged by the level being tried. A source that opens later must refuse, even though the
      // item is already asked for.
      if (LevelOf(source) > level) {
        EXPECT_FALSE(leadsOn);
      }
      // A guild must be joined first, and an event may be over.
      bool isAlwaysOpen = source.UnlockId != int32_t(Feature::Guild) && source.ActivityId == 0 &&
                          LevelOfEvent(source.ViewName) == 0;
      // For a source of a guild or an event both outcomes are accepted here, since the level alone
      // doesn't decide. Visit has still made sure that it either led on or gave a reason.
      if (LevelOf(source) <= level && isAlwaysOpen) {
        EXPECT_TRUE(leadsOn);
      }
    }
  }
}

}  // namespace

#include <functional>
#include <map>
#include <regex>
#include <set>

#include "engine/base/Utf8.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "records/ItemUsage.h"
#include "records/Player.h"
#include "records/growth/Goddess.h"
#include "records/guild/TreasureMaps.h"
#include "records/modes/Arena.h"
#include "tests/Serving.h"
#include "tests/data/TableCells.h"

namespace {

// Finds the items that a player can get, and those that are good for something.
struct ItemFlow {
  std::set<int32_t> given, used;

  static void AddColumn(std::set<int32_t>& items, std::string_view table, std::string_view column) {
    for (auto& cell : TableColumn(table, column))
      for (auto& text : cell.texts) items.insert(std::atoi(text.c_str()));
  }

  // A column that refers to items holds prizes, unless its name tells that it holds a price.
  void ReadTables() {
    const std::regex price(R"(Cost|Require|UnlockItem|(Buy|Lock|Refresh|Upgrade|through)PropsId)"
                           R"(|FragmentId|GoddessConfig\.GiftItem)");
    const std::regex onlyShown(R"(PropsGuideConfig|DropShow|AllDropAssertId)");
    for (auto* table : ConfigDataCollection::All())
      for (auto entry : Utf8::Split(table->traits.References, ';')) {
        if (!Utf8::Trim(entry).starts_with("PropsConfig:")) continue;
        for (auto column : Utf8::Split(Utf8::Trim(entry.substr(entry.find(':') + 1)), ' ')) {
          std::string name = table->name + "." + std::string(column);
          if (!std::regex_search(name, onlyShown))
            AddColumn(std::regex_search(name, price) ? used : given, table->name, column);
        }
      }
    // Summons, kills and the rune chest draw among the rows of these tables.
    for (const char* table : {"TalentConfig", "CardConfig", "SymbolConfig"})
      AddColumn(given, table, "FragmentId");
    AddColumn(given, "ChapterRewardConfig", "RewardEquip");
    for (auto& cell : TableColumn("GameGlobalConfig", "Value"))
      for (auto& text : cell.texts)
        if (text.find(':') != text.npos) used.insert(std::atoi(text.c_str()));
    for (auto& row : ConfigManager::Instance().GetList<GoddessConfig>())
      if (Goddesses::UnlockNeed need(*row); need.kind == need.kItem) used.insert(need.value);
    for (auto& size : TreasureMaps::kSizes) used.insert(size.fragment);
  }

  // A pack or a recipe is a source only if what it takes has one.
  void FollowPacksAndRecipes() {
    for (size_t known = 0; std::exchange(known, given.size()) != given.size();)
      for (auto& item : ConfigManager::Instance().GetList<PropsConfig>()) {
        ItemUsage usage = UsageOf(*item);
        bool holdsItems = usage == ItemUsage::RandomItems || usage == ItemUsage::ChosenItems ||
                          usage == ItemUsage::RandomRunes || usage == ItemUsage::ChosenRunes;
        if (holdsItems && given.contains(item->Id))
          given.insert(item->BoxItem.begin(), item->BoxItem.end());
        if (usage == ItemUsage::Merge) {
          used.insert(item->Merge[0]);
          if (given.contains(item->Merge[0])) given.insert(item->Id);
        } else if (usage != ItemUsage::None || item->Type == "Buff") {
          used.insert(item->Id);
        }
      }
  }
};

struct ItemFlowTest : Serving<VeteranTest> {
  ItemFlow flow;

  ItemFlowTest() {
    for (auto& item : ConfigManager::Instance().GetList<PropsConfig>())
      PlayerOnServer().data.GameData->Asserts[item->Id] = 10'000'000;
  }
  // Notes which items the local server has given or taken meanwhile.
  void Watch(const std::function<void()>& deed) {
    auto& counts = Server().GameData->Asserts;
    std::map<int32_t, int64_t> before(counts.begin(), counts.end());
    deed();
    for (auto& [id, count] : counts) {
      if (count > before[id]) flow.given.insert(id);
      if (count < before[id]) flow.used.insert(id);
    }
  }
  void Watch(const char* command, const Sandbox::Words& arguments = {}) {
    Watch([&] { Serve(command, arguments); });
  }

  // The items for which no table has a price or a prize.
  void WatchServer() {
    // Now and then a kill brings a buff, which doesn't go into the bag.
    while (Server().SpecialBuffType == 0)
      Watch("BuildEquipment", {"1", "0", "0", "0", "0", "0", "0", "0", "0", "0"});
    flow.given.insert(Server().SpecialBuffType);
    Serve("UpgradeBuildingDeviceLevel");
    Watch("BuildingDeviceAccelerateUpgrade", {"1"});
    Serve("ResetAllGifted");
    Watch("UpgradeGifted",
          {std::to_string(ConfigManager::Instance().GetList<GiftedConfig>()[0]->Id)});
    Watch("GetPvPBattleData", {Serve<std::vector<PvPRankData>>("GetPvPBattleList")[0].RoleId});
    Watch("BuyPeakTicket", {"1"});
    Watch("QuickWin", {"1"});
    Watch("GetTalent", {"1"});
    Watch("BuildDragonSoul");
    Watch("Arousal", {"1"});
    Watch("AutoExcavator");
    Watch("BuyStaff");
    Serve("FairyTravel", {"1"});
    Watch("AddFairyTravelCount", {"1"});
    Watch("AddUnionBossChallengeTimes", {"1"});
    Watch("DKExchangeEggShell");
    Watch("QuickReceiveIncome");
    Play("kingdom battle1\nbattle energy 100");
    Watch("DKUseDragonFruit", {"1"});
    // A new season takes the stars of the last one.
    Watch([this] {
      Play("week 1");
      Serve("GetWarOrderData");
    });
  }
};

TEST_F(ItemFlowTest, EveryItemHasASourceAndAUse) {
  flow.ReadTables();
  WatchServer();
  flow.FollowPacksAndRecipes();
  for (auto& item : ConfigManager::Instance().GetList<PropsConfig>()) {
    EXPECT_TRUE(flow.given.contains(item->Id)) << "nothing gives item " << item->Id;
    EXPECT_TRUE(flow.used.contains(item->Id)) << "nothing uses item " << item->Id;
  }
}

}  // namespace

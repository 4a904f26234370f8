#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>

#include "engine/base/Utf8.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "records/ItemUsage.h"
#include "records/growth/Goddess.h"
#include "records/guild/TreasureMaps.h"
#include "tests/Fixture.h"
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
      for (auto entry : Utf8::Split(table->references, ';')) {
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

  static std::vector<std::string> StatementsIn(const std::filesystem::path& path) {
    std::ifstream file(path);
    std::vector<std::string> statements;
    for (std::string text; std::getline(file, text, ';');) statements.push_back(text);
    return statements;
  }

  // What the local server pays out or takes by an item's name. The veteran's stock is no source.
  void ReadServer() {
    auto statements = StatementsIn("src/foundation/config/Props.h");
    for (auto& file : std::filesystem::recursive_directory_iterator("sandbox"))
      if (file.path().extension() == ".cpp" || file.path().extension() == ".h")
        for (auto& text : StatementsIn(file.path())) statements.push_back(text);

    std::map<std::string, int32_t> ids;
    const std::regex constant(R"((\w+) = (\d{5})\b)");
    for (auto& text : statements)
      if (text.find("constexpr int32_t") != text.npos)
        for (std::sregex_iterator each(text.begin(), text.end(), constant), end; each != end;
             ++each)
          ids[each->str(1)] = std::stoi(each->str(2));

    const std::regex takes(R"(Pay\(|Cost\b|\.Add\([\w:]+, -)"), gives(R"(Grant|\.Add\(|\.Push\()");
    const std::regex name(R"(Props::(\w+)|\b(k[A-Z]\w+))");
    for (auto& text : statements) {
      auto has = [&](const char* word) { return text.find(word) != text.npos; };
      if (has("Veteran") || !(has("Pay") || has("Cost") || has("Grant") || has("player.")))
        continue;
      bool isTaken = std::regex_search(text, takes);
      if (!isTaken && !std::regex_search(text, gives)) continue;
      for (std::sregex_iterator each(text.begin(), text.end(), name), end; each != end; ++each)
        if (auto id = ids.find(each->str(1) + each->str(2)); id != ids.end())
          (isTaken ? used : given).insert(id->second);
    }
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

struct ItemFlowTest : CleanTest {};

TEST_F(ItemFlowTest, EveryItemHasASourceAndAUse) {
  ItemFlow flow;
  flow.ReadTables();
  flow.ReadServer();
  flow.FollowPacksAndRecipes();
  flow.used.insert(Props::MineralCrystal);  // the valley's ranking counts them
  for (auto& item : ConfigManager::Instance().GetList<PropsConfig>()) {
    EXPECT_TRUE(flow.given.contains(item->Id)) << "nothing gives item " << item->Id;
    EXPECT_TRUE(flow.used.contains(item->Id)) << "nothing uses item " << item->Id;
  }
}

}  // namespace

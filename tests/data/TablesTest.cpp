#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>

#include "engine/assets/Assets.h"
#include "engine/base/Utf8.h"
#include "foundation/ConfigManager.h"
#include "foundation/ConfigTables.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Shop.h"
#include "tests/data/TableCells.h"

namespace {

using TextsByKey = std::map<std::string, std::string>;  // by table

// Finds what is wrong in tables: members that no row has, wrong types, ids that stand twice and
// references to nothing.
class TableCheck {
 public:
  TableCheck(const TextsByKey& texts, const Package& package) : package(package) {
    std::vector<std::pair<ConfigDataCollection*, std::vector<Ptr<BaseConfig>>>> tables;
    size_t known = 0;
    for (auto* table : ConfigDataCollection::All()) {
      auto text = texts.find(table->name);
      if (text == texts.end()) continue;
      ++known;
      std::vector<std::string> found;
      tables.emplace_back(table, table->Read(text->second, {.strict = true, .problems = &found}));
      for (auto& problem : found) problems.push_back(table->name + problem);
      for (auto& row : tables.back().second) {
        if (!ids[table->name].insert(row->Id).second) Report(*table, *row, "is there twice");
      }
    }
    if (known != texts.size()) problems.push_back("a file belongs to no table");
    for (auto& [table, rows] : tables) {
      for (auto entry : Utf8::Split(table->traits.References, ';')) {
        auto colon = entry.find(':');
        for (auto field : Utf8::Split(Utf8::Trim(entry.substr(colon + 1)), ' ')) {
          CheckField(*table, rows, field, Utf8::Trim(entry.substr(0, colon)));
        }
      }
    }
  }

  std::vector<std::string> problems;

 private:
  void Report(const ConfigDataCollection& table, const BaseConfig& row, std::string_view what) {
    problems.push_back(fmt::format("{} {} {}", table.name, row.Id, what));
  }

  void CheckField(const ConfigDataCollection& table, const std::vector<Ptr<BaseConfig>>& rows,
                  std::string_view name, std::string_view target) {
    const auto& fields = table.row.fields();
    auto field =
        std::find_if(fields.begin(), fields.end(), [&](auto& f) { return f.name == name; });
    if (field == fields.end()) {
      problems.push_back(fmt::format("{} has no {}", table.name, name));
      return;
    }
    for (auto& row : rows) {
      const void* value = reinterpret_cast<const char*>(row.Get()) + field->offset;
      for (auto& text : FieldTexts(*field->type, value)) {
        if (!Exists(target, text)) {
          Report(table, *row, fmt::format("{} refers to no {} \"{}\"", name, target, text));
        }
      }
    }
  }

  // Rows are named by id, before ":" or "," where a count follows; 0 and -1 name none. An asset
  // may follow a key and ":".
  bool Exists(std::string_view target, const std::string& name) {
    static const std::map<std::string_view, AssetKind> kinds = {{"sprite", AssetKind::Sprite},
                                                                {"skeleton", AssetKind::Skeleton},
                                                                {"sound", AssetKind::Sound}};
    if (name.empty()) return true;
    if (auto kind = kinds.find(target); kind != kinds.end()) {
      auto* asset = package.Find(name.substr(name.find(':') + 1));
      return asset && asset->kind == kind->second;
    }
    int32_t id = 0;
    bool read = Utf8::ParseNumber(std::string_view(name).substr(0, name.find_first_of(":,")), id);
    return read && (id == 0 || id == -1 || ids[std::string(target)].contains(id));
  }

  const Package& package;
  std::map<std::string, std::set<int32_t>> ids;
};

TEST(TableCheck, NamesTableAndRowOfEveryFault) {
  TableCheck check({{"PropsConfig", R"([{"Id": 1, "IsDisplay": "1"}, {"Id": 2}, {"Id": 2}])"},
                    {"TaskConfig", R"([{"Id": 7, "PropsIds": "1,3", "Reward": 1}])"}},
                   Package());
  EXPECT_THAT(check.problems, testing::UnorderedElementsAre(
                                  "PropsConfig[0].IsDisplay has the wrong type",
                                  "PropsConfig 2 is there twice", "TaskConfig[0].Reward is unknown",
                                  "TaskConfig 7 PropsIds refers to no PropsConfig \"3\""));
}

Map<std::string, std::string> ReadTexts(const std::string& json) {
  Map<std::string, std::string> texts;
  std::vector<std::string> problems;
  Json::Read(json, texts, {.strict = true, .problems = &problems});
  EXPECT_THAT(problems, testing::IsEmpty());
  return texts;
}

TEST(Tables, AreInOrder) {
  Package package("build/package", kBundleKey);
  TextsByKey tables;
  for (auto name : package.Tagged("ConfigSource"))
    tables[std::string(name)] = package.Read(package.Get(name));
  ASSERT_TRUE(tables.contains("PropsConfig"));
  EXPECT_THAT(TableCheck(tables, package).problems, testing::IsEmpty());
}

// Code would call a row without a name by its number, and one with two names looks like two rows.
TEST(Tables, HaveOneNameForEachSettingAndKindOfPack) {
  Assets::Open("build/package");
  auto& tables = ConfigManager::Instance();
  std::set<int32_t> settings, packTypes;
  for (auto& row : tables.GetList<GameGlobalConfig>()) settings.insert(row->Id);
  for (auto& row : tables.GetList<RechargeConfig>()) packTypes.insert(int32_t(row->RechargeType));
  const std::pair<std::string_view, std::set<int32_t>> cases[] = {
      {EnumeratorsOf(GlobalSetting()), settings}, {EnumeratorsOf(PackType()), packTypes}};
  for (auto& [names, rows] : cases) {
    EXPECT_EQ(std::ranges::count(names, ','), std::ssize(rows)) << names;  // besides None
    for (int32_t row : rows) EXPECT_NE(PrintEnumerator(names, row), std::to_string(row));
  }
}

struct TableWithoutFile : BaseConfig {
  FIELDS_OF(BaseConfig)
};

TEST(Tables, AreEmptyWithoutAFile) {
  Assets::Open("build/package");
  EXPECT_TRUE(ConfigManager::Instance().GetList<TableWithoutFile>().empty());
}

TEST(Tables, HaveANameForEveryRowThatShowsOne) {
  const struct {
    const char *table, *texts, *ending;
  } cases[] = {{"PropsConfig", "ItemAttributes", "_items_attribute_name"},
               {"PropsConfig", "ItemAttributes", "_items_attribute_desc"},
               {"DragonQualityConfig", "DragonQuality", "_dragon_quality_name"},
               {"AttributeIconConfig", "AttributeIconConfig", "_attibute_icon"},
               {"LevelTaskConfig", "LevelTaskConfig", "_level_task_desc"},
               {"UnlockConfig", "UnlockConfig", "_unlock_name"},
               {"TalentConfig", "TalentConfig", "_talent_skill_name"},
               {"DragonGenieConfig", "DragonGenie", "_dragon_genie_name"},
               {"DragonSoulConfig", "DragonSoul", "_dragon_soul_name"},
               {"DragonSoulSkillConfig", "DragonSoulSkill", "_dragon_soul_skill_name"},
               {"SymbolConfig", "SymbolConfig", "_symbol_name"},
               {"SymbolConfig", "SymbolConfig", "_symbol_battle_effect_desc"},
               {"SymbolSuitConfig", "SymbolSuitConfig", "_symbol_suit_name"},
               {"InscriptConfig", "InscriptConfig", "_inscript_name"},
               {"GiftedConfig", "GiftedConfig", "_gifted_name"},
               {"MagicCircleConfig", "MagicCircleConfig", "_magic_circle_name"},
               {"CardConfig", "CardConfig", "_card_name"},
               {"DoingListConfig", "DoingList", "_doing_list_name"},
               {"PropsGuideConfig", "PropsGuide", "_props_guide_name"},
               {"CreateRoleConfig", "CharacterAttributes", "_talent"},
               {"CreateRoleConfig", "CharacterAttributes", "_talent_name"},
               {"TreasureMapConfig", "Common", "_cave_name"},
               {"DragonBondConfig", "DragonBond", "_dragon_bond_name"},
               {"DragonExploringConfig", "DragonExploring", "_dragon_exploring_name"},
               {"DragonGenieConfig", "DragonGenie", "_dragon_genie_desc"},
               {"DragonGenieConfig", "DragonGenie", "_dragon_genie_skill_name"},
               {"DragonGenieConfig", "DragonGenie", "_dragon_genie_skill_desc"},
               {"GameLevelDescriptionContentConfig", "GameLevelDescContent", "_game_level_desc"},
               {"GiftedConfig", "GiftedConfig", "_gifted_desc"},
               {"GoddessConfig", "Godess", "_name"},
               {"GoddessConfig", "Godess", "_title_name"},
               {"GoddessConfig", "Godess", "_meet_text"},
               {"PreGuideConfig", "PreGuide", "_pre_guide_content"},
               {"PropsGuideConfig", "PropsGuide", "_props_guide_jumpsname"},
               {"RechargeConfig", "RechargConfig", "_recharge_name"},
               {"TalentCollectionConfig", "TalentCollection", "_talent_collection_name"},
               {"TalentConfig", "TalentConfig", "_talent_name"},
               {"TalentConfig", "TalentConfig", "_battle_effect_desc"},
               {"GenieTheaterConfig", "Theater", "_show_name"},
               {"TreasureBondConfig", "TreasureBond", "_treasure_bond_name"},
               {"TreasureConfig", "TreasureConfig", "_treasure_name"},
               {"TreasureSkillConfig", "TreasureSkill", "_treasure_skill_name"},
               {"TreasureSkillConfig", "TreasureSkill", "_treasure_skill_desc"},
               {"UnionChallengeLevelConfig", "UnionConfig", "_challenge_monster_name"},
               {"SeniorMonsterConfig", "SeniorMonster", "_senior_monster"}};
  Package package("build/package", kBundleKey);
  for (auto& [table, texts, ending] : cases) {
    auto names = ReadTexts(package.Read(package.Get(std::string("en/") + texts)));
    std::vector<Ptr<BaseConfig>> rows;
    Json::Read(package.Read(package.Get(table)), rows);
    for (auto& row : rows) {
      EXPECT_TRUE(names.contains(std::to_string(row->Id) + ending)) << table << " " << row->Id;
    }
  }
}

}  // namespace

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>

#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Texts.h"
#include "engine/json/Json.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"
#include "engine/ui/Views.h"
#include "tests/Fixture.h"

namespace {

struct TextTablesTest : CleanTest {
  static std::vector<std::filesystem::path> FilesIn(const char* folder) {
    std::vector<std::filesystem::path> files;
    for (auto& each : std::filesystem::recursive_directory_iterator(folder))
      if (each.is_regular_file()) files.push_back(each.path());
    return files;
  }

  static Map<std::string, std::string> ReadTable(const std::string& key) {
    Map<std::string, std::string> texts;
    if (Assets::Current().Find(key)) Json::Read(Assets::Read(key), texts);
    return texts;
  }

  // What a text expects to be filled in: "0" for {0:D2}.
  static std::set<std::string> PlacesOf(const std::string& text) {
    std::set<std::string> places;
    for (size_t at = text.find('{'); at != text.npos; at = text.find('{', at + 1))
      places.insert(text.substr(at + 1, text.find_first_of(":}", at) - at - 1));
    return places;
  }

  // The pattern finds a table and an entry in lines that contain the hint.
  static void ExpectKeysExist(const char* folder, const char* hint, const std::regex& pattern) {
    int found = 0;
    for (auto& path : FilesIn(folder)) {
      std::ifstream file(path);
      int number = 0;
      for (std::string line; std::getline(file, line);) {
        ++number;
        if (line.find(hint) == line.npos || line.starts_with("#") || line.starts_with("//"))
          continue;
        for (std::sregex_iterator key(line.begin(), line.end(), pattern), end; key != end; ++key) {
          ++found;
          EXPECT_TRUE(Texts::Find(key->str(1), key->str(2)))
              << path.string() << ":" << number << ": there is no text " << key->str();
        }
      }
    }
    EXPECT_GT(found, 0);
  }
};

TEST_F(TextTablesTest, EveryLanguageHasEveryTextWithTheSamePlaces) {
  std::set<std::string> tables;
  for (auto& file : FilesIn("assets/texts")) {
    EXPECT_THAT(Texts::Locales(), testing::Contains(file.parent_path().filename().string()))
        << file;
    tables.insert(file.stem());
  }
  tables.erase("Server");  // whose entries are the English texts
  for (auto& table : tables) {
    for (auto& locale : Texts::Locales()) {
      auto own = ReadTable(locale + "/" + table);
      for (auto& other : Texts::Locales()) {
        auto others = ReadTable(other + "/" + table);
        for (auto& [entry, text] : others) {
          auto* translated = own.Find(entry);
          EXPECT_TRUE(translated) << locale << " lacks " << table << "/" << entry;
          if (!translated) continue;
          EXPECT_EQ(PlacesOf(*translated), PlacesOf(text)) << table << "/" << entry;
        }
      }
    }
  }
}

TEST_F(TextTablesTest, TwoThingsHaveTwoNames) {
  // What leads to a feature is called like it.
  std::set<std::string> tables, leading{"UnlockConfig", "PropsGuide", "DoingList"};
  // A piece of equipment keeps its name for two levels, a goddess's stage for all its levels, and a
  // pack whenever it returns.
  const std::set<std::string> repeating{"EquipmentConfig", "GoddessLevelConfig", "RechargConfig"};
  for (auto& file : FilesIn("assets/texts"))
    if (!leading.contains(file.stem())) tables.insert(file.stem());

  for (auto& locale : Texts::Locales()) {
    std::set<std::string> equipment;
    for (auto& [entry, name] : ReadTable(locale + "/EquipmentConfig")) equipment.insert(name);
    std::map<std::string, std::string> things;  // by their names
    for (auto& table : tables) {
      for (auto& [entry, name] : ReadTable(locale + "/" + table)) {
        if (!entry.ends_with("_name")) continue;
        if (table == "ItemAttributes" && equipment.contains(name)) continue;  // the same piece
        std::string thing = repeating.contains(table) ? table : table + "/" + entry;
        auto& known = things.try_emplace(name, thing).first->second;
        EXPECT_EQ(known, thing) << "Both are called " << name;
      }
    }
    EXPECT_GT(things.size(), 500u);
  }
}

TEST_F(TextTablesTest, AFragmentIsNamedAfterWhatItUnlocks) {
  const struct {
    int32_t items;
    const char *table, *entry;
  } kinds[] = {{21000, "TalentConfig", "_talent_name"},
               {22000, "SymbolConfig", "_symbol_name"},
               {26000, "CardConfig", "_card_name"}};
  for (auto& locale : Texts::Locales()) {
    auto items = ReadTable(locale + "/ItemAttributes");
    for (auto& kind : kinds) {
      for (auto& [entry, name] : ReadTable(locale + "/" + kind.table)) {
        if (!entry.ends_with(kind.entry)) continue;
        int32_t item = kind.items + std::stoi(entry) - 10000;
        auto* fragment = items.Find(std::to_string(item) + "_items_attribute_name");
        ASSERT_TRUE(fragment) << entry;
        EXPECT_THAT(*fragment, testing::StartsWith(name));
      }
    }
  }
}

TEST_F(TextTablesTest, EveryKeyInCodeAndViewsExists) {
  ExpectKeysExist("src", "Texts::Get(", std::regex(R"re(Texts::Get\("(\w+)", "(\w+)"\))re"));
  ExpectKeysExist("src", "/", std::regex(R"re("([A-Z][a-z]\w+)/([a-z0-9]\w*)"[,)])re"));
  ExpectKeysExist("assets/views", "/", std::regex(R"re(="([A-Z]\w+)/([a-z0-9]\w*)")re"));
}

TEST_F(TextTablesTest, WhatTheLocalServerSaysIsTranslated) {
  auto translated = ReadTable("zh/Server");
  for (auto& [english, text] : translated) EXPECT_EQ(PlacesOf(english), PlacesOf(text)) << english;

  const std::regex sentence(
      R"re((?:Refusal|Sentence|\.title =|\.content =|\.sender =)\s?\(?\s*"([^"]+)"([^"]))re");
  int found = 0;
  for (auto& path : FilesIn("sandbox")) {
    if (path.extension() != ".cpp") continue;
    std::ifstream file(path);
    std::string code{std::istreambuf_iterator<char>(file), {}};
    // Joins literals that go on in the next line.
    code = std::regex_replace(code, std::regex(R"re("\s*\n\s*")re"), "");
    for (std::sregex_iterator each(code.begin(), code.end(), sentence), end; each != end; ++each) {
      std::string english = std::regex_replace(each->str(1), std::regex(R"re(\\n)re"), "\n");
      ++found;
      EXPECT_TRUE(translated.Find(english)) << path << " says: " << english;
    }
  }
  EXPECT_GT(found, 300);
}

// Another server may plan a war by days in place of minutes.
TEST_F(TextTablesTest, NoTextOfAWarKnowsItsSchedule) {
  const std::regex span(
      R"re(\b(\d+|half|one|two|three|four|five|six|ten)( an?)? (minute|hour|day|week)s?\b)re"
      R"re(|minute \d|midnight|of the day|[0-9一二两三四五六七八九十半]个?(分钟|小时|天|周)|午夜|当(日|天))re");
  for (const char* table : {"DezariDozeror", "AllianceWar"})
    for (auto& locale : Texts::Locales())
      for (auto& [entry, text] : ReadTable(locale + "/" + table)) {
        std::smatch found;
        EXPECT_FALSE(std::regex_search(text, found, span)) << entry << " says " << found.str();
      }
}

TEST_F(TextTablesTest, AnUnknownKeyIsALoggedError) {
  EXPECT_EQ(Texts::Get("Common", "cancle"), "");
  Views::Define("Mistyped", "<View><Text key='Comon/cancel'/></View>");
  Views::Make("Mistyped");
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("no text Common/cancle"),
                                                 testing::HasSubstr("no text Comon/cancel")));
}

TEST_F(TextTablesTest, WhatAPlayerWroteIsShownAsTyped) {
  std::string name = "</b><color=red><sprite=0>Ann";
  auto* label = Node::Make("label")->Add<Text>();
  label->SetRich(false);
  label->SetText("Hi " + name);
  Vec2 typed = label->PreferredSize();
  for (bool rich : {true, false}) {
    label->SetRich(rich);
    label->SetText(Format(rich ? "<u>Hi {0}</u>" : "Hi {0}", Texts::Literal(name)));
    EXPECT_EQ(label->PreferredSize().x, typed.x);
  }
}

}  // namespace

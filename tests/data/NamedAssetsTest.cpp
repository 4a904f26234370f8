/*
 * Checks names that are written as plain text in views, tables and sources: sounds, texts,
 * animations, skins, effects, screens and translations. Views are built and their nodes searched
 * for names that lead nowhere. Table columns are read cell by cell and each name is put to a
 * predicate, and source files are scanned for quoted screen names. Failures name the view, row or
 * file, so one run lists many of them. Empty names are accepted, because most of these fields are
 * optional.
 */
#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include "engine/anim/Figures.h"
#include "engine/base/Texts.h"
#include "engine/scene/Node.h"
#include "engine/ui/Text.h"
#include "engine/ui/Views.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "tests/Fixture.h"
#include "tests/data/TableCells.h"
#include "ui/UIManager.h"

// What the `References` of the tables don't cover, and the views that the gallery doesn't show.
namespace {

struct NamedAssetsTest : CleanTest {
  static SkeletonRef FigureNamed(const std::string& key) {
    // The result of Parse isn't used. Whether a figure was found shows in the reference, which the
    // test of the rows checks.
    SkeletonRef figure;
    Parse(key, figure);
    return figure;
  }

  template <class Part>
  static bool HasPart(const std::vector<Part>& parts, const std::string& name) {
    // An empty name means that nothing is asked for, which is no mistake.
    return name.empty() || std::ranges::count(parts, name, &Part::name) > 0;
  }

  static void ExpectEach(const char* table, const char* column,
                         const std::function<bool(const std::string&)>& exists) {
    for (auto& cell : TableColumn(table, column))
      for (auto& name : cell.texts) {
        EXPECT_TRUE(name.empty() || exists(name))
            << table << " " << cell.rowId << " " << column << ": " << name;
      }
  }

  // Those that no other view includes. Together they hold every template, with its parameters.
  static std::set<std::string> OutermostViews() {
    // "styles" counts as included from the start, so it is never built as a view of its own.
    std::set<std::string> views, included = {"styles"};
    for (auto key : Assets::Current().Tagged("views")) {
      views.emplace(key);
      std::string text = Assets::Read(key);
      for (size_t at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
        // The name ends at a space, a line break, a slash or a bracket: `<Image sprite="x"/>`
        // gives "Image". A closing tag such as `</View>` gives an empty name, which matches no
        // view.
        std::string tag = text.substr(at + 1, text.find_first_of(" \n/>", at) - at - 1);
        // A tag that is no component may be the name of another view, which is then not an
        // outermost one.
        if (!ComponentClass::Find(tag)) included.insert(tag);
      }
    }
    // Only after all views are read, since a view can come before the one that includes it.
    std::erase_if(views, [&](auto& key) { return included.contains(key); });
    return views;
  }

  // A missing picture or figure is logged as the view is read; these are ignored or come later.
  static void FindMissing(const Node& node, std::vector<std::string>& missing) {
    for (Component* each : node.Components()) {
      // Collects the fields of the component as texts by name, found through its type description,
      // so that the checks below work for any class with such a field. If a field has several
      // texts, the last one stays.
      std::map<std::string, std::string> values;
      for (auto& field : each->Class().type->fields())
        for (auto& text : FieldTexts(*field.type, reinterpret_cast<char*>(each) + field.offset))
          values[field.name] = text;
      auto expect = [&](const char* field, bool exists) {
        if (!exists) missing.push_back(node.Name() + " " + field + "=" + values[field]);
      };
      Sound sound;
      // A field that the class doesn't have reads as empty here, and is skipped like one that
      // isn't set.
      if (!values["sound"].empty())
        expect("sound", FromText(TypeOf<Sound>(), &sound, values["sound"]));
      // Only a key with a slash is looked up: "Common/no_text" is the text no_text in the table
      // Common. Anything else is left alone.
      for (const char* field : {"key", "pattern"})
        if (auto& key = values[field]; key.find('/') != key.npos && dynamic_cast<Text*>(each))
          expect(
              field,
              Texts::Find(key.substr(0, key.find('/')), key.substr(key.find('/') + 1)).has_value());
      if (!dynamic_cast<Figure*>(each) || values["figure"].empty()) continue;
      SkeletonRef figure = FigureNamed(values["figure"]);
      // Each of the three is looked up in the figure itself, since another figure may well have
      // the name.
      expect("animation", HasPart(figure->animations, values["animation"]));
      expect("skin", HasPart(figure->skins, values["skin"]));
      expect("view", HasPart(figure->views, values["view"]));
    }
    for (Node* child : node.Children()) FindMissing(*child, missing);
  }

  static std::vector<std::string> QuotedScreenNames(const std::filesystem::path& file) {
    std::vector<std::string> names;
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);)
      for (size_t end = 0; (end = line.find("Context\"", end)) != line.npos;) {
        // In `Open("TipsUIContext")` the search stops at 12, the quote before it is at 5, and the
        // name runs from 6 up to 19. If no quote comes before, rfind gives npos, and adding one
        // makes the start 0.
        size_t start = line.rfind('"', end) + 1;
        // Also moves the search on, without which the loop would find the same place again.
        end += std::strlen("Context");
        // The bare word is a suffix, not the name of a screen.
        if (std::string name = line.substr(start, end - start); name != "Context")
          names.push_back(name);
      }
    return names;
  }

  // Builds the view under an empty holder, so that the search has a single root and reports the
  // view's own nodes too.
  static std::vector<std::string> MissingInView(const std::string& key) {
    auto holder = Node::MakeTemplate("Holder");
    Views::Make(key, holder.get());
    std::vector<std::string> missing;
    FindMissing(*holder, missing);
    return missing;
  }
};

TEST_F(NamedAssetsTest, WhatAViewNamesInVainIsFound) {
  Views::Define("Faulty", R"(<View><Node name="a">
      <Image sprite="no_picture"><_Button sound="Moo" operation="Buy"/></Image>
      <SkeletonGraphic figure="hero" animation="moonwalk" skin="tuxedo"/>
      <Countdown pattern="Common/no_text"/></Node></View>)");
  // The list follows the tree from the top, a node before its children. The sound of _Button is
  // reported under Image, the node that it belongs to. The picture and the operation aren't in the
  // list, because they are logged while the view is read.
  EXPECT_THAT(
      MissingInView("Faulty"),
      testing::ElementsAre("Image sound=Moo", "SkeletonGraphic animation=moonwalk",
                           "SkeletonGraphic skin=tuxedo", "Countdown pattern=Common/no_text"));
  ExpectError("no_picture");
  ExpectError("can't read operation=\"Buy\"");
}

TEST_F(NamedAssetsTest, ViewsNameWhatExists) {
  for (auto& key : OutermostViews()) {
    EXPECT_THAT(MissingInView(key), testing::IsEmpty()) << key;
  }
}

TEST_F(NamedAssetsTest, RowsNameViewsEffectsAndPicturesThatExist) {
  const struct {
    const char* table;
    std::vector<const char*> columns;
  } cases[] = {{"AdventureLevelConfig", {"MonsterPrefab"}},
               {"DungeonTowerConfig", {"MonsterPrefab"}},
               {"EggDungeonConfig", {"MonsterPrefab"}},
               {"GenieDungeonConfig", {"MonsterPrefab"}},
               {"UnionChallengeLevelConfig", {"MonsterPrefab"}},
               {"DragonGenieConfig", {"MissilePrefab", "ExplosionPrefab"}},
               {"FightSkillConfig", {"Effect"}},
               {"CycleActivityConfig",
                {"TitleName", "DecoLightName", "FontDecoName", "PillarTopName", "PillarCycleName",
                 "PillarBottomName", "LoadName", "LoadMarkName", "LoadCubeName"}}};
  for (auto& [table, columns] : cases)
    for (const char* column : columns)
      ExpectEach(table, column, [](auto& key) { return Assets::Current().Find(key) != nullptr; });
}

TEST_F(NamedAssetsTest, RowsNameAnimationsSkinsAndEventsThatTheirFiguresHave) {
  using Has = std::function<bool(const SkeletonData&, const std::string&)>;
  Has animation = [](auto& figure, auto& name) { return HasPart(figure.animations, name); };
  Has skin = [](auto& figure, auto& name) { return HasPart(figure.skins, name); };
  // Events belong to the animations and not to the figure, so one animation that has the event is
  // enough.
  Has event = [](auto& figure, auto& name) {
    return std::ranges::any_of(figure.animations,
                               [&](auto& each) { return HasPart(each.events, name); });
  };
  // Each case pairs two columns of one table: the name at a place in a cell belongs to the figure
  // at the same place in the other cell of that row.
  const struct {
    const char *table, *figures, *names;
    Has has;
  } cases[] = {{"SymbolConfig", "EffectSkeleton", "EffectSkeletonAnim", animation},
               {"SymbolConfig", "EnergyAttackSkeleton", "EnergySkeletonAnim", animation},
               {"LevelTaskConfig", "FrontSkeletonName", "SkinName", skin},
               {"AppearanceConfig", "FrontSkeletonName", "SkinName", skin},
               {"SkeletonSoundConfig", "SkeletonName", "EventName", event}};
  for (auto& each : cases) {
    auto figures = TableColumn(each.table, each.figures),
         names = TableColumn(each.table, each.names);
    for (size_t row = 0; row < names.size(); ++row)
      for (size_t i = 0; i < names[row].texts.size(); ++i) {
        const std::string& name = names[row].texts[i];
        // Skipped before the figure is looked up, so a row without a name needs no figure either.
        if (name.empty()) continue;
        // `at` throws if a cell lists more names than figures, instead of reading past the end.
        SkeletonRef figure = FigureNamed(figures[row].texts.at(i));
        EXPECT_TRUE(figure && each.has(*figure, name))
            << each.table << " " << names[row].rowId << ": " << name;
      }
  }
  // Weapons are attachments of the hero, whichever figure the row itself names. The figure is
  // looked up once and kept in the predicate.
  ExpectEach("AppearanceConfig", "WeaponName",
             [hero = FigureNamed("hero")](auto& name) { return HasPart(hero->attachments, name); });
}

// The compiler checks `Open<FooUIContext>`, but not a name in quotes.
TEST_F(NamedAssetsTest, ScreensThatAreCalledByNameExist) {
  size_t count = 0;
  // The paths are relative, so the tests have to run in the folder that holds src and assets. The
  // iterator throws if one of them isn't there.
  for (const char* folder : {"src", "assets/views", "assets/tables"})
    for (auto& file : std::filesystem::recursive_directory_iterator(folder)) {
      if (!file.is_regular_file()) continue;
      for (auto& name : QuotedScreenNames(file.path())) {
        ++count;
        EXPECT_TRUE(UIManager::Exists(name)) << file.path() << ": " << name;
      }
    }
  // If the scan found no name at all, the loop above would pass without having checked anything.
  EXPECT_GT(count, 0u);
  // Read as cells, these names are checked whole, even one that doesn't end in "Context" and so
  // escapes the scan.
  for (const char* table : {"DoingListConfig", "InstanceDungeonConfig", "PropsGuideConfig"})
    ExpectEach(table, "ViewName", UIManager::Exists);
}

// A cell without a translation would be shown in English, and nothing would be logged.
TEST_F(NamedAssetsTest, CellsThatAreShownHaveATranslation) {
  const struct {
    const char* table;
    std::vector<const char*> columns;
  } cases[] = {{"AdventureLevelConfig", {"Name", "MonsterName", "AttributeType"}},
               {"DungeonTowerConfig", {"MonsterName", "AttributeType"}},
               {"EggDungeonConfig", {"MonsterName"}},
               {"GenieDungeonConfig", {"MonsterName"}},
               {"GoddessDungeonConfig", {"MonsterName"}},
               {"WorldBossConfig", {"MonsterName"}},
               {"AppearanceConfig", {"Name"}},
               {"PeakRobotConfig", {"AreaName"}},
               {"CardConfig", {"ComnonName"}},
               {"CardCollectionConfig", {"Name", "PermanentBonus1Desc"}},
               {"DragonSoulSkillConfig", {"Describe"}},
               {"TreasureConfig", {"ItemName", "SuitName"}}};
  // The text of a cell is itself the key in TableTexts, so rewording a cell calls for a new entry
  // there. Empty cells need none.
  for (auto& [table, columns] : cases)
    for (const char* column : columns)
      ExpectEach(table, column,
                 [](auto& cell) { return Texts::Find("TableTexts", cell).has_value(); });
}

}  // namespace

#include <gmock/gmock.h>

#include <limits>

#include "engine/base/Files.h"
#include "engine/json/Json.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size);

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

ENUM(Weapon, Sword, Shield = 4)

struct Base {
  int32_t Id = 3;
  FIELDS(Id)
};
struct Item : Base {
  std::string Name = "none";
  int64_t Price = 0;
  uint64_t Seed = 0;
  float Chance = 0.5f;
  bool Hidden = false;
  Weapon Type = Weapon::Sword;
  Vec2 Offset;
  Ptr<Item> Next;
  List<int32_t> Levels;
  List<Vec2> Path;
  List<Ptr<Item>> Parts;
  Map<int32_t, int64_t> Counts;
  Map<Weapon, std::string> Names;
  FIELDS_OF(Base, Name, Price, Seed, Chance, Hidden, Type, Offset, Next, Levels, Path, Parts,
            Counts, Names)
};

struct Similar {
  int32_t id = 0, Id = 0;
  FIELDS(id, Id)
};

Item Read(std::string_view text) {
  Item item;
  std::vector<std::string> problems;
  EXPECT_TRUE(Json::Read(text, item, {.problems = &problems})) << text;
  EXPECT_THAT(problems, ElementsAre()) << text;
  return item;
}

std::vector<std::string> ProblemsIn(std::string_view text, bool strict) {
  Item item;
  std::vector<std::string> problems;
  Json::Read(text, item, {.strict = strict, .problems = &problems});
  return problems;
}

TEST(Json, ReadsBackWhatItWrites) {
  Item item;
  item.Id = std::numeric_limits<int32_t>::min();
  item.Name = "\"\\\n\x01 \xE2\x98\x85";
  item.Price = std::numeric_limits<int64_t>::min();
  item.Seed = std::numeric_limits<uint64_t>::max();
  item.Chance = 0.1f;
  item.Type = Weapon::Shield;
  item.Offset = {1.5f, -2};
  item.Next = New<Item>();
  item.Levels = {1, 2};
  item.Parts = {New<Item>(), nullptr};
  item.Counts = {{7, 1}, {-2, 5}};
  item.Names = {{Weapon::Shield, "shield"}};
  auto text = Json::Write(item);
  EXPECT_THAT(text, testing::StartsWith(R"({"Id":-2147483648,"Name":"\"\\\n\u0001 ★","Price":)"));
  EXPECT_THAT(text, HasSubstr(R"("Chance":0.1,"Hidden":false,"Type":4,"Offset":"1.5,-2")"));
  EXPECT_THAT(text, HasSubstr(R"("Path":null,"Parts":[{)"));
  EXPECT_THAT(text, HasSubstr(R"("Counts":{"7":1,"-2":5},"Names":{"4":"shield"}})"));
  EXPECT_EQ(Json::Write(Read(text)), text);
  EXPECT_EQ(Json::Write(Read(Json::Write(item, Json::Style::Indented))), text);
}

TEST(Json, WritesIndented) {
  EXPECT_EQ(Json::Write(List<Base>{{1}}, Json::Style::Indented), "[\n  {\n    \"Id\": 1\n  }\n]");
}

TEST(Json, ForgivesHowValuesAreWritten) {
  Item item = Read(R"({"chance": "1e2", "ID": "12", "name": 7, "Unknown": [{"Id": [4]}, "x"],
                       "Price": 3.0, "hidden": 1, "Type": "Shield",
                       "Counts": {"5": "6"}, "Names": {"Shield": "s", "0": "t"}})");
  EXPECT_EQ(item.Chance, 100);
  EXPECT_EQ(item.Id, 12);
  EXPECT_EQ(item.Name, "7");
  EXPECT_EQ(item.Price, 3);
  EXPECT_TRUE(item.Hidden);
  EXPECT_EQ(item.Type, Weapon::Shield);
  EXPECT_EQ(item.Counts.Get(5), 6);
  EXPECT_EQ(item.Names.Get(Weapon::Sword), "t");
  EXPECT_EQ(item.Names.Get(Weapon::Shield), "s");
}

TEST(Json, ReadsEscapes) {
  Item item = Read(R"({"\u004eame": "\/\t\u00e9 \ud83d\ude00 \ud83d\u0041 \ude00"})");
  EXPECT_EQ(item.Name, "/\t\u00e9 \U0001f600 \ufffdA \ufffd");
}

TEST(Json, PrefersTheExactName) {
  Similar record;
  Json::Read(R"({"Id": 1, "id": 2})", record);
  EXPECT_EQ(record.Id, 1);
  EXPECT_EQ(record.id, 2);
}

TEST(Json, AbsentKeepsWhatWasThereAndNullIsNone) {
  Item item = Read(R"({"Levels": null, "Parts": [], "Name": null, "Price": null})");
  EXPECT_EQ(item.Id, 3);
  EXPECT_EQ(item.Name, "");
  EXPECT_TRUE(item.Levels.IsNone());
  EXPECT_TRUE(item.Counts.IsNone());
  EXPECT_FALSE(item.Parts.IsNone());

  item.Levels = {1, 2};
  auto shared = item.Levels;
  Json::Read(R"({"Levels": [5], "Next": null})", item);
  EXPECT_THAT(item.Levels, ElementsAre(5));
  EXPECT_THAT(shared, ElementsAre(1, 2));
}

TEST(Json, ReadsListsAndVectorsFromCells) {
  Item item = Read(R"({"Levels": "10001, +7", "Path": "1,2_3,-4.5", "Offset": "1,2,3"})");
  EXPECT_THAT(item.Levels, ElementsAre(10001, 7));
  EXPECT_THAT(item.Path, ElementsAre(Vec2{1, 2}, Vec2{3, -4.5f}));
  EXPECT_EQ(item.Offset, (Vec2{1, 2}));
  EXPECT_TRUE(Read(R"({"Levels": "", "Offset": ""})").Levels.empty());

  List<std::string> texts;
  Json::Read(R"("a,,b")", texts);
  EXPECT_THAT(texts, ElementsAre("a", "", "b"));
}

TEST(Json, SkipsAndReportsWhatItCannotRead) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"Id": "x", "Name": "after"})", "Id can't be \"x\""},
      {R"({"Id": 2147483648, "Name": "after"})", "Id can't be \"2147483648\""},
      {R"({"Id": 1.5, "Name": "after"})", "Id can't be \"1.5\""},
      {R"({"Id": {"Name": "inside"}, "Name": "after"})", "Id can't be an object"},
      {R"({"Next": [{"Name": "inside"}], "Name": "after"})", "Next can't be a list"},
      {R"({"Levels": "1,,2", "Name": "after"})", "Levels can't be \"1,,2\""},
      {R"({"Parts": [{}, {"Next": {"Type": "Bow"}}], "Name": "after"})",
       "Parts[1].Next.Type can't be \"Bow\""},
      {R"({"Counts": {"x": 1}, "Name": "after"})", "Counts.x is no key here"},
  };
  for (auto& [text, problem] : cases) {
    Item item;
    std::vector<std::string> problems;
    EXPECT_TRUE(Json::Read(text, item, {.problems = &problems}));
    EXPECT_THAT(problems, ElementsAre(problem));
    EXPECT_EQ(item.Id, 3);
    EXPECT_TRUE(item.Levels.empty());
    EXPECT_FALSE(item.Next);
    EXPECT_EQ(item.Name, "after");
  }
}

TEST(Json, StrictReportsWhatIsOtherwiseForgiven) {
  auto text = R"({"Id": "1", "Name": 2, "Hidden": 0, "Colour": {"Id": 3}, "ID": 5,
                  "Type": "Shield", "Levels": "1,2", "Counts": {"1": 1, "1": 2}})";
  EXPECT_THAT(ProblemsIn(text, false), ElementsAre());
  EXPECT_THAT(
      ProblemsIn(text, true),
      ElementsAre("Id has the wrong type", "Name has the wrong type", "Hidden has the wrong type",
                  "Colour is unknown", "ID is repeated", "Counts.1 is repeated"));
}

TEST(Json, ReportsTextsThatAreNotJson) {
  std::string zero = R"({"Id": 1})";
  zero += '\0';
  std::string deep(100000, '[');
  const std::pair<std::string, const char*> cases[] = {
      {"", "line 1, column 1"},           {"{\"Id\": 1,\n \"Name\": }", "line 2, column 10"},
      {"{\"Id\": 1} x", "column 11"},     {"<html>", "column 1"},
      {zero + "x", "column 10"},          {deep, "deep"},
      {R"({"Unknown": )" + deep, "deep"},
  };
  for (auto& [text, problem] : cases) {
    Item item;
    std::vector<std::string> problems;
    EXPECT_FALSE(Json::Read(text, item, {.problems = &problems}));
    EXPECT_THAT(problems, testing::Contains(HasSubstr(problem)));
  }
}

// A short turn of the fuzzer, which aborts on what it finds.
TEST(Json, SurvivesDamagedTexts) {
  auto names = Files::List("tests/fuzz/json");
  ASSERT_FALSE(names.empty());
  for (auto& name : names) {
    const auto text = *Files::Read("tests/fuzz/json/" + name);
    for (size_t at = 0; at < text.size(); ++at) {
      for (char damage : {'"', '[', '}', '\\', '9', '\0'}) {
        auto damaged = text;
        damaged[at] = damage;
        LLVMFuzzerTestOneInput(reinterpret_cast<const uint8_t*>(damaged.data()), damaged.size());
      }
    }
  }
}

}  // namespace

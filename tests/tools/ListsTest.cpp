/*
 * Feeds small files to the functions that merge tables, texts and icon lists for the package, and
 * compares the results to the letter. Files of one name from several folders become one table.
 * Mistakes must be thrown with the file and line where they stand.
 */
#include <gmock/gmock.h>

#include "tools/pack/Lists.h"

namespace {

TEST(AssetLists, JoinTheRowsThatFeaturesAddToATable) {
  // Props comes from several files and is sorted by Id, while Ranks has a single file and keeps
  // its order, 5 before 2. The name "}," must not be taken for the end of a row.
  auto tables = MergeTables({{"arena/Props.json", R"([{"Id": 9, "Name": "},"}, {"Id": 2}])"},
                             {"arena/Ranks.json", R"([ {"Id": 5} , {"Id": 2} ])"},
                             {"bay/Props.json", "[]"},
                             {"guild/Props.json", R"([{"Id": 4}])"}});
  EXPECT_EQ(tables["Props"], "[{\"Id\": 2},\n{\"Id\": 4},\n{\"Id\": 9, \"Name\": \"},\"}]");
  EXPECT_EQ(tables["Ranks"], "[{\"Id\": 5},\n{\"Id\": 2}]");
}

// Numbers run from 1 within each Type, by ListOrder and then by Id: in Type 1, rows 3 and 4 share
// 100 and become 1 and 2, and row 1 with 700 becomes 3.
TEST(AssetLists, NumberTheEntriesOfEachRunningEventsListWithoutGaps) {
  auto tables = MergeTables({{"a/DoingListConfig.json", R"([{"Id": 1, "Type": 1, "ListOrder": 700},
                                      {"Id": 4, "Type": 1, "ListOrder": 100}])"},
                             {"b/DoingListConfig.json", R"([{"Id": 2, "Type": 2, "ListOrder": 300},
                                      {"Id": 3, "Type": 1, "ListOrder": 100}])"}});
  EXPECT_EQ(tables["DoingListConfig"],
            R"([{"Id":1,"Type":1,"ListOrder":3},{"Id":2,"Type":2,"ListOrder":1},)"
            R"({"Id":3,"Type":1,"ListOrder":1},{"Id":4,"Type":1,"ListOrder":2}])");
}

TEST(AssetLists, JoinTheTextsThatFeaturesAddToATable) {
  auto tables = MergeTexts({{"en/Common.json", R"({"yes": "Yes"})"},
                            {"mail/en/Common.json", R"({"read": "\"Read\""})"},
                            {"mail/zh/Common.json", R"({"read": "已读"})"}});
  EXPECT_EQ(tables["en/Common"], R"({"yes":"Yes","read":"\"Read\""})");
  EXPECT_EQ(tables["zh/Common"], R"({"read":"已读"})");
  EXPECT_THAT(
      [] {
        MergeTexts(
            {{"en/T.json", R"({"a": ""})"}, {"b/en/T.json", "{\"b\": \"\\n\",\n\"a\": \"\"}"}});
      },
      testing::ThrowsMessage<std::runtime_error>("b/en/T.json:2: a also stands at en/T.json:1"));
}

TEST(AssetLists, NameFileAndLineOfAMistake) {
  const struct {
    // The error is the beginning of the message; what follows it is free.
    const char *path, *text, *error;
  } cases[] = {
      {"b/T.json", "[\n{\"Id\": 2},\n{\"Id\": 1}]", "b/T.json:3: id 1 also stands at a/T.json:2"},
      {"b/T.json", "[\n{\"Name\": 2}]", "b/T.json:2: a row needs"},
      {"b/T.json", "[\n{\"Id\": 2}\n{\"Id\": 3}]", "b/T.json:3: Missing a comma"},
      {"b/T.json", "{}", "b/T.json:1: a table is an array"},
      {"b.txt", "# Animals\n\nfox set:wolf", "b.txt:3: fox also stands at a.txt:1"},
      {"b.txt", "wolf", "b.txt:1: a name is followed"}};
  for (auto& each : cases) {
    // Each faulty file is read after a correct one that already holds id 1 or fox, so that
    // repeated entries have something to clash with.
    auto read = [&each] {
      ListFile file{each.path, each.text};
      if (file.path.ends_with(".txt"))
        ReadIconLists({{"a.txt", "fox set:fox"}, file});
      else
        MergeTables({{"a/T.json", "[\n{\"Id\": 1}]"}, file});
    };
    EXPECT_THAT(read, testing::ThrowsMessage<std::runtime_error>(testing::StartsWith(each.error)));
  }
}

}  // namespace

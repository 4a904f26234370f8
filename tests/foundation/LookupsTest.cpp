/*
 * Covers weighted drawing, list access with defaults, fields read by name, JSON records and
 * attribute names. The lookups differ in how they treat a miss: some return a default, an empty
 * text or null, others throw, and callers depend on which.
 */
#include "engine/base/Random.h"
#include "engine/base/Texts.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Lookups.h"
#include "tests/foundation/RoleTest.h"

namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

TEST(GetRandom, DrawsByWeightWithoutRepeating) {
  List<int32_t> items = {1, 2, 3};
  int heavy = 0;
  for (int i = 0; i < 1000; ++i) {
    // Weight 0 keeps item 3 out, so two draws must give 1 and 2. Item 1 comes first in 8 of 10
    // cases, about 800 of 1000; the tolerance of 60 is over four standard deviations.
    auto drawn = Utils::GetRandom(2, items, {8, 2, 0});
    ASSERT_THAT(drawn, UnorderedElementsAre(1, 2));
    heavy += drawn[0] == 1;
  }
  EXPECT_NEAR(heavy, 800, 60);
  EXPECT_THAT(Utils::GetRandom(3, items, {1, 1, 1}), UnorderedElementsAre(1, 2, 3));
  // Asking for more than there is gives nothing at all, not a shorter list.
  EXPECT_THAT(Utils::GetRandom(4, items, {1, 1, 1}), ElementsAre());
  EXPECT_THAT(Utils::GetRandom(0, items, {1, 1, 1}), ElementsAre());
}

TEST(Lookups, ReadItemsWhereThereAreSome) {
  List<int32_t> items = {5, 6};
  EXPECT_EQ(Utils::TryGetValue(items, 1), 6);
  for (int index : {-1, 2}) EXPECT_EQ(Utils::TryGetValue(items, index), 0);
  EXPECT_EQ(Utils::TryGetValue(List<std::string>(), 0), "");
}

TEST(Lookups, ReadFieldsByName) {
  DragonAttributeEntryConfig row;
  row.Quality2Background = "sky";
  EXPECT_EQ(Utils::GetPropertyValueByReflection<std::string>(row, "Quality2Background"), "sky");
  OpenQualityConfig odds;
  // These names count from one, so slot 6 is "Quality7" and "Quality0" does not exist.
  odds.Quality[6] = 0.5f;
  EXPECT_EQ(Utils::GetPropertyValueByReflection<float>(odds, "Quality7"), 0.5f);
  try {
    Utils::GetPropertyValueByReflection<float>(odds, "Quality0");
    // Reached only if the call above did not throw.
    ADD_FAILURE();
  } catch (const std::invalid_argument& error) {
    EXPECT_STREQ(error.what(), " This type:OpenQualityConfigNo attributes:Quality0");
  }
}

TEST(Lookups, ReadRecords) {
  EXPECT_EQ(Utils::ToJson<PropsConfig>(R"({"Id": 7})")->Id, 7);
  // Empty or broken JSON gives null and does not throw.
  EXPECT_EQ(Utils::ToJson<PropsConfig>(""), nullptr);
  EXPECT_EQ(Utils::ToJson<PropsConfig>("{"), nullptr);
}

TEST_F(RoleTest, AttributesHaveNames) {
  tables["DragonAttributeEntryConfig"] =
      R"([{"Id": 1, "BonusType": "Hp", "ComnonName": "life"}, {"Id": 2, "BonusType": "Hp"}])";
  tables["AttributeIconConfig"] = R"([{"Id": 10005, "AttributeType": "Crit"}])";
  tables["DragonQualityConfig"] = R"([{"Id": 10003, "StarCount": 2}])";
  Texts::SetLocales({"en"});
  Texts::AddTable("en", "AttributeIconConfig", R"({"10005_attibute_icon": "Critical"})");
  // Two rows are for Hp; the first one's name is used.
  EXPECT_EQ(Utils::GetAttributeName(BonusTypeEnum::Hp), "life");
  // A missing attribute throws here, while GetAttributeName2 returns an empty text.
  EXPECT_THROW(Utils::GetAttributeName(BonusTypeEnum::Miss), AbsentRecord);
  EXPECT_EQ(Utils::GetAttributeName2(BonusTypeEnum::Crit), "Critical");
  EXPECT_EQ(Utils::GetAttributeName2(BonusTypeEnum::Hp), "");
  // Quality 3 is stored under Id 10003, so 4 looks for 10004 and finds none.
  EXPECT_EQ(Utils::GetQualityConfig(3)->StarCount, 2);
  EXPECT_EQ(Utils::GetQualityConfig(4), nullptr);
  Texts::SetLocales({});
}

}  // namespace

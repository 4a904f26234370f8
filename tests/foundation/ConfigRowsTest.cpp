/*
 * Covers the methods config rows offer on top of their plain fields. Most rows are built by hand,
 * so no table is parsed for them; the level's attribute name also needs an icon table and a text
 * table.
 */
#include "engine/base/Texts.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Items.h"
#include "tests/foundation/RoleTest.h"

namespace {

TEST(DragonRandomQualityConfig, CountsStarsWithinTheirRanges) {
  DragonRandomQualityConfig row;
  row.UpStart = {"1:5:3:2", "6:10:-1:1"};
  row.AttributeBonusStarAdd = {0.1f, 0.5f};

  // The star after the given one picks the range. From 3, stars 4 and 5 count, 2 × 0.1; from 5,
  // star 6 falls in the second range; 13 is in none.
  EXPECT_FLOAT_EQ(row.GetAttributeBonusStarAdd(3, 4), 0.2f);  // stops at star 5
  EXPECT_FLOAT_EQ(row.GetAttributeBonusStarAdd(5, 1), 0.5f);
  EXPECT_FLOAT_EQ(row.GetAttributeBonusStarAdd(12, 1), 0);

  ASSERT_TRUE(row.GetDragonStarConfig(4));
  EXPECT_EQ(row.GetDragonStarConfig(4)->GetRequestStar(7), 4);
  EXPECT_EQ(row.GetDragonStarConfig(5)->GetRequestStar(7), -1);
  EXPECT_EQ(row.GetDragonStarConfig(10), nullptr);

  DragonRandomQualityConfig broken;
  // Three parts instead of four throw when the range is looked up, not when it is assigned.
  broken.UpStart = {"1:5:3"};
  EXPECT_THROW(broken.GetDragonStarConfig(1), std::invalid_argument);
}

TEST(SecondaryAttributeConfig, NumbersTheFieldsOfAnArray) {
  const auto& fields = TypeOf<SecondaryAttributeConfig>().fields();
  ASSERT_EQ(fields.size(), 61);
  EXPECT_EQ(fields[2].name, "Quality1");
  EXPECT_EQ(fields[60].name, "Quality59");

  // Field 10 is Quality9, one place behind its number, so a value written at its offset must show
  // up in GetRate(9).
  SecondaryAttributeConfig row;
  *reinterpret_cast<List<float>*>(reinterpret_cast<char*>(&row) + fields[10].offset) = {2.5f};
  EXPECT_THAT(row.GetRate(9), testing::ElementsAre(2.5f));
  row.Quality[9] = {3};
  EXPECT_TRUE(row.GetRate(10).empty());
}

TEST_F(RoleTest, ALevelNamesItselfAndTheMonstersHighestRate) {
  tables["AttributeIconConfig"] = R"([{"Id": 10005, "AttributeType": "Crit"}])";
  Texts::SetLocales({"en"});
  Texts::AddTable("en", "AttributeIconConfig", R"({"10005_attibute_icon": "Critical"})");
  AdventureLevelConfig row;
  row.Name = "Meadow {0}";
  row.Chapter = 3;
  row.LevelNum = 7;
  EXPECT_EQ(row.GetAdventureLevelName(), "Meadow 3-7");

  row.Stun = 0.3f;
  row.Crit = 0.5f;
  EXPECT_EQ(row.GetMaxAttribute(), "Critical");
  EXPECT_EQ(row.GetMaxAttributeAnt(), "");
  // Combo now ties with Crit and has no icon row, and the name comes back empty.
  row.Combo = 0.5f;
  EXPECT_EQ(row.GetMaxAttribute(), "");
  // Locales are shared state, so they are reset for later tests.
  Texts::SetLocales({});
}

}  // namespace

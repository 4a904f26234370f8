/*
 * Opens the attribute detail screen with different arguments and reads the texts of its rows. The
 * first argument chooses the source: a given record, the talents, one of two groups of cards, or a
 * monster's config row. Records and tables are replaced by small ones, so the sums can be followed
 * by hand.
 */
#include "data/DataManager.h"
#include "driver/Sight.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Companions.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/fights/Attributes.h"
#include "records/growth/MonsterCards.h"
#include "records/growth/Talent.h"
#include "tests/Fixture.h"
#include "tests/Records.h"
#include "ui/UIManager.h"
#include "ui/attributes/AttributeDetailUIView.h"

namespace {

using testing::ElementsAre;

struct AttributesTest : VeteranTest {
  static Text* ValueText(int row) {
    return FindNodes("BonusType" + std::to_string(row)).at(0)->Get<Text>();
  }
  std::vector<std::string> AttributeRows(Arguments arguments, std::vector<int> rows) {
    auto& ui = UIManager::Instance();
    // A test calls this several times, so the screen is closed first and opens anew with the
    // arguments of this call.
    ui.Close<AttributeDetailUIContext>();
    ui.OpenScreen("AttributeDetailUIContext", arguments);
    Pass(0.5);
    std::vector<std::string> texts;
    for (int row : rows) texts.push_back(ValueText(row)->GetText());
    return texts;
  }
};

TEST_F(AttributesTest, TheAttributeRowsHaveAnOrderOfTheirOwn) {
  // The values all differ, so a row that showed its neighbour's attribute would be noticed. Hp is
  // a plain number and the others are percentages.
  auto other = Record<AttributeInfo>(R"({"Hp": 123456, "Miss": 0.1, "SuckBlood": 0.2,
      "AntMiss": 0.3, "AntSuckBlood": 0.4, "ReduceHeal": 0.5, "FightAttr": 0.6, "AntAttr": 0.7})");
  EXPECT_THAT(AttributeRows(Arguments::Of("2", other), {1, 8, 9, 14, 15, 23, 24}),
              ElementsAre("123456", "10%", "20%", "30%", "40%", "60%", "70%"));
  EXPECT_THAT(AttributeRows(Arguments::Of("2"), {0}), ElementsAre(""));
}

TEST_F(AttributesTest, TalentsAndCardsAreSummed) {
  Client().Talent = Record<Talent>(R"({"AllTalents": {
      "10001": {"ConfigId": 10001, "Level": 1, "PermanentBonus1Value": 0.1},
      "10002": {"ConfigId": 10002, "Level": 1, "PermanentBonus1Value": 0.025}}})");
  // 0.1 + 0.025 = 0.125.
  EXPECT_THAT(AttributeRows(Arguments::Of("1"), {0}), ElementsAre("12.5%"));

  ReplaceTable<CardConfig>(R"([{"Id": 1, "Type": 1}, {"Id": 2, "Type": 1}, {"Id": 3, "Type": 2}])");
  Client().MonsterCardData = Record<MonsterCardsAllData>(R"({
      "MonsterCards": {"1": {"ConfigId": 1, "BonusValue": 5}, "2": {"ConfigId": 2, "BonusValue": 7},
                       "3": {"ConfigId": 3, "BonusValue": 3}, "4": {"ConfigId": 4, "BonusValue": 9}},
      "Collections": {"1": {"BonusValue": 1.9}, "2": {"BonusType": 4.0, "BonusValue": 0.05}}})");
  // Cards 1 and 2 have Type 1 and give 5 + 7 = 12. Card 4 has no row in the table and counts
  // nowhere.
  EXPECT_THAT(AttributeRows(Arguments::Of("3"), {0, 4}), ElementsAre("12", "0%"));
  // Card 3 of Type 2 and the first collection give 3 + 1.9 = 4.9, shown without its fraction as 4.
  // The second collection names BonusType 4 and so adds its 5% to row 4.
  EXPECT_THAT(AttributeRows(Arguments::Of("4"), {0, 4}), ElementsAre("4", "5%"));
}

TEST_F(AttributesTest, AMonstersStrongestRateIsRedUnlessTwoAreEqual) {
  auto level = Record<AdventureLevelConfig>(R"({"Crit": 0.2, "Stun": 0.2, "AntMiss": 0.1})");
  EXPECT_THAT(AttributeRows(Arguments::Of(level), {4, 14, 24}), ElementsAre("20%", "10%", "0%"));
  // Crit and Stun tie at 20%, so neither turns red. AntMiss in row 14 does, although its 10% is
  // lower.
  for (int row = 0; row < 25; ++row)
    EXPECT_EQ(ValueText(row)->GetColor() == Color::Hex(0x8E2338), row == 14) << row;
}

}  // namespace

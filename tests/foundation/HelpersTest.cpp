/*
 * Covers small helpers: packing bytes, translating strings, text widths, device details, event
 * reports and turning an item row into equipment. The first ones need little setup, while
 * HelpersTest builds on a fixture with a player, whose role the report must name.
 */
#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/ui/Text.h"
#include "foundation/AndroidUtil.h"
#include "foundation/LocalizableString.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Items.h"
#include "foundation/utils/TextExtension.h"
#include "foundation/utils/Trace.h"
#include "net/DataPacker.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "tests/Fixture.h"
#include "ui/EquipmentProp.h"

namespace {

TEST(DataPacker, AppendsNumbersInLittleEndianOrder) {
  const uint8_t head[] = {9};
  // The low byte goes first: 0x0102 becomes 2, 1 and the 32-bit 3 becomes 3, 0, 0, 0.
  EXPECT_THAT(DataPacker().Add(head).Add(uint16_t(0x0102)).Add(uint32_t(3)).Package(),
              testing::ElementsAre(9, 2, 1, 3, 0, 0, 0));
}

struct TextHelpersTest : CleanTest {};

TEST_F(TextHelpersTest, LocalizableStringsTranslateByTheEnglishTextAndNoticeIdleTime) {
  auto& texts = LocalizableString::Instance();
  texts.ParseJsonConfigData(R"([{"Id": 1, "English": "Yes", "Chinese": "是"}])");
  EXPECT_TRUE(texts.IsValidate());
  EXPECT_EQ(texts.DataList().size(), 1u);
  Time::Advance(200);
  EXPECT_EQ(texts.GetLocalizable("Yes"), "是");
  // A text without a translation comes back unchanged.
  EXPECT_EQ(texts.GetLocalizable("No"), "No");
  // Idle time counts from the last lookup, not from loading: 299 seconds later the table is still
  // in use, and at 301 it has timed out.
  Time::Advance(299);
  EXPECT_FALSE(texts.IsTimeout());
  Time::Advance(2);
  EXPECT_TRUE(texts.IsTimeout());

  texts.setLanguage(LocalizableString::Language::English);
  EXPECT_EQ(texts.GetLocalizable("Yes"), "Yes");
  texts.Clear();
  EXPECT_FALSE(texts.IsValidate());
  EXPECT_TRUE(texts.DataDic().empty());
}

TEST_F(TextHelpersTest, WidthsAreEstimatedForPlainFontsAndMeasuredForRichOnes) {
  // A whole-number size picks the estimate, 3 characters × 20 = 60. A float size measures the
  // glyphs, and the narrow letters make the text shorter. An unknown font gives 0 either way.
  EXPECT_EQ(TextManager::CalculateWidth("ii是", 20, "vale-bold"), 60);
  EXPECT_THAT(TextManager::CalculateWidth("ii是", 20.f, "vale-bold"),
              testing::AllOf(testing::Gt(20), testing::Lt(45)));
  EXPECT_EQ(TextManager::CalculateWidth("ii", 20, "unknown"), 0);
  EXPECT_EQ(TextManager::CalculateWidth("ii", 20.f, "unknown"), 0);
}

TEST(AndroidUtil, DescribesTheDevice) {
  auto info = AndroidUtil::GetDeviceInfo();
  // The address may be empty; otherwise it is twelve hex digits without separators.
  EXPECT_THAT(info["mac"], testing::MatchesRegex("([0-9A-F]{12})?"));
  EXPECT_THAT(info["screenSize"], testing::MatchesRegex("[0-9]+x[0-9]+"));
  EXPECT_THAT(info["sysVersionName"], testing::StartsWith("Linux "));
}

struct HelpersTest : NewPlayerTest {};

TEST_F(HelpersTest, ACustomerEventNamesTheRole) {
  EXPECT_THAT(Utils::ReportGameEvent("step", {{"id", "4"}}),
              testing::AllOf(testing::StartsWith(R"({"trackingCustomerEvent":"step","serverId":)"),
                             testing::HasSubstr(R"("roleId":")" + Client().RoleId),
                             testing::EndsWith(R"("data":{"id":"4"}})")));
}

TEST_F(HelpersTest, AnItemsRowBecomesAPieceWithACell) {
  auto row = New<PropsConfig>();
  row->TxtColor = "FF8000";
  // The fourth and fifth entries become Attack and Hp, and the third the level in the cell.
  // "2:0.05" sets the secondary index to 2; with no entry after it the tertiary index is -1.
  row->Value = {"a:10001", "b:3", "c:12", "d:40", "e:500", "f:30", "g:8", "2:0.05"};
  Node* parent = Node::Make("rewards");
  Node* cell = nullptr;
  auto piece = Utils::AddEquipmentProp(parent, row, [&](Node* made) { cell = made; }, true);
  EXPECT_EQ(std::tuple(piece->Attack, piece->Hp, piece->SecondaryIndex, piece->TertiaryIndex),
            std::tuple(40, 500, 2, -1));
  // The piece is returned at once but its cell arrives later through the callback, so time must
  // pass before cell can be used.
  ASSERT_TRUE(PassUntil([&] { return cell; }));
  EXPECT_EQ(cell->Find("text")->Get<Text>()->GetText(), "Lv12");
  EXPECT_EQ(cell->Find("Name")->Get<Text>()->GetText(), "Iron Sword");

  // A value that is not a number throws instead of counting as 0.
  row->Value[3] = "d:strong";
  EXPECT_THROW(Utils::AddEquipmentProp(parent, row), std::invalid_argument);
}

}  // namespace

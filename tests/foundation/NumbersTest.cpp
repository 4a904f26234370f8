/*
 * Pins down how numbers, percentages and colours are written and read. Amounts owned are cut off
 * and prices rounded up, and the units depend on the selected language.
 */
#include <gmock/gmock.h>

#include <stdexcept>

#include "engine/base/Texts.h"
#include "foundation/utils/Numbers.h"

namespace {

// Texts in another language than the tests' own, until the end of the scope.
struct InChinese {
  std::string before = Texts::Selected();
  InChinese() { Texts::Select("zh"); }
  ~InChinese() { Texts::Select(before); }
};

TEST(NumberToString, ShortensWhatIsLarge) {
  const struct {
    int64_t number;
    const char *owned, *price, *inChinese;
  } cases[] = {
      {999'999, "999999", "999999", "999999"},
      {1'000'000, "1 M", "1 M", "100万"},
      {12'850'000, "12.85 M", "12.85 M", "1285万"},
      {12'856'000, "12.85 M", "12.86 M", "1285万"},
      {1'500'000'001, "1.5 B", "1.51 B", "15亿"},
      {99'999'999'999'999, "99.99 T", "100 T", "99.99万亿"},
      {-5'000'000, "-5000000", "-5000000", "-5000000"},
  };
  for (auto& each : cases) {
    EXPECT_EQ(Utils::NumberToString(each.number), each.owned);
    EXPECT_EQ(Utils::PriceToString(each.number), each.price);
    // Lives until the end of this round, so the next one starts in the earlier language.
    InChinese chinese;
    EXPECT_EQ(Utils::NumberToString(each.number), each.inChinese);
  }
  EXPECT_EQ(Utils::NumberToString(12'850'000, 0), "12 M");
  EXPECT_EQ(Utils::NumberToString(UINT64_MAX), "18446744 T");
}

TEST(FormatDecimal, DropsZerosAndRoundsHalvesUp) {
  EXPECT_EQ(Utils::FormatDecimal(1.5f, 2), "1.5");
  EXPECT_EQ(Utils::FormatDecimal(3, 2), "3");
  // 0.125 is exact in binary, a true half, so it shows the rounding up.
  EXPECT_EQ(Utils::FormatDecimal(0.125f, 2), "0.13");
  EXPECT_EQ(Utils::FormatDecimal(12.345678f, 2), "12.35");
  EXPECT_EQ(FloatExtensions::ToPercentage(0.1234f), "12.34%");
  EXPECT_EQ(FloatExtensions::ToPercentage(1.5f), "150%");
  EXPECT_EQ(FloatExtensions::ToPercentage(-0.5f), "-50%");
}

TEST(GetColor, ReadsSixOrSevenCharacters) {
  EXPECT_EQ(Utils::GetColor("#FF8000"), Color::Hex(0xFF8000));
  EXPECT_EQ(Utils::ToColor("ff8000"), Color::Hex(0xFF8000));
  // Six characters pass even with the sign among them; the five digits left are read as 0x0FFFFF.
  EXPECT_EQ(Utils::GetColor("#FFFFF"), Color::Hex(0x0FFFFF));
  for (auto* text : {"", "#FFF", "#FF8000FF", "golden"})
    EXPECT_THROW(Utils::GetColor(text), std::invalid_argument) << text;
}

}  // namespace

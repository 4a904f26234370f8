#include <gmock/gmock.h>

#include <stdexcept>

#include "foundation/utils/Numbers.h"

namespace {

TEST(NumberToString, ShortensWhatIsLarge) {
  const std::pair<int64_t, const char*> cases[] = {
      {99'999, "99999"},
      {100'000, "100 K"},
      {123'456, "123.46 K"},
      {99'999'999, "100000 K"},  // single precision
      {100'000'000, "100 M"},
      {1'234'567'890, "1234.57 M"},
      {99'999'999'999'999, "100000 B"},
      {100'000'000'000'000, "100 T"},
      {-5'000'000, "-5000000"},
  };
  for (auto [number, text] : cases) EXPECT_EQ(Utils::NumberToString(number), text);
  EXPECT_EQ(Utils::NumberToString(123'456, 0), "123 K");
  EXPECT_EQ(Utils::NumberToString(UINT64_MAX), "18446740 T");
}

TEST(FormatDecimal, DropsZerosAndRoundsHalvesUp) {
  EXPECT_EQ(Utils::FormatDecimal(1.5f, 2), "1.5");
  EXPECT_EQ(Utils::FormatDecimal(3, 2), "3");
  EXPECT_EQ(Utils::FormatDecimal(0.125f, 2), "0.13");
  EXPECT_EQ(Utils::FormatDecimal(12.345678f, 2), "12.35");
  EXPECT_EQ(FloatExtensions::ToPercentage(0.1234f), "12.34%");
  EXPECT_EQ(FloatExtensions::ToPercentage(1.5f), "150%");
  EXPECT_EQ(FloatExtensions::ToPercentage(-0.5f), "-50%");
}

TEST(GetColor, ReadsSixOrSevenCharacters) {
  EXPECT_EQ(Utils::GetColor("#FF8000"), Color::Hex(0xFF8000));
  EXPECT_EQ(Utils::ToColor("ff8000"), Color::Hex(0xFF8000));
  EXPECT_EQ(Utils::GetColor("#FFFFF"), Color::Hex(0x0FFFFF));
  for (auto* text : {"", "#FFF", "#FF8000FF", "golden"})
    EXPECT_THROW(Utils::GetColor(text), std::invalid_argument) << text;
}

}  // namespace

/*
 * Checks the conversion between seconds and dates, the splitting of a duration, and the helpers
 * for nonces: random text, its SHA-256 hash and the XOR of two texts.
 */
#include <gmock/gmock.h>

#include <stdexcept>

#include "foundation/utils/TimeAndNonceUtils.h"

namespace {

TEST(TimeAndNonce, TimesCountFromTheYear2000) {
  using namespace TimeAndNonceUtils;
  DateTime secondDay = ConvertFromUnixTime(86'400);
  EXPECT_EQ(Calendar::Print(secondDay, "yyyy-MM-dd HH:mm"), "2000-01-02 00:00");
  EXPECT_EQ(ConvertToUnixTime(secondDay), 86'400);
  // Hours don't wrap at 24 and the fraction is cut off, not rounded up to 4 seconds.
  float seconds = 25 * 3600 + 2 * 60 + 3.9f;
  EXPECT_THAT((std::vector{GetHours(seconds), GetMinutes(seconds), GetSeconds(seconds)}),
              testing::ElementsAre(25, 2, 3));
}

TEST(TimeAndNonce, NoncesAreRandomAndCanBeHashed) {
  using namespace TimeAndNonceUtils;
  // The alphabet has 64 characters, with no capital W among them.
  EXPECT_THAT(GenerateRandomString(100), testing::MatchesRegex("[0-9A-VX-Za-z._-]{100}"));
  EXPECT_NE(GenerateRandomString(32), GenerateRandomString(32));
  EXPECT_THROW(GenerateRandomString(0), std::invalid_argument);
  EXPECT_EQ(GenerateSHA256NonceFromRawNonce("abc"),
            "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  // The shorter key repeats: a, b, c are combined with 0x20, 0x01 and again 0x20.
  EXPECT_TRUE(XOROperator(u"abc", u"\x20\x01") == u"AcC");
}

}  // namespace

// What the web build computes in place of the system's libraries gives the same results.
#include <gmock/gmock.h>

#include "engine/base/Hash.h"
#include "engine/base/Real.h"
#include "engine/base/web/Decimal.h"
#include "engine/base/web/Digests.h"

namespace {

TEST(Digests, AreThoseOfTheSystem) {
  // The padding takes another block from 56 bytes on.
  for (size_t size : {0, 1, 55, 56, 63, 64, 65, 1000}) {
    std::string text;
    for (size_t i = 0; i < size; ++i) text += char(i * 7);
    EXPECT_EQ(Digests::Of<Digests::Md5>(text), Hash::Md5(text)) << size;
    EXPECT_EQ(Digests::Of<Digests::Sha256>(text), Hash::Sha256(text)) << size;
    EXPECT_EQ(Digests::Stretch(text, "salt", 3), Hash::StretchPassword(text, "salt", 3)) << size;
  }
}

TEST(ReadDecimal, ReadsLikeTheStandardLibrary) {
  for (std::string text :
       {"0", "-0.5", "1.", ".5", "123456789012345", "0.1234567890123456789", "3.14159x", "1e3",
        "2.5E-7", "1e", "17e5 ", "0x10", "", "-", "+1", " 1", ".", "-.e1"}) {
    const char *first = text.data(), *last = first + text.size();
    double expected = -1, read = -1;
    auto known = ReadReal(first, last, expected), result = ReadDecimal(first, last, read);
    EXPECT_EQ(read, expected) << text;
    EXPECT_EQ(result.ec, known.ec) << text;
    EXPECT_EQ(result.ptr - first, known.ptr - first) << text;
  }
}

}  // namespace

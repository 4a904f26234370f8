/*
 * Checks the helpers for text: which names are accepted, how words are split, shaped and compared,
 * how a map is sorted, and how bytes become Base64. Malformed input either throws or gives an
 * empty result, depending on the helper, and the tests pin down which.
 */
#include <gmock/gmock.h>

#include <stdexcept>

#include "foundation/utils/Base64.h"
#include "foundation/utils/SortUtil.h"
#include "foundation/utils/Words.h"

namespace {

using testing::ElementsAre;
using testing::Pair;

TEST(CheckCharacters, AcceptsWordsOfAllLanguages) {
  for (auto* name :
       {"Ann", "Ann 2", "Nguyễn", "สมชาย", "น้ำ", "龙 之 谷", "प्रिया", "ශ්\u200Dරී", "កម្ពុជា"})
    EXPECT_TRUE(Utils::CheckCharacters(name)) << name;
  // Marks and joiners count only where the script needs them: the joiner passes inside the Sinhala
  // word above but not alone or after a Latin letter. The baht sign fails although it shares a
  // block with Thai letters.
  for (auto* name : {"", " Ann", "Ann ", "Ann  B", "An_n", "An-n", "Ann😀", "a×b", "฿", "A\tB",
                     "\xFF", "A\u0301", "\u200D", "A\u200D"})
    EXPECT_FALSE(Utils::CheckCharacters(name)) << name;
}

TEST(Words, AreCheckedAndShaped) {
  EXPECT_TRUE(Utils::CheckIfContainsContinuousNumbers("call 12"));
  // These are the Thai digits one and two.
  EXPECT_TRUE(Utils::CheckIfContainsContinuousNumbers("\u0E51\u0E52"));
  EXPECT_FALSE(Utils::CheckIfContainsContinuousNumbers("1a2b3"));
  EXPECT_EQ(Utils::SpaceDelete(" a b\t"), "ab\t");
  // Characters are counted, not bytes. Four break after the second, five after the third, and six
  // stay on one line.
  EXPECT_EQ(Utils::InsertNewLine("龙之谷地"), "龙之\n谷地");
  EXPECT_EQ(Utils::InsertNewLine("level"), "lev\nel");
  EXPECT_EQ(Utils::InsertNewLine("levels"), "levels");
}

TEST(Words, AreSplit) {
  // The pairs keep the order of the input, and what follows a second colon is dropped.
  EXPECT_THAT(Utils::SplitStringIntoDict(':', {"10002:5", "10001:7:9"}),
              ElementsAre(Pair("10002", "5"), Pair("10001", "7")));
  EXPECT_THROW(Utils::SplitStringIntoDict(':', {"10002"}), std::invalid_argument);
  EXPECT_THROW(Utils::SplitStringIntoDict(':', {"1:2", "1:3"}), std::invalid_argument);
  EXPECT_THAT(Utils::SplitStringIntoList('|', "a||b"), ElementsAre("a", "", "b"));
  // An empty text gives no parts, whereas an empty part between two separators is kept.
  EXPECT_TRUE(Utils::SplitStringIntoList('|', "").IsNone());
}

TEST(CompareVersion, ComparesNumbers) {
  EXPECT_EQ(Utils::CompareVersion("1.10", "1.9"), 1);
  EXPECT_EQ(Utils::CompareVersion("1.2.1", "1.10"), -1);
  // A part that is absent counts as zero.
  EXPECT_EQ(Utils::CompareVersion("1.2", "1.2.0"), 0);
  EXPECT_THROW(Utils::CompareVersion("1.x", "1.2"), std::invalid_argument);
}

TEST(SortUtil, ReordersTheMapItself) {
  Map<std::string, std::string> map = {{"B", "2"}, {"a", "1"}, {"c", "3"}};
  EXPECT_EQ(SortUtil::SortAscend(map), map);
  // Case is ignored. By byte value, B would come before a.
  EXPECT_THAT(map, ElementsAre(Pair("a", "1"), Pair("B", "2"), Pair("c", "3")));
  EXPECT_THAT(SortUtil::SortDescend(map),
              ElementsAre(Pair("c", "3"), Pair("B", "2"), Pair("a", "1")));
}

TEST(Base64, IsTheUsualOne) {
  // The lengths cover each remainder of a division by three, on which the padding depends.
  for (std::string text : {"", "f", "fo", "foo", "foob", "\xFF\x01"})
    EXPECT_EQ(Base64::Decode(Base64::Encode(text)), text);
  EXPECT_EQ(Base64::Encode("fo"), "Zm8=");
  // Without its padding the text isn't decoded at all.
  EXPECT_EQ(Base64::Decode("Zm8"), "");
  EXPECT_EQ(Base64::GetMd5Str(""), "d41d8cd98f00b204e9800998ecf8427e");
}

}  // namespace

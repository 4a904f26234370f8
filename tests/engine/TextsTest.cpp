/*
 * Checks text lookup by table and key across locales, labels that follow the selected language,
 * and the UTF-8 helpers for length, repair, case, splitting and numbers. Locales, tables and the
 * source are static state of Texts, so the first test empties the locales at its end and LabelTest
 * sets its own in the constructor.
 */
#include <gmock/gmock.h>

#include "engine/base/Language.h"
#include "engine/base/Texts.h"
#include "engine/base/Utf8.h"
#include "engine/ui/Text.h"
#include "tests/engine/UiTest.h"

namespace {

TEST(Texts, FallsBackToTheDefaultLocale) {
  Texts::SetLocales({"en", "de"});
  Texts::AddTable("en", "Common", R"({"yes": "Yes", "no": "No"})");
  Texts::AddTable("de", "Common", R"({"yes": "Ja", "empty": ""})");
  EXPECT_EQ(Texts::Get("Common", "yes"), "Yes");
  Texts::Select("de");
  EXPECT_EQ(Texts::Get("Common", "yes"), "Ja");
  EXPECT_EQ(Texts::Get("Common", "no"), "No");
  // An empty translation counts as found; only a key that no table has gives nullopt.
  EXPECT_EQ(Texts::Find("Common", "empty"), "");
  EXPECT_EQ(Texts::Find("Common", "absent"), std::nullopt);
  Texts::SetLocales({});
}

struct LabelTest : UiTest {
  std::vector<std::string> read;

  LabelTest() {
    Texts::SetLocales({"en", "de"});
    // Notes each table asked for, so that a test can see which are read and how often.
    Texts::SetSource([this](const std::string& table) {
      read.push_back(table);
      return table == "en/Common"   ? R"({"yes": "Yes"})"
             : table == "de/Common" ? R"({"yes": "Ja"})"
                                    : "";
    });
  }
};

TEST_F(LabelTest, SpeaksTheSelectedLanguage) {
  auto* translated = Show<Text>("<Text key='Common/yes'/>");
  auto* hidden = Show<Text>("<Node active='false'><Text key='Common/yes'/></Node>");
  auto* plain = Show<Text>("<Text key='5/7'/>");
  auto* written = Show<Text>("<Text key='Common/yes'/>");
  written->SetText("Ann");
  EXPECT_EQ(translated->GetText(), "Yes");
  Texts::Select("de");
  EXPECT_EQ(translated->GetText(), "Ja");
  EXPECT_EQ(hidden->GetText(), "Ja");
  // Looks like a table and a key, but stays as written, and no table "5" shows up in read.
  EXPECT_EQ(plain->GetText(), "5/7");
  EXPECT_EQ(written->GetText(), "Ann");
  EXPECT_THAT(read, testing::ElementsAre("en/Common", "de/Common"));
}

TEST(Texts, FillsNamedPlaces) {
  EXPECT_EQ(Texts::Fill("{star_diamond} of {star_diamond}{0}", "star_diamond", 12), "12 of 12{0}");
}

TEST(Utf8, CountsAndCutsInSixteenBitUnits) {
  std::string text = "a\xC3\xA9\xF0\x9F\x98\x80z";  // a é 😀 z
  // One unit each for a, é and z and two for the emoji: 5.
  EXPECT_EQ(Utf8::Length16(text), 5u);
  // A cut at 3 would split the emoji's pair of units, so it is left out whole and 2 units remain.
  EXPECT_EQ(Utf8::Head16(text, 3), "a\xC3\xA9");
  EXPECT_EQ(Utf8::Head16(text, 4), "a\xC3\xA9\xF0\x9F\x98\x80");
  EXPECT_EQ(Utf8::Head16(text, 99), text);
}

TEST(Utf8, SurvivesBadBytes) {
  std::string repaired;
  std::string_view text = "\xFFz\xC3(\xED\xA0\x80\xF0\x9F";
  // Next has to move on even at a bad byte, or this loop would not end.
  for (size_t at = 0; at < text.size();) Utf8::Append(repaired, Utf8::Next(text, at));
  EXPECT_THAT(repaired, testing::StartsWith("\xEF\xBF\xBDz\xEF\xBF\xBD("));
  EXPECT_EQ(Utf8::Length16(text), Utf8::Length16(repaired));
}

TEST(Utf8, ChangesCase) {
  EXPECT_EQ(Language::Lower("\xC3\x89T\xC3\x89 \xD0\x94"), "\xC3\xA9t\xC3\xA9 \xD0\xB4");
  EXPECT_EQ(Language::Upper("\xC3\xA9\xC3\x9F"), "\xC3\x89SS");
}

TEST(Utf8, SplitsAndParsesNumbers) {
  using Pieces = std::vector<std::string_view>;
  EXPECT_EQ(Utf8::Split("a,,b,", ','), (Pieces{"a", "", "b", ""}));
  EXPECT_EQ(Utf8::Split("", ','), Pieces());
  EXPECT_EQ(Utf8::Trim(" \t a b\r\n"), "a b");

  int32_t whole = 0;
  for (auto* text : {"5", " +5 ", "5.0", "0.5e1"}) {
    whole = 0;
    EXPECT_TRUE(Utf8::ParseNumber(text, whole) && whole == 5) << text;
  }
  for (auto* text : {"", "5x", "5.5", "2147483648", "1e99", "nan", "0x5", "1,5"}) {
    EXPECT_FALSE(Utf8::ParseNumber(text, whole)) << text;
  }
  // The largest 64-bit value and the one after it round to the same double, so parsing by way of a
  // double could not tell them apart.
  uint64_t big = 0;
  EXPECT_TRUE(Utf8::ParseNumber("18446744073709551615", big));
  EXPECT_FALSE(Utf8::ParseNumber("18446744073709551616", big));
  EXPECT_FALSE(Utf8::ParseNumber("-1", big));
}

}  // namespace

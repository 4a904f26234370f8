#include <fmt/format.h>
#include <gtest/gtest.h>

#include <map>
#include <set>
#include <utility>

#include "engine/assets/Assets.h"
#include "engine/assets/Delivery.h"
#include "engine/base/Texts.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "engine/text/FontSet.h"
#include "engine/text/PackageFonts.h"
#include "engine/text/TextLayout.h"
#include "foundation/utils/Words.h"

namespace {

struct PackageFontsTest : testing::Test {
  FontSet fonts;
  TextLayout layout;

  PackageFontsTest() {
    Assets::Open("build/package");
    AddPackageFonts(fonts);
  }
  void Lay(std::string_view text, float width = 2000) {
    layout.SetText(text, {.font = fonts.Find("vale-text")});
    layout.Fit({width, 100});
  }
  // The letters from left to right, as they were written: brackets aren't mirrored.
  std::string Shown(std::string_view text) {
    Lay(text);
    std::map<float, std::string_view> letters;
    for (size_t i = 0; i < layout.CharacterCount(); ++i) {
      const size_t from = layout.Offset(i);
      Rect place = layout.CharacterRect(i);
      if (place.width > 0) letters[place.x] = text.substr(from, layout.Offset(i + 1) - from);
    }
    std::string line;
    for (auto& [x, letter] : letters) line += letter;
    return line;
  }
};

TEST_F(PackageFontsTest, HaveAGlyphForEveryCharacterThatANameMayHold) {
  Font* font = fonts.Find("vale-bold");
  std::vector<uint32_t> lacking;
  for (char32_t character = '!'; character < 0x21000; ++character) {
    std::string name;
    Utf8::Append(name, character);
    if (Utils::CheckCharacters(name) && !font->Find(character).index) lacking.push_back(character);
  }
  EXPECT_EQ(lacking, std::vector<uint32_t>());
}

TEST_F(PackageFontsTest, AFallbackFontIsAddedOnlyForACharacterThatNeedsIt) {
  Font* font = fonts.Find("vale-text");
  for (char32_t character : U"Vale 龙之谷 Я😀") font->Find(character);
  EXPECT_EQ(fonts.Size(), 4u);
  EXPECT_EQ(font->Find(U'ᚠ').font->Name(), "unifont");
  EXPECT_EQ(font->Find(U'ก').font->Name(), "noto-thai");
  EXPECT_FALSE(fonts.Find("noto-cjk"));
  EXPECT_EQ(font->Find(U'한').font->Name(), "noto-cjk");
}

// On a web page, the other fonts may come long after the first screens.
TEST_F(PackageFontsTest, TheGamesOwnTextsNeedOnlyTheFirstThree) {
  Font* font = fonts.Find("vale-text");
  std::string lacking;
  for (const char* kind : {"texts", "views", "data"})
    for (std::string_view key : Assets::Current().Tagged(kind)) {
      std::string text = Assets::Read(key);
      for (size_t next = 0; next < text.size();) {
        const size_t at = next;
        const uint32_t character = Utf8::Next(text, next);
        if (character > ' ' && font->Find(character).font->Index() > 2)
          lacking += text.substr(at, next - at);
      }
    }
  EXPECT_EQ(lacking, "");
}

TEST_F(PackageFontsTest, AFontThatCouldNotBeReadIsTriedAgain) {
  bool isConnected = false;
  FontSet late;
  Font* font = late.Add("late", [&](size_t piece) {
    std::string key = fmt::format("noto-thai.{}", piece);
    return isConnected && Assets::Current().Find(key) ? Assets::Read(key) : "";
  });
  EXPECT_EQ(font->Find(U'ก').index, 0u);
  isConnected = true;
  Time::Advance(31);
  late.CloseIdleFonts();
  EXPECT_NE(font->Find(U'ก').index, 0u);
}

// On a web page, the pieces of a font come some time after a text has asked for them.
TEST_F(PackageFontsTest, LettersMayComeLate) {
  std::set<size_t> asked;
  Assets::IsDelivered = [&](auto& file, size_t start, size_t) {
    return !file.starts_with("fonts-fallback") || !asked.insert(start).second;
  };
  FontSet late;
  AddPackageFonts(late);
  int arrivals = 0;
  const int counting = FontSet::LettersCame.Add([&] { ++arrivals; });
  for (std::string text : {"한국", "\u2663 ქართული", "ภาษาไทย"}) {
    TextLayout other;
    auto lay = [&] {
      other.SetText(text, {.font = late.Find("vale-text")});
      other.Fit({2000, 100});
      return other.Quads().vertices.size();
    };
    EXPECT_EQ(lay(), 0u) << text;
    for (int frame = 0, known = arrivals; frame < 50; ++frame) {
      late.Poll();
      if (std::exchange(known, arrivals) < arrivals) lay();
    }
    Lay(text);
    EXPECT_EQ(other.Quads().vertices.size(), layout.Quads().vertices.size()) << text;
    EXPECT_EQ(other.PreferredSize(), layout.PreferredSize()) << text;
  }
  FontSet::LettersCame.Remove(counting);
  Assets::IsDelivered = nullptr;
}

TEST_F(PackageFontsTest, AChineseEllipsisIsTwoIdeographsWide) {
  auto width = [this](size_t character) { return layout.CharacterRect(character).width; };
  Lay("等……");
  EXPECT_EQ(width(1), width(0));
  EXPECT_EQ(width(2), width(0));
  Lay("等…");
  EXPECT_LT(width(1), width(0));
}

TEST_F(PackageFontsTest, LettersStandInTheOrderOfTheirScript) {
  const std::string name = Texts::Literal("אבג");
  const std::pair<std::string, const char*> kCases[] = {
      {"ab אבג cd", "ab גבא cd"},
      {"אב (12) Rowan!", "!Rowan )12( בא"},
      {"١٢ א", "א ١٢"},
      {name + "!", "גבא!"},
      {"Rowan: " + Texts::Literal("אב!") + " (2)", "Rowan: !בא (2)"},
      {name.substr(0, name.size() - 5) + "…", "…בא"},
  };
  for (auto& [text, expected] : kCases) EXPECT_EQ(Shown(text), expected);
}

TEST_F(PackageFontsTest, LettersJoinAndStack) {
  const std::tuple<const char*, size_t, size_t> kCases[] = {{"क्षि", 2, 1},
                                                            {"น้ำ", 4, 1},
                                                            {"ខ្ញុំ", 4, 1},
                                                            {"لا", 1, 1},
                                                            {"👨‍👩‍👧", 3, 3},
                                                            {"👩🏽‍🚀", 1, 1},
                                                            {"❤️", 1, 1},
                                                            {"🇩🇪", 2, 2}};
  for (auto& [text, glyphs, letters] : kCases) {
    Lay(text, 0);
    EXPECT_EQ(layout.Quads().vertices.size() / 4, glyphs) << text;
    EXPECT_EQ(layout.LineCount(), letters) << text;
  }
}

TEST_F(PackageFontsTest, LinesBreakBetweenWordsWithoutSpaces) {
  const std::pair<std::string, std::string> kCases[] = {
      {"สวัสดี", "ครับ"}, {"ចង់\u200B", "ទៅ"}, {"គ្នា។", "តើ"}, {"လဲ။", "ကျွန်တော်"}};
  for (auto& [first, second] : kCases) {
    Lay(first + second);
    Lay(first + second, layout.PreferredSize().x - 1);
    ASSERT_EQ(layout.LineCount(), 2u) << first;
    EXPECT_LT(layout.CaretRect({first.size()}).y, layout.CaretRect({0}).y) << first;
  }
}

TEST_F(PackageFontsTest, TheCaretStopsOnceForEachLetter) {
  const std::pair<std::string, int> kCases[] = {
      {"नमस्ते", 4}, {"שלום", 4}, {"ab שלום cd", 10}, {"e\u0301a", 2}, {"a👩🏽‍🚀b", 3}};
  for (auto& [text, letters] : kCases) {
    Lay(text);
    TextLayout::Caret caret = layout.CaretAt({2000, 0});
    for (int left = letters; left > 0; --left) {
      TextLayout::Caret next = layout.MoveCaret(caret, false);
      EXPECT_LT(layout.CaretRect(next).x, layout.CaretRect(caret).x) << text << left;
      caret = next;
    }
    EXPECT_NEAR(layout.CaretRect(caret).x, 0, 0.01f) << text;
  }
}

// Work grows with the text, never with its square.
TEST_F(PackageFontsTest, EndlessWordsAreQuick) {
  for (std::string_view piece : {"ا", "א a ", "ก", "क्", "😀", "\u200D", "\u2068א"}) {
    std::string text;
    while (text.size() < 1 << 16) text += piece;
    for (float width : {0.f, 500.f}) Lay(text, width);
    layout.LinkAt({1, 1});
    layout.MoveCaret({0}, true);
  }
}

}  // namespace

#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "engine/base/Utf8.h"
#include "engine/text/FontSet.h"
#include "engine/text/PackageFonts.h"
#include "foundation/utils/Words.h"

namespace {

struct PackageFontsTest : testing::Test {
  FontSet fonts;

  PackageFontsTest() {
    Assets::Open("build/package");
    AddPackageFonts(fonts);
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
  EXPECT_EQ(fonts.Size(), 3u);
  EXPECT_EQ(font->Find(U'ᚠ').font->Name(), "unifont");
  EXPECT_EQ(font->Find(U'ก').font->Name(), "noto-thai");
  EXPECT_FALSE(fonts.Find("noto-cjk"));
  EXPECT_EQ(font->Find(U'한').font->Name(), "noto-cjk");
}

}  // namespace

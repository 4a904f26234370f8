/*
 * Checks how a TextLayout measures and breaks text set in two fonts read from disk. The helpers
 * put a text on the one shared layout and read back character places or the preferred size, so
 * each call replaces the text set before it.
 */
#include <gmock/gmock.h>

#include <fstream>
#include <iterator>

#include "engine/text/TextLayout.h"

namespace {

Font::Load FromFile(const std::string& name) {
  return [name] {
    std::ifstream file("tests/engine/fonts/" + name, std::ios::binary);
    return std::vector<uint8_t>(std::istreambuf_iterator<char>(file), {});
  };
}

struct Text : testing::Test {
  // Stays above style and wide, whose initializers add to it.
  FontSet fonts;
  TextStyle style{.font = fonts.Add("latin", FromFile("latin.otf")), .size = 40};
  Font* wide = fonts.Add("wide", FromFile("wide.otf"));
  TextLayout layout;

  // The lines that a text falls into, as written.
  std::vector<std::string> Lines(std::string_view text, float width) {
    layout.SetText(text, style);
    layout.Fit({width, 0});
    std::vector<std::string> found;
    // Has to differ from the y of the first line, or back() would be called on an empty list.
    float y = 1;
    for (size_t i = 0; i < layout.CharacterCount(); ++i) {
      Rect place = layout.CharacterRect(i);
      if (place.y != y) found.emplace_back();
      y = place.y;
      found.back() += text.substr(layout.Offset(i), layout.Offset(i + 1) - layout.Offset(i));
    }
    return found;
  }
  float Width(std::string_view text) {
    layout.SetText(text, style);
    return layout.PreferredSize().x;
  }
};

TEST_F(Text, HoldsInTheSizeItPrefers) {
  layout.SetText("Level 37, power 5069\nAVATAR", style);
  Vec2 wanted = layout.PreferredSize();
  layout.Fit(wanted);
  EXPECT_EQ(layout.LineCount(), 2);
  EXPECT_EQ(layout.FittingCount(), layout.CharacterCount());
  EXPECT_LT(Width("AV"), Width("A") + Width("V")) << "kerning";
}

TEST_F(Text, BreaksBetweenWordsAndIdeographs) {
  using testing::ElementsAre;
  EXPECT_THAT(Lines("one two three", Width("one two") + 1), ElementsAre("one two ", "three"));
  // The full stop may not begin a line, so the 得 before it moves down with it and leaves 获 alone.
  EXPECT_THAT(Lines("获得获得。获得", 80), ElementsAre("获得", "获", "得。", "获得"));
  EXPECT_THAT(Lines("wwww", Width("ww")), ElementsAre("ww", "ww"));
}

}  // namespace

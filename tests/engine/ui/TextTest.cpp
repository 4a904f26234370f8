#include <gmock/gmock.h>

#include <cmath>
#include <fstream>
#include <iterator>
#include <random>

#include "engine/base/Time.h"
#include "engine/text/TextLayout.h"
#include "tests/Fixture.h"

namespace {

using testing::ElementsAre;

Font::Load FromFile(const std::string& name) {
  return [name](size_t piece) {
    if (piece > 0) return std::string();
    std::ifstream file("tests/engine/fonts/" + name, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(file), {});
  };
}

struct TextTest : CleanTest {
  FontSet fonts;
  TextStyle style{.font = fonts.Add("latin", FromFile("latin.otf")), .size = 40};
  Font* wide = fonts.Add("wide", FromFile("wide.otf"));
  TextLayout layout;

  const TextQuads& Draw(std::string_view text, Vec2 box = {1000, 100}) {
    layout.SetText(text, style);
    layout.Fit(box);
    return layout.Quads();
  }
  // The lines that a text falls into, as written.
  std::vector<std::string> Lines(std::string_view text, float width) {
    Draw(text, {width, 0});
    std::vector<std::string> found;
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
  // Of each glyph, as one letter: (r)ed, (g)reen, (b)lue or (w)hite.
  std::string Colors(std::string_view text) {
    std::string found;
    const TextQuads& quads = Draw(text);
    for (size_t i = 0; i < quads.vertices.size(); i += 4) {
      uint32_t color = quads.vertices[i].color & 0xFFFFFF;
      found += color == 0xFF ? 'r' : color == 0xFF00 ? 'g' : color == 0xFF0000 ? 'b' : 'w';
    }
    return found;
  }
};

TEST_F(TextTest, HoldsInTheSizeItPrefers) {
  layout.SetText("Level 37, power 5069\nAVATAR", style);
  Vec2 wanted = layout.PreferredSize();
  EXPECT_FLOAT_EQ(wanted.y, 2 * 1.3f * 40);
  layout.Fit(wanted);
  EXPECT_EQ(layout.LineCount(), 2);
  EXPECT_EQ(layout.FittingCount(), layout.CharacterCount());
  EXPECT_LT(Width("AV"), Width("A") + Width("V")) << "kerning";
}

TEST_F(TextTest, BreaksBetweenWordsAndIdeographs) {
  EXPECT_THAT(Lines("one two  three", Width("one two") + 1), ElementsAre("one two  ", "three"));
  EXPECT_THAT(Lines("a\n\nb", 500), ElementsAre("a\n", "\n", "b"));
  EXPECT_THAT(Lines("获得获得。获（得", 80), ElementsAre("获得", "获", "得。", "获", "（得"));
  EXPECT_THAT(Lines("[Rare]Sword", Width("[Rare]Swo")), ElementsAre("[Rare]", "Sword"));
  EXPECT_THAT(Lines("【稀有】精钢手套", Width("【稀有】精钢手")),
              ElementsAre("【稀有】", "精钢手套"));
  EXPECT_THAT(Lines("[Rare] Iron Sword", Width("[Rare] Iron")),
              ElementsAre("[Rare] ", "Iron Sword"));
  EXPECT_THAT(Lines("wwww", Width("ww")), ElementsAre("ww", "ww")) << "too long a word";
  EXPECT_THAT(Lines("e\u0301e\u0301", 1), ElementsAre("e\u0301", "e\u0301")) << "marks stay";
}

TEST_F(TextTest, ReadsTagsHoweverTheyAreClosed) {
  const std::pair<const char*, const char*> kCases[] = {
      {"a<color=#FF0000>b</color>c", "wrw"},
      {"<color=#FF0000>a</color=#FF0000>b", "rw"},
      {"a<color=#0000FF>b c", "wbb"},
      {"<color=#FF0000>a<color=#00FF00FF>b</color>c</color>d</color>e", "rgrww"},
      {"<b>a<u></b></u>b", "ww"},
      {"<color=nonsense>a</color>", "w"},
      {"a<3<x>", "wwwwww"},
      {"a<", "ww"},
  };
  for (auto& [text, colors] : kCases) EXPECT_EQ(Colors(text), colors) << text;
  style.rich = false;
  EXPECT_EQ(Colors("<b>a"), "wwww");
}

TEST_F(TextTest, IndentsTheLineOnWhichTheTagStands) {
  Draw("<indent=100></indent>one two", {100 + Width("one"), 0});
  EXPECT_FLOAT_EQ(layout.CharacterRect(0).x, 100);
  EXPECT_FLOAT_EQ(layout.CharacterRect(4).x, 0);
  Draw("<indent=50>one two", {50 + Width("one"), 0});
  EXPECT_FLOAT_EQ(layout.CharacterRect(4).x, 50);
}

TEST_F(TextTest, ShowsSpritesAmongLetters) {
  auto coin = std::make_shared<SpriteData>();
  coin->texture = std::make_shared<Texture>();
  coin->size = {20, 10};
  style.sprites = {coin};
  const TextQuads& quads = Draw("8 <sprite=0><sprite index=0/>8<sprite=7>");
  ASSERT_EQ(quads.parts.size(), 3);
  EXPECT_EQ(quads.parts[1].texture, coin->texture);
  EXPECT_EQ(quads.parts[1].count, 8);
  const Vertex* first = &quads.vertices[quads.parts[1].first];
  EXPECT_FLOAT_EQ(first[2].x - first[0].x, 2 * (first[2].y - first[0].y));
  EXPECT_FLOAT_EQ(first[2].x, first[4].x);
}

TEST_F(TextTest, FindsLinksUnderAPoint) {
  std::string_view text = "see <link=\"click\">the long</link> <link=x>list</link>";
  Draw(text, {Width("see the "), 200});
  ASSERT_EQ(layout.Links().size(), 2);
  EXPECT_EQ(layout.Links()[0].id, "click");
  EXPECT_EQ(layout.Rects(layout.Links()[0].first, layout.Links()[0].end).size(), 2);
  EXPECT_EQ(layout.LinkAt(layout.CharacterRect(1).Center()), -1);
  EXPECT_EQ(layout.LinkAt(layout.CharacterRect(4).Center()), 0);
  EXPECT_EQ(layout.LinkAt(layout.CharacterRect(9).Center()), 0);
  EXPECT_EQ(layout.LinkAt(layout.CharacterRect(14).Center()), 1);
}

TEST_F(TextTest, AlignsInItsBox) {
  style.spacing = 2;
  style.align = TextAlign::Right;
  style.anchor = TextAnchor::Bottom;
  Draw("ab\nc", {300, 200});
  EXPECT_FLOAT_EQ(layout.CharacterRect(1).Right(), 300 + 2) << "no space after the last";
  EXPECT_FLOAT_EQ(layout.CharacterRect(3).y, -200);
  style.align = TextAlign::Center;
  style.anchor = TextAnchor::Middle;
  Draw("H", {300, 200});
  const Vertex* glyph = layout.Quads().vertices.data();
  EXPECT_NEAR((glyph[0].x + glyph[2].x) / 2, 150, 1);
  EXPECT_NEAR((glyph[0].y + glyph[2].y) / 2, -100, 1);
}

TEST_F(TextTest, ShrinksOnlyAsFarAsNeededAndAllowed) {
  style.smallest = 20;
  Draw("Level 37", {Width("Level 37") * 0.75f, 40});
  EXPECT_EQ(layout.FontSize(), 30);
  EXPECT_EQ(layout.LineCount(), 1);
  Draw("Level 37", {10, 40});
  EXPECT_EQ(layout.FontSize(), 20);
  Draw("Level 37");
  EXPECT_EQ(layout.FontSize(), 40);
}

TEST_F(TextTest, CountsWhatFits) {
  style.wrap = false;
  Draw("wwwwww", {Width("www") + 1, 50});
  EXPECT_EQ(layout.FittingCount(), 3);
  style.wrap = true;
  Draw("ww ww ww", {Width("ww") + 1, 2 * 40 * 1.3f});
  EXPECT_EQ(layout.FittingCount(), 6);
}

TEST_F(TextTest, DrawsTheRingBelowAllGlyphs) {
  style.ring = 4;
  style.ringColor = {0, 0, 1, 1};
  EXPECT_EQ(Colors("ab"), "bbww");
  const std::vector<Vertex>& corners = layout.Quads().vertices;
  EXPECT_NEAR(corners[8].x - corners[0].x, 4, 1);
  EXPECT_NEAR(corners[2].y - corners[10].y, 4, 1);
}

TEST_F(TextTest, StandsWhereItStoodOnSharperScreens) {
  std::vector<Vertex> before = Draw("Level").vertices;
  std::shared_ptr<Texture> page = layout.Quads().parts[0].texture;
  fonts.SetPixelScale(2);
  const std::vector<Vertex>& after = layout.Quads().vertices;
  ASSERT_EQ(after.size(), before.size());
  for (size_t i = 0; i < after.size(); ++i) {
    EXPECT_NEAR(after[i].x, before[i].x, 1.5f);
    EXPECT_NEAR(after[i].y, before[i].y, 1.5f);
  }
  EXPECT_GT(after[2].u - after[0].u, 1.5f * (before[2].u - before[0].u));
  EXPECT_NE(layout.Quads().parts[0].texture, page);
}

TEST_F(TextTest, OpensFurtherFontsOnlyForCharactersItLacks) {
  int opened = 0;
  fonts.Add("last", [&](size_t) { return ++opened, std::string("none"); });
  EXPECT_GT(Width("Level 获得"), Width("Level "));
  EXPECT_EQ(opened, 0);
  EXPECT_GT(Width("\u2603"), 0) << "in none of the fonts";
  EXPECT_EQ(opened, 1);
}

TEST_F(TextTest, ClosesAnIdleFontUntilANewGlyphIsNeeded) {
  int opened = 0;
  style.font = fonts.Add("counted", [&](size_t piece) {
    opened += piece == 0;
    return FromFile("wide.otf")(piece);
  });
  std::weak_ptr<Texture> page = Draw("获得").parts[0].texture;
  Time::Advance(29);
  fonts.CloseIdleFonts();
  style.size = 50;
  Draw("得");
  EXPECT_EQ(opened, 1);
  Time::Advance(30);
  fonts.CloseIdleFonts();
  EXPECT_EQ(Draw("得得").vertices.size(), 8u);
  EXPECT_EQ(opened, 1) << "this glyph is known";
  Draw("获");
  EXPECT_EQ(opened, 2);

  fonts.ForgetPictures();
  layout.ForgetQuads();
  EXPECT_TRUE(page.expired());
}

TEST_F(TextTest, PacksGlyphsWithoutOverlap) {
  GlyphAtlas atlas;
  std::vector<uint8_t> coverage(300 * 300, 255);
  std::vector<int> filled(GlyphAtlas::kMostPages);
  std::mt19937 random(1);
  for (int i = 0; i < 8000; ++i) {
    int width = int(random() % 150) + 1, height = int(random() % 150) + 1;
    GlyphAtlas::Place place = atlas.Add(width, height, coverage.data(), 300);
    if (place.page < 0) continue;
    filled[place.page] += width * height;
    const Rect& uv = place.uv;
    EXPECT_TRUE(uv.x > 0 && uv.y > 0 && uv.Right() < 1 && uv.Top() < 1)
        << "on the GPU another texture may lie beside the page";
  }
  EXPECT_TRUE(atlas.Full());
  for (size_t i = 0; i < filled.size(); ++i) {
    const Texture& page = *atlas.Page(int(i));
    int white = 0;
    for (size_t pixel = 0; pixel < page.pixels.size(); pixel += 4)
      white += page.pixels[pixel] == 255;
    EXPECT_EQ(white, filled[i]);
    EXPECT_GT(white, GlyphAtlas::kPageSize * GlyphAtlas::kPageSize / 3);
  }
}

// Work grows with the text, never with its square.
TEST_F(TextTest, StaysQuickWithEndlessTexts) {
  for (std::string_view piece : {"a", " ", "\n", "<color=red>", "<link=a>b", "<u>a</u>", "\u0301",
                                 "<indent=9>得", "<", "<a "}) {
    std::string text;
    while (text.size() < 1 << 17) text += piece;
    style.smallest = 10;
    for (float width : {0.f, 500.f}) Draw(text, {width, 100});
    layout.FittingCount();
    layout.LinkAt({1, 1});
  }
}

// Shuffled runs (--gtest_shuffle --gtest_repeat=N) try new texts each time.
TEST_F(TextTest, SurvivesAnything) {
  std::mt19937 random(uint32_t(testing::UnitTest::GetInstance()->random_seed()));
  const std::string_view pieces[] = {"<color=#12345678>",
                                     "</color>",
                                     "<color=",
                                     "<b>",
                                     "</b>",
                                     "<u>",
                                     "</u=1>",
                                     "<indent=40>",
                                     "<indent=-1e30>",
                                     "</indent>",
                                     "<sprite=0>",
                                     "<sprite index=1/>",
                                     "<link=\"a\">",
                                     "</link>",
                                     "<",
                                     ">",
                                     "/",
                                     "=",
                                     "\"",
                                     " ",
                                     "\n",
                                     "\t",
                                     "power 5069",
                                     "AVA",
                                     "获得",
                                     "。",
                                     "（",
                                     "ễ",
                                     "\u0301",
                                     "ก้ำ",
                                     "\xF0\x9F\x98\x80",
                                     "\xC3",
                                     "\xE7\x8E",
                                     "\xFF",
                                     "\x80"};
  const float lengths[] = {0, 1, 36, 40.5f, 300, 1e9f, 1e38f, -5, INFINITY, -INFINITY, NAN};
  auto any = [&](auto& from) { return from[random() % std::size(from)]; };
  auto coin = std::make_shared<SpriteData>();
  for (int round = 0; round < 1000; ++round) {
    std::string text;
    for (size_t i = random() % 30; i > 0; --i) text += any(pieces);
    if (!text.empty() && random() % 4 == 0) text[random() % text.size()] = char(random());
    style.size = random() % 4 ? 30 : any(lengths);
    style.smallest = any(lengths);
    style.lineStep = random() % 4 ? 1.3f : any(lengths);
    style.spacing = random() % 4 ? 0 : any(lengths);
    style.ring = random() % 2 ? 0 : any(lengths);
    style.align = TextAlign(random() % 3);
    style.anchor = TextAnchor(random() % 3);
    style.wrap = random() % 4;
    style.rich = random() % 8;
    style.gradient = random() % 2;
    style.sprites.assign(random() % 2, coin);
    const TextQuads& quads = Draw(text, {any(lengths), any(lengths)});
    uint32_t drawn = 0;
    for (auto& part : quads.parts) {
      ASSERT_EQ(part.first, drawn);
      drawn += part.count;
    }
    ASSERT_EQ(drawn, quads.vertices.size());
    for (const Vertex& vertex : quads.vertices) ASSERT_TRUE(std::isfinite(vertex.x + vertex.y));
    ASSERT_LE(layout.FittingCount(), layout.CharacterCount());
    ASSERT_EQ(layout.Offset(layout.CharacterCount()), text.size());
    layout.PreferredSize(any(lengths));
    layout.CharacterRect(layout.CharacterCount());
    layout.LinkAt({5, -5});
  }
}

}  // namespace

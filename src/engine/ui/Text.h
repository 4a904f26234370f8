#pragma once

#include "engine/text/TextLayout.h"
#include "engine/ui/Graphic.h"

// Plain and rich text. With a `key` ("Common/cancel") it speaks the selected language until code
// sets another text. A key that is missing from the tables is a logged error; what has not the form
// of a key, such as "5/7", is shown as it stands. What players wrote goes through Texts::Literal.
class Text : public Graphic {
  COMPONENT(Text, Graphic, text, key, font, size, smallest, lineStep, spacing, align, anchor, wrap,
            rich, gradient, lower, ring, ringColor, sprites)
 public:
  // Hides what follows, which keeps its room until it is typed.
  static constexpr std::string_view kUntyped = "<color=#00000000>";

  const std::string& GetText() const { return text; }
  void SetText(std::string_view value);
  void SetText(int64_t number) { SetText(std::to_string(number)); }
  float FontSize() const { return size; }
  void SetFontSize(float value);
  void SetFont(std::string_view value);
  void SetAlign(TextAlign value);
  void SetRich(bool value);
  void SetRing(float width, Color value);
  void SetGradient(Color upper, Color value);
  void SetSprites(std::vector<SpriteRef> value);

  Vec2 PreferredSize();                // on as many lines as the text has
  Vec2 PreferredSize(float maxWidth);  // wrapped
  size_t FittingCount() { return Laid().FittingCount(); }
  // The id of the link under a point of the screen; empty when there is none.
  std::string LinkAt(Vec2 screenPoint);
  int LinkIndexAt(Vec2 screenPoint);
  // For carets and effects.
  TextLayout& Laid();
  void ForgetQuads() { layout.ForgetQuads(); }

 protected:
  void OnCreate() override;
  void Paint(Painter& painter) override;
  float OnMeasure(int axis) override;
  // The corners of the letters as they are drawn.
  virtual const std::vector<Vertex>& Shape(const TextQuads& quads) { return quads.vertices; }

 private:
  void Translate();
  template <class T>
  void Restyle(T& part, const T& value);
  void Restyled();
  TextLayout& Styled();  // not yet fitted into its box

  std::string text, key, font = "vale-text";
  float size = 36, smallest = 0, lineStep = 1.3f, spacing = 0;
  TextAlign align = TextAlign::Left;
  TextAnchor anchor = TextAnchor::Middle;
  bool wrap = false, rich = true, gradient = false;
  Color lower;
  float ring = 0;
  Color ringColor = Color::Hex(0x1B2154);
  std::vector<SpriteRef> sprites;

  TextLayout layout;
  bool changed = true;
  Vec2 fitted{-1, -1};
};

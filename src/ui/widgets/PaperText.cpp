#include "engine/ui/Text.h"

namespace {

float BrightnessOf(Color color) { return 0.3f * color.r + 0.59f * color.g + 0.11f * color.b; }

// Dark colours stay as they are.
Color DarkShadeOf(Color color) {
  constexpr float kReadable = 0.32f;
  if (BrightnessOf(color) < 0.5f) return color;
  auto deepen = [](float part) { return part * part * part * part; };
  Color deep{deepen(color.r), deepen(color.g), deepen(color.b)};
  return (deep * (kReadable / BrightnessOf(deep))).WithAlpha(color.a);
}

// A text on paper whose colour comes from a table. Those are made for dark surfaces, so it is drawn
// in their dark shade.
class PaperText : public Text {
  COMPONENT(PaperText, Text)
 protected:
  void Paint(Painter& painter) override {
    const Color own = color;
    color = DarkShadeOf(own);
    Text::Paint(painter);
    color = own;
  }
};
COMPONENT_SOURCE(PaperText)

}  // namespace

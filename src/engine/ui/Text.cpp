#include "engine/ui/Text.h"

#include <cctype>
#include <cmath>

#include "engine/base/Texts.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Screen.h"

COMPONENT_SOURCE(Text)

void Text::OnCreate() {
  [[maybe_unused]] static const int listening = Texts::Changed.Add(
      [] { Scene::Root()->EachInChildren<Text>([](Text* each) { each->Translate(); }); });
  [[maybe_unused]] static const int waiting = FontSet::LettersCame.Add(
      [] { Scene::Root()->EachInChildren<Text>([](Text* each) { each->Restyled(); }); });
  Translate();
}

void Text::Translate() {
  if (key.empty()) return;
  size_t slash = key.find('/');
  bool isKey = slash != key.npos && std::isalpha(uint8_t(key[0]));
  Restyle(text, isKey ? Texts::Get(key.substr(0, slash), key.substr(slash + 1)) : key);
}

void Text::SetText(std::string_view value) {
  key.clear();
  if (text == value) return;
  text = value;
  Restyled();
}

template <class T>
void Text::Restyle(T& part, const T& value) {
  if (part == value) return;
  part = value;
  Restyled();
}

void Text::SetFontSize(float value) { Restyle(size, value); }
void Text::SetFont(std::string_view value) { Restyle(font, std::string(value)); }
void Text::SetAlign(TextAlign value) { Restyle(align, value); }
void Text::SetRich(bool value) { Restyle(rich, value); }
void Text::SetSprites(std::vector<SpriteRef> value) { Restyle(sprites, value); }

void Text::SetRing(float width, Color value) {
  Restyle(ring, width);
  Restyle(ringColor, value);
}

void Text::SetGradient(Color upper, Color value) {
  SetColor(upper);
  Restyle(lower, value);
  Restyle(gradient, true);
}

void Text::Restyled() {
  changed = true;
  Changed();
}

TextLayout& Text::Styled() {
  if (!std::exchange(changed, false)) return layout;
  fitted = {-1, -1};
  TextStyle style;
  style.font = Fonts().Find(font);
  style.bold = Fonts().Find("vale-bold");
  style.size = size;
  style.smallest = smallest;
  style.lineStep = lineStep;
  style.spacing = spacing;
  style.align = align;
  style.anchor = anchor;
  style.wrap = wrap;
  style.rich = rich;
  style.gradient = gradient;
  style.lower = lower;
  style.ring = ring;
  style.ringColor = ringColor;
  style.sprites = sprites;
  layout.SetText(text, style);
  return layout;
}

TextLayout& Text::Laid() {
  Vec2 box = node->Size();
  Styled();
  if (!(fitted == box)) {
    fitted = box;
    layout.Fit(box);
  }
  return layout;
}

Vec2 Text::PreferredSize() { return Styled().PreferredSize(); }
Vec2 Text::PreferredSize(float maxWidth) { return Styled().PreferredSize(maxWidth); }

float Text::OnMeasure(int axis) {
  // Widths are settled first, so a wrapped text knows its own when asked for its height.
  Vec2 wanted = axis == 1 && wrap ? PreferredSize(node->OwnSize(0)) : PreferredSize();
  return std::ceil(wanted[axis]);
}

int Text::LinkIndexAt(Vec2 screenPoint) {
  Rect area = node->LocalRect();
  Vec2 at = node->ToLocal(Display::View().Inverse() * screenPoint);
  return Laid().LinkAt(at - Vec2{area.x, area.Top()});
}

std::string Text::LinkAt(Vec2 screenPoint) {
  int index = LinkIndexAt(screenPoint);
  return index < 0 ? "" : Laid().Links()[size_t(index)].id;
}

void Text::Paint(Painter& painter) {
  if (text.empty()) return;
  Rect area = node->LocalRect();
  // A text may stick out of its box by as much as it measures.
  float over = size + (wrap ? 0 : size * float(text.size()) / 2);
  if (!painter.Visible(
          {area.x - over, area.y - size, area.width + 2 * over, area.height + 2 * size}))
    return;
  auto& dye = painter.TextDye();
  Laid().SetColor(dye ? dye->WithAlpha(color.a) : color, !dye);
  const TextQuads& quads = layout.Quads();
  const std::vector<Vertex>& vertices = Shape(quads);
  Affine place = painter.ToScreen();
  Vec2 origin = place * Vec2{area.x, area.Top()};
  if (place.b == 0 && place.c == 0) {
    // On whole device pixels letters are sharp.
    float scale = Screen::PixelScale();
    origin = {std::round(origin.x * scale) / scale, std::round(origin.y * scale) / scale};
  }
  painter.SetToScreen({place.a, place.b, place.c, place.d, origin.x, origin.y});
  for (auto& part : quads.parts)
    painter.Quads(part.texture.get(), &vertices[part.first], part.count);
  painter.SetToScreen(place);
}

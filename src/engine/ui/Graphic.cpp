#include "engine/ui/Graphic.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/scene/Node.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Painter.h"

COMPONENT_SOURCE(Image)
COMPONENT_SOURCE(RawImage)
COMPONENT_SOURCE(TouchArea)

bool Parse(std::string_view key, SpriteRef& value) {
  value = key.empty() ? nullptr : Assets::Sprite(key);
  return key.empty() || value;
}

std::string Print(const SpriteRef& value) { return value ? value->name : ""; }

void Graphic::SetColor(Color value) {
  if (color == value) return;
  color = value;
  node->Touch();
}

void Graphic::SetEffect(DrawEffect value, Vec2 first, Vec2 second) {
  effect = value;
  param[0] = first.x;
  param[1] = first.y;
  param[2] = second.x;
  param[3] = second.y;
  node->Touch();
}

void Graphic::Changed() {
  node->Touch();
  Layout::ContentChanged(node);
}

void Graphic::OnDraw(Painter& painter) {
  if (painter.Touching()) {
    if (!touchable) return;
    Rect area = node->LocalRect();
    return painter.Hit(
        this, {area.x - reach, area.y - reach, area.width + 2 * reach, area.height + 2 * reach});
  }
  if (color.a <= 0) return;
  painter.SetEffect(effect, param);
  Paint(painter);
}

// Image

namespace {

void Corner(Vertex& to, Vec2 at, float u, float v) { to = {at.x, at.y, u, v, 0xffffffffu}; }

}  // namespace

void Image::SetSprite(SpriteRef value) {
  if (sprite == value) return;
  sprite = std::move(value);
  Changed();
}

void Image::SetSprite(std::string_view key) {
  if (sprite && sprite->name == key) return;
  SetSprite(key.empty() ? nullptr : Assets::Sprite(key));
}

void Image::SetStandIn(SpriteRef value) {
  if (standIn == value) return;
  standIn = std::move(value);
  node->Touch();
}

void Image::SetNativeSize() {
  if (sprite) node->SetSize(sprite->size);
}

void Image::SetFillAmount(float value) {
  value = std::clamp(value, 0.f, 1.f);
  if (amount == value) return;
  amount = value;
  Changed();
}

float Image::OnMeasure(int axis) { return sprite ? sprite->size[axis] : -1; }

void Image::Paint(Painter& painter) {
  const SpriteData* shown = DrawnSprite().get();
  Rect area = node->LocalRect();
  if (fill != FillMethod::None && amount <= 0) return;
  if (!painter.Visible(area)) return;
  if (shown && keepAspect && area.width > 0 && area.height > 0) {
    float scale = std::min(area.width / shown->size.x, area.height / shown->size.y);
    Vec2 size = shown->size * scale, center = area.Center();
    area = {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
  }
  if (fill == FillMethod::Radial && amount < 1) return PaintRadial(painter, shown, area);

  bool cut =
      shown && (shown->border[0] + shown->border[1] + shown->border[2] + shown->border[3]) > 0;
  Rect uv = shown ? shown->uv : Rect{0, 0, 1, 1};
  if (fill == FillMethod::Horizontal) {
    float gone = area.width * (1 - amount);
    area = {backwards ? area.x + gone : area.x, area.y, area.width - gone, area.height};
    if (!cut)
      uv = {backwards ? uv.x + uv.width * (1 - amount) : uv.x, uv.y, uv.width * amount, uv.height};
  } else if (fill == FillMethod::Vertical) {
    float gone = area.height * (1 - amount);
    area = {area.x, backwards ? area.y + gone : area.y, area.width, area.height - gone};
    if (!cut)
      uv = {uv.x, backwards ? uv.y : uv.y + uv.height * (1 - amount), uv.width, uv.height * amount};
  }
  if (cut) return PaintSliced(painter, *shown, area);
  if (tiled && shown) return PaintTiled(painter, *shown, area);
  painter.Picture(shown ? shown->texture.get() : nullptr, uv, area, color);
}

void Image::PaintSliced(Painter& painter, const SpriteData& shown, Rect area) {
  const float* border = shown.border;  // left, bottom, right, top
  // In an area too small for the borders, opposite borders shrink in proportion.
  float narrow = std::min(1.f, area.width / std::max(1.f, border[0] + border[2]));
  float flat = std::min(1.f, area.height / std::max(1.f, border[1] + border[3]));
  const Rect& uv = shown.uv;
  Vec2 size = shown.size;
  float x[] = {area.x, area.x + border[0] * narrow, area.Right() - border[2] * narrow,
               area.Right()};
  float y[] = {area.y, area.y + border[1] * flat, area.Top() - border[3] * flat, area.Top()};
  float u[] = {uv.x, uv.x + uv.width * border[0] / size.x,
               uv.Right() - uv.width * border[2] / size.x, uv.Right()};
  float v[] = {uv.Top(), uv.Top() - uv.height * border[1] / size.y,
               uv.y + uv.height * border[3] / size.y, uv.y};
  Vertex quads[36];
  size_t count = 0;
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      if (x[column + 1] <= x[column] || y[row + 1] <= y[row]) continue;
      Corner(quads[count++], {x[column], y[row]}, u[column], v[row]);
      Corner(quads[count++], {x[column], y[row + 1]}, u[column], v[row + 1]);
      Corner(quads[count++], {x[column + 1], y[row + 1]}, u[column + 1], v[row + 1]);
      Corner(quads[count++], {x[column + 1], y[row]}, u[column + 1], v[row]);
    }
  }
  painter.Quads(shown.texture.get(), quads, count, color);
}

void Image::PaintTiled(Painter& painter, const SpriteData& shown, Rect area) {
  Vec2 size = shown.size;
  if (size.x < 1 || size.y < 1) return;
  for (float y = area.y; y < area.Top(); y += size.y) {
    for (float x = area.x; x < area.Right(); x += size.x) {
      float width = std::min(size.x, area.Right() - x), height = std::min(size.y, area.Top() - y);
      const Rect& uv = shown.uv;
      float part = uv.height * height / size.y;
      painter.Picture(shown.texture.get(), {uv.x, uv.Top() - part, uv.width * width / size.x, part},
                      {x, y, width, height}, color);
    }
  }
}

void Image::PaintRadial(Painter& painter, const SpriteData* shown, Rect area) {
  Rect uv = shown ? shown->uv : Rect{0, 0, 1, 1};
  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;
  auto add = [&](Vec2 part) {  // from -1 to 1 around the centre
    Vec2 at = area.Center() + part * area.Size() / 2;
    vertices.emplace_back();
    Corner(vertices.back(), at, uv.x + uv.width * (part.x + 1) / 2,
           uv.y + uv.height * (1 - part.y) / 2);
  };
  // The edge of the square where a ray from the centre leaves it.
  auto edge = [&](float turn) {
    float angle = turn * 2 * kPi;
    Vec2 ray{std::sin(angle), std::cos(angle)};
    if (backwards) ray.x = -ray.x;
    return ray / std::max(std::abs(ray.x), std::abs(ray.y));
  };
  add({0, 0});
  add(edge(0));
  for (float corner : {0.125f, 0.375f, 0.625f, 0.875f})
    if (corner < amount) add(edge(corner));
  add(edge(amount));
  for (uint32_t i = 1; i + 1 < vertices.size(); ++i) indices.insert(indices.end(), {0, i, i + 1});
  painter.Triangles(shown ? shown->texture.get() : nullptr, vertices, indices, color);
}

// RawImage

void RawImage::SetTexture(std::shared_ptr<Texture> value) {
  texture = std::move(value);
  Changed();
}

void RawImage::SetSprite(SpriteRef value) {
  sprite = std::move(value);
  SetTexture(nullptr);
}

void RawImage::SetArea(const Rect& value) {
  if (area == value) return;
  area = value;
  Changed();
}

void RawImage::Paint(Painter& painter) {
  Rect uv = area;
  const Texture* shown = texture.get();
  if (!shown && sprite) {
    shown = sprite->texture.get();
    const Rect& whole = sprite->uv;
    uv = {whole.x + area.x * whole.width, whole.y + area.y * whole.height, area.width * whole.width,
          area.height * whole.height};
  }
  painter.Picture(shown, uv, node->LocalRect(), color);
}

#include "engine/ui/Surround.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/ui/Screen.h"

namespace Surround {
namespace {

constexpr Color kNight = Color::Hex(0x12163C), kTrim = Color::Hex(0xDEC79C);
constexpr float kShadowWidth = 90, kTrimWidth = 5, kLineWidth = 12;

std::string pictureKey;
SpriteRef picture;  // held only while it is shown

void AddQuad(DrawList& list, const Texture* texture, std::initializer_list<Vertex> corners) {
  auto first = uint32_t(list.vertices.size());
  list.calls.push_back(
      {.texture = texture, .firstIndex = uint32_t(list.indices.size()), .indexCount = 6});
  list.vertices.insert(list.vertices.end(), corners);
  for (uint32_t corner : {0, 1, 2, 0, 2, 3}) list.indices.push_back(first + corner);
}

void AddPicture(DrawList& list) {
  if (!picture && Assets::Current().Find(pictureKey)) picture = Assets::Sprite(pictureKey);
  if (!picture) return;
  Vec2 size =
      picture->size * std::max(list.size.x / picture->size.x, list.size.y / picture->size.y);
  Vec2 low = (list.size - size) / 2, high = low + size;
  const Rect& uv = picture->uv;
  uint32_t white = Color().Packed();
  AddQuad(list, picture->texture.get(),
          {{low.x, low.y, uv.x, uv.Top(), white},
           {low.x, high.y, uv.x, uv.y, white},
           {high.x, high.y, uv.Right(), uv.y, white},
           {high.x, low.y, uv.Right(), uv.Top(), white}});
}

// A band around the canvas, whose colour changes from its inner to its outer edge.
void AddBand(DrawList& list, float width, Color inner, Color outer) {
  auto corner = [&](Vec2 side, float distance, Color color) {
    Vec2 at = list.size / 2 + side * (Screen::Size() / 2 + Vec2{distance, distance});
    return Vertex{at.x, at.y, 0, 0, color.Packed()};
  };
  const Vec2 sides[] = {{-1, -1}, {-1, 1}, {1, 1}, {1, -1}};
  for (int i = 0; i < 4; ++i) {
    Vec2 from = sides[i], to = sides[(i + 1) % 4];
    // It begins under the canvas, so that rounding leaves no gap.
    AddQuad(list, nullptr,
            {corner(from, -4, inner), corner(from, width, outer), corner(to, width, outer),
             corner(to, -4, inner)});
  }
}

}  // namespace

void SetPicture(std::string key) {
  pictureKey = std::move(key);
  picture = nullptr;
}

bool Collect(DrawList& list) {
  Vec2 spare = Screen::Pixels() - Screen::Size() * Screen::PixelScale();
  if (std::max(spare.x, spare.y) < 1) {
    picture = nullptr;
    return false;
  }
  list.Clear();
  list.size = Screen::Pixels() / Screen::PixelScale();
  list.clear = kNight;
  AddPicture(list);
  AddBand(list, kShadowWidth, kNight.WithAlpha(0.7f), kNight.WithAlpha(0));
  AddBand(list, kLineWidth, kNight, kNight);
  AddBand(list, kTrimWidth, kTrim, kTrim);
  return true;
}

}  // namespace Surround

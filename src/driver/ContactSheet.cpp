/*
 * Shrinks pictures as they are added and later lays them out in a grid, each above its caption, on
 * an offscreen target. The sheet is built from ordinary scene nodes and captured after a single
 * frame. The first thumbnail sets the size of all cells, so there must be at least one, and the
 * pictures should share one size.
 */
#include "driver/ContactSheet.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutGroups.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"

namespace {

constexpr int kThumbnailWidth = 360;  // at least, unless the picture is smaller
constexpr int kCaptionHeight = 40;
constexpr float kLetterWidth = 0.6f;  // of the font's size

Pixels Shrink(const Pixels& picture) {
  // Whole factors only: a width of 1080 gives 3 and 360 pixels, 800 gives 2 and 400, and less than
  // 720 stays as it is. Columns and rows left over at the edges are dropped.
  int factor = std::max(picture.width / kThumbnailWidth, 1);
  Pixels small{picture.width / factor, picture.height / factor, {}};
  for (int y = 0; y < small.height; ++y)
    for (int x = 0; x < small.width; ++x)
      for (int part = 0; part < 4; ++part) {
        int sum = 0;
        // Averages a square of factor by factor pixels, for each of the four channels by itself.
        for (int i = 0; i < factor * factor; ++i) {
          int column = x * factor + i % factor, row = y * factor + i / factor;
          sum += picture.rgba[size_t(row * picture.width + column) * 4 + size_t(part)];
        }
        small.rgba.push_back(uint8_t(sum / (factor * factor)));
      }
  return small;
}

}  // namespace

void ContactSheet::Add(std::string caption, const Pixels& picture) {
  thumbnails.push_back({std::move(caption), Shrink(picture)});
}

Pixels ContactSheet::Draw() const {
  Vec2 cell{float(thumbnails[0].picture.width),
            float(thumbnails[0].picture.height + kCaptionHeight)};
  // Makes the sheet roughly square: six cells of 360 x 680 give the root of 11.3, rounded up to 4
  // columns, and so 2 rows.
  float columns = std::ceil(std::sqrt(float(thumbnails.size()) * cell.y / cell.x));
  Vec2 size{columns * cell.x, std::ceil(float(thumbnails.size()) / columns) * cell.y};
  auto paper = MakeOffscreen(int(size.x), int(size.y));
  // Checked before the scene is cleared, so a failure leaves the current one in place.
  if (!paper) return {};
  Scene::Clear();
  Screen::Resize(size);
  // Turns pixels into the canvas's units, so it must be read after the resize.
  float unit = 1 / Screen::PixelScale();
  Node* sheet = Node::Make("sheet");
  sheet->Add<Canvas>();
  auto* grid = sheet->Add<Layouts::Grid>();
  grid->SetCell(cell * unit);
  for (auto& [caption, picture] : thumbnails) {
    Node* place = Node::Make(caption, sheet);
    place->MakeRect();
    Node* shown = Node::Make("picture", place);
    shown->Stretch(0, kCaptionHeight * unit);
    auto texture = std::make_shared<Texture>();
    texture->width = picture.width;
    texture->height = picture.height;
    texture->pixels = picture.rgba;
    shown->Add<RawImage>()->SetTexture(texture);
    Node* below = Node::Make("caption", place);
    below->Stretch(0, 0, 0, float(picture.height) * unit);
    auto* text = below->Add<Text>();
    // In a cell of 360 pixels, 40 letters get size 15, while 20 letters would fit at 30 and are
    // held to 20.
    float fittingSize = cell.x / (kLetterWidth * float(caption.size()));
    text->SetFontSize(std::min(kCaptionHeight / 2.f, fittingSize) * unit);
    text->SetAlign(TextAlign::Center);
    text->SetText(caption);
  }
  Scene::Frame(0);
  return Display::Capture(*paper);
}

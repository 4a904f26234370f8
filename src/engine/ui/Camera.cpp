/*
 * Turns the scene into pictures, and screen points into touched graphics. Active cameras stand in
 * one list sorted by order. When the scene has changed, the draw step first fills the cameras'
 * target textures, then collects the other cameras into one list for the screen. While that list
 * lacks pictures it isn't presented, and the scene is touched again so that a later frame retries.
 * Draw and Capture share the painter, the lists and the incomplete state.
 */
#include "engine/ui/Camera.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/assets/Delivery.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/text/FontSet.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Screen.h"
#include "engine/ui/StrayTaps.h"
#include "engine/ui/Surround.h"

COMPONENT_SOURCE(Camera)

namespace {

std::vector<Camera*> cameras;  // by order
Renderer* renderer = nullptr;
Painter painter;
DrawList list, surround;
bool isHighDefinition = true;
bool keepsPicture = false;  // in this frame
bool isIncomplete = false;  // the last picture lacked some that it shows, so it isn't presented

// Holds what is drawn with fewer pixels than the screen has.
std::shared_ptr<Texture> smallPicture;
constexpr float kSmallPixelScale = 0.75f;  // of its pixels to a canvas unit
constexpr float kLargePixelScale = 0.95f;  // of a screen where that saves more than it costs

void ResizeSmallPicture() {
  if (!smallPicture) smallPicture = std::make_shared<Texture>();
  // A canvas of 1000 by 2000 units gets a texture of 750 by 1500 pixels.
  Vec2 size = Screen::Size() * kSmallPixelScale;
  smallPicture->width = int(size.x);
  smallPicture->height = int(size.y);
  smallPicture->target = true;
}

void ShowSmallPicture(DrawList& into) {
  into.Clear();
  auto [width, height] = into.size;
  uint32_t white = Color().Packed();
  // Each corner is x, y, then the texture's place: the bottom edge takes 1 and the top 0. The two
  // triangles share corners 0 and 2.
  into.vertices = {{0, 0, 0, 1, white},
                   {0, height, 0, 0, white},
                   {width, height, 1, 0, white},
                   {width, 0, 1, 1, white}};
  into.indices = {0, 1, 2, 0, 2, 3};
  into.calls = {{.texture = smallPicture.get(), .indexCount = 6}};
}

void SetIncomplete(bool value) {
  // OnWait hears changes only, not every frame that is still incomplete.
  if (std::exchange(isIncomplete, value) != value && Assets::OnWait) Assets::OnWait(value);
}

const bool drawing = [] {
  Scene::OnStep(Scene::Step::Draw, [] {
    // Returns before TakeChanged, so a change made during a kept or invisible frame stays noted
    // and is drawn later. The exchange limits KeepPicture to one frame.
    if (std::exchange(keepsPicture, false) || (renderer && !renderer->Visible())) return;
    if (renderer && Scene::TakeChanged()) Display::Draw();
    if (!isIncomplete) StrayTaps::NotePicture();
  });
  return true;
}();

void NoteSeenLayers() {
  // Without cameras Collect draws all layers, so all of them count as seen.
  Scene::seenLayers = cameras.empty() ? kAllLayers : 0;
  for (Camera* each : cameras) Scene::seenLayers |= each->LayerMask();
  Scene::Touch();
}

}  // namespace

Camera* Camera::Main() {
  for (Camera* each : cameras)
    if (each->main) return each;
  return nullptr;
}

void Camera::OnActivate() {
  // upper_bound puts a camera behind those of equal order, so of two with order 0 the one
  // activated later draws over the other.
  auto place = std::upper_bound(cameras.begin(), cameras.end(), this,
                                [](Camera* a, Camera* b) { return a->order < b->order; });
  cameras.insert(place, this);
  NoteSeenLayers();
}

void Camera::OnDeactivate() {
  std::erase(cameras, this);
  NoteSeenLayers();
}

float Camera::Size() const { return main ? Screen::Size().y / 2 / Screen::kWorldUnit : size; }

void Camera::SetSize(float value) {
  size = value;
  Scene::Touch();
}

void Camera::SetLayerMask(uint32_t value) {
  if (mask == value) return;
  mask = value;
  NoteSeenLayers();
}

void Camera::SetTarget(std::shared_ptr<Texture> value) {
  target = std::move(value);
  Scene::Touch();
}

Vec2 Camera::Area() const {
  return target ? Vec2{float(target->width), float(target->height)} : Screen::Size();
}

Affine Camera::View() const {
  Vec2 area = Area();
  // The main camera ignores size. For another, an area 1000 high and size 5 give a scale of 100;
  // with a width of 600 and the node at x = 3, the offset is 300 - 300 = 0, and the node lands at
  // 3 * 100 = 300, the middle.
  float scale = main ? Screen::kWorldUnit : area.y / (2 * size);
  Affine world = node->World();
  // Cameras of this game neither turn nor stretch.
  return {scale, 0, 0, scale, area.x / 2 - world.tx * scale, area.y / 2 - world.ty * scale};
}

Vec2 Camera::ViewportToWorld(Vec2 point) const { return ScreenToWorld(point * Area()); }

void Display::SetRenderer(Renderer* value) {
  renderer = value;
  isIncomplete = false;
  Scene::Touch();
}

Renderer* Display::GetRenderer() { return renderer; }

void Display::SetHighDefinition(bool value) {
  if (isHighDefinition == value) return;
  isHighDefinition = value;
  Scene::Touch();
}

void Display::KeepPicture() { keepsPicture = true; }

Routine Display::UntilSeen() {
  // Waits for at least one end of frame, so that changes made just before the call count too.
  do co_await EndOfFrame();
  while (isIncomplete || (renderer && !renderer->Visible()));
  co_await NextFrame();  // the clock says only then how long the picture has taken
}

void Display::Draw() {
  if (!renderer) return;
  Draw(*renderer, false);
  if (!isIncomplete) return renderer->Present();
  Scene::Touch();
}

Pixels Display::Capture(Renderer& to) {
  Draw(to, true);
  Scene::Touch();  // this picture is never presented, so the next frame is redrawn
  return to.Read();
}

void Display::Draw(Renderer& to, bool complete) {
  Fonts().SetPixelScale(Screen::PixelScale());
  Fonts().Tidy();
  auto draw = [&](Texture* target) {
    Assets::Prepare(list, complete);
    to.Draw(list, target);
  };
  // Targets are filled before the screen's list is drawn, so a texture that the screen shows holds
  // this pass's picture.
  for (Camera* each : cameras) {
    if (!each->target) continue;
    list.Clear();
    painter.Draw(Scene::Root(), each->View(), each->Area(), each->mask, list);
    draw(each->target.get());
  }
  list.Clear();
  Collect(list);
  // Also while the screen waits, since this stays in sight.
  bool hasSurround = Surround::Collect(surround);
  if (hasSurround) Assets::Prepare(surround, complete);
  bool lacksPictures = false;
  if (!complete && Assets::AwaitsPictures()) {
    Assets::Prepare(list);
    lacksPictures = !to.Load(list);
  }
  SetIncomplete(lacksPictures);
  // Leaves before anything is drawn to the screen; Draw sees isIncomplete and doesn't present.
  if (lacksPictures) return;
  if (complete || isHighDefinition || Screen::PixelScale() < kLargePixelScale) {
    smallPicture = nullptr;
  } else {
    ResizeSmallPicture();
    // The collected scene goes into the small picture first. Then the same list is refilled with
    // one rectangle showing it, which the last draw puts on the screen.
    draw(smallPicture.get());
    ShowSmallPicture(list);
  }
  // Set after ShowSmallPicture, which clears the list, so the surround isn't drawn into the small
  // picture.
  if (hasSurround) list.surround = &surround;
  draw(nullptr);
}

void Display::Collect(DrawList& into) {
  bool seen = false;
  for (Camera* each : cameras) {
    if (each->target) continue;
    painter.Draw(Scene::Root(), each->View(), Screen::Size(), each->mask, into);
    seen = true;
  }
  // Also reached when every camera has a target. View still follows a main camera, but the mask is
  // all layers.
  if (!seen) painter.Draw(Scene::Root(), View(), Screen::Size(), kAllLayers, into);
}

Graphic* Display::Touched(Vec2 screenPoint) {
  Vec2 size = Screen::Size();
  if (!Rect{0, 0, size.x, size.y}.Contains(screenPoint)) return nullptr;
  Layout::Finish();
  Camera* main = Camera::Main();
  // Touches go by the main camera's view and mask alone, whatever the other cameras draw.
  return painter.Touch(Scene::Root(), View(), screenPoint, main ? main->mask : kAllLayers);
}

Affine Display::View() {
  if (Camera* main = Camera::Main()) return main->View();
  // Without a camera the world's origin is the middle of the screen.
  Vec2 middle = Screen::Size() / 2;
  return {Screen::kWorldUnit, 0, 0, Screen::kWorldUnit, middle.x, middle.y};
}

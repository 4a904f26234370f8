#include "ui/support/UGUITool.h"

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Screen.h"
#include "foundation/utils/Localize.h"
#include "ui/UIManager.h"

namespace UGUITool {

namespace {

constexpr double kLongestClick = 0.2;

Affine ViewOf(const Camera* camera) { return camera ? camera->View() : Display::View(); }

std::array<Vec2, 4> MapCorners(const Node* rect, const Affine& fromWorld) {
  if (!rect) return {};
  Rect area = rect->LocalRect();
  Affine map = fromWorld * rect->World();
  return {map * area.Min(), map * Vec2{area.x, area.Top()}, map * area.Max(),
          map * Vec2{area.Right(), area.y}};
}

Rect RectBetween(Vec2 min, Vec2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }

Rect MapRect(const Node* rect, const Affine& fromWorld) {
  auto corners = MapCorners(rect, fromWorld);
  return RectBetween(corners[0], corners[2]);
}

// `edge` is 0 for the left or lower one, 1 for the right or upper one.
void PlaceAtEdge(Node* rect, int axis, float edge, float inset, float size) {
  Vec2 min = rect->AnchorMin(), max = rect->AnchorMax(), place = rect->AnchoredPosition();
  min[axis] = max[axis] = edge;
  place[axis] = (edge == 0 ? inset : -inset - size) + size * rect->Pivot()[axis];
  rect->SetAnchors(min, max);
  rect->SetSize(axis, size);
  rect->SetAnchoredPosition(place);
}

}  // namespace

void SetAnchoredPositionX(Node* rect, float x) {
  rect->SetAnchoredPosition({x, rect->AnchoredPosition().y});
}

void SetAnchoredPositionY(Node* rect, float y) {
  rect->SetAnchoredPosition({rect->AnchoredPosition().x, y});
}

void SetAnchoredPositionOffsetX(Node* rect, float x) {
  rect->SetAnchoredPosition(rect->AnchoredPosition() + Vec2{x, 0});
}

void SetAnchoredPositionOffsetY(Node* rect, float y) {
  rect->SetAnchoredPosition(rect->AnchoredPosition() + Vec2{0, y});
}

void SetAnchoredRotate(Node* rect, float degrees) {
  rect->SetLocalRotation(rect->Turn() + degrees);
}

void SetMarginTop(Node* rect, float inset, float size) { PlaceAtEdge(rect, 1, 1, inset, size); }
void SetMarginBottom(Node* rect, float inset, float size) { PlaceAtEdge(rect, 1, 0, inset, size); }
void SetMarginLeft(Node* rect, float inset, float size) { PlaceAtEdge(rect, 0, 0, inset, size); }
void SetMarginRight(Node* rect, float inset, float size) { PlaceAtEdge(rect, 0, 1, inset, size); }

void SetMargin(Node* rect, float top, float bottom, float left, float right, float size) {
  SetMarginTop(rect, top, size);
  SetMarginBottom(rect, bottom, size);
  SetMarginLeft(rect, left, size);
  SetMarginRight(rect, right, size);
}

void SetAnchorsHorizontalStrength(Node* rect) { rect->SetAnchors({0, 0.5f}, {1, 0.5f}); }
void SetAnchorsVerticalStrength(Node* rect) { rect->SetAnchors({0.5f, 0}, {0.5f, 1}); }
void SetAnchorsMiddle(Node* rect) { rect->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f}); }

void SetWidthAndHeight(Node* rect, float width, float height, float scaleFactor) {
  rect->SetSize(Vec2{width, height} / scaleFactor);
}

void FullScreen(Node* rect) { rect->SetSizeDelta(Screen::Size()); }

void SetNativeSize(Node* rect, const SpriteRef& sprite) {
  if (!rect || !sprite) return;
  rect->SetAnchors(rect->AnchorMin(), rect->AnchorMin());
  rect->SetSizeDelta(sprite->size);
}

void Zoom(const Node* container, Node* rect, float width, float height) {
  Vec2 room = container->Size(), size{width, height};
  if (size.x > room.x) size = size * (room.x / size.x);
  if (size.y > room.y) size = size * (room.y / size.y);
  SetAnchorsMiddle(rect);
  rect->SetSize(size);
}

void FitInParent(const Node* parent, Node* rect, const Texture& texture) {
  Vec2 room = parent->Size(), size{float(texture.width), float(texture.height)};
  rect->SetSizeDelta(size * std::min(room.x / size.x, room.y / size.y));
}

Vec2 GetParentSize(const Node* rect) {
  Node* parent = rect->Parent();
  return parent && parent->HasRect() ? parent->Size() : Vec2();
}

Rect CalculateBounds(const Node* container, const Node* child) {
  auto corners = MapCorners(child, container->World().Inverse());
  Vec2 min = corners[0], max = corners[0];
  for (Vec2 each : corners) {
    min = {std::min(min.x, each.x), std::min(min.y, each.y)};
    max = {std::max(max.x, each.x), std::max(max.y, each.y)};
  }
  return RectBetween(min, max);
}

Rect GetCanvasRect(const Node* rect, const Canvas* canvas) {
  return canvas ? MapRect(rect, canvas->node->World().Inverse()) : Rect();
}

Rect GetWorldArea(const Node* rect) { return MapRect(rect, {}); }

std::array<Vec2, 4> GetScreenCorners(const Node* rect, const Camera* camera) {
  return MapCorners(rect, ViewOf(camera));
}

Rect GetScreenRect(const Node* rect, const Camera* camera) { return MapRect(rect, ViewOf(camera)); }

Vec2 ScreenPointToLocal(const Node* rect, Vec2 point, const Camera* camera) {
  return rect->ToLocal(ViewOf(camera).Inverse() * point);
}

Rect PixelAdjustRect(const Node* rect) {
  auto snap = [rect](Vec2 point) {
    Vec2 pixel = point * Screen::PixelScale();
    pixel = {std::round(pixel.x), std::round(pixel.y)};
    return ScreenPointToLocal(rect, pixel / Screen::PixelScale());
  };
  Rect onScreen = GetScreenRect(rect);
  return RectBetween(snap(onScreen.Min()), snap(onScreen.Max()));
}

bool WithInScreen(Vec3 world, const Camera* camera) {
  if (!camera) camera = Camera::Main();
  if (!camera || world.z <= camera->node->Position().z) return false;
  Vec2 point = camera->WorldToScreen(world), size = Screen::Size();
  return point.x >= 0 && point.x <= size.x && point.y >= 0 && point.y <= size.y;
}

std::array<Vec3, 4> GetCameraFovPositionByDistance(const Camera* camera, float fieldOfView,
                                                   float distance) {
  float up = std::tan(fieldOfView / 2 * kPi / 180) * distance;
  float right = up * camera->Area().x / camera->Area().y;
  Affine turn = Affine::Make({}, camera->node->LocalRotation(), {1, 1});
  auto corner = [&](float x, float y) {
    return camera->node->Position() + Vec3(turn * Vec2{x, y}, distance);
  };
  return {corner(-right, up), corner(right, up), corner(-right, -up), corner(right, -up)};
}

Canvas* FindRootCanvas(const Node* node) {
  if (!node) node = UIManager::Instance().UIRoot.Get();
  Canvas* topmost = nullptr;
  for (; node; node = node->Parent())
    if (auto* canvas = node->Get<Canvas>()) topmost = canvas;
  return topmost;
}

Color GetLocalPixel(const Node* rect, Vec2 point, const Pixels& picture) {
  if (picture.rgba.empty()) return {};
  Vec2 size = rect->SizeDelta();
  auto place = [&](int axis, int pixels) {
    return std::clamp(int(float(pixels) / size[axis] * (point[axis] + size[axis] / 2)), 0,
                      pixels - 1);
  };
  int x = place(0, picture.width), row = picture.height - 1 - place(1, picture.height);
  const uint8_t* rgba = &picture.rgba[size_t(row * picture.width + x) * 4];
  return Color{float(rgba[0]), float(rgba[1]), float(rgba[2]), float(rgba[3])} * (1.f / 255);
}

Pixels CaptureScreenRect(const Node* rect, const Camera* camera) {
  Renderer* renderer = Display::GetRenderer();
  if (!rect || !renderer) return {1, 1, {255, 255, 255, 255}};
  Display::Capture(*renderer);
  Pixels picture = renderer->Read(GetScreenRect(rect, camera));
  for (size_t alpha = 3; alpha < picture.rgba.size(); alpha += 4) picture.rgba[alpha] = 255;
  return picture;
}

Pixels ConvertTexture2D(Texture& target) {
  Renderer* renderer = Display::GetRenderer();
  return renderer ? renderer->ReadTarget(target) : Pixels();
}

std::string TrimFilePrefix(std::string path) {
  constexpr std::string_view prefix = "file://";
  for (size_t at; (at = path.find(prefix)) != std::string::npos;) path.erase(at, prefix.size());
  return path;
}

std::string ReplaceFileName(std::string_view path, std::string_view newFileName) {
  std::string folder(path.substr(0, path.rfind('/') + 1));
  return folder.append(newFileName) + std::filesystem::path(path).extension().string();
}

bool IsPointerOverUI() { return !Pointer::Fingers().empty() && Pointer::OverUI(); }

bool IsPointerClick() {
  auto& fingers = Pointer::Fingers();
  return !fingers.empty() && fingers[0].ended && Time::Real() - fingers[0].since < kLongestClick;
}

std::string OverflowFormat(std::string_view text, int32_t size) {
  if (int64_t(Utf8::Length16(text)) <= size) return std::string(text);
  size_t kept = 0;
  float width = 0;
  while (kept < text.size()) {
    char32_t character = Utf8::Next(text, kept);
    width += character > 0xFFFF ? 2 : character > 0xFF ? 1 : 0.5f;
    if (width >= float(size)) break;
  }
  return std::string(text.substr(0, kept)) +
         (kept < text.size() ? Localize("Common/ellipsis") : "");
}

}  // namespace UGUITool

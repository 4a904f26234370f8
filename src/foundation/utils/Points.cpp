/*
 * Parses points, converts them between world, screen and canvas, and keeps nodes within the
 * screen. The conversions through the main camera need one to exist, as they use it without a
 * check.
 */
#include "foundation/utils/Points.h"

#include <algorithm>

#include "engine/base/Utf8.h"
#include "engine/scene/Node.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"

Vec3 Utils::ToVector3(std::string_view text) {
  text = Utf8::Trim(text);
  for (char bracket : {'(', ')'}) {
    while (text.starts_with(bracket)) text.remove_prefix(1);
    while (text.ends_with(bracket)) text.remove_suffix(1);
  }
  auto parts = Utf8::Split(text, ',');
  Vec3 point;
  bool read = parts.size() == 3 && Utf8::ParseNumber(parts[0], point.x) &&
              Utf8::ParseNumber(parts[1], point.y) && Utf8::ParseNumber(parts[2], point.z);
  // Points that were read only in part are dropped as a whole.
  return read ? point : Vec3();
}

Vec3 Utils::ToScreenPoint(Vec3 world) {
  Camera* camera = Camera::Main();
  return {camera->WorldToScreen(world), world.z - camera->node->Position().z};
}

Vec3 Utils::ToWorldPoint(Vec2 screen, float z) {
  Camera* camera = Camera::Main();
  return {camera->ScreenToWorld(screen), camera->node->Position().z + z};
}

Vec2 Utils::WorldToScreenPoint(const Canvas* canvas, Vec2 world) {
  return canvas->node->ToLocal(world);
}

Rect Utils::GetSize(const Node* node) { return node->LocalRect(); }

void Utils::FixInScreen(Node* node) {
  Vec2 room = (Screen::Size() - node->Size()) / 2, place = node->AnchoredPosition();
  // The room is how far a centred node can move: on a screen 1000 wide, a node of 200 has 400, so
  // 450 becomes 400. For a node larger than the screen the room is negative, and the outer max
  // wins, so its lower edge on that axis meets the screen's. std::clamp doesn't allow such bounds.
  for (int axis : {0, 1}) place[axis] = std::max(-room[axis], std::min(place[axis], room[axis]));
  node->SetAnchoredPosition(place);
}

float Utils::Vector3InverseLerp(Vec3 a, Vec3 b, Vec3 point) {
  auto dot = [](Vec3 u, Vec3 v) { return u.x * v.x + u.y * v.y + u.z * v.z; };
  // Projects the point onto the line, so an offset to the side doesn't count: from (0,0,0) to
  // (4,0,0), the point (1,5,0) gives 4 / 16 = 0.25. The ends must differ, or this divides by zero.
  return dot(point - a, b - a) / dot(b - a, b - a);
}

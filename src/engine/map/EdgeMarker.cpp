#include "engine/map/EdgeMarker.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Node.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Screen.h"

void EdgeMarker::OnLateFrame() {
  Camera* eye = camera ? camera.Get() : Camera::Main();
  if (!arrow) return;
  Vec2 screen = Screen::Size(), room = screen / 2 - Vec2{margin, margin};
  Vec2 away = target && eye ? eye->WorldToScreen(target->Position()) - screen / 2 : Vec2();
  float beyond = std::max(std::abs(away.x) / room.x, std::abs(away.y) / room.y);
  bool hidden = std::abs(away.x) > screen.x / 2 || std::abs(away.y) > screen.y / 2;
  arrow->SetActive(hidden);
  if (!hidden) return;
  arrow->SetAnchoredPosition(away / beyond);
  arrow->SetLocalRotation(std::atan2(away.y, away.x) * 180 / kPi);
}

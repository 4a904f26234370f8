/*
 * Each late frame shows the arrow only while the target's place on the screen is out of view;
 * without a target or camera that place is the screen's middle, so the arrow hides.
 */
#include "engine/map/EdgeMarker.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Node.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Screen.h"

COMPONENT_SOURCE(EdgeMarker)

void EdgeMarker::OnLateFrame() {
  Camera* eye = camera ? camera.Get() : Camera::Main();
  if (!arrow) return;
  Vec2 screen = Screen::Size();
  Vec2 place = target && eye ? eye->WorldToScreen(target->Position()) : screen / 2;
  bool hidden = !Rect{0, 0, screen.x, screen.y}.Contains(place);
  arrow->SetActive(hidden);
  if (!hidden) return;
  Rect frame = node->LocalRect();
  Vec2 away = node->ToLocal(Display::View().Inverse() * place) - frame.Center();
  // Dividing by this puts the arrow on the frame's border: at 200 by 100, away (300, 50) gives 3
  // and the point (100, 16.7).
  float beyond = std::max(std::abs(away.x) / frame.width, std::abs(away.y) / frame.height) * 2;
  arrow->SetAnchoredPosition(away / beyond);
  arrow->SetLocalRotation(std::atan2(away.y, away.x) * 180 / kPi);
}

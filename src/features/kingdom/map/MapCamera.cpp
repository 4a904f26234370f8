#include "features/kingdom/map/MapCamera.h"

#include "engine/ui/Screen.h"
#include "features/kingdom/map/MapGestures.h"

COMPONENT_SOURCE(MapCamera)
COMPONENT_SOURCE(DKMinimapCamera)

namespace {

constexpr float kGlideTime = 0.5f, kMinimapMinSize = 18;
// The sea that a glide shows, as much as lies under the screen's controls, and the sea that a drag
// can reach, so that every building can be moved clear of its own panel.
constexpr Vec2 kNearSea{2.5f, 4.2f}, kFarSea{4, 10.5f};
constexpr float kBuildingReach = 3.6f;  // from its middle down to the end of its label, at most
constexpr float kBuildingRise = 3;      // from its middle up to the head of who stands on it
constexpr float kOverviewHead = 104, kOverviewFoot = 128;  // heights of the overview's rows
constexpr Vec2 kHalfTile{1, 1.4f};                         // from a cell's middle to its edges
constexpr float kRoomBeside = 3;  // for half a building and the buttons at the screen's side

Rect Widen(const Rect& area, Vec2 by) {
  return {area.x - by.x, area.y - by.y, area.width + 2 * by.x, area.height + 2 * by.y};
}

// Moves a view so that it lies inside an area, or in its middle where it is too large for that.
Vec2 ClampView(Vec2 centre, Vec2 halfSize, const Rect& area) {
  for (int axis : {0, 1}) {
    float room = std::max(area.Size()[axis] / 2 - halfSize[axis], 0.f);
    centre[axis] = std::clamp(centre[axis], area.Center()[axis] - room, area.Center()[axis] + room);
  }
  return centre;
}

}  // namespace

void MapCamera::Init(const Rect& land) {
  island = Widen(land, kHalfTile);
  edges = Widen(land, kFarSea);
  shore = Widen(land, kNearSea);
  camera = node->Get<Camera>();
  drag = node->Get<DragTranslate>();
  pinch = node->Get<PinchScale>();
  drag->TargetCamera = pinch->TargetCamera = camera;
  drag->DragCallback = [this] { MoveTo(KeepInside(node->Position())); };
  pinch->PinchCondition = [this](float ratio) { return PinchCondition(ratio); };
  pinch->PinchCallback = [this] {
    float size =
        std::clamp(camera->Size(), BIG_MAP_CAMERA_ORTHOGRAPHIC_SIZE, MAX_CAMERA_ORTHOGRAPHIC_SIZE);
    if (size != camera->Size()) camera->SetSize(size);
  };
  MoveTo(edges.Center());
  SetOverview(false);
}

void MapCamera::FocusCamera(Vec2 target, std::function<void()> onStart,
                            std::function<void()> onComplete) {
  GlideTo(ClampView(target, HalfView(), shore));
  glide.OnStart(std::move(onStart)).OnComplete(std::move(onComplete));
}

void MapCamera::ShowBetween(float headHeight, float panelHeight, Vec2 building) {
  Vec2 place = glide.Running() ? glideEnd : Vec2(node->Position());
  Vec2 view = HalfView(), target = place;
  float unitsPerPixel = 2 * view.y / camera->Area().y;
  float lowest = building.y + kBuildingRise - view.y + headHeight * unitsPerPixel;
  float highest = building.y - kBuildingReach + view.y - panelHeight * unitsPerPixel;
  target.y = std::min(std::max(place.y, lowest), highest);
  float aside = std::max(view.x - kRoomBeside, 0.f);
  target.x = std::clamp(place.x, building.x - aside, building.x + aside);
  if (target != place) GlideTo(KeepInside(target));
}

void MapCamera::GlideTo(Vec2 position) {
  glide.Stop();
  glideEnd = position;
  glide = Tween::Position(node, position, kGlideTime).Ease(Ease::InOutSine);
}

void MapCamera::SetOverview(bool on) {
  drag->SetEnabled(!on);
  pinch->SetEnabled(!on);
  camera->SetLayerMask(on ? MaskOf(RenderLayer::Minimap) | MaskOf(RenderLayer::MapBackground)
                          : MaskOf(RenderLayer::Bigmap));
  if (!on) return camera->SetSize(BIG_MAP_CAMERA_ORTHOGRAPHIC_SIZE);
  glide.Stop();
  Rect room = Screen::SafeArea();
  room.y += kOverviewFoot;
  room.height -= kOverviewFoot + kOverviewHead;
  float unitsPerPixel = std::max(island.width / room.width, island.height / room.height);
  Vec2 middle = camera->Area() / 2;
  camera->SetSize(middle.y * unitsPerPixel);
  MoveTo(island.Center() + (middle - room.Center()) * unitsPerPixel);
}

// Zooming out goes on only while the map overflows the view in both directions.
bool MapCamera::PinchCondition(float ratio) const {
  Vec2 view = HalfView() * 2;
  return ratio > 1 || (view.x < edges.width && view.y < edges.height);
}

Vec2 MapCamera::HalfView() const { return camera->Area() * (camera->Size() / camera->Area().y); }

Vec2 MapCamera::KeepInside(Vec2 position) const { return ClampView(position, HalfView(), edges); }

void MapCamera::MoveTo(Vec2 position) {
  if (Vec2(node->Position()) != position) node->SetPosition(position);
}

void DKMinimapCamera::OnLateFrame() {
  auto* camera = node->Get<Camera>();
  float zoom = (bigMapCamera->Size() - BIG_MAP_CAMERA_ORTHOGRAPHIC_SIZE) /
               (MAX_CAMERA_ORTHOGRAPHIC_SIZE - BIG_MAP_CAMERA_ORTHOGRAPHIC_SIZE);
  float size =
      Lerp(kMinimapMinSize, MAX_MINIMAP_CAMERA_ORTHOGRAPHIC_SIZE, std::clamp(zoom, 0.f, 1.f));
  if (size != camera->Size()) camera->SetSize(size);

  Rect local = minimapBackground->LocalRect();
  Vec2 min = minimapBackground->ToWorld(local.Min()), max = minimapBackground->ToWorld(local.Max());
  Vec2 place = ClampView(bigMapCamera->node->Position(), camera->Area() * (size / camera->Area().y),
                         {min.x, min.y, max.x - min.x, max.y - min.y});
  if (Vec2(node->Position()) != place) node->SetPosition(place);
}

#pragma once

#include <functional>

#include "engine/anim/Tween.h"
#include "engine/ui/Camera.h"

class DragTranslate;
class PinchScale;

// Sizes of the cameras: half of the height that they see, in world units.
constexpr float BIG_MAP_CAMERA_ORTHOGRAPHIC_SIZE = 10, MAX_CAMERA_ORTHOGRAPHIC_SIZE = 24,
                MAX_MINIMAP_CAMERA_ORTHOGRAPHIC_SIZE = 35;

// Keeps the big map's camera within its edges and its zoom, and switches it to the overview.
class MapCamera : public Component {
  COMPONENT(MapCamera, Component)
 public:
  // `land` spans the middles of the outermost cells.
  void Init(const Rect& land);
  // What a drag can bring into view.
  const Rect& Edges() const { return edges; }

  void FocusCamera(Vec2 target, std::function<void()> onStart, std::function<void()> onComplete);
  // Moves the view so that a building lies whole between what covers the screen's top and bottom,
  // if it doesn't yet.
  void ShowBetween(float headHeight, float panelHeight, Vec2 building);
  // Shows the whole island between the overview's rows, or ends that.
  void SetOverview(bool on);

 private:
  bool PinchCondition(float ratio) const;
  Vec2 HalfView() const;
  void GlideTo(Vec2 position);
  Vec2 KeepInside(Vec2 position) const;
  void MoveTo(Vec2 position);

  Ref<Camera> camera;
  Ref<DragTranslate> drag;
  Ref<PinchScale> pinch;
  Rect island, edges, shore;
  Tween glide;
  Vec2 glideEnd;
};

// Makes the minimap's camera follow the big map's place and zoom, within the minimap's background.
class DKMinimapCamera : public Component {
  COMPONENT(DKMinimapCamera, Component, bigMapCamera, minimapBackground)
 protected:
  void OnLateFrame() override;

 private:
  Ref<Camera> bigMapCamera;
  Ref<Node> minimapBackground;
};

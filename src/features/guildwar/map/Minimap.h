#pragma once

#include "engine/base/Cell.h"
#include "engine/map/HexGrid.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Element.h"

class FingerTap;

// A building's icon on the minimap.
class DKMinimapItem : public Component {
  COMPONENT(DKMinimapItem, Component)
 public:
  void Init(Cell cell) { Position = cell; }
  bool CheckOnClick(Vec2 worldPoint) const;

  Cell Position;
};

// The minimap's icons and the player's place on it. In the overview a tap on an icon offers "go".
class Minimap : public ElementHost {
  COMPONENT(Minimap, ElementHost)
 public:
  void Init(Camera* bigMapCamera, FingerTap* fingerTap);
  void SetIsMiniMap(bool on);
  bool IsMiniMap() const { return isMiniMap; }
  // Marks the building on which the player stands.
  void UpdateMinimapIndicator();

 private:
  void HandleTap(Vec2 worldPoint);

  Element<Node> icons{this, "Icons"}, indicator{this, "Minimap Indicator"};
  Element<SpriteRenderer> goBtn{this, "GoBtn"};
  Cell currentPosition;
  double lastTapTime = -1;
  bool isMiniMap = false;
};

// The frame on the minimap around what the big map's camera sees.
class MinimapViewport : public Component {
  COMPONENT(MinimapViewport, Component, mainCamera)
 protected:
  void OnLateFrame() override;

 private:
  Ref<Camera> mainCamera;
};

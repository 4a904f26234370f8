#pragma once

#include "engine/map/HexGrid.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Element.h"
#include "records/guild/HexMap.h"

class FingerTap;

// A building's icon on the minimap.
class DKMinimapItem : public SpriteRenderer {
  COMPONENT(DKMinimapItem, SpriteRenderer, disc)
 public:
  void Init(std::string_view picture);
  bool CheckOnClick(Vec2 worldPoint) const;
  // The icon hides the building's cells, so it takes their colour. An empty id is no owner.
  void ShowOwner(const std::string& unionId);
  Color OwnerColour() const { return ownerColour; }

 protected:
  void PaintFree(Painter& painter) override;

 private:
  SpriteRef disc;
  Color ownerColour;
};

// The minimap's icons and the player's place on it. In the overview a tap on an icon offers "go".
class Minimap : public ElementHost {
  COMPONENT(Minimap, ElementHost)
 public:
  void Init(Camera* bigMapCamera, FingerTap* fingerTap);
  void SetIsMiniMap(bool on);
  bool IsMiniMap() const { return isMiniMap; }
  void ShowOwner(Cell building, const std::string& unionId);
  // Marks the building on which the player stands.
  void UpdateMinimapIndicator();

 private:
  void HandleTap(Vec2 worldPoint);

  Element<Node> icons{this, "Icons"}, indicator{this, "Minimap Indicator"};
  Element<SpriteRenderer> goBtn{this, "GoBtn"};
  std::unordered_map<Cell, Ref<DKMinimapItem>> items;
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

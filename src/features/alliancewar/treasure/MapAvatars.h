#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

struct TreasureCollectPlayerInfor;

// A player on the treasure map, who walks toward a target for as long as that lies on the map.
class TreasureMapAvatar : public ElementHost {
  COMPONENT_BASE(TreasureMapAvatar, ElementHost, moveSpeed)
 public:
  // From 0.5 to 1.5 in tenths; the strongest player is the largest.
  static float ScaleOf(int64_t battleValue, int64_t maxPower);

  void UpdateScale(int64_t maxPower);

 protected:
  void OnFrame() override { Step(); }
  void Step();
  // Puts the avatar where the record says, at once.
  void SetPos(const TreasureCollectPlayerInfor& player);
  void SetPower(int64_t battleValue, int64_t maxPower);
  void ShowFace(const std::string& name, int32_t avatar, int32_t roleType);

  Vec2 targetPosition;
  Element<Image> backgroundImage{this, "backgroundImage"};
  Element<Text> nameText{this, "nameText"};

 private:
  float moveSpeed = 500;
  int64_t combatPower = 0;
  Element<Image> iconAvatar{this, "iconAvatar"};
};

class PlayerMovement : public TreasureMapAvatar {
  COMPONENT(PlayerMovement, TreasureMapAvatar)
 public:
  // The records place the avatar until a tap sends it off, and again after a refused walk.
  void UpdateFrom(const TreasureCollectPlayerInfor& player, int64_t maxPower);
  // Tells the server and sets out. A place outside the map only stops the avatar.
  void WalkTo(Vec2 place);

 protected:
  void OnCreate() override;

 private:
  bool hasSetOut = false;
};

class OtherPlayerMovement : public TreasureMapAvatar {
  COMPONENT(OtherPlayerMovement, TreasureMapAvatar, opponentCell, opponentColor)
 public:
  void Init(const TreasureCollectPlayerInfor& player, int64_t maxPower);
  void MoveTo(float x, float y);

 private:
  SpriteRef opponentCell;
  Color opponentColor;
};

// The ground of the map. It gets only the touches that no control and no other screen takes.
class TreasureGround : public Component {
  COMPONENT(TreasureGround, Component, player)
 protected:
  void OnPointerDown(PointerEvent& event) override;

 private:
  Ref<PlayerMovement> player;
};

#pragma once

#include <optional>
#include <vector>

#include "engine/map/WorldGraphics.h"
#include "engine/scene/Pool.h"
#include "records/guild/GuildWarMap.h"

// A row of arrowheads that ends at its node and points along the node's x axis.
class MarchArrow : public WorldGraphic {
  COMPONENT(MarchArrow, WorldGraphic, sprite, step)
 public:
  void SetLength(float value);  // in the node's units

 protected:
  void PaintFree(Painter& painter) override;

 private:
  SpriteRef sprite;
  float step = 60, length = 0;
  std::vector<Vertex> vertices;  // of the longest row so far, from its end
  Color builtColour;
};

namespace DezariDozeror::DTO {

// One march as it is drawn.
struct MovingDynamicData {
  explicit MovingDynamicData(const Ptr<PlayerStatus>& status);

  const std::string& RoleId() const { return PlayerMovingData->RoleId; }
  bool HasArrived() const { return currentPosition == WTo; }
  // Takes over a further acceleration. The marker stays where it is.
  void UpdateAttributes(const Ptr<PlayerStatus>& status);
  void UpdatePosition(float seconds);

  Ptr<PlayerStatus> PlayerMovingData;
  size_t roleHash = 0;  // each status looks for every player among the marches
  Vec2 WFrom, WTo, currentPosition;
  float originalSpeed = 0, currentSpeed = 0;  // world units a second
  bool IsAnim = false;                        // the marker is the whole figure
  Ref<Node> Icon;
  Ref<MarchArrow> Arrow;
};

}  // namespace DezariDozeror::DTO

// Draws a marker and an arrow for each player who is marching.
class MovingController : public Component {
  COMPONENT(MovingController, Component)
 public:
  using March = DezariDozeror::DTO::MovingDynamicData;

  // The one of the open map, or nullptr.
  static MovingController* Instance();

  void UpdateMoving(const DezariDozeror::DTO::MapStatus& status);
  // Shows or hides the marches of other guilds. They come back with the next status.
  void OnToggle(bool showsEnemies);
  void ClearMovingData();

  const std::vector<March>& Marches() const { return playersMovingData; }
  // Both return none unless a march of that player is drawn.
  const March* GetDynamicMovingData(const std::string& roleId) const;
  Ptr<DezariDozeror::DTO::PlayerStatus> GetPlayerMovingData(const std::string& roleId) const;
  // Returns nullptr unless the player's own march is drawn.
  Node* OwnMarchMarker() const;

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  void UpdateMovingData(const Ptr<DezariDozeror::DTO::PlayerStatus>& player);
  void NewMove(const Ptr<DezariDozeror::DTO::PlayerStatus>& player);
  static void Place(const March& march);
  void Release(const March& march);
  template <class Condition>
  void ReleaseIf(Condition condition);

  std::vector<March> playersMovingData;
  std::optional<Pool> playerIconPool, playerAnimationPool, arrowIconPool;
  bool isShowing = true;
};

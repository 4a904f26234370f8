#pragma once

#include <functional>
#include <memory>

#include "features/kingdom/WarEvents.h"
#include "features/kingdom/map/MapAvatar.h"
#include "features/kingdom/map/MapCamera.h"
#include "features/kingdom/map/MapController.h"
#include "features/kingdom/map/MapGestures.h"
#include "features/kingdom/map/Minimap.h"
#include "features/kingdom/map/MovingController.h"
#include "features/kingdom/map/ObjectiveDescription.h"

class EdgeMarker;

// All of the battle map that lies under the screen's controls: the island with its buildings,
// territory, labels, shields and marches, the player's icon with its arrow at the screen's edge,
// the minimap, and both cameras with their gestures and limits. A screen needs no more than this:
//
//   world = GuildWarWorld::Create();  // and world->node->Destroy() when it closes
//   world->ChangeGroup();             // after TileUtil::WatchGroup
//   world->ShowStatus(status);        // with each reply to DKGetMapStatus
class GuildWarWorld : public ElementHost {
  COMPONENT(GuildWarWorld, ElementHost)
 public:
  // Makes the world at the top of the scene, and gives its grid to TileUtil::SetBigmap. The arrow
  // at the screen's edge is drawn over the controls, if they are given.
  static GuildWarWorld* Create(Node* controls = nullptr);

  // Clears all that belonged to the group that was watched.
  void ChangeGroup();
  // Changes what differs from the last status.
  void ShowStatus(const DezariDozeror::DTO::MapStatus& status);
  void ShowShields(bool onBases, bool onCentre);
  // Shows the player's icon over the building, or hides it for a march. Each status does so, too.
  void OnMove(bool isMoving);
  // The arrow at the screen's edge.
  void ShowIndicator(bool on);

  // A tap on the map outside the overview. The cell may be a path or the sea.
  std::function<void(Cell)> OnTap;

  // Glides to a point of the world in half a second, as far as the shore allows.
  void FocusCamera(Vec2 target, std::function<void()> onStart = {},
                   std::function<void()> onComplete = {});
  // Glides until what covers the screen's top and bottom leaves the building in sight.
  void ShowBetween(float headHeight, float panelHeight, Cell building);
  // The overview fills the screen with the minimap, where "go" raises
  // EVENT_DRAGON_KINGDOM_ON_CLICK_OBJECTIVE. Leaving it, or `false` at any time, shows the big map
  // at the closest zoom; a glide that is under way goes on.
  void SetOverview(bool on);
  // For a RawImage.
  const std::shared_ptr<Texture>& MinimapTexture() const { return minimapTexture; }

  Element<MapController> map{this, "BigMap"};          // selection, and the owners that are drawn
  Element<MovingController> marches{this, "Marches"};  // OnToggle, and the marches that are drawn
  Element<Camera> camera{this, "BigMapCamera"};

 protected:
  void OnFrame() override;
  void OnDestroy() override;

 private:
  void Build(Node* controls);
  void PlacePlayerIcon(Cell cell);

  Element<HexGrid> bigGrid{this, "BigMap"};
  Element<MapCamera> cameraControl{this, "BigMapCamera"};
  Element<FingerTap> fingerTap{this, "BigMapCamera"};
  Element<Camera> minimapCamera{this, "MiniMapCamera"};
  Element<Minimap> minimap{this, "MiniMap"};
  Element<MinimapViewport> viewport{this, "Viewport"};
  Element<DescriptionController> descriptions{this, "Labels"};
  Element<Node> baseShield{this, "Base Shield"}, darkShield{this, "Dark Shield"};
  Element<MapAvatar> playerIcon{this, "PlayerIcon"};
  Ref<EdgeMarker> indicator;
  std::shared_ptr<Texture> minimapTexture;
};

/*
 * Builds the war map's world and keeps its parts in step. Create makes the view and runs Build,
 * which must come before the other calls as it connects the cameras, minimap, taps and edge
 * marker. After that, ShowStatus passes a status to the parts, and OnFrame covers the moments
 * between two of them. The player's standing icon and marching marker take turns, and the edge
 * marker follows whichever is there.
 */
#include "features/kingdom/map/GuildWarWorld.h"

#include "data/DataManager.h"
#include "data/TileUtil.h"
#include "engine/map/EdgeMarker.h"
#include "engine/ui/Views.h"
#include "features/kingdom/map/TileView.h"
#include "records/Player.h"

COMPONENT_SOURCE(GuildWarWorld)

namespace {

constexpr Vec2 kMapPosition{100, 0};  // out of the main camera's sight
constexpr int kMinimapPixels = 256;

// Spans the middles of the outermost cells.
Rect FindLand() {
  // The reach is the greatest distance from the map's position on either side, so the area is
  // symmetrical around it. Cells from 8 left to 10 right give a reach of 10, hence an area from 90
  // to 110.
  Vec2 reach;
  for (auto& tile : HexMap::Get().Definitions()) {
    Vec2 away = TileUtil::CellToWorld(tile->position) - kMapPosition;
    reach = {std::max(reach.x, std::abs(away.x)), std::max(reach.y, std::abs(away.y))};
  }
  return {kMapPosition.x - reach.x, kMapPosition.y - reach.y, reach.x * 2, reach.y * 2};
}

bool IsOwnGroupWatched() { return TileUtil::CurrentGroupId() == TileUtil::MyGroupId(); }

}  // namespace

GuildWarWorld* GuildWarWorld::Create(Node* controls) {
  auto* world = Views::Make("GuildWarMapWorld")->Get<GuildWarWorld>();
  world->Build(controls);
  return world;
}

void GuildWarWorld::Build(Node* controls) {
  // The world must stand here before FindLand runs, which subtracts this position from the cells'
  // world positions.
  node->SetPosition(kMapPosition);
  TileUtil::SetBigmap(bigGrid);
  auto layer = [this](const char* name) { return node->Find(name)->Get<TileLayer>(); };
  PaintTerrain({layer("Surf Tilemap"), layer("Environment Tilemap"), layer("Obstacle Tilemap")});
  map->Init(layer("Minimap Tilemap"));
  for (auto& building : HexMap::Get().Buildings()) {
    // Shields are made for bases only. They share one parent, so ShowShields switches them
    // together.
    if (building.type != TileType::Base) continue;
    Views::Make("BaseShield", baseShield)
        ->SetPosition(TileUtil::GetObjectiveCenterPosition(building.top));
  }

  cameraControl->Init(FindLand());
  minimapTexture = std::make_shared<Texture>();
  minimapTexture->width = minimapTexture->height = kMinimapPixels;
  // Marks the texture as one that a camera draws into; the minimap camera gets it next, limited to
  // the two layers it should show.
  minimapTexture->target = true;
  minimapCamera->SetTarget(minimapTexture);
  minimapCamera->SetLayerMask(MaskOf(RenderLayer::Minimap) | MaskOf(RenderLayer::MapBackground));
  fingerTap->OnScreen.Add([this](Vec2 point) {
    // In the overview a tap isn't passed on as a choice of a cell. OnTap may also be unset.
    if (OnTap && !minimap->IsMiniMap()) OnTap(bigGrid->WorldToCell(camera->ScreenToWorld(point)));
  });
  minimap->Init(camera, fingerTap);
  map->OnOwnerDrawn = [this](Cell top, const std::string& unionId) {
    minimap->ShowOwner(top, unionId);
  };

  // The marker lives below the controls and not below this world's node, which is why OnDestroy
  // has to remove it.
  indicator = Views::Make("CanvasIndicator", controls)->Get<EdgeMarker>();
  indicator->SetCamera(camera.Get());
}

// Drops what belongs to the group shown before. The icon stays hidden until the next status or
// move places it again.
void GuildWarWorld::ChangeGroup() {
  marches->ClearMovingData();
  map->ChangeGroup();
  descriptions->ClearOwners();
  minimap->UpdateMinimapIndicator();
  playerIcon->node->SetActive(false);
}

void GuildWarWorld::ShowStatus(const DezariDozeror::DTO::MapStatus& status) {
  descriptions->UpdateDescription(status);
  map->UpdateMap(status);
  marches->UpdateMoving(status);
  minimap->UpdateMinimapIndicator();
  // OnMove reads the status held by TileUtil and not the argument, so that one must be up to date
  // before this call.
  OnMove(TileUtil::IsPlayerMoving());
}

void GuildWarWorld::ShowShields(bool onBases, bool onCentre) {
  baseShield->SetActive(onBases);
  darkShield->SetActive(onCentre);
}

void GuildWarWorld::OnMove(bool isMoving) {
  auto& status = TileUtil::MapStatus();
  // The icon stands for a player at rest in the player's own group. While another group is
  // watched, or before a status with the player's data has come, there is no place for it.
  if (isMoving || !status || !status->You || !IsOwnGroupWatched())
    playerIcon->node->SetActive(false);
  else
    PlacePlayerIcon(status->You->From);
}

void GuildWarWorld::PlacePlayerIcon(Cell cell) {
  playerIcon->node->SetPosition(TileUtil::GetObjectiveCenterPosition(cell) +
                                Vec2{0, TileUtil::FloatTileDistance()});
  // OnFrame may call this frame after frame. The position is set each time, but the avatar is
  // loaded only when the icon appears.
  if (playerIcon->node->ActiveSelf()) return;
  playerIcon->node->SetActive(true);
  playerIcon->Show({Player().RoleId, Player().UnionId, Player().ServerId});
}

void GuildWarWorld::OnFrame() {
  // The march ends up to a second before a status says so, and the player shouldn't vanish.
  if (TileUtil::IsPlayerMoving() && !marches->OwnMarchMarker() && !TileUtil::TileDict().empty() &&
      IsOwnGroupWatched() && TileUtil::MapStatus()->You->RemainingTime() <= 1)
    PlacePlayerIcon(TileUtil::PlayerCurrentDestination());
  if (!indicator) return;
  Node* standing = playerIcon->node->ActiveSelf() ? playerIcon->node : nullptr;
  Node* marching = marches->OwnMarchMarker();
  // A march takes precedence over the standing icon. With neither present the target is null.
  indicator->SetTarget(marching ? marching : standing);
}

void GuildWarWorld::OnDestroy() {
  if (indicator) indicator->node->Destroy();
}

void GuildWarWorld::ShowIndicator(bool on) {
  if (indicator) indicator->node->SetActive(on);
}

void GuildWarWorld::FocusCamera(Vec2 target, std::function<void()> onStart,
                                std::function<void()> onComplete) {
  cameraControl->FocusCamera(target, std::move(onStart), std::move(onComplete));
}

void GuildWarWorld::ShowBetween(float headHeight, float panelHeight, Cell building) {
  cameraControl->ShowBetween(headHeight, panelHeight,
                             TileUtil::GetObjectiveCenterPosition(building));
}

// The camera, the minimap and the viewport frame must switch together, since taps on cells depend
// on the minimap's state.
void GuildWarWorld::SetOverview(bool on) {
  cameraControl->SetOverview(on);
  minimap->SetIsMiniMap(on);
  viewport->node->SetActive(!on);
}

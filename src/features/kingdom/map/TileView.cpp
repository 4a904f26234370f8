/*
 * Converts cells to world points through the open map's grid, and fills in avatar pictures from
 * the configuration. The grid is shared state that has to be set before the conversions that name
 * no grid of their own. Distances between tiles are measured on it too, so they are 0 until it is
 * set.
 */
#include "features/kingdom/map/TileView.h"

#include <algorithm>

#include "data/TileUtil.h"
#include "engine/assets/Assets.h"
#include "engine/map/HexGrid.h"
#include "engine/scene/Node.h"
#include "features/avatars/RoleLooks.h"
#include "features/kingdom/map/MovingController.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Toasts.h"
#include "records/Profile.h"

namespace TileUtil {
namespace {

Ref<HexGrid> bigmap;

// Shows the picture for the player's class, if the list has one.
bool ShowPictureOfClass(SpriteRenderer* renderer, const List<std::string>& keys, size_t index) {
  // The result tells the caller whether the picture was really set, which decides on the steps
  // that depend on it.
  if (!renderer || index >= keys.size() || keys[index].empty()) return false;
  renderer->SetSprite(Assets::Sprite(keys[index]));
  return true;
}

}  // namespace

void SetBigmap(HexGrid* grid) { bigmap = grid; }

Vec2 CellToWorld(Cell cell, const HexGrid* grid) {
  if (!grid) grid = bigmap.Get();
  return grid ? grid->CellToWorld(cell) : Vec2{};
}

// Averages the world points of the building's cells: cells at (0, 0), (2, 0) and (1, 1.5) give (1,
// 0.5). The list of cells must not be empty, as its size is the divisor.
Vec2 GetObjectiveCenterPosition(Cell cell, const HexGrid* grid) {
  auto cells = GetNearbyBuildingTiles(cell);
  Vec2 sum;
  for (Cell each : cells) sum = sum + CellToWorld(each, grid);
  return sum / float(cells.size());
}

Vec2 VectorTileDistance() { return CellToWorld({1, 0}) - CellToWorld({0, 0}); }

float FloatTileDistance() { return VectorTileDistance().Length(); }

Vec2 PlayerWorldPosition() {
  auto* marches = MovingController::Instance();
  Node* marker = marches ? marches->OwnMarchMarker() : nullptr;
  // During a drawn march the marker is the more exact place, since the status names only a cell.
  return marker ? marker->ToWorld({}) : CellToWorld(PlayerCurrentPosition());
}

void ShowToast(Node* parent, const std::string& text, float duration) {
  Utils::ShowToastIn(parent, text, duration);
}

void UpdateIcon(const RoleDetailInfoData& profile, SpriteRenderer* background,
                SpriteRenderer* avatar, SpriteRenderer* frame) {
  size_t index = RoleIndex(profile.RoleType);
  auto& tables = ConfigManager::Instance();
  if (auto row = tables.Get<AppearanceConfig>(profile.Avatar))
    if (ShowPictureOfClass(avatar, row->Icon, index))
      ShowPictureOfClass(background, row->Border, index);
  if (auto row = tables.Get<AppearanceConfig>(profile.AvatarFrame))
    if (ShowPictureOfClass(frame, row->Icon, index)) frame->node->SetActive(true);
}

}  // namespace TileUtil

#pragma once

#include <string>

#include "engine/base/Cell.h"
#include "engine/base/Math.h"

class HexGrid;
class Node;
class SpriteRenderer;
struct RoleDetailInfoData;

// The open map in the scene, and the toasts and icons of the guild war's screens.
namespace TileUtil {

// Makes this the grid of world points, unless another is given. Without any grid, every cell lies
// at the origin.
void SetBigmap(HexGrid* grid);
Vec2 CellToWorld(Cell cell, const HexGrid* grid = nullptr);
Vec2 GetObjectiveCenterPosition(Cell cell, const HexGrid* grid = nullptr);
// The step from a cell to the next one in its row.
Vec2 VectorTileDistance();
float FloatTileDistance();
Vec2 PlayerWorldPosition();

void ShowToast(Node* parent, const std::string& text, float duration = 1);
// Shows a player's avatar. Any of the renderers may be absent.
void UpdateIcon(const RoleDetailInfoData& profile, SpriteRenderer* background,
                SpriteRenderer* avatar, SpriteRenderer* frame);

}  // namespace TileUtil

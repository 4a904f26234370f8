/*
 * Turns cells of a hexagonal grid into points and back, and paints a layer of sprites on them.
 * SetTile keeps the tiles in a dense list with an index by cell, and a change empties the strips.
 * The next PaintFree sorts the list if needed, renews the index and rebuilds strips and vertices.
 * Later paints reuse these until the layer moves against its grid.
 */
#include "engine/map/HexGrid.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Node.h"
#include "engine/ui/Painter.h"

COMPONENT_SOURCE(HexGrid)
COMPONENT_SOURCE(TileLayer)

Vec2 HexGrid::CellToLocal(Cell cell) const {
  // Works for negative rows too: -1 & 1 is 1, so row -1 is shifted.
  float shift = cell.y & 1 ? 0.5f : 0;
  return {(float(cell.x) + shift) * cellSize.x, float(cell.y) * cellSize.y * 0.75f};
}

Vec2 HexGrid::CellToWorld(Cell cell) const { return node->ToWorld(CellToLocal(cell)); }

Cell HexGrid::WorldToCell(Vec2 point) const {
  Vec2 at = node->ToLocal(point);
  // Rows of centres lie three quarters of a cell's height apart, so the nearest centre is in the
  // row just below the point or the one above. With cells of 1 by 1, (0.6, 0.5) gives row 0; the
  // squared distance is 0.41 to cell (1, 0) and 0.0725 to (0, 1), so (0, 1) wins.
  int32_t row = int32_t(std::floor(at.y / (cellSize.y * 0.75f)));
  // Among regular hexagons, the cell that holds a point is the one with the nearest centre.
  Cell nearest;
  float least = INFINITY;
  for (int32_t y = row; y <= row + 1; ++y) {
    int32_t x = int32_t(std::lround(at.x / cellSize.x - (y & 1 ? 0.5f : 0)));
    float distance = (CellToLocal({x, y}) - at).LengthSquared();
    if (distance < least) {
      least = distance;
      nearest = {x, y};
    }
  }
  return nearest;
}

void TileLayer::SetTile(Cell cell, SpriteRef sprite, Color tint) {
  auto found = places.find(Key(cell));
  if (found == places.end()) {
    if (!sprite) return;
    places[Key(cell)] = tiles.size();
    tiles.push_back({cell, std::move(sprite), tint});
    sorted = false;
  } else if (sprite) {
    Place& place = tiles[found->second];
    if (place.sprite == sprite && place.tint == tint) return;
    // The cell stays the same and so does the order, hence no new sorting.
    place.sprite = std::move(sprite);
    place.tint = tint;
  } else {
    // The last tile moves into the place of the removed one.
    size_t at = found->second;
    // Must come before the erase: when the removed tile is itself the last, this writes its own
    // entry, which then still goes.
    places[Key(tiles.back().cell)] = at;
    std::swap(tiles[at], tiles.back());
    tiles.pop_back();
    places.erase(Key(cell));
    sorted = false;
  }
  strips.clear();
  Changed();
}

SpriteRef TileLayer::Tile(Cell cell) const {
  auto found = places.find(Key(cell));
  return found == places.end() ? nullptr : tiles[found->second].sprite;
}

void TileLayer::PaintFree(Painter& painter) {
  auto* grid = node->GetInParents<HexGrid>();
  if (!grid) return;
  if (!std::exchange(sorted, true)) {
    std::sort(tiles.begin(), tiles.end(), [](const Place& a, const Place& b) {
      return a.cell.y != b.cell.y ? a.cell.y > b.cell.y : a.cell.x < b.cell.x;
    });
    // Sorting moved the tiles, and SetTile and Tile find them by these indices.
    for (size_t i = 0; i < tiles.size(); ++i) places[Key(tiles[i].cell)] = i;
  }
  float scale = 1 / FreeDrawing::Unit(*node);
  Affine fromGrid = Affine{scale, 0, 0, scale} * node->World().Inverse() * grid->node->World();
  // The vertices are stored relative to the layer, so they are compared with where the grid lies
  // and how large its cells are from there.
  Vec2 origin = fromGrid * Vec2(), step = fromGrid.Direction(grid->CellSize());
  if (strips.empty() || origin != builtOrigin || step != builtStep) {
    builtOrigin = origin;
    builtStep = step;
    BuildStrips(*grid, fromGrid);
  }
  for (auto& strip : strips)
    if (painter.Visible(strip.area))
      painter.Quads(strip.texture, &vertices[strip.first], strip.count, GetColor());
}

void TileLayer::BuildStrips(const HexGrid& grid, const Affine& fromGrid) {
  constexpr int32_t kLongestStrip = 8;  // cells
  strips.clear();
  vertices.clear();
  Cell start;
  for (auto& [cell, sprite, tint] : tiles) {
    // Only the centre goes through the transform; the sprite keeps its own size whatever the cell
    // size is.
    Vec2 min = fromGrid * grid.CellToLocal(cell) - sprite->pivot * sprite->size;
    Vec2 max = min + sprite->size;
    // Relies on the sorted order. A strip begun at x 3 takes cells up to x 10; x 11, another row
    // or another texture begins the next. Gaps don't end it.
    if (strips.empty() || cell.y != start.y || cell.x - start.x >= kLongestStrip ||
        strips.back().texture != sprite->texture.get()) {
      start = cell;
      strips.push_back({sprite->texture.get(), {min.x, min.y, 0, 0}, vertices.size(), 0});
    }
    Rect& area = strips.back().area;
    Vec2 low{std::min(area.x, min.x), std::min(area.y, min.y)};
    area = {low.x, low.y, std::max(area.Right(), max.x) - low.x,
            std::max(area.Top(), max.y) - low.y};
    strips.back().count += 4;
    const Rect& uv = sprite->uv;
    uint32_t colour = tint.Packed();
    vertices.insert(vertices.end(), {{min.x, min.y, uv.x, uv.Top(), colour},
                                     {min.x, max.y, uv.x, uv.y, colour},
                                     {max.x, max.y, uv.Right(), uv.y, colour},
                                     {max.x, min.y, uv.Right(), uv.Top(), colour}});
  }
}

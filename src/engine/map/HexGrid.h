#pragma once

#include <unordered_map>

#include "engine/base/Cell.h"
#include "engine/map/WorldGraphics.h"

// Hexagons with a corner at the top. Odd rows stand half a cell to the right.
class HexGrid : public Component {
  COMPONENT(HexGrid, Component, cellSize)
 public:
  Vec2 CellSize() const { return cellSize; }
  // The middle of a cell.
  Vec2 CellToLocal(Cell cell) const;
  Vec2 CellToWorld(Cell cell) const;
  Cell WorldToCell(Vec2 point) const;

 private:
  Vec2 cellSize{1, 1};
};

// One layer of pictures on the cells of the grid above it.
class TileLayer : public WorldGraphic {
  COMPONENT(TileLayer, WorldGraphic)
 public:
  void SetTile(Cell cell, SpriteRef sprite, Color tint = {});  // none clears it
  SpriteRef Tile(Cell cell) const;

 protected:
  void PaintFree(Painter& painter) override;

 private:
  struct Place {
    Cell cell;
    SpriteRef sprite;
    Color tint;
  };
  // Neighbours in a row that are culled and drawn together.
  struct Strip {
    const Texture* texture;
    Rect area;
    size_t first, count;  // vertices
  };
  void BuildStrips(const HexGrid& grid, const Affine& fromGrid);
  static uint64_t Key(Cell cell) { return uint64_t(uint32_t(cell.x)) << 32 | uint32_t(cell.y); }

  std::vector<Place> tiles;  // upper rows first: lower ones overlap them
  std::unordered_map<uint64_t, size_t> places;
  bool sorted = true;
  std::vector<Strip> strips;  // empty when they must be built anew
  std::vector<Vertex> vertices;
  Vec2 builtOrigin, builtStep;
};

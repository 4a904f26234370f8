#pragma once

#include <string>

#include "engine/render/DrawList.h"

class TileLayer;

struct MapTile {
  SpriteRef sprite;
  Color tint;

  // Loads a picture's key, which may end in a tint: "hexmap/territory#469DF5".
  static MapTile Load(std::string_view name);
};

// The colour of a guild of the watched group; white for any other.
Color GuildColour(const std::string& unionId);

struct TerrainLayers {
  TileLayer *surf, *ground, *obstacles;
};

// Lays out the island's fixed pictures.
void PaintTerrain(const TerrainLayers& layers);

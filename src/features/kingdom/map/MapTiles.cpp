/*
 * Turns picture keys and guild ids into sprites and tints, and paints the island's cells from the
 * map's definitions. Waves go on the surf layer first, off the island, and each definition then
 * adds its own surf, ground and obstacle. Guild colours pass through the same tint parser as
 * picture keys.
 */
#include "features/kingdom/map/MapTiles.h"

#include <charconv>

#include "data/TileUtil.h"
#include "engine/assets/Assets.h"
#include "engine/map/HexGrid.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Guild.h"

namespace {

Color ReadTint(std::string_view name) {
  // Stays white if there is no mark or no hexadecimal digit follows it.
  uint32_t rgb = 0xFFFFFF;
  if (size_t mark = name.find('#'); mark != name.npos)
    std::from_chars(name.data() + mark + 1, name.data() + name.size(), rgb, 16);
  return Color::Hex(rgb);
}

bool IsCoast(Cell cell) {
  // Odd rows are shifted against even ones, so the other two neighbours in the rows above and
  // below lie at x + 1 for an odd row and at x - 1 for an even one.
  int32_t aside = cell.y & 1 ? 1 : -1;
  const Cell steps[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {aside, 1}, {aside, -1}};
  return std::any_of(std::begin(steps), std::end(steps), [&](Cell step) {
    return !HexMap::Get().Find({cell.x + step.x, cell.y + step.y});
  });
}

void PaintWaves(TileLayer& layer) {
  constexpr int32_t kColumns = 10, kRows = 21;
  SpriteRef waves = Assets::Sprite("hexmap/waves");
  // The test holds where x and y differ by a multiple of 5, so the pattern moves one cell a row: x
  // = 0 and 5 in row 0, x = 1 and 6 in row 1.
  for (int32_t y = -kRows; y <= kRows; ++y)
    for (int32_t x = -kColumns; x <= kColumns; ++x)
      if ((x * 2 + y * 3) % 5 == 0 && !HexMap::Get().Find({x, y})) layer.SetTile({x, y}, waves);
}

}  // namespace

MapTile MapTile::Load(std::string_view name) {
  return {Assets::Sprite(name.substr(0, name.find('#'))), ReadTint(name)};
}

Color GuildColour(const std::string& unionId) {
  auto row = ConfigManager::Instance().GetConfigByIndex<DezariDozerorMapConfig>(
      TileUtil::GetUnionIndex(unionId));
  return row ? ReadTint(row->MiniMapGuildHighlightPath) : Color();
}

void PaintTerrain(const TerrainLayers& layers) {
  SpriteRef surf = Assets::Sprite("hexmap/surf");
  PaintWaves(*layers.surf);
  for (auto& tile : HexMap::Get().Definitions()) {
    Cell cell = tile->position;
    const std::string &ground = tile->tileNames[0], &obstacle = tile->tileNames[2];
    if (IsCoast(cell)) layers.surf->SetTile(cell, surf);
    layers.ground->SetTile(cell, Assets::Sprite("hexmap/" + ground));
    if (obstacle.starts_with("block_"))
      layers.obstacles->SetTile(cell, Assets::Sprite("hexmap/" + obstacle));
  }
}

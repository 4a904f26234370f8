#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "engine/map/HexGrid.h"
#include "engine/scene/Pool.h"
#include "engine/ui/Element.h"
#include "features/kingdom/map/MapTiles.h"
#include "records/guild/HexMap.h"

// Draws what changes on the island: territory, the selection, defenders, fights and buffs.
class MapController : public ElementHost {
  COMPONENT(MapController, ElementHost)
 public:
  void Init(TileLayer* minimap);
  // Runs whenever a building is repainted. The id is empty if no guild holds it.
  std::function<void(Cell top, const std::string& unionId)> OnOwnerDrawn;

  void UpdateMap(const DezariDozeror::DTO::MapStatus& status);
  // Takes away territory, selection, defenders and fights, and the buffs of another group.
  void ChangeGroup();

  // Highlights the building at a cell. It does nothing before a group's first status.
  void Select(Cell cell);
  void Deselect();
  const std::vector<Cell>& SelectedTiles() const { return selectedTiles; }

  // The guild in whose colour a cell is drawn; empty for none.
  std::string OwnerDrawnAt(Cell cell) const;

 private:
  struct GuildTiles {
    MapTile big, miniPath, miniBuilding;
  };
  struct Road {
    Cell goal;
    std::vector<Cell> cells;
  };
  // What is drawn on one building.
  struct Site {
    std::vector<Ptr<DezariDozeror::DTO::PlayerInfo>> defenders;
    std::vector<Ref<Node>> defenderIcons;
    std::vector<Road> roads;  // to the bordering buildings
    std::vector<Cell> wilds;  // the cells without a road that lie nearest to it
    Ref<Node> fight;
    Ref<SpriteRenderer> roofs;  // of a base
  };

  void LoadTiles();
  void PlaceBuildings();
  void ShareOutWilds();
  bool UpdateOwner(const DezariDozeror::DTO::TileDynamicData& tile);
  void UpdateDefenders(Site& site, const DezariDozeror::DTO::TileDynamicData& tile);
  void ClearDefenderIcons(Site& site);
  void ShowFight(Site& site, Cell top, bool on);
  void RedrawMap();
  void ColourTerritory(int32_t colour, const std::vector<Cell>& buildingTops);
  void PaintCell(Cell cell);
  Routine FollowBuffs();
  void RequestBuffs();
  void UpdateBuffs();
  void SpawnBuff(Cell building);

  Element<TileLayer> bigHighlightTilemap{this, "Highlight Tilemap"};
  Element<Node> buildings{this, "Buildings"}, buffVfx{this, "Buffs"}, fights{this, "Fights"},
      defenders{this, "Defenders"};
  Ref<TileLayer> miniEnvironmentTilemap;
  std::vector<GuildTiles> guildTiles;
  GuildTiles neutralTiles;
  MapTile bigSelectedHighlightTile;
  std::optional<Pool> fightingVfxPool, defenderIconPool;

  std::unordered_map<Cell, Site> sites;
  std::map<std::string, std::vector<Cell>> unionTiles;  // the top cells that each guild holds
  std::unordered_map<Cell, int32_t> colours;            // of the cells that a guild holds
  std::vector<Cell> selectedTiles;
  Ptr<DezariDozeror::DTO::DKBuffs> buffs;
  bool areBuffsPending = false;  // their time hadn't begun when the server listed them
};

#include "features/kingdom/map/MapController.h"

#include "data/TileUtil.h"
#include "engine/assets/Assets.h"
#include "engine/ui/Views.h"
#include "features/kingdom/map/MapAvatar.h"
#include "features/kingdom/map/TileView.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Guild.h"
#include "net/Asker.h"
#include "net/commands/GuildWar.h"

COMPONENT_SOURCE(MapController)

namespace {

using DezariDozeror::DTO::TileDynamicData;

// By type of building. A buff's drop is counted in cells.
struct EffectSizes {
  float fight, buff, buffDrop;
};
constexpr EffectSizes kEffectSizes[] = {
    {1.25f, 1, 0}, {1, 0.5f, 0}, {2, 1, 0}, {1.25f, 0.75f, 0.5f}, {1.5f, 0.65f, 0.25f}};
constexpr float kDefenderGap = 1.6f;
constexpr int32_t kNoColour = -1;
constexpr float kWildPaleness = 0.6f;  // on the minimap, compared with the roads

SpriteRenderer* AddPicture(Node* parent, const std::string& name, Vec2 position) {
  auto* picture = Node::Make(name, parent)->Add<SpriteRenderer>();
  picture->SetSprite(Assets::Sprite("hexmap/" + name));
  picture->node->SetPosition(position);
  return picture;
}

bool IsBaseKnown(const std::string& unionId) {
  return TileUtil::UnionPositions().contains(unionId);
}

}  // namespace

void MapController::Init(TileLayer* minimap) {
  miniEnvironmentTilemap = minimap;
  fightingVfxPool.emplace([this] { return Views::Make("vfx_fight", fights); });
  defenderIconPool.emplace([this] { return Views::Make("player_icon", defenders); });
  LoadTiles();
  PlaceBuildings();
  ShareOutWilds();
  for (auto& tile : HexMap::Get().Definitions())
    if (HexMap::Get().IsPassable(tile->position)) PaintCell(tile->position);
  Start(FollowBuffs());
}

void MapController::LoadTiles() {
  for (auto& row : ConfigManager::Instance().GetList<DezariDozerorMapConfig>()) {
    guildTiles.push_back({MapTile::Load(row->BigMapGuildHighlightPath),
                          MapTile::Load(row->MiniMapGuildColor),
                          MapTile::Load(row->MiniMapGuildHighlightPath)});
  }
  MapTile road = MapTile::Load("hexmap/mini_tile#C9C6DC");
  neutralTiles = {MapTile::Load("hexmap/tile_path"), road, road};
  bigSelectedHighlightTile = MapTile::Load("hexmap/tile_highlight");
}

// The map lists its buildings from the south, and those must cover the ones behind them.
void MapController::PlaceBuildings() {
  auto& all = HexMap::Get().Buildings();
  for (auto building = all.rbegin(); building != all.rend(); ++building) {
    Vec2 centre = TileUtil::GetObjectiveCenterPosition(building->top);
    AddPicture(buildings, HexMap::Get().Find(building->top)->tileNames[1], centre);
    Site& site = sites[building->top];
    for (Cell goal : building->borders) {
      auto isEnd = [&](auto& other) { return other.top == goal || other.top == building->top; };
      site.roads.push_back({goal, HexMap::Get().Route(building->top, goal, isEnd)});
    }
    if (building->type == TileType::Base)
      site.roofs = AddPicture(buildings, "base_colours", centre);
  }
}

void MapController::ShareOutWilds() {
  const HexMap& map = HexMap::Get();
  for (auto& tile : map.Definitions()) {
    if (map.IsPassable(tile->position)) continue;
    Vec2 place = TileUtil::CellToWorld(tile->position);
    auto distance = [place](auto& building) {
      return (TileUtil::GetObjectiveCenterPosition(building.top) - place).Length();
    };
    auto nearest = std::ranges::min_element(map.Buildings(), {}, distance);
    sites[nearest->top].wilds.push_back(tile->position);
  }
}

void MapController::UpdateMap(const DezariDozeror::DTO::MapStatus& status) {
  bool hasOwnerChanged = false;
  for (auto& tile : status.Tiles) {
    auto site = sites.find(tile->Position);
    if (site == sites.end()) continue;
    UpdateDefenders(site->second, *tile);
    hasOwnerChanged |= UpdateOwner(*tile);
    ShowFight(site->second, tile->Position,
              tile->IsBattle && (tile->UnionId.empty() || IsBaseKnown(tile->UnionId)));
  }
  if (hasOwnerChanged) RedrawMap();
}

void MapController::ChangeGroup() {
  Deselect();
  unionTiles.clear();
  for (auto& [top, site] : sites) {
    ClearDefenderIcons(site);
    ShowFight(site, top, false);
  }
  RedrawMap();
  UpdateBuffs();
}

// Moves the building into its owner's territory. Returns whether any territory changed.
bool MapController::UpdateOwner(const TileDynamicData& tile) {
  bool hasChanged = false;
  for (auto& [unionId, held] : unionTiles)
    if (unionId != tile.UnionId) hasChanged |= std::erase(held, tile.Position) > 0;
  if (tile.UnionId.empty() || !IsBaseKnown(tile.UnionId)) return hasChanged;
  auto& held = unionTiles[tile.UnionId];
  if (std::find(held.begin(), held.end(), tile.Position) != held.end()) return hasChanged;
  held.push_back(tile.Position);
  return true;
}

void MapController::UpdateDefenders(Site& site, const TileDynamicData& tile) {
  // Guards may keep their ids under a new owner, whose colour they then wear.
  auto isSame = [](auto& a, auto& b) { return *a == *b && a->UnionId == b->UnionId; };
  if (std::equal(site.defenders.begin(), site.defenders.end(), tile.Defenders.begin(),
                 tile.Defenders.end(), isSame))
    return;
  ClearDefenderIcons(site);
  site.defenders.assign(tile.Defenders.begin(), tile.Defenders.end());

  int32_t type = TileUtil::GetDragonType(tile.Position);
  auto row = ConfigManager::Instance().GetConfigByIndex<DezariDozerorObjectiveConfig>(type);
  int32_t count = std::min(int32_t(tile.Defenders.size()), row ? row->DefenderDisplayCount : 0);
  Vec2 centre = TileUtil::GetObjectiveCenterPosition(tile.Position);
  if (type == TileType::Tower) centre -= TileUtil::VectorTileDistance() / 4;
  for (int32_t i = 0; i < count; ++i) {
    Node* icon = defenderIconPool->Take();
    icon->SetPosition(centre + Vec2{kDefenderGap * (float(i) - float(count - 1) / 2), 0});
    auto& player = *tile.Defenders[i];
    if (player.IsNpc())
      icon->Get<MapAvatar>()->ShowGuard(player.UnionId, tile.Position);
    else
      icon->Get<MapAvatar>()->Show(player, true);
    site.defenderIcons.push_back(icon);
  }
}

void MapController::ClearDefenderIcons(Site& site) {
  for (auto& icon : site.defenderIcons) defenderIconPool->Return(icon.Get());
  site.defenderIcons.clear();
  site.defenders.clear();
}

void MapController::ShowFight(Site& site, Cell top, bool on) {
  if (on == bool(site.fight)) return;
  if (!on) return fightingVfxPool->Return(std::exchange(site.fight, nullptr).Get());
  site.fight = fightingVfxPool->Take();
  site.fight->SetPosition(TileUtil::GetObjectiveCenterPosition(top));
  site.fight->SetLocalScale(kEffectSizes[TileUtil::GetDragonType(top)].fight);
}

// Works out all territory at once, and repaints only the cells whose colour has changed.
void MapController::RedrawMap() {
  auto before = std::exchange(colours, {});
  for (size_t i = 0; i < std::min(TileUtil::UnionIds().size(), guildTiles.size()); ++i) {
    auto held = unionTiles.find(TileUtil::UnionIds()[i]);
    if (held != unionTiles.end()) ColourTerritory(int32_t(i), held->second);
  }
  for (auto [cell, colour] : colours) {
    auto earlier = before.extract(cell);
    if (!earlier || earlier.mapped() != colour) PaintCell(cell);
  }
  for (auto [cell, colour] : before) PaintCell(cell);
}

// Every route between a guild's buildings consists of the roads between bordering ones, so a
// change of owner needs no search.
void MapController::ColourTerritory(int32_t colour, const std::vector<Cell>& buildingTops) {
  const HexMap& map = HexMap::Get();
  for (auto top = buildingTops.begin(); top != buildingTops.end(); ++top) {
    auto& building = *map.BuildingAt(*top);
    for (Cell cell : building.cells) {
      colours[cell] = colour;
      for (Cell near : map.Neighbours(cell))
        if (!map.BuildingAt(near)) colours[near] = colour;
    }
    for (auto& road : sites[*top].roads) {
      if (std::find(buildingTops.begin(), top, road.goal) == top) continue;
      for (Cell cell : road.cells) colours[cell] = colour;
    }
  }
}

void MapController::PaintCell(Cell cell) {
  auto found = colours.find(cell);
  int32_t colour = found == colours.end() ? kNoColour : found->second;
  const GuildTiles& tiles = colour == kNoColour ? neutralTiles : guildTiles[colour];
  bool isSelected = std::count(selectedTiles.begin(), selectedTiles.end(), cell) > 0;
  const MapTile& big = isSelected ? bigSelectedHighlightTile : tiles.big;
  const MapTile& mini = HexMap::Get().BuildingAt(cell) ? tiles.miniBuilding : tiles.miniPath;
  bigHighlightTilemap->SetTile(cell, big.sprite, big.tint);
  miniEnvironmentTilemap->SetTile(cell, mini.sprite, mini.tint);
  auto site = sites.find(cell);
  if (site == sites.end()) return;
  if (site->second.roofs) site->second.roofs->SetColor(mini.tint);
  for (Cell wild : site->second.wilds)
    miniEnvironmentTilemap->SetTile(wild, mini.sprite, Lerp(mini.tint, Color(), kWildPaleness));
  if (OnOwnerDrawn) OnOwnerDrawn(cell, OwnerDrawnAt(cell));
}

void MapController::Select(Cell cell) {
  if (TileUtil::TileDict().empty()) return;
  Deselect();
  if (!HexMap::Get().IsPassable(cell)) return;
  selectedTiles = TileUtil::GetNearbyBuildingTiles(cell);
  for (Cell each : selectedTiles) PaintCell(each);
}

void MapController::Deselect() {
  for (Cell cell : std::exchange(selectedTiles, {})) PaintCell(cell);
}

std::string MapController::OwnerDrawnAt(Cell cell) const {
  auto found = colours.find(cell);
  return found == colours.end() ? "" : TileUtil::UnionIds()[found->second];
}

// A request that was refused or lost is repeated.
Routine MapController::FollowBuffs() {
  constexpr int32_t kSecondsUntilRetry = 5;
  for (int32_t second = 0;; ++second) {
    bool haveBegun = areBuffsPending && buffs->ActiveTimestamp < TileUtil::GetUnixSecond();
    if (haveBegun || (!buffs && second % kSecondsUntilRetry == 0)) RequestBuffs();
    UpdateBuffs();
    co_await RealSeconds(1);
  }
}

void MapController::RequestBuffs() {
  areBuffsPending = false;
  auto receive = [this](const Ptr<DezariDozeror::DTO::DKBuffs>& reply) {
    buffs = reply;
    areBuffsPending = reply && reply->ActiveTimestamp >= TileUtil::GetUnixSecond();
    buffVfx->DestroyChildren();
    UpdateBuffs();
  };
  AskedBy poll(Asker::Poll);
  Commands::DKGetBuffs(WhileOpen(receive));
}

// The server lists the buffs of the own group only.
void MapController::UpdateBuffs() {
  int64_t now = TileUtil::GetUnixSecond();
  bool areShown = buffs && buffs->ActiveTimestamp < now && now < buffs->ResetTimestamp &&
                  TileUtil::CurrentGroupId() == TileUtil::MyGroupId();
  if (!areShown) return buffVfx->DestroyChildren();
  if (buffVfx->ChildCount() > 0) return;
  for (auto& buff : buffs->TileBuffs)
    if (HexMap::Get().BuildingAt(buff->Position)) SpawnBuff(buff->Position);
}

void MapController::SpawnBuff(Cell building) {
  auto& sizes = kEffectSizes[TileUtil::GetDragonType(building)];
  Node* effect = Views::Make("vfx_buff", buffVfx);
  effect->SetLocalScale(sizes.buff);
  effect->SetPosition(TileUtil::GetObjectiveCenterPosition(building) -
                      Vec2{0, sizes.buffDrop * TileUtil::FloatTileDistance()});
}

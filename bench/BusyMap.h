/*
 * Sets up a crowded guild war map whose frames can be measured. The constructor asks for the
 * guilds, Open fills one shared status with tiles and marches and shows it, and HandOverCentre
 * then changes one owner and shows the same status again. Open must come before HandOverCentre,
 * because until then there is no world to show it.
 */
#pragma once

#include <string>

#include "data/TileState.h"
#include "data/TileUtil.h"
#include "engine/base/Time.h"
#include "features/kingdom/map/GuildWarWorld.h"
#include "foundation/GameEventDef.h"
#include "net/commands/GuildWar.h"

// The guild war's map, zoomed out, with every building held and defended, and a hundred marches
// that outlast any measurement.
class BusyMap {
 public:
  // Asks which guilds share the map; the answer must have come before it opens.
  BusyMap() {
    Commands::DKGetJoinedUnions([](const List<std::string>& ids) {
      // Exactly the first four guilds are taken, one for each quarter of the map, so the answer
      // must hold at least four.
      EditTiles().UnionIds = {ids[0], ids[1], ids[2], ids[3]};
    });
  }

  void Open() {
    using namespace DezariDozeror::DTO;
    Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_ENTER, true);
    Camera::Main()->SetLayerMask(MaskOf(RenderLayer::UI));
    world = GuildWarWorld::Create();
    world->camera->SetSize(MAX_CAMERA_ORTHOGRAPHIC_SIZE);
    auto& buildings = HexMap::Get().Buildings();
    for (auto& building : buildings) {
      auto tile = New<TileDynamicData>(building.top, 100, 100, GuildAt(building.top));
      tile->Defenders = {New<PlayerInfo>("npc", tile->UnionId, "")};
      status->Tiles.push_back(tile);
    }
    for (size_t i = 0; i < 100; ++i) {
      // The remainders reuse buildings when there are fewer than 100 and vary the border each
      // march heads for. Neither list may be empty.
      auto& from = buildings[i % buildings.size()];
      status->Players.push_back(New<PlayerStatus>(
          PlayerInfo{std::to_string(i), GuildAt(from.top), ""}, from.top,
          from.borders[i % from.borders.size()], Time::UnixSeconds(), i % 25 == 0, 100'000));
    }
    ShowStatus();
  }

  void HandOverCentre() {
    std::string& owner = TileUtil::GetTileDynamicData({0, 0})->UnionId;
    // Every call changes the owner. The centre starts with guild 2, goes to 0, then back to 2.
    owner = TileUtil::UnionIds()[owner == TileUtil::UnionIds()[0] ? 2 : 0];
    ShowStatus();
  }

 private:
  static std::string GuildAt(Cell cell) {
    return TileUtil::UnionIds()[cell.y < 0 ? (cell.x < 0 ? 0 : 1) : (cell.x < 0 ? 3 : 2)];
  }
  void ShowStatus() {
    TileUtil::SetMapStatus(status);
    world->ShowStatus(*status);
  }

  Ptr<DezariDozeror::DTO::MapStatus> status = New<DezariDozeror::DTO::MapStatus>();
  GuildWarWorld* world = nullptr;
};

#pragma once

#include <map>
#include <string>
#include <unordered_map>

#include "engine/base/Shared.h"
#include "records/guild/HexMap.h"

struct HealingRoomInfo;
struct UnionDailyShop;

namespace DezariDozeror::DTO {
struct DKGroup;
struct MapStatus;
struct ScheduleDetails;
struct TileDynamicData;
}  // namespace DezariDozeror::DTO

// The writable state of the guild war, which only data/ changes. All others read it through the
// functions in data/TileUtil.h, which tell what each field means.
struct TileState {
  Ptr<DezariDozeror::DTO::ScheduleDetails> scheduleDetails;
  List<Ptr<DezariDozeror::DTO::DKGroup>> Groups;
  std::string MyGroupId, CurrentGroupId;
  Ptr<::HealingRoomInfo> HealingRoomInfo;
  List<Ptr<UnionDailyShop>> blackMarketItems;

  List<std::string> UnionIds;
  std::map<std::string, Cell> UnionPositions;
  std::unordered_map<Cell, Ptr<DezariDozeror::DTO::TileDynamicData>> TileDict, OwnTileDict;
  Ptr<DezariDozeror::DTO::MapStatus> MapStatus;
  Cell LastPosition;
};
TileState& EditTiles();

namespace TileUtil {

// Stores a status of the watched group. Buildings that it doesn't list keep their state.
void SetMapStatus(const Ptr<DezariDozeror::DTO::MapStatus>& status);

}  // namespace TileUtil

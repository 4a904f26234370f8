#include "features/kingdom/panels/HandOrders.h"

#include "data/TileUtil.h"
#include "net/commands/GuildWar.h"

std::string GuildWar::BuildingName(Cell building) {
  int32_t type = TileUtil::GetDragonType(building);
  bool isOneOfItsKind = type == TileType::Base || type == TileType::Centre;
  return isOneOfItsKind ? TileUtil::GetDragonTypeString(building)
                        : TileUtil::GetDragonName(building);
}

void GuildWar::OrderByHand(
    std::function<void()> order,
    std::function<void(int32_t code, const std::string& message)> onRefusal) {
  auto& status = TileUtil::MapStatus();
  if (!status || !status->AutoMove) return order();
  Commands::DKAuto(status->AutoMoveTile, false, false, std::move(order), std::move(onRefusal));
}

#include "net/commands/GuildWar.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/TileState.h"
#include "data/TileUtil.h"
#include "foundation/Lasting.h"
#include "records/Activities.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/guild/AllianceWar.h"
#include "records/guild/Guild.h"
#include "records/guild/GuildWarEvent.h"
#include "records/guild/GuildWarMap.h"
#include "records/guild/GuildWarTreasure.h"

namespace {

TileState tiles;
const Lasting lastingTiles{tiles};

}  // namespace

TileState& EditTiles() { return tiles; }

namespace Commands {
namespace {

namespace DTO = DezariDozeror::DTO;

const OnSuccess schedule(
    DKGetScheduleDetails,
    [](const Ptr<DTO::ScheduleDetails>& details) { tiles.scheduleDetails = details; },
    OnSuccess::Stored);

void StoreGroups(const Ptr<DTO::GroupIdsResponse>& all) {
  if (!all) return TileUtil::ForgetGroups();
  std::ranges::stable_sort(all->Groups.Edit(), std::greater(), &DTO::DKGroup::GroupId);
  tiles.Groups = all->Groups;
  if (tiles.MyGroupId != all->Me) tiles.OwnTileDict.clear();
  tiles.MyGroupId = all->Me;
}
const OnSuccess groups(DKGetGroups, StoreGroups, OnSuccess::Stored);

const OnSuccess groupGuilds(DKGetGroupUnion,
                            [](const List<std::string>& ids, const std::string& groupId) {
                              if (groupId == tiles.CurrentGroupId && !ids.IsNone())
                                tiles.UnionIds = ids;
                            });

void StoreMapStatus(const Ptr<DTO::MapStatus>& status, const std::string& groupId) {
  bool isEliminated = status->You && status->You->IsEliminated;
  if (groupId == tiles.CurrentGroupId && !isEliminated) TileUtil::SetMapStatus(status);
}
const OnSuccess mapStatus(DKGetMapStatus, StoreMapStatus);

void StoreEnergyRules(const Ptr<HealingRoomInfo>& room, const std::string& roleId) {
  if (roleId == Player().RoleId) tiles.HealingRoomInfo = room;
}
const OnSuccess energyRules(GetDKHealingRoom, StoreEnergyRules, OnSuccess::Stored);

const OnSuccess blackMarket(DKGetShopData, [](const List<Ptr<UnionDailyShop>>& goods) {
  tiles.blackMarketItems = goods;
});

}  // namespace
}  // namespace Commands

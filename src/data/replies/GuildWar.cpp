#include "net/commands/GuildWar.h"

#include <algorithm>

#include "engine/base/Cell.h"
#include "records/Activities.h"
#include "records/Common.h"
#include "records/guild/AllianceWar.h"
#include "records/guild/Guild.h"
#include "records/guild/GuildWarEvent.h"
#include "records/guild/GuildWarMap.h"
#include "records/guild/GuildWarTreasure.h"

namespace Commands {
namespace {

const OnSuccess groups(DKGetGroups, [](const Ptr<DezariDozeror::DTO::GroupIdsResponse>& all) {
  auto& groups = all->Groups.Edit();
  std::stable_sort(groups.begin(), groups.end(),
                   [](auto& a, auto& b) { return a->GroupId > b->GroupId; });
});

}  // namespace
}  // namespace Commands

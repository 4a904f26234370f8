#define COMMANDS_DEFINED_HERE
#include "net/commands/GuildWar.h"

#include <algorithm>

#include "data/records/Activities.h"
#include "data/records/AllianceWar.h"
#include "engine/base/Cell.h"
#include "data/records/Common.h"
#include "data/records/Guild.h"
#include "data/records/GuildWarEvent.h"
#include "data/records/GuildWarMap.h"
#include "data/records/GuildWarTreasure.h"

namespace Commands {
namespace {

const OnSuccess groups(DKGetGroups, [](const Ptr<DezariDozeror::DTO::GroupIdsResponse>& all) {
  auto& groups = all->Groups.Edit();
  std::stable_sort(groups.begin(), groups.end(),
                   [](auto& a, auto& b) { return a->GroupId > b->GroupId; });
});

}  // namespace
}  // namespace Commands

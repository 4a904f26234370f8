/*
 * Looks up, counts and orders a guild's members, and reads the level cap for applicants from the
 * global settings, with 1000 standing in for an empty setting.
 */
#include "records/guild/Guild.h"

#include <algorithm>
#include <tuple>

#include "foundation/utils/GlobalNumber.h"
#include "records/Lookup.h"

int32_t GuildLimits::HighestMinLevel() {
  constexpr int32_t kWithoutRow = 1000;
  constexpr auto kSetting = GlobalSetting::HighestGuildMinLevel;
  return GlobalTexts(kSetting).empty() ? kWithoutRow : GlobalNumber(kSetting);
}

Ptr<UnionMembersData> UnionData::FindMember(const std::string& roleId) const {
  return FirstWith(&UnionMembersData::RoleId, roleId, Members);
}

int32_t UnionData::CountWithJob(int32_t job) const {
  return int32_t(std::ranges::count_if(Members, [&](auto& member) { return member->Job == job; }));
}

void UnionData::SortMembers() {
  if (Members.empty()) return;
  // Job, power and donation compare with the sides swapped, so larger values come first; RoleId is
  // not swapped and settles ties in ascending order.
  std::ranges::sort(Members.Edit(), [](auto& a, auto& b) {
    return std::tie(b->Job, b->BattleValue, b->TodayDonate, a->RoleId) <
           std::tie(a->Job, a->BattleValue, a->TodayDonate, b->RoleId);
  });
}

#pragma once

#include <string>
#include <vector>

#include "records/guild/Guild.h"

// The orders and measures of the guild's tasks, assistance and trader.
namespace GuildDaily {

constexpr size_t kActivitySteps = 5;

// Says what is to be done. Empty for a type that only the server knows.
std::string TaskText(const UnionTaskData& task);
bool CanClaimTask(const Ptr<UnionTaskData>& task);
bool IsStepDue(const UnionActivityData& step, int32_t activity);
// One claim takes all finished tasks, and another one all due steps.
void MarkTasksClaimed(const UnionData& guild);
void MarkStepsClaimed(const UnionData& guild);
// By id, the claimed ones last.
std::vector<Ptr<UnionTaskData>> SortedTasks(const List<Ptr<UnionTaskData>>& tasks);
// The lowest five, by their thresholds.
std::vector<Ptr<UnionActivityData>> SortedSteps(const List<Ptr<UnionActivityData>>& steps);

enum class RequestState { Open, Full, Assisted };
RequestState StateOf(const UnionAssistanceItemData& request);
// In the order of the states, then by role id.
std::vector<Ptr<UnionAssistanceItemData>> SortedRequests(
    const List<Ptr<UnionAssistanceItemData>>& requests);

// From 0 to 2, rising as the price falls.
size_t TraderMood(const UnionAuctionData& sale);
// The largest reduction first, then by role id.
std::vector<Ptr<UnionBoatTraderRecord>> SortedBargains(const UnionAuctionData& sale);
// Those who are online first, then the most recently seen, then by role id.
std::vector<Ptr<UnionMembersData>> MembersYetToBargain(const List<Ptr<UnionMembersData>>& members,
                                                       const UnionAuctionData& sale);

}  // namespace GuildDaily

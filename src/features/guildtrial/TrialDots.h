#pragma once

#include "engine/base/Shared.h"

struct UnionChallengeData;
struct UnionChallengePersonlRewordData;
struct UnionRewards;

// The server lights the trial's dots. They go out when a reply shows that nothing is left to do.
namespace GuildTrial {

// New members sit out the trial of their first day.
bool HasJoinedToday();

void CountTries(const UnionChallengeData& trial);
// A server may go on listing rewards that have been claimed, so a list lights nothing.
void CountGuildRewards(const List<Ptr<UnionRewards>>& listed);

bool IsClaimable(const Ptr<UnionChallengePersonlRewordData>& target);
void CountTargets(const List<Ptr<UnionChallengePersonlRewordData>>& targets);

}  // namespace GuildTrial

#pragma once

#include "engine/base/Shared.h"

struct UnionChallengeData;
struct UnionChallengePersonlRewordData;
struct UnionRewards;

// The server lights the trial's dots. They go out when a reply shows that nothing is left to do.
namespace GuildTrial {

void CountTries(const UnionChallengeData& trial);
void CountGuildRewards(const List<Ptr<UnionRewards>>& left);

bool IsClaimable(const Ptr<UnionChallengePersonlRewordData>& target);
void CountTargets(const List<Ptr<UnionChallengePersonlRewordData>>& targets);

}  // namespace GuildTrial

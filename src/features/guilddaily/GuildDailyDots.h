#pragma once

struct UnionData;

namespace GuildDaily {

// The server lights the dots of the guild's tasks and of their track. They go out when nothing is
// due, since yesterday's have no claim that would clear them.
void ClearIdleTaskDots(const UnionData& guild);

}  // namespace GuildDaily

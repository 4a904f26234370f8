#pragma once

#include <optional>

#include "features/rankings/RankEntry.h"

struct PeakRobotConfig;
struct TopBattlePeakListData;

namespace Peak {

// The ladder doesn't tell the avatars of its players, so everybody is shown with these.
constexpr int32_t kAvatar = 301, kAvatarFrame = 601;

RankEntry EntryOf(const PeakRobotConfig& robot, int32_t index);
// With the power as its score, and the server's name. None for a robot that the tables lack.
std::optional<RankEntry> EntryOf(const TopBattlePeakListData& place);

}  // namespace Peak

#pragma once

#include "engine/base/Shared.h"
#include "engine/base/Time.h"

namespace DezariDozeror::DTO {
struct ScheduleDetails;
}

// What the guild-war map keeps until the application ends.
namespace TileUtil {

inline Ptr<DezariDozeror::DTO::ScheduleDetails> scheduleDetails;
inline bool DontShowActivityIntro = false;  // the player has ticked "don't ask again"

inline int64_t GetUnixSecond() { return Time::UnixSeconds(); }

}  // namespace TileUtil

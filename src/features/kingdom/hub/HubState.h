#pragma once

#include "records/guild/GuildWarMap.h"

namespace GuildWar {

// Where the event stands for the player's guild.
struct HubState {
  enum class Look {
    None,  // no stage holds, as in the second in which one follows another
    Registered,
    NotRegistered,  // during the sign-up
    NoGroup,        // after it
    Grouping,
    Join,
    Eliminated,
    Closed,  // while a round is counted, and while the rewards are given out
  };

  Look look = Look::None;
  int64_t deadline = 0;     // what the hub counts down to; 0 without a countdown
  int64_t battleStart = 0;  // of the round that is grouping
};

HubState HubStateAt(const Ptr<DezariDozeror::DTO::ScheduleDetails>& schedule, bool hasGroup,
                    bool isRegistered, int64_t now);

// Returns whether the hub's button would open the map now, by the schedule and group last received.
bool CanJoinBattle();

// Returns the start of the stage in which `now` lies, or 0 if there is none.
int64_t StageStartAt(const Ptr<DezariDozeror::DTO::ScheduleDetails>& schedule, int64_t now);

// Predictions are shown once the second round has been counted, and set while the third is
// grouping.
bool ArePredictionsShown(const Ptr<DezariDozeror::DTO::ScheduleDetails>& schedule, int64_t now);
bool CanPredict(const Ptr<DezariDozeror::DTO::ScheduleDetails>& schedule, int64_t now);

}  // namespace GuildWar

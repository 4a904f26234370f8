#pragma once

#include <string>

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
    Counting,  // of a round
    Rewards,   // the champions are known
  };

  Look look = Look::None;
  int64_t deadline = 0;          // what the hub counts down to; 0 without a countdown
  bool awaitsChampions = false;  // at the deadline, as no further battle comes
};

HubState HubStateAt(const Ptr<DezariDozeror::DTO::ScheduleDetails>& schedule, bool hasGroup,
                    bool isRegistered, int64_t now);

// What comes next for a guild whose battle is over: the start of the next battle or, after the last
// one, of the rewards.
struct NextStage {
  int64_t start = 0;
  bool isBattle = false;
};
NextStage NextStageAt(const DezariDozeror::DTO::ScheduleDetails& schedule, int64_t now);

// Returns whether the hub's button would open the map now, by the schedule and group last received.
bool CanJoinBattle();
// Tells a player who can't when the next battle or, after the last one, the next event begins.
std::string DescribeNextBattle();

// Returns the start of the stage in which `now` lies, or 0 if there is none.
int64_t StageStartAt(const Ptr<DezariDozeror::DTO::ScheduleDetails>& schedule, int64_t now);

// Predictions are shown once the second round has been counted, and set while the third is
// grouping.
bool ArePredictionsShown(const Ptr<DezariDozeror::DTO::ScheduleDetails>& schedule, int64_t now);
bool CanPredict(const Ptr<DezariDozeror::DTO::ScheduleDetails>& schedule, int64_t now);

}  // namespace GuildWar

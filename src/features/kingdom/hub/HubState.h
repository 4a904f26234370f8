#pragma once

#include <string>

#include "records/guild/GuildWarMap.h"

namespace GuildWar {

// Where the event stands for the player's guild.
struct HubState {
  enum class Look {
    None,       // nothing is planned, or one stage follows another in this second
    Announced,  // the sign-up is yet to come
    Registered,
    NotRegistered,  // during the sign-up
    NoGroup,        // after it
    Grouping,
    Join,
    Eliminated,
    Counting,  // of a round
    Closed,    // between the stages, which may lie days apart
    Rewards,   // the champions are known
    Over,
  };

  Look look = Look::None;
  int64_t deadline = 0;          // when this changes; 0 if that is unknown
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
// Tells a player who can't when the next battle begins or, after the last one, the event ends.
std::string DescribeNextBattle();
// "18:30" for today, otherwise "18:30 on 3 Mar".
std::string MomentText(int64_t time);

// Returns the start of the stage in which `now` lies, or 0 if there is none.
int64_t StageStartAt(const Ptr<DezariDozeror::DTO::ScheduleDetails>& schedule, int64_t now);

// Predictions are shown once the second round has been counted, and set while the third is
// grouping, which may begin a day later.
bool ArePredictionsShown(const Ptr<DezariDozeror::DTO::ScheduleDetails>& schedule, int64_t now);
bool CanPredict(const Ptr<DezariDozeror::DTO::ScheduleDetails>& schedule, int64_t now);
bool ArePredictionsClosed(const Ptr<DezariDozeror::DTO::ScheduleDetails>& schedule, int64_t now);

}  // namespace GuildWar

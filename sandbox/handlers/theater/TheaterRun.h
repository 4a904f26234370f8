#pragma once

#include "records/growth/TalentTheater.h"
#include "sandbox/Handler.h"

// The fairies' theater runs in the second and the fourth week of a season.
namespace Sandbox {

// A player's part in one run.
struct TheaterRun {
  int64_t Week = 0;
  int64_t Day = 0;          // on which the fairies last rested and the offer was renewed
  int64_t NextTicket = 0;   // Unix seconds
  int64_t TopUpBefore = 0;  // the player's total when the run began
  Ptr<TalentTheaterData> Record;
  FIELDS(Week, Day, NextTicket, TopUpBefore, Record)
};

// Refuses unless the theater is open to the player.
TheaterRun& RequireTheater(Player& player);
// Grants the tickets that time has brought, and each further one when it falls due.
void SettleTickets(Player& player, TheaterRun& run);
List<Ptr<ShowTalentData>> DrawShows();
// The player's place by popularity, from 1; 0 without any.
int32_t PlaceInTheater(Player& player);
// Does nothing while the theater is closed to the player.
void AddPopularity(Player& player, int32_t popularity);

}  // namespace Sandbox

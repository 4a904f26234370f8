#pragma once

#include "engine/base/EventBus.h"
#include "records/modes/PeakArena.h"

// The ladder has been received, refreshed, or its rewards have been claimed.
EVENT(EVENT_PEAK_LADDER_UPDATE)

// What the client knows of the peak arena.
namespace PeakLadder {

// None until the server has been asked.
const Ptr<TopBattlePeakData>& Current();
void Store(const Ptr<TopBattlePeakData>& ladder);
// Adds the tickets that have fallen due, without waiting for the server to say so.
void CountTickets();
// Call this before a count from the server is stored. It holds what has fallen due.
void FollowTicketCount(int64_t count);

}  // namespace PeakLadder

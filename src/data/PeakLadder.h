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
// Adds the tickets that the server gives in that time, without waiting for it to say so.
void PassSeconds(int64_t seconds);

}  // namespace PeakLadder

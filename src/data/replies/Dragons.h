#pragma once

#include "engine/base/Shared.h"

struct AssertUpdate;
struct DragonGenieData;
struct GamePlayerData;

void StoreDragons(GamePlayerData& player, const Ptr<DragonGenieData>& dragons);

// New dragons take their slots at once, as blank records, until "DragonDataUpdate" brings the real
// ones. `bagBefore` is the bag as they were asked for: if another one has come since, the real ones
// are there already.
void ReserveDragonSlots(const List<Ptr<AssertUpdate>>& granted,
                        const Ptr<DragonGenieData>& bagBefore);

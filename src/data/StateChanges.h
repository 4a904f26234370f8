#pragma once

#include "engine/base/Shared.h"

struct AssertUpdate;
struct DragonGenieData;
struct GamePlayerData;
struct Talent;

// The server sends the whole state again after a reconnect. For everything that differs, this
// raises the event that a push of that change would have raised, so screens need no code of their
// own for it. A field that screens follow through an event needs a line in there.
void AnnounceStateChanges(const GamePlayerData& before, const GamePlayerData& now);
// The same for the two records that follow the state with replies of their own. The first is also
// pushed, so it is stored here.
void StoreDragons(GamePlayerData& player, const Ptr<DragonGenieData>& dragons);
void AnnounceTalentChanges(const Ptr<Talent>& before, const Ptr<Talent>& now);

// New dragons take their slots at once, as blank records, until "DragonDataUpdate" brings the real
// ones. `bagBefore` is the bag as they were asked for: if another one has come since, the real ones
// are there already.
void ReserveDragonSlots(const List<Ptr<AssertUpdate>>& granted,
                        const Ptr<DragonGenieData>& bagBefore);

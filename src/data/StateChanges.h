#pragma once

struct GamePlayerData;

// The server sends the whole state again after a reconnect. For everything that differs, this
// raises the event that a push of that change would have raised, so screens need no code of their
// own for it. A field that screens follow through an event needs a line in there.
void AnnounceStateChanges(const GamePlayerData& before, const GamePlayerData& now);

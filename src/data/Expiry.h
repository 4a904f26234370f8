#pragma once

// What changes in the player's state as time passes. The server sends nothing then.
namespace Expiry {

// Removes the limited-time packs, bought or not, that have at most three seconds left.
void RemoveEndingGiftPacks();
// Also removes those that their row doesn't allow to be bought.
void RemoveEndedUpgradePacks();
// Removes those that have ended or are bought up.
void RemoveSpentUpgradePacks();
void EndPillarsClimb();
void EndGuildBoss();
// Ends the monthly cards whose time is up. Returns whether there was one.
bool EndMonthlyCards();
// At midnight all that counts for one day begins anew, for a server may tell nothing then. Whatever
// it tells later holds.
void BeginDay();
// Call each second. Notes what the server begins anew by itself, because its clock is ahead or its
// day begins at another hour. `BeginDay` then leaves that as it is.
void FollowServersDay();
// Ends the forge's upgrade if its time is up, and raises the event of the new level. Returns
// whether it did so.
bool EndForgeUpgrade();

// These let one second pass in what an open screen counts down. The first returns whether that
// brought a ticket.
bool PassTheaterSecond();
void PassGoddessSecond();
// Call this before a count of tickets from the server is stored. It holds what has fallen due.
void FollowTheaterTickets(int64_t count);
// The theater has closed, and brings no more tickets.
void StopTheater();

}  // namespace Expiry

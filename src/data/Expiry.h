#pragma once

// What ends in the player's state when its time is up. The server sends nothing then.
namespace Expiry {

// Removes the limited-time packs, bought or not, that have at most three seconds left.
void RemoveEndingGiftPacks();
// Also removes those that their row doesn't allow to be bought.
void RemoveEndedUpgradePacks();
// Removes those that have ended or are bought up.
void RemoveSpentUpgradePacks();
void EndPillarsClimb();

}  // namespace Expiry

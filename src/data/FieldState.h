#pragma once

#include <cstdint>

// What a fight on the battlefield changes in the player's state before the server has counted it.

void CountKills(int32_t change);
// Uses up one charge of the buff that kills with one blow. Returns false if there is none.
bool UseSpecialBuff();
// Gives back the blow of a kill that the server hasn't counted.
void ReturnSpecialBuff(int32_t type);
// Turns a full boss progress bar into one stored boss attempt.
void StoreBossProgress();

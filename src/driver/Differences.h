#pragma once

#include <string>
#include <vector>

class Autopilot;
struct GamePlayerData;

// Compares the client's copy of a player with the server's, field by field, and returns a line for
// each difference. An absent value equals an empty one or zero. Two kinds of field are left out:
// records that the server doesn't keep in the player, and those whose name ends in "Time", which
// count down on one side only.
std::vector<std::string> FindDifferences(const GamePlayerData& client,
                                         const GamePlayerData& server);

// Waits until the client and the local server agree, and throws the differences if they never do.
void AwaitAgreement(Autopilot& pilot, double seconds);

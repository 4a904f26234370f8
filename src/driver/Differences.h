#pragma once

#include <string>
#include <vector>

class Autopilot;
struct GamePlayerData;

// Compares the client's copy of a player with the server's, field by field, and returns a line for
// each difference. An absent value equals an empty one or zero. Records that the server doesn't
// keep in the player are left out, and so is what only one side can know.
std::vector<std::string> FindDifferences(const GamePlayerData& client,
                                         const GamePlayerData& server);

// Waits until the client and the local server agree, and throws the differences if they never do.
void AwaitAgreement(Autopilot& pilot, double seconds);

// Counts all red dots anew from what the client knows, and returns those that were lit or dark
// against their rule.
std::vector<std::string> FindWrongDots();

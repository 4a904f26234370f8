#pragma once

#include <string>

class Autopilot;

// Plays for so many seconds of game time as a person who knows nothing about the game. It reads
// messages, follows fingers, red dots and the quest bar, takes an open screen's gold button, and
// closes what it has finished with. It knows no feature by name, so it plays new ones as they come.
// It starts anywhere after the login, with tutorials on, and returns a diary of what it met.
// `pictures` begins the names of a file for each step of each tutorial.
//
// Throws std::runtime_error when the game offers nothing for ten seconds while neither the
// automatic mode nor a fight is at work, when a tutorial breaks off or comes twice, when one quest
// takes a quarter of an hour, and when at the end a red dot shows that has led to nothing.
std::string PlayGuided(Autopilot& pilot, double seconds, const std::string& pictures = "");

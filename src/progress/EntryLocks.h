#pragma once

#include <cstdint>
#include <string_view>

enum class Activity : int32_t;

// The entries of the running events say from which level, and during which activities, their
// screens can be visited. `TellIfShut` tells the player, too, why this one can't be now.
bool IsShut(std::string_view screen);
bool TellIfShut(std::string_view screen);
// The same for the screen of an activity without such an entry.
bool IsShut(Activity activity);
bool TellIfShut(Activity activity);

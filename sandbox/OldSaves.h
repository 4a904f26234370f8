#pragma once

#include <rapidjson/fwd.h>

namespace Sandbox {

// Role ids once had five digits and didn't tell their server. Gives the players and rivals of such
// a save their present ids, and leaves any other save as it is.
void LengthenRoleIds(rapidjson::Document& save);

// A player's place among those who fight the World Boss was once a record of its own. Moves it into
// the record of the day, which pays the prize for it.
void MoveBossPlaces(rapidjson::Document& save);

}  // namespace Sandbox

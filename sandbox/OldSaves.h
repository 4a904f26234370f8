#pragma once

#include <rapidjson/fwd.h>

namespace Sandbox {

// Role ids once had five digits and didn't tell their server. Gives the players and rivals of such
// a save their present ids, and leaves any other save as it is.
void LengthenRoleIds(rapidjson::Document& save);

}  // namespace Sandbox

#pragma once

#include <string>
#include <vector>

namespace Sandbox {

// Checks arguments against the client's COMMAND rows of that name. Returns what is wrong with them,
// or an empty text.
std::string CheckCommand(const std::string& cmd, const std::vector<std::string>& arguments);

}  // namespace Sandbox

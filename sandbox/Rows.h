#pragma once

#include <string>
#include <vector>

namespace Sandbox {

// Compares arguments with the rows from which the client sends a command. What is wrong with them,
// or empty if nothing is.
std::string CheckCommand(const std::string& cmd, const std::vector<std::string>& arguments);

}  // namespace Sandbox

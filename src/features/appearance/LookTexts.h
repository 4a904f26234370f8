#pragma once

#include <string>

struct AppearanceConfig;

// What the appearance screen says about a look.
namespace Looks {

// The bonus of an owned look at this level and the next, or the description of a locked one.
std::string DescribeEffect(const AppearanceConfig& row);
// The days that a timed look still lasts, in the text of that key. Empty for any other look.
std::string DescribeDaysLeft(const AppearanceConfig& row, const char* key);

}  // namespace Looks

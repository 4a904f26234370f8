#pragma once

#include <functional>
#include <string>

#include "engine/base/Log.h"
#include "engine/base/Shared.h"

namespace Utils {

inline bool ShowDebug = true;

inline void Log(const std::string& text) {
  if (ShowDebug) Log::Write(LogLevel::Debug, text);
}

// Logs a step on the way into the game, such as "selectServer". Returns the customer event that
// describes it as JSON.
std::string ReportGameEvent(const std::string& eventName,
                            const Map<std::string, std::string>& values = {});
// Gives the server and role for such an event, or nothing before the login.
extern std::function<Map<std::string, std::string>()> DescribeRole;

}  // namespace Utils

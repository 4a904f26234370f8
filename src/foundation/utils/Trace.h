#pragma once

#include <string>

#include "engine/base/Log.h"

namespace Utils {

inline bool ShowDebug = true;

inline void Log(const std::string& text) {
  if (ShowDebug) Log::Write(LogLevel::Debug, text);
}

// A step on the way into the game, such as "selectServer".
inline void ReportGameEvent(const std::string& eventName) { Log("Report incident:" + eventName); }

}  // namespace Utils

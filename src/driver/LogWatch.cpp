/*
 * Keeps each line logged while a watch lives, and errors a second time in a list that TakeErrors
 * filters and empties.
 */
#include "driver/LogWatch.h"

#include <algorithm>
#include <utility>

#include "engine/base/Log.h"

LogWatch::LogWatch()
    : subscription(Log::Subscribe([this](LogLevel level, const std::string& line) {
        lines.push_back(line);
        if (level == LogLevel::Error) errors.push_back(line);
      })) {}

LogWatch::~LogWatch() { Log::Unsubscribe(subscription); }

bool LogWatch::Contains(std::string_view text) const {
  return std::ranges::any_of(lines, [&](auto& line) { return line.find(text) != line.npos; });
}

std::vector<std::string> LogWatch::TakeErrors() {
  // Filtering waits until now, so a text allowed after its error was logged still excuses it.
  for (auto& text : allowed)
    std::erase_if(errors, [&](auto& line) { return line.find(text) != line.npos; });
  return std::exchange(errors, {});
}

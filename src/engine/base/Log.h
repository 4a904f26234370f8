/*
 * Offers one logging function per level, which formats its text and hands the line to `Write`. The
 * format string is checked against the arguments when the code is compiled.
 */
#pragma once

#include <fmt/core.h>

#include <functional>
#include <string>
#include <string_view>

// The order matters: levels are compared with `<`, and `Write` uses them as indices into its
// names.
enum class LogLevel { Debug, Info, Warning, Error };

// The one log. Lines below `Lowest` are dropped, except warnings and errors.
namespace Log {

using Listener = std::function<void(LogLevel, const std::string&)>;

inline LogLevel Lowest = LogLevel::Info;
inline bool Printed = true;  // false: only listeners get the lines

void Write(LogLevel level, const std::string& line);
// Returns the id that `Unsubscribe` takes; an unknown id is ignored there.
int Subscribe(Listener listener);
void Unsubscribe(int subscription);

template <class... Args>
void Debug(fmt::format_string<Args...> text, Args&&... args) {
  // Tested before the formatting, so a dropped line costs just a comparison. The arguments
  // themselves are evaluated by the caller in either case.
  if (Lowest <= LogLevel::Debug)
    Write(LogLevel::Debug, fmt::vformat(text, fmt::make_format_args(args...)));
}
template <class... Args>
void Info(fmt::format_string<Args...> text, Args&&... args) {
  if (Lowest <= LogLevel::Info)
    Write(LogLevel::Info, fmt::vformat(text, fmt::make_format_args(args...)));
}
template <class... Args>
void Warning(fmt::format_string<Args...> text, Args&&... args) {
  Write(LogLevel::Warning, fmt::vformat(text, fmt::make_format_args(args...)));
}
template <class... Args>
void Error(fmt::format_string<Args...> text, Args&&... args) {
  Write(LogLevel::Error, fmt::vformat(text, fmt::make_format_args(args...)));
}

}  // namespace Log

#pragma once

#include <string>
#include <string_view>
#include <vector>

// Collects what is logged while it exists, and tells unexpected errors from the rest.
class LogWatch {
 public:
  LogWatch();
  ~LogWatch();
  LogWatch(const LogWatch&) = delete;
  LogWatch& operator=(const LogWatch&) = delete;

  const std::vector<std::string>& Lines() const { return lines; }
  bool Contains(std::string_view text) const;

  // Errors that contain this text are expected, whether they were logged already or will be.
  void Allow(std::string text) { allowed.push_back(std::move(text)); }
  // Returns the unexpected errors since the last call.
  std::vector<std::string> TakeErrors();

 private:
  int subscription;
  std::vector<std::string> lines, errors, allowed;
};

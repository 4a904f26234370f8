#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <system_error>
#include <vector>

namespace Files {

std::optional<std::string> Read(const std::string& path);
// Creates missing folders and replaces the file atomically: after a failure the old one is intact.
bool Write(const std::string& path, std::string_view content);

struct ReplaceOptions {
  bool isPrivate = false;   // only the owner may read the file
  std::string backup = {};  // the path that the old file gets
};
// Like Write, but returns the cause of a failure instead of logging it.
std::error_code Replace(const std::string& path, std::string_view content,
                        const ReplaceOptions& options);
// Replaces `to` atomically. Later changes of `from` in place may reach the copy; Replace makes
// none.
std::error_code Copy(const std::string& from, const std::string& to);

// The names in a folder, in alphabetical order.
std::vector<std::string> List(const std::string& folder);

// Joins an untrusted name to a folder. Returns an empty path if the result would lie outside it.
std::string Inside(const std::string& folder, std::string_view name);

}  // namespace Files

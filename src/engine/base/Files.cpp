#include "engine/base/Files.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"

namespace fs = std::filesystem;

std::optional<std::string> Files::Read(const std::string& path) {
  std::error_code error;
  auto size = fs::file_size(path, error);
  if (error) return {};
  std::string content(size, '\0');
  if (!std::ifstream(path, std::ios::binary).read(content.data(), std::streamsize(size))) return {};
  return content;
}

bool Files::Write(const std::string& path, std::string_view content) {
  std::error_code error;
  fs::create_directories(fs::path(path).parent_path(), error);
  auto aside = path + ".new";
  std::ofstream file(aside, std::ios::binary);
  file.write(content.data(), std::streamsize(content.size()));
  file.close();
  if (file) fs::rename(aside, path, error);
  if (file && !error) return true;
  Log::Error("can't write {}", path);
  fs::remove(aside, error);
  return false;
}

std::vector<std::string> Files::List(const std::string& folder) {
  std::vector<std::string> names;
  std::error_code error;
  for (fs::directory_iterator each(folder, error), end; !error && each != end;
       each.increment(error)) {
    names.push_back(each->path().filename().string());
  }
  std::sort(names.begin(), names.end());
  return names;
}

std::string Files::Inside(const std::string& folder, std::string_view name) {
  fs::path path(name);
  bool leaves =
      path.empty() || path.is_absolute() || std::find(path.begin(), path.end(), "..") != path.end();
  return leaves || name.find('\0') != name.npos ? "" : (folder / path).string();
}

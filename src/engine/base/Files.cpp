/*
 * Reads, replaces, copies and lists files, and builds paths inside a folder. `Replace` and `Copy`
 * share one pattern: the content is first made under the target's name plus ".new", in the same
 * folder and thus on the same file system, and is then renamed over the target. A reader therefore
 * finds the old file or the new one, never a half.
 */
#include "engine/base/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/base/Memory.h"

namespace fs = std::filesystem;

namespace {

// Waits until the content is on the disk. A rename before that can leave an empty file after a
// power cut.
std::error_code WriteAndSync(const std::string& path, std::string_view content, mode_t mode) {
  int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, mode);
  if (file < 0) return {errno, std::generic_category()};
  int failure = 0;
  // One call may write just a part, so the loop goes on with the rest; a call interrupted by a
  // signal is repeated.
  while (!content.empty() && !failure) {
    ssize_t written = write(file, content.data(), content.size());
    if (written >= 0)
      content.remove_prefix(size_t(written));
    else if (errno != EINTR)
      failure = errno;
  }
  if (!failure && fdatasync(file) != 0) failure = errno;
  // The file is closed after a failure too, and the first error is the one returned.
  if (close(file) != 0 && !failure) failure = errno;
  return {failure, std::generic_category()};
}

}  // namespace

std::optional<std::string> Files::Read(const std::string& path) {
  std::error_code error;
  auto size = fs::file_size(path, error);
  if (error) return {};
  auto content = ReserveBytes<std::string>(size);
  // Comes after the advice on huge pages in `ReserveBytes`, since filling the string is what first
  // touches its memory.
  content.resize(size);
  // Fails if the file has shrunk since its size was taken. An empty file gives an empty string,
  // not an empty optional.
  if (!std::ifstream(path, std::ios::binary).read(content.data(), std::streamsize(size))) return {};
  return content;
}

bool Files::Write(const std::string& path, std::string_view content) {
  auto error = Replace(path, content, {});
  if (error) Log::Error("can't write {}: {}", path, error.message());
  return !error;
}

std::error_code Files::Replace(const std::string& path, std::string_view content,
                               const ReplaceOptions& options) {
  std::error_code error, ignored;
  if (auto folder = fs::path(path).parent_path(); !folder.empty())
    fs::create_directories(folder, error);
  auto aside = path + ".new";
  if (!error) error = WriteAndSync(aside, content, options.isPrivate ? 0600 : 0666);
  // A failed backup, as when there is no old file yet, doesn't stop the replacement. The backup
  // may be a hard link: the rename gives the name to the new file and leaves the old content
  // alone.
  if (!error && !options.backup.empty()) Copy(path, options.backup);
  if (!error) fs::rename(aside, path, error);
  if (error) fs::remove(aside, ignored);
  return error;
}

std::error_code Files::Copy(const std::string& from, const std::string& to) {
  std::error_code error, ignored;
  auto aside = to + ".new";
  // A leftover from an interrupted run would make both the link and the copy fail.
  fs::remove(aside, ignored);
  // A hard link needs no space, so this also works on a full disk.
  fs::create_hard_link(from, aside, error);
  // Not every file system has hard links, nor do they reach across two of them.
  if (error) fs::copy_file(from, aside, error);
  if (!error) fs::rename(aside, to, error);
  fs::remove(aside, ignored);  // it is left over when both were the same file already
  return error;
}

std::vector<std::string> Files::List(const std::string& folder) {
  std::vector<std::string> names;
  std::error_code error;
  // A folder that can't be opened gives an empty list; an error on the way ends the list early.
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
  // Whole parts are compared, so "a..b" passes but "a/../b" is refused. System calls would end the
  // path at a null character.
  return leaves || name.find('\0') != name.npos ? "" : (folder / path).string();
}

#include "engine/base/Saves.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <bit>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <map>
#include <set>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/base/Workers.h"

namespace Saves {
namespace {

constexpr double kRetrySeconds = 2;

struct BackgroundWrite {
  std::string content;
  Outcome<std::error_code> result;  // none while a failed write waits for its retry
  bool isOutdated = false;          // there is newer content than the one being written
  double retryAt = 0;
};

bool writesInBackground = false;
std::map<std::string, BackgroundWrite> backgroundWrites;  // by path
std::vector<Problem> problems;
std::set<std::string> unwritablePaths;

Problem CauseOf(std::error_code error) {
  switch (error.value()) {
    case ENOSPC:
    case EDQUOT: return Problem::DiskFull;
    case EROFS:
    case EACCES:
    case EPERM: return Problem::ReadOnly;
    default: return Problem::WriteFailed;
  }
}

uint64_t HashOf(std::string_view text) {
  uint64_t hash = text.size();
  while (!text.empty()) {
    uint64_t word = 0;
    size_t size = std::min(text.size(), sizeof word);
    std::memcpy(&word, text.data(), size);
    hash = std::rotl((hash ^ word) * 0x9E3779B97F4A7C15, 29);
    text.remove_prefix(size);
  }
  return hash;
}

// The bits of the hash as blanks and tabs, which every reader of JSON skips. So older versions of
// the game can read the file too.
constexpr size_t kChecksumSize = 65;
std::string MakeChecksum(std::string_view text) {
  std::string line;
  for (uint64_t hash = HashOf(text), bit = 1; bit != 0; bit <<= 1) line += hash & bit ? '\t' : ' ';
  return line + '\n';
}

bool HasChecksum(std::string_view file) {
  if (file.size() < kChecksumSize || file.back() != '\n') return false;
  auto line = file.substr(file.size() - kChecksumSize, kChecksumSize - 1);
  return line.find_first_not_of(" \t") == line.npos;
}

// Older versions wrote no checksum, and an empty pair of braces until somebody had logged in.
bool HoldsNothing(std::string_view file) {
  constexpr size_t kLargest = 8;
  return !file.empty() && file.size() <= kLargest && file.find_first_not_of("{} \r\n") == file.npos;
}

// Returns nothing when the file is missing, has changed since it was written, or isn't valid.
std::optional<std::string> ReadIntact(const std::string& path,
                                      const std::function<bool(const std::string&)>& isValid) {
  auto file = Files::Read(path);
  if (!file || HoldsNothing(*file)) return {};
  if (HasChecksum(*file)) {
    std::string checksum = file->substr(file->size() - kChecksumSize);
    file->resize(file->size() - kChecksumSize);
    if (checksum != MakeChecksum(*file)) return {};
  }
  if (!isValid(*file)) return {};
  return file;
}

// Another format than JSON may have no room for a checksum.
std::string WithChecksum(std::string_view content) {
  bool isJson = content.ends_with('}') || content.ends_with("}\n");
  return std::string(content) + (isJson ? MakeChecksum(content) : "");
}

std::error_code ReplaceSave(const std::string& path, std::string_view content) {
  return Files::Replace(path, WithChecksum(content),
                        {.isPrivate = true, .backup = keepsBackups ? path + ".bak" : ""});
}

// Returns whether the write succeeded.
bool NoteResult(const std::string& path, std::error_code error) {
  if (!error) {
    unwritablePaths.erase(path);
    return true;
  }
  if (unwritablePaths.empty()) NoteProblem(CauseOf(error));
  if (unwritablePaths.insert(path).second) Log::Warning("can't save {}: {}", path, error.message());
  return false;
}

void StartWrite(const std::string& path, BackgroundWrite& write) {
  static Workers writer(1);
  write.result = writer.Run([path, content = write.content] { return ReplaceSave(path, content); });
}

void FinishBackgroundWrites() {
  for (auto& [path, write] : backgroundWrites)
    if (!write.result.IsExpected() || write.result.Take() || write.isOutdated)
      NoteResult(path, ReplaceSave(path, write.content));
  backgroundWrites.clear();
  writesInBackground = false;
}

}  // namespace

void NoteProblem(Problem problem) {
  if (std::ranges::count(problems, problem) == 0) problems.push_back(problem);
}

std::optional<std::string> Read(const std::string& path,
                                const std::function<bool(const std::string&)>& isValid) {
  if (path.empty()) return {};
  if (auto content = ReadIntact(path, isValid)) return content;
  const std::string backup = path + ".bak";
  std::error_code ignored;
  bool isMissing =
      !std::filesystem::exists(path, ignored) || HoldsNothing(Files::Read(path).value_or(""));
  if (isMissing && !std::filesystem::exists(backup, ignored)) return {};

  // The file stays in its place until the backup replaces it: were there a moment without one, a
  // game that ends just then would lose it.
  Log::Warning("{} is {}", path, isMissing ? "missing" : "damaged");
  if (!isMissing) Files::Copy(path, path + ".damaged");
  auto content = ReadIntact(backup, isValid);
  NoteProblem(content ? Problem::Restored : Problem::Lost);
  // On a full disk both names have to share one file, which the same damage could hit.
  if (content && Files::Replace(path, WithChecksum(*content), {.isPrivate = true}))
    Files::Copy(backup, path);
  return content;
}

bool Write(const std::string& path, std::string_view content) {
  if (!writesInBackground) return NoteResult(path, ReplaceSave(path, content));
  BackgroundWrite& write = backgroundWrites[path];
  write.content = content;
  write.isOutdated = write.result.IsExpected();
  if (!write.isOutdated) StartWrite(path, write);
  return true;
}

void WriteInBackground() { writesInBackground = true; }

void Poll() {
  for (auto each = backgroundWrites.begin(); each != backgroundWrites.end();) {
    auto& [path, write] = *each;
    bool isDone = false;
    if (!write.result.IsExpected()) {
      if (Time::Real() >= write.retryAt) StartWrite(path, write);
    } else if (write.result.IsReady()) {
      bool isSaved = NoteResult(path, write.result.Take());
      if (std::exchange(write.isOutdated, false)) {
        StartWrite(path, write);
      } else {
        isDone = isSaved;
        write.retryAt = Time::Real() + kRetrySeconds;
      }
    }
    each = isDone ? backgroundWrites.erase(each) : std::next(each);
  }
}

std::optional<Problem> PendingProblem() {
  if (problems.empty()) return {};
  return problems.front();
}

void AcknowledgeProblem() {
  if (!problems.empty()) problems.erase(problems.begin());
}

// The folder itself is locked, which needs neither space nor the right to write.
FolderLock::FolderLock(const std::string& folder) {
  if (folder.empty()) return;
  std::error_code error;
  std::filesystem::create_directories(folder, error);
  descriptor = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (descriptor < 0 || flock(descriptor, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
  close(descriptor);
  throw std::runtime_error("The game is already running. Close it before starting it again.");
}

FolderLock::~FolderLock() {
  FinishBackgroundWrites();
  if (descriptor >= 0) close(descriptor);
  problems.clear();
  unwritablePaths.clear();
}

}  // namespace Saves

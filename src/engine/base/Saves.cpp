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

// Of the folder's lock, which can only be taken once the folder is there.
int lockDescriptor = -1;
std::string unlockedFolder;
// Nothing is written to these while they or their backups exist: they may hold more progress than
// the game, which couldn't read them.
std::set<std::string> unreadPaths;

Problem CauseOf(std::error_code error) {
  switch (error.value()) {
    case ENOSPC:
    case EDQUOT: return Problem::DiskFull;
    case EROFS:
    case EACCES:
    case EPERM: return Problem::ReadOnly;
    case EEXIST: return Problem::Unreadable;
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

enum class Condition { Missing, Unreadable, Damaged, Intact };

// Fills in the content of an intact file.
Condition ReadSave(const std::string& path, const std::function<bool(const std::string&)>& isValid,
                   std::string& content) {
  auto file = Files::Read(path);
  std::error_code error;
  if (!file && (std::filesystem::exists(path, error) || error)) return Condition::Unreadable;
  if (!file || HoldsNothing(*file)) return Condition::Missing;
  if (HasChecksum(*file)) {
    std::string checksum = file->substr(file->size() - kChecksumSize);
    file->resize(file->size() - kChecksumSize);
    if (checksum != MakeChecksum(*file)) return Condition::Damaged;
  }
  if (!isValid(*file)) return Condition::Damaged;
  content = std::move(*file);
  return Condition::Intact;
}

// Another format than JSON may have no room for a checksum.
std::string WithChecksum(std::string_view content) {
  bool isJson = content.ends_with('}') || content.ends_with("}\n");
  return std::string(content) + (isJson ? MakeChecksum(content) : "");
}

std::error_code LockFolder(const std::string& folder) {
  std::error_code error;
  std::filesystem::create_directories(folder, error);
  // The folder itself is locked, which needs neither space nor the right to write.
  int descriptor = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (descriptor < 0) return error ? error : std::error_code(errno, std::generic_category());
  if (flock(descriptor, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
    close(descriptor);
    return std::make_error_code(std::errc::operation_would_block);
  }
  lockDescriptor = descriptor;
  return {};
}

// Returns why the file can't be written now, as far as that is known without trying.
std::error_code FindObstacle(const std::string& path) {
  if (!unlockedFolder.empty()) {
    if (auto error = LockFolder(unlockedFolder)) return error;
    unlockedFolder.clear();
  }
  if (!unreadPaths.contains(path)) return {};
  for (auto& each : {path, path + ".bak"}) {
    std::error_code error;
    if (std::filesystem::exists(each, error)) return std::make_error_code(std::errc::file_exists);
    if (error) return error;
  }
  unreadPaths.erase(path);
  return {};
}

std::error_code ReplaceSave(const std::string& path, std::string_view content,
                            std::error_code obstacle) {
  if (obstacle) return obstacle;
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
  write.result = writer.Run([path, content = write.content, obstacle = FindObstacle(path)] {
    return ReplaceSave(path, content, obstacle);
  });
}

void FinishBackgroundWrites() {
  for (auto& [path, write] : backgroundWrites)
    if (!write.result.IsExpected() || write.result.Take() || write.isOutdated)
      NoteResult(path, ReplaceSave(path, write.content, FindObstacle(path)));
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
  unreadPaths.erase(path);
  const std::string backup = path + ".bak";
  std::string content;
  Condition file = ReadSave(path, isValid, content);
  if (file == Condition::Intact) return content;
  Condition copy = ReadSave(backup, isValid, content);
  bool isUnreadable = file == Condition::Unreadable || copy == Condition::Unreadable;
  if (isUnreadable) Log::Warning("{} can't be read", path);
  if (isUnreadable || !unlockedFolder.empty()) {
    unreadPaths.insert(path);
    return {};
  }
  if (file == Condition::Missing && copy == Condition::Missing) return {};

  // The file stays in its place until the backup replaces it: were there a moment without one, a
  // game that ends just then would lose it.
  bool isRestored = copy == Condition::Intact;
  Log::Warning("{} is {}", path, file == Condition::Missing ? "missing" : "damaged");
  NoteProblem(isRestored ? Problem::Restored : Problem::Lost);
  if (file == Condition::Damaged && Files::Copy(path, path + ".damaged")) {
    unreadPaths.insert(path);
  } else if (isRestored && Files::Replace(path, WithChecksum(content), {.isPrivate = true})) {
    // On a full disk both names have to share one file, which the same damage could hit.
    Files::Copy(backup, path);
  }
  return isRestored ? std::optional(content) : std::nullopt;
}

bool Write(const std::string& path, std::string_view content) {
  if (!writesInBackground) return NoteResult(path, ReplaceSave(path, content, FindObstacle(path)));
  BackgroundWrite& write = backgroundWrites[path];
  write.content = content;
  write.isOutdated = write.result.IsExpected();
  if (!write.isOutdated) StartWrite(path, write);
  return true;
}

void WriteInBackground() { writesInBackground = true; }
bool WritesInBackground() { return writesInBackground; }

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

FolderLock::FolderLock(const std::string& folder) {
  if (folder.empty()) return;
  auto error = LockFolder(folder);
  if (error == std::errc::operation_would_block)
    throw std::runtime_error("The game is already running. Close it before starting it again.");
  if (error) unlockedFolder = folder;
}

FolderLock::~FolderLock() {
  FinishBackgroundWrites();
  if (lockDescriptor >= 0) close(std::exchange(lockDescriptor, -1));
  unlockedFolder.clear();
  problems.clear();
  unwritablePaths.clear();
  unreadPaths.clear();
}

}  // namespace Saves

#include "engine/base/Saves.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <future>
#include <map>
#include <set>
#include <stdexcept>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace Saves {
namespace {

constexpr double kRetrySeconds = 2;

struct BackgroundWrite {
  std::string content;
  std::future<std::error_code> result;  // not valid while a failed write waits for its retry
  double retryAt = 0;
};

bool writesInBackground = false;
std::map<std::string, BackgroundWrite> backgroundWrites;  // by path
std::vector<Problem> problems;
std::set<std::string> unwritablePaths;

void NoteProblem(Problem problem) {
  if (std::ranges::count(problems, problem) == 0) problems.push_back(problem);
}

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

std::error_code ReplaceSave(const std::string& path, std::string_view content) {
  return Files::Replace(path, content, {.isPrivate = true, .backup = path + ".bak"});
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
  write.result = std::async(std::launch::async, ReplaceSave, path, write.content);
}

void FinishBackgroundWrites() {
  for (auto& [path, write] : backgroundWrites)
    if (!write.result.valid() || write.result.get())
      NoteResult(path, ReplaceSave(path, write.content));
  backgroundWrites.clear();
  writesInBackground = false;
}

}  // namespace

std::optional<std::string> Read(const std::string& path,
                                const std::function<bool(const std::string&)>& isValid) {
  std::error_code error;
  if (!std::filesystem::exists(path, error)) return {};
  if (auto content = Files::Read(path); content && isValid(*content)) return content;

  Log::Warning("{} is damaged", path);
  std::filesystem::rename(path, path + ".damaged", error);
  auto backup = Files::Read(path + ".bak");
  if (!backup || !isValid(*backup)) {
    NoteProblem(Problem::Lost);
    return {};
  }
  NoteProblem(Problem::Restored);
  // A hard link needs no space, so this also works on a full disk.
  std::filesystem::create_hard_link(path + ".bak", path, error);
  if (error) Files::Replace(path, *backup, {.isPrivate = true});
  return backup;
}

bool Write(const std::string& path, std::string_view content) {
  if (!writesInBackground) return NoteResult(path, ReplaceSave(path, content));
  BackgroundWrite& write = backgroundWrites[path];
  if (write.result.valid()) NoteResult(path, write.result.get());
  write.content = content;
  StartWrite(path, write);
  return true;
}

void WriteInBackground() { writesInBackground = true; }

void Poll() {
  for (auto each = backgroundWrites.begin(); each != backgroundWrites.end();) {
    auto& [path, write] = *each;
    bool isDone = false;
    if (!write.result.valid()) {
      if (Time::Real() >= write.retryAt) StartWrite(path, write);
    } else if (write.result.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
      isDone = NoteResult(path, write.result.get());
      write.retryAt = Time::Real() + kRetrySeconds;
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

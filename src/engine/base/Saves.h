#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

// Files that hold the player's progress. Only their owner can read them, each ends with a checksum
// and keeps its last good version as "NAME.bak", and what goes wrong is noted so that the player
// can be told.
namespace Saves {

// Returns nothing for an empty path, or when nothing was ever saved there. A file that is missing,
// has changed or isn't valid gives way to its last good version, and is kept as "NAME.damaged". One
// that can't be read or kept stays as it is: writes to it fail.
std::optional<std::string> Read(const std::string& path,
                                const std::function<bool(const std::string&)>& isValid);
// Returns false when the caller has to try again later.
bool Write(const std::string& path, std::string_view content);

// Waiting for the disk can take longer than a frame. From now until the folder's lock ends, writes
// run on other threads, and Poll, called once a frame, notes their results and retries failed ones.
void WriteInBackground();
bool WritesInBackground();
void Poll();

// Off where the platform stores a file whole or not at all.
inline bool keepsBackups = true;

enum class Problem { DiskFull, ReadOnly, Unreadable, WriteFailed, NotKept, Restored, Lost };

// For one that the platform has noticed, such as a browser that forgets the files.
void NoteProblem(Problem problem);
// The oldest one that the player hasn't acknowledged. Writes that keep failing count once.
std::optional<Problem> PendingProblem();
void AcknowledgeProblem();

// Makes a save folder and keeps every other game out of it. Where that isn't possible yet, each
// write tries it first. At its end it finishes all writes and forgets their problems. The system
// releases the lock of a game that crashes.
class FolderLock {
 public:
  // Throws std::runtime_error when another game has the folder. An empty name locks nothing.
  explicit FolderLock(const std::string& folder);
  FolderLock(const FolderLock&) = delete;
  ~FolderLock();
};

}  // namespace Saves

#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "boot/package/PackageFolder.h"
#include "engine/platform/Platform.h"
#include "engine/ui/Element.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

struct HttpReply;
struct HttpRequest;

// The status line and the progress bar of the start.
class LoadingUI : public ElementHost {
  COMPONENT(LoadingUI, ElementHost)
 public:
  Element<Text> TipsText{this, "TipsText"};

  // From 0 to 1.
  void updateProgress(float progress);

 protected:
  void OnStart() override;

 private:
  Element<Text> progressText{this, "ProgressText"};
  Element<Slider> bar{this, "Slider"};
};

// Brings the asset package up to date. When that fails, the game starts with the open package if
// it is complete; otherwise the player is told why and tries again.
class LoadingWindow : public ElementHost {
  COMPONENT(LoadingWindow, ElementHost)
 public:
  // Calls back when the game can start: at once when there are no updates to look for.
  void Run(std::function<void()> onDone);

 private:
  struct Transfer {
    PackageFolder::File file;
    uint64_t received = 0;
    bool isDone = false;
    std::string problem = {};
  };

  Routine UpdateUntilPlayable(std::function<void()> onDone);
  Routine ShowMessageBox(std::string content);

  // Each returns what has gone wrong, as the player reads it, or an empty text.
  RoutineOf<std::string> UpdatePackage();
  RoutineOf<std::string> UpdateVersion();
  RoutineOf<std::string> UpdateManifest();
  RoutineOf<std::string> DownloadFiles();
  RoutineOf<std::string> DownloadFile(Transfer& transfer);
  std::string AdoptPackage();

  Routine DownloadWaitingFiles();
  RoutineOf<HttpReply> Fetch(HttpRequest request);
  double ReceivedBytes() const;
  // Brings `patience` up to date.
  bool IsHostTooSlow();
  void ShowStep(const char* tipsKey);
  void ShowDownloadProgress();

  bool isRun = false, isRetry = false;
  bool canStart = false;  // the open package is complete
  std::string packageVersion;
  SharedManifest manifest;
  // How many seconds the host may go on like this, as of the time and the bytes beside it.
  double patience = 0, judgedAt = 0, judgedBytes = 0;
  int64_t receivedText = 0;  // bytes of the version or the manifest
  std::vector<Transfer> transfers;
  size_t nextTransfer = 0;
  int activeDownloads = 0;
  std::optional<Platform::WakeLock> wakeLock;

  Element<LoadingUI> loadingUI{this, "LoadingUI"};
};

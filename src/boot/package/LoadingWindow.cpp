/*
 * Brings the asset package up to date before the game goes on, and shows how far it is. Run starts
 * UpdateUntilPlayable, which repeats UpdatePackage until it succeeds or the game can start anyway.
 * An attempt goes through version, manifest, files and adoption; each step uses what the one
 * before left in packageVersion, manifest or transfers, and returns an empty text or the problem
 * to show. All requests go through Fetch, which lets a slow host be given up when canStart is set.
 */
#include "boot/package/LoadingWindow.h"

#include <algorithm>
#include <utility>

#include "boot/package/GamePackage.h"
#include "engine/assets/Assets.h"
#include "engine/assets/PackageWriter.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Texts.h"
#include "engine/base/Time.h"
#include "engine/net/Http.h"
#include "engine/scene/Answer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Views.h"
#include "foundation/BuildSettings.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Numbers.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(LoadingUI)
COMPONENT_SOURCE(LoadingWindow)

namespace {

constexpr int kRetries = 3, kFilesAtOnce = 99;
constexpr size_t kVersionLength = 16;
constexpr double kMegabyte = 1 << 20;
constexpr double kTimeout = 60;
// When the game could start without an update, the host may hold it up for so many seconds. They
// begin anew while it sends at this rate or faster, in bytes a second.
constexpr double kPatience = 2, kSlowestRate = 32 << 10;

// Accepts exactly 16 lowercase hexadecimal digits, so an error page or a trailing line break is
// refused. This matters because the version later becomes part of a manifest's name.
bool IsVersion(const std::string& text) {
  return text.size() == kVersionLength && text.find_first_not_of("0123456789abcdef") == text.npos;
}

// Also serves as a mark: a problem is compared with this text to recognise a full disk, so it has
// to be passed on unchanged.
std::string NotStoredText() { return Texts::Get("Login", "patch_not_stored"); }

std::string StoreFile(const std::string& name, std::string_view bytes) {
  return GamePackage::Downloads().Store(name, bytes) ? "" : NotStoredText();
}

}  // namespace

void LoadingUI::OnStart() {
  // Most starts are over before anybody could read the line, so it appears late.
  Utils::DelayInvoke(this, 0.5f, [this] { TipsText->node->SetActive(true); });
}

void LoadingUI::updateProgress(float progress) {
  bar->node->SetActive(true);
  bar->SetValue(progress);
  progressText->SetText(Utils::ShareText(progress));
}

void LoadingWindow::Run(std::function<void()> onDone) {
  // A second call ends here, and its onDone is never called.
  if (std::exchange(isRun, true)) return Log::Warning("补丁更新已经正在进行中!");
  wakeLock.emplace();
  loadingUI->TipsText->SetText(Texts::Get("Login", "patch_initialize"));
  if (!GamePackage::CanUpdate()) return onDone();
  Start(UpdateUntilPlayable(std::move(onDone)));
}

Routine LoadingWindow::UpdateUntilPlayable(std::function<void()> onDone) {
  // True when the open package lacks no files. A failed update then doesn't keep the player from
  // the game.
  canStart = GamePackage::Downloads().ListMissing(Assets::Current().Contents()).empty();
  std::string problem = co_await UpdatePackage();
  // With canStart set, one failed attempt is enough. AdoptPackage can set it and still return a
  // problem, which ends the loop too.
  while (!problem.empty() && !canStart) {
    co_await ShowMessageBox(problem);
    isRetry = true;
    problem = co_await UpdatePackage();
  }
  // A bad network passes by itself, but only the player can make room on the disk.
  if (problem == NotStoredText()) Toast::ShowToast(problem, 5);
  onDone();
}

Routine LoadingWindow::ShowMessageBox(std::string content) {
  Ref<Node> box = Views::Make("PatchMessageBox", node);
  box->Find("txt_content")->Get<Text>()->SetText(content);
  Answer<bool> confirmed;
  box->Find("btn_ok")->Get<Button>()->OnClick([confirmed] { confirmed(true); });
  co_await confirmed.Come();
  box->Destroy();
}

RoutineOf<std::string> LoadingWindow::UpdatePackage() {
  // Each attempt begins with full patience. The byte counts and transfers are reset together,
  // since old ones would distort both the measured rate and the progress.
  patience = kPatience;
  judgedAt = Time::Real();
  judgedBytes = 0;
  receivedText = 0;
  transfers.clear();
  std::string problem = co_await UpdateVersion();
  if (problem.empty()) problem = co_await UpdateManifest();
  if (problem.empty()) problem = co_await DownloadFiles();
  if (problem.empty()) problem = AdoptPackage();
  if (!problem.empty()) Log::Warning("{}: {}", PackageFolder::kPackageName, problem);
  co_return problem;
}

RoutineOf<std::string> LoadingWindow::UpdateVersion() {
  ShowStep("patch_version");
  HttpRequest request{.url = "version", .limit = 1024};
  HttpReply reply = co_await Fetch(request);
  // The text alone decides, so a failed request and a senseless answer are handled alike.
  if (!IsVersion(reply.text)) co_return Texts::Get("Login", "patch_version_failed");
  packageVersion = reply.text;
  Log::Info("{}{}", isRetry ? "远端最新版本为: " : "Updated package Version : ", packageVersion);
  co_return "";
}

RoutineOf<std::string> LoadingWindow::UpdateManifest() {
  ShowStep("patch_manifest");
  // The open package and the download folder are asked first, so a manifest that is already here
  // costs no request.
  if (packageVersion == Assets::Current().Version()) {
    manifest = Assets::Current().SharedContents();
  } else {
    manifest = GamePackage::Downloads().ReadManifest(packageVersion);
  }
  if (manifest) co_return "";

  std::string name = PackageFolder::ManifestName(packageVersion);
  auto onProgress = [this](int64_t received) { receivedText = received; };
  HttpRequest request{.url = name, .progress = onProgress, .limit = Manifest::kLargest};
  HttpReply reply = co_await Fetch(request);
  // Decoded before it is stored, so an unreadable reply never gets into the download folder.
  manifest = PackageFolder::DecodeManifest(packageVersion, reply.text);
  if (!manifest) co_return Texts::Get("Login", "patch_manifest_failed");
  co_return StoreFile(name, reply.text);
}

RoutineOf<std::string> LoadingWindow::DownloadFiles() {
  ShowStep("patch_downloader");
  for (auto& file : GamePackage::Downloads().ListMissing(*manifest)) transfers.push_back({file});
  if (transfers.empty()) {
    Log::Info("没有需要下载的资源!!!!!!!!!!");
    co_return "";
  }

  ShowStep("patch_download");
  nextTransfer = 0;
  // Relies on Start running the routine up to its first wait, by which time both counters have
  // risen. With 250 missing files 99 routines start, and each takes another file when it has
  // finished one.
  while (nextTransfer < transfers.size() && activeDownloads < kFilesAtOnce)
    Start(DownloadWaitingFiles());
  auto areOver = [this] { return activeDownloads == 0; };
  co_await ::Until(areOver);
  // Only the player can make room on the disk, so he reads of that first.
  std::string problem;
  for (auto& each : transfers)
    if (problem.empty() || each.problem == NotStoredText()) problem = each.problem;
  co_return problem;
}

Routine LoadingWindow::DownloadWaitingFiles() {
  ++activeDownloads;
  while (nextTransfer < transfers.size()) {
    // The index moves on before the wait, so no two routines take the same file. The reference
    // stays valid because transfers doesn't grow or shrink while downloads run.
    Transfer& transfer = transfers[nextTransfer++];
    transfer.problem = co_await DownloadFile(transfer);
  }
  --activeDownloads;
}

RoutineOf<std::string> LoadingWindow::DownloadFile(Transfer& transfer) {
  auto onProgress = [this, &transfer](int64_t received) {
    transfer.received = received;
    ShowDownloadProgress();
  };
  auto& file = transfer.file;
  HttpRequest request{.url = file.name, .progress = onProgress, .limit = file.size};
  // One try and up to three more. Once the host is too slow, files still waiting in the queue fail
  // here without a request.
  for (int attempt = 0; attempt <= kRetries && !IsHostTooSlow(); ++attempt) {
    HttpReply reply = co_await Fetch(request);
    // Comparing the sizes first spares the hash for a cut-off reply. Only bytes that match the
    // manifest in both are stored.
    if (reply.text.size() != file.size || ContentHash(reply.text) != file.hash) continue;
    transfer.isDone = true;
    ShowDownloadProgress();
    co_return StoreFile(file.name, reply.text);
  }
  co_return Format(Texts::Get("Login", "patch_file_failed"), file.name);
}

std::string LoadingWindow::AdoptPackage() {
  if (!GamePackage::TryOpen(packageVersion, manifest))
    return Texts::Get("Login", "patch_initialize_failed");
  // The new package is open and has passed its trial by now, so the game can start even if the
  // adoption below can't be written to disk.
  canStart = true;
  return GamePackage::Downloads().Adopt(packageVersion, *manifest) ? "" : NotStoredText();
}

// The request names a file of the resource server.
RoutineOf<HttpReply> LoadingWindow::Fetch(HttpRequest request) {
  request.url = BuildSettings.ResCDNPath() + request.url;
  request.timeout = kTimeout;
  request.isOverdue = [this] { return IsHostTooSlow(); };
  Answer<HttpReply> answer;
  Net::Fetch(request, this, answer);
  co_await answer.Come();
  // A failed reply is only logged here and still returned; the callers find out by checking its
  // content.
  if (!*answer) Log::Warning("{}: {}", request.url, (*answer).error);
  co_return *answer;
}

double LoadingWindow::ReceivedBytes() const {
  double received = 0;
  for (auto& each : transfers) received += double(each.received);
  return received;
}

// Keeps an account in seconds: received bytes add to it, and passing time takes away. It changes
// that account, so each call judges only what happened since the last one. Without canStart the
// answer is false, but the account is still kept.
bool LoadingWindow::IsHostTooSlow() {
  double now = Time::Real(), bytes = double(receivedText) + ReceivedBytes();
  // A repeated request counts its bytes from the beginning, so the total can fall; the maximum
  // keeps that from costing patience.
  patience += std::max(bytes - judgedBytes, 0.0) / kSlowestRate;
  // Limiting before the subtraction means that a fast spell can't be saved up. From 2 seconds, one
  // second with 16 KiB gives min(2.5, 2) - 1 = 1, and another one gives 1.5 - 1 = 0.5.
  patience = std::min(patience, kPatience) - (now - judgedAt);
  judgedAt = now;
  judgedBytes = bytes;
  return canStart && patience < 0;
}

// The first attempt keeps its one line until something is downloaded.
void LoadingWindow::ShowStep(const char* tipsKey) {
  // isRetry is set once the player has confirmed a problem, so from then on each step names
  // itself.
  if (isRetry) loadingUI->TipsText->SetText(Texts::Get("Login", tipsKey));
}

void LoadingWindow::ShowDownloadProgress() {
  double received = ReceivedBytes(), size = 0;
  for (auto& each : transfers) size += double(each.file.size);
  // Counts only files that have passed their check, while the received bytes include those still
  // under way.
  auto done = std::ranges::count_if(transfers, &Transfer::isDone);
  // The lower bound of 1 avoids a division by zero when all the files are empty.
  loadingUI->updateProgress(float(received / std::max(size, 1.0)));
  loadingUI->TipsText->SetText(Format(Texts::Get("Login", "patch_progress"), done, transfers.size(),
                                      received / kMegabyte, size / kMegabyte));
}

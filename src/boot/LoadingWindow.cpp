#include "boot/LoadingWindow.h"

#include <algorithm>

#include "boot/GamePackage.h"
#include "boot/records/Build.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Texts.h"
#include "engine/net/Http.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Answer.h"
#include "foundation/utils/Delays.h"
#include "ui/common/TipsUIView.h"

namespace {

constexpr int kTries = 3;
constexpr double kQuestionSeconds = 3, kFileSeconds = 10;  // without a byte
constexpr double kMegabyte = 1 << 20;

}  // namespace

void LoadingWindow::OnStart() {
  Platform::KeepAwake(true);
  Start(Run());
  // Most starts are over before anybody could read it.
  Utils::DelayInvoke(this, 0.5f, [this] {
    if (transfers.empty()) tipsText->SetText(Texts::Get("Login", "patch_check"));
  });
}

void LoadingWindow::OnDestroy() { Platform::KeepAwake(false); }

Routine LoadingWindow::Run() {
  while (true) {
    canStart = GamePackage::Kept().IsComplete();
    std::string problem;
    co_await Update(problem);
    if (problem.empty()) break;
    Log::Warning("update of the package: {}", problem);
    if (canStart) break;
    co_await TipsUIView::Ask(problem);
  }
  if (OnDone) OnDone();
}

Routine LoadingWindow::Update(std::string& problem) {
  auto& kept = GamePackage::Kept();
  HttpReply version, saved;
  co_await Get("version", "", version);
  if (version.text.empty()) {
    problem = Texts::Get("Login", "patch_version_failed");
    co_return;
  }
  if (kept.ReadManifest(version.text).bundles.empty()) {
    std::string name = version.text + ".manifest";
    co_await Get(name, kept.Place(name), saved);
  }
  Manifest manifest = kept.ReadManifest(version.text);
  if (manifest.bundles.empty()) {
    problem = Texts::Get("Login", "patch_manifest_failed");
    co_return;
  }
  co_await Download(kept.Missing(manifest), problem);
  if (!problem.empty()) co_return;
  bool isNew = version.text != kept.Version();
  if (!kept.Adopt(version.text)) {
    problem = Texts::Get("Login", "patch_manifest_failed");
  } else if (isNew) {
    GamePackage::Open(kept.Path());
  }
}

Routine LoadingWindow::Get(std::string name, std::string file, HttpReply& reply) {
  // Nobody has to wait long for what isn't needed.
  for (int i = canStart ? kTries - 1 : 0; i < kTries; ++i) {
    Answer<HttpReply> answer;
    Net::Fetch({.url = BuildSettings.resCDN + name, .file = file, .timeout = kQuestionSeconds},
               this, answer);
    co_await answer.Come();
    reply = *answer;
    if (reply) co_return;
    Log::Warning("{}: {}", name, reply.error);
  }
}

Routine LoadingWindow::Download(std::vector<PackageFolder::File> files, std::string& problem) {
  transfers.clear();
  for (auto& file : files) transfers.push_back({file});
  for (auto& each : transfers) Begin(each);
  auto over = [this] {
    return std::ranges::all_of(transfers, [](auto& each) { return each.over; });
  };
  co_await ::Until(over);
  for (auto& each : transfers)
    if (each.tries == kTries)
      problem = Format(Texts::Get("Login", "patch_file_failed"), each.file.name);
}

void LoadingWindow::Begin(Transfer& transfer) {
  auto& file = transfer.file;
  Net::Fetch({.url = BuildSettings.resCDN + file.name,
              .file = GamePackage::Kept().Place(file.name),
              .progress =
                  [this, &transfer](int64_t received) {
                    transfer.received = received;
                    ShowProgress();
                  },
              .timeout = kFileSeconds},
             this, [this, &transfer](const HttpReply& reply) {
               bool arrived = reply && GamePackage::Kept().IsSound(transfer.file);
               if (!arrived) Log::Warning("{}: {}", transfer.file.name, reply.error);
               transfer.over = arrived || ++transfer.tries == kTries;
               if (!transfer.over) Begin(transfer);
             });
}

void LoadingWindow::ShowProgress() {
  int64_t received = 0, size = 0;
  for (auto& each : transfers) {
    received += each.received;
    size += each.file.size;
  }
  auto done = std::ranges::count_if(transfers, [](auto& each) { return each.over; });
  float part = float(received) / float(std::max<int64_t>(size, 1));
  bar->node->SetActive(true);
  bar->SetValue(part);
  tipsText->SetText(Format(Texts::Get("Login", "patch_progress"), done, transfers.size(),
                           double(received) / kMegabyte, double(size) / kMegabyte));
  progressText->SetText(Format("{0}%", int(part * 100)));
}

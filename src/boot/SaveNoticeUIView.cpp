/*
 * Shows a notice while Saves has a problem pending. OpenIfDue is the polled entry and opens at
 * most one notice; the text is chosen when the view starts, and the problem is acknowledged only
 * by the OK button.
 */
#include "boot/SaveNoticeUIView.h"

#include "boot/LoginUI.h"
#include "engine/base/Saves.h"
#include "engine/base/Texts.h"
#include "engine/base/Time.h"
#include "engine/scene/Scene.h"
#include "foundation/Lasting.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(SaveNoticeUI)

namespace {

constexpr double kSecondsBetweenAttempts = 1;
// Starting one interval in the past lets the very first attempt through: at time 0 the difference
// is 0 - (-1) = 1, which isn't below 1.
double noticeOpenedAt = -kSecondsBetweenAttempts;
const Lasting noticeLasting{noticeOpenedAt};

const char* NoticeKeyOf(Saves::Problem problem) {
  switch (problem) {
    case Saves::Problem::DiskFull: return "disk_full";
    case Saves::Problem::ReadOnly: return "read_only";
    case Saves::Problem::Unreadable: return "unreadable";
    case Saves::Problem::NotKept: return "not_kept";
    case Saves::Problem::Restored: return "restored";
    case Saves::Problem::Lost: return "lost";
    case Saves::Problem::WriteFailed: break;
  }
  // WriteFailed ends up here, so a problem without a case of its own would still get a general
  // text.
  return "write_failed";
}

}  // namespace

void SaveNoticeUIView::OpenIfDue() {
  auto& screens = UIManager::Instance();
  if (!Saves::PendingProblem() || screens.Has<SaveNoticeUIContext>()) return;
  // Until the login shows, the package may lack what a dialog needs.
  if (Scene::Name() == "LoadingScene" && !Scene::Root()->GetInChildren<LoginUI>()) return;
  // What keeps the game from saving may also keep it from reading the dialog's view.
  if (Time::Real() - noticeOpenedAt < kSecondsBetweenAttempts) return;
  // Noted before the attempt, so that one which fails also has to wait out the interval.
  noticeOpenedAt = Time::Real();
  screens.Open<SaveNoticeUIContext>();
}

void SaveNoticeUIView::OnStart() {
  if (auto problem = Saves::PendingProblem())
    noticeText->SetText(Texts::Get("Saves", NoticeKeyOf(*problem)));
  okBtn->OnClick([this] {
    // Acknowledged before closing, since a problem still pending with no notice open is just what
    // makes OpenIfDue open one.
    Saves::AcknowledgeProblem();
    Close();
  });
}

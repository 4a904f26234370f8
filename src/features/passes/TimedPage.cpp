#include "features/passes/TimedPage.h"

#include "foundation/utils/Times.h"
#include "ui/support/ShowErrorThen.h"

namespace {

int64_t NextMidnight() { return Time::UnixSeconds() + Utils::GetNowTimeTill2400(); }

}  // namespace

// A request that was refused or lost is repeated when the player comes back to the page.
void TimedPage::OnActivate() {
  if (lastAnswered < requests) Request();
}

bool TimedPage::TakeTimeUp() {
  if (deadline == 0 || Time::UnixSeconds() < deadline) return false;
  deadline = 0;
  return true;
}

void TimedPage::RefreshAfterMidnight() {
  if (deadline == 0 || Time::UnixSeconds() < midnight) return;
  midnight = NextMidnight();
  Request();
}

TcpNetworkClient::OnError TimedPage::RequestAfterRefusal() {
  return WhileOpen(ShowErrorThen([this] { Request(); }));
}

void TimedPage::CountDown(int64_t seconds) {
  deadline = seconds > 0 ? Time::UnixSeconds() + seconds : 0;
  midnight = NextMidnight();
  if (!clock) return;
  clock->SetActive(seconds > 0);
  TimeText->RunUntil(deadline);
}

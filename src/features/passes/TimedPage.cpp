#include "features/passes/TimedPage.h"

// A request that was refused or lost is repeated when the player comes back to the page.
void TimedPage::OnActivate() {
  if (lastAnswered < requests) Request();
}

bool TimedPage::TakeTimeUp() {
  if (deadline == 0 || Time::UnixSeconds() < deadline) return false;
  deadline = 0;
  return true;
}

void TimedPage::CountDown(int64_t seconds) {
  deadline = seconds > 0 ? Time::UnixSeconds() + seconds : 0;
  if (!clock) return;
  clock->SetActive(seconds > 0);
  TimeText->RunUntil(deadline);
}

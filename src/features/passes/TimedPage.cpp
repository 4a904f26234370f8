#include "features/passes/TimedPage.h"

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

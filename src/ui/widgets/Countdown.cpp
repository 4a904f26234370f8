/*
 * Shows the seconds left until a deadline and runs a callback when they are used up. RunUntil
 * stores both, shows the first value and turns frames on. OnFrame compares the clock with the
 * deadline, so slow frames cause no drift, and changes the text only when the second does.
 */
#include "ui/widgets/Countdown.h"

#include <algorithm>
#include <utility>

#include "foundation/utils/Localize.h"
#include "net/Asker.h"
#include "ui/Pages.h"

COMPONENT_SOURCE(Countdown)

void Countdown::RunUntil(int64_t deadline, std::function<void()> onEnd) {
  end = deadline;
  ended = std::move(onEnd);
  ShowSeconds(std::max<int64_t>(end - Time::UnixSeconds(), 0));
  SetFrames(true);
}

void Countdown::RunFor(int64_t seconds, std::function<void()> onEnd) {
  RunUntil(Time::UnixSeconds() + seconds, std::move(onEnd));
}

void Countdown::OnFrame() {
  // A deadline that had already passed ends here too, before the callback is reached.
  if (shown == 0) return SetFrames(false);
  int64_t left = std::max<int64_t>(end - Time::UnixSeconds(), 0);
  if (left != shown) ShowSeconds(left);
  if (left > 0) return;
  // The callback runs only once, so if its question gets no answer, the page loads anew.
  AskedBy poll(Asker::Poll, Pages::Outdate);
  // The member is emptied before the call, so the callback can start a new countdown with its own
  // callback.
  if (auto callback = std::exchange(ended, nullptr)) callback();
}

void Countdown::ShowSeconds(int64_t seconds) {
  shown = seconds;
  if (seconds == 0 && !over.empty()) return SetText(Localize(over));
  std::string time = format(seconds);
  SetText(pattern.empty() ? time : Localize(pattern, time));
}
